#pragma once
#include <string>
#include "bake/creatures/expand.h"

/// The values that every drawing may name: content/art/palette.txt and pieces.txt. `art` is content/art.
ArtValues ReadPalette(const std::filesystem::path& art);

/// The text of a drawing as a plain SVG file, its lines where they were: {{name}} becomes the palette's value, and
/// classes become what they stand for:
///
///   class="line"            the outline, or `fine`: as wide as the palette says, however the shape is scaled. On the svg element,
///                           data-shown="0.5" counts too: half as large as drawn, so twice as wide; data-interface="1"
///                           takes the interface's widths, as do coloring pages.
///   class="line shaded"     with a shade of the fill's own hue on the side away from the light
///   class="tube"            a bar or pipe: a stroke of its own colour and width, with an outline on both sides
///   class="under"           only that outline, for shapes that melt into one: first all of these, then their colours
///
/// Throws ContentFault, also for an outline that is drawn in another way, except on what creatures wear, the title and the
/// scenery. `path` is that of the drawing: "toys/ball".
std::string ExpandDrawing(const ArtValues& palette, std::string_view path, const std::string& svg);
