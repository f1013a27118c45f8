#pragma once
#include <string>
#include "bake/creatures/expand.h"

/// The values that every drawing may name: content/art/palette.txt and pieces.txt. `art` is content/art.
ArtValues ReadPalette(const std::filesystem::path& art);

/// The text of a drawing as a plain SVG file, its lines where they were: {{name}} becomes the palette's value, and three
/// classes become what they stand for:
///
///   class="line"            the outline, or `fine`, `bold`: as wide as the palette says, however the shape is scaled. Also
///                           data-shown="0.5" on the svg element counts: half as large as drawn, so twice as wide.
///   class="line shaded"     with a shade of the fill's own hue on the side away from the light
///   class="tube"            a bar or pipe: a stroke of its own colour and width, with an outline on both sides
///
/// Throws ContentFault, also for an outline that is drawn in another way.
std::string ExpandDrawing(const ArtValues& palette, const std::string& svg);
