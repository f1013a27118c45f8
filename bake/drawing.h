#pragma once
#include <string>
#include <vector>
#include "bake/picture.h"
#include "engine/data/json.h"

/// Turns a drawing (SVG) into pictures. Each top-level `<g id>` becomes the picture "path#id", rendered alone in its
/// place; a drawing without any becomes the one picture "path". Attributes of the svg element:
///   data-scale="1.44"       baked pixels for each drawing pixel, in place of the folder's (see settings.h)
///   data-pivot="x y"        the point that stands at the object's position, in drawing pixels; also on a `<g id>`
///   data-border="l b r t"   the fixed edges of a nine-part picture, in drawing pixels; also on a `<g id>`
///   data-whole="1"          bakes the whole drawing too, although it has parts
///   data-coloring="1"       is a page to color, with a scale of 1: baked whole, and its parts are joined, see coloring_page.h
/// Throws ContentFault. A picture too large for an atlas page is baked as large as a page allows.
std::vector<BakedPicture> BakeDrawing(const std::string& path, const std::string& svg, float scale);

/// The places that a drawing marks for the game, in drawing pixels, y down: `<place id="seat" x="220" y="108"/>`, directly
/// in the svg element. A part's pivot bears the part's name, the drawing's own is "". Throws ContentFault.
Json PlacesOf(const std::string& svg);

/// Stands in for a damaged drawing: a magenta chequer that nobody overlooks.
BakedPicture StandInPicture(const std::string& path);
