/*
 * Turns the text of a drawing into plain SVG in two passes. ExpandDrawing first puts in the
 * palette's values line by line, then a Drawer walks the result from tag to tag and rewrites those
 * with drawing classes. The Drawer keeps a stack of scale and fill: Draw pushes at a start tag
 * that has children, Leave pops at an end tag, and so an outline can be divided by the scaling
 * around it. The palette has to come from ReadPalette, which fills in the names that the Drawer
 * looks up.
 */
#include "bake/art_text.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <sstream>
#include "bake/picture.h"
#include "bake/read_file.h"

// Shapes are looked at as text, tag by tag: what the classes need (scale, fill) is inherited from the groups around, and all
// else passes through as it was written.

namespace {

constexpr float SHADE = 6;                               // pixels from the edge away from the light, at the size shown

// Rounds to thousandths, which keeps the files short: 3.2 / 0.75 is written as 4.267.
std::string Number(float value) {
  std::ostringstream text;
  text << std::round(value * 1000) / 1000;
  return text.str();
}

/// What is drawn in a creature's own size, or is lettering and scenery, keeps the pens with which it was drawn.
constexpr std::string_view OWN_PENS[] = {"creatures/", "clothes/", "makeup/", "Intro/", "Backgrounds/"};

/// A start tag, taken apart.
struct Tag {
  std::string name;
  std::vector<std::pair<std::string, std::string>> attributes;
  bool isClosed = false;                                 // <circle/>

  // Null when there is no such attribute. The pointer leads into the vector, so it is good only
  // until the next Set or Remove.
  const std::string* Find(std::string_view key) const {
    for (const auto& [name, value] : attributes)
      if (name == key) return &value;
    return nullptr;
  }
  void Remove(std::string_view key) {
    std::erase_if(attributes, [&](const auto& attribute) { return attribute.first == key; });
  }
  // Removing first keeps a key from standing twice, which XML forbids; the attribute moves to the
  // end. The value must not be a reference into this same tag, whose attributes Remove shifts.
  void Set(std::string_view key, const std::string& value) { Remove(key), attributes.emplace_back(key, value); }
  std::string ToText() const {
    std::string text = "<" + name;
    // ReadTag ends a value at the kind of quote that opened it, so one that holds a double quote
    // stood in single quotes and has none of those inside.
    for (const auto& [key, value] : attributes) text += " " + key + "=" + (value.find('"') == value.npos ? "\"" + value + "\"" : "'" + value + "'");
    return text + (isClosed ? "/>" : ">");
  }
};

/// Nothing for what is no start tag, or damaged: the SVG parser names that.
std::optional<Tag> ReadTag(std::string_view text) {
  Tag tag;
  // Past the '<', with which the text has to begin.
  size_t at = 1;
  auto blanks = [&] { while (at < text.size() && std::isspace(static_cast<unsigned char>(text[at]))) ++at; };
  auto word = [&] {
    size_t from = at;
    while (at < text.size() && !std::isspace(static_cast<unsigned char>(text[at])) && !std::strchr("=/>", text[at])) ++at;
    return std::string(text.substr(from, at - from));
  };
  tag.name = word();
  // A doctype or an <?xml ...?> line ends here. Draw then hands it on as it was, and pushes no
  // group for it.
  if (tag.name.empty() || tag.name[0] == '!' || tag.name[0] == '?') return {};
  // Each round takes a key, '=' and a quoted value, with blanks allowed between them. Anything
  // else gives up on the whole tag.
  for (blanks(); at < text.size() && text[at] != '/' && text[at] != '>'; blanks()) {
    std::string key = word();
    blanks();
    if (key.empty() || at >= text.size() || text[at++] != '=') return {};
    blanks();
    if (at >= text.size() || (text[at] != '"' && text[at] != '\'')) return {};
    size_t end = text.find(text[at], at + 1);
    if (end == text.npos) return {};
    tag.attributes.emplace_back(std::move(key), text.substr(at + 1, end - at - 1));
    at = end + 1;
  }
  tag.isClosed = at < text.size() && text[at] == '/';
  return tag;
}

/// How much a transform enlarges lines.
float ScaleOf(const std::string& transform) {
  // The product of all scale() and matrix() parts; translations and rotations leave widths alone
  // and are passed over. Where x and y differ, the root of the change in area serves as the mean:
  // scale(2,0.5) gives 1, scale(2) gives 2, and matrix(3 0 0 3 5 5) gives the root of 9, so 3.
  float scale = 1;
  for (const auto& [word, matrix] : {std::pair{"scale(", false}, {"matrix(", true}})
    for (size_t at = transform.find(word); at != transform.npos; at = transform.find(word, at + 1)) {
      float n[4] = {};
      int count = 0;
      const char* from = transform.c_str() + at + std::strlen(word);
      // strtof moves nowhere at the closing bracket, which ends the loop with count at the numbers
      // found. A matrix needs its first four; the two that move it are not read.
      for (char* end = nullptr; count < 4; ++count, from = end + std::strspn(end, " ,")) {
        n[count] = std::strtof(from, &end);
        if (end == from) break;
      }
      if (matrix && count == 4) scale *= std::sqrt(std::abs(n[0] * n[3] - n[1] * n[2]));
      else if (!matrix && count > 0) scale *= std::sqrt(std::abs(n[0] * (count > 1 ? n[1] : n[0])));
    }
  return scale;
}

// Serves one drawing. The groups, the count of shaded shapes and isInterface carry over from tag
// to tag, so tags have to come in the order of the text.
class Drawer {
 public:
  // Keeps references into the palette, which has to hold "ink" and to outlive the Drawer.
  Drawer(const ArtValues& palette, bool hasOwnPens) : palette(palette), ink(palette.find("ink")->second), hasOwnPens(hasOwnPens) {}

  std::string Run(const std::string& svg) {
    std::string result;
    size_t done = 0;
    for (size_t open = 0; (open = svg.find('<', done)) != svg.npos;) {
      result.append(svg, done, open - done);
      bool isComment = svg.compare(open, 4, "<!--") == 0;
      size_t close = isComment ? svg.find("-->", open) : EndOfTag(svg, open);
      // The tag has no end. What stood before it is already in the result, so done moves up to the
      // '<', and the rest is added once, as written.
      if (close == svg.npos) { done = open; break; }
      done = close + (isComment ? 3 : 1);
      std::string text = svg.substr(open, done - open);
      if (isComment) result += text;
      else if (text.starts_with("</")) result += text, Leave();
      else {
        // Fail makes its line number from these two, so they are set before Draw can throw.
        at = open, source = &svg;
        std::string drawn = Draw(text);
        // Whatever a shape turns into stands on the lines on which it was written.
        drawn.append(size_t(std::max<ptrdiff_t>(0, std::count(text.begin(), text.end(), '\n') - std::count(drawn.begin(), drawn.end(), '\n'))), '\n');
        result += drawn;
      }
    }
    return result.append(svg, done);
  }

 private:
  // What a group hands down: the product of the scales from the outermost element to here, and the
  // nearest fill attribute, empty if there was none.
  struct Around { float scale = 1; std::string fill; };

  // A '>' inside quotes does not count: in <a b="x>y"> the last one is found. While a value is
  // open, quote holds the character that will close it.
  static size_t EndOfTag(const std::string& svg, size_t at) {
    for (char quote = 0; at < svg.size(); ++at) {
      if (quote) quote = svg[at] == quote ? '\0' : quote;
      else if (svg[at] == '"' || svg[at] == '\'') quote = svg[at];
      else if (svg[at] == '>') return at;
    }
    return svg.npos;
  }
  void Leave() { if (!groups.empty()) groups.pop_back(); }

  [[noreturn]] void Fail(const std::string& what) const {
    throw ContentFault(":" + std::to_string(1 + std::count(source->begin(), source->begin() + ptrdiff_t(at), '\n')) + ": " + what);
  }

  std::string Draw(const std::string& text) {
    std::optional<Tag> tag = ReadTag(text);
    if (!tag) return text;
    Around here = groups.empty() ? Around{} : groups.back();
    // At data-shown="0.5" a line of 3.2 is written as 3.2 / 0.5 = 6.4, and is 3.2 again when shown
    // at half size.
    if (auto* shown = tag->Find("data-shown")) here.scale *= std::strtof(shown->c_str(), nullptr);
    // Stays set for the rest of the drawing, also after this element has ended.
    if (tag->Find("data-interface") || tag->Find("data-coloring")) isInterface = true;
    if (auto* transform = tag->Find("transform")) here.scale *= ScaleOf(*transform);
    if (auto* fill = tag->Find("fill")) here.fill = *fill;
    // Widths are divided by the scale. A data-shown that is no number reads as 0 and ends here as
    // well.
    if (here.scale <= 0) Fail("a scale should be above 0");
    // Done for tags without classes too, since their end tags pop. A closed tag has no end tag,
    // and would leave its entry behind.
    if (!tag->isClosed) groups.push_back(here);

    std::string width, rest;
    bool isShaded = false, isTube = false, isUnder = false;
    if (auto* classes = tag->Find("class")) {
      // Words with a meaning here are taken out; the others are gathered in rest and stay in the
      // class attribute.
      std::istringstream words(*classes);
      for (std::string word; words >> word;) {
        if (word == "line" || word == "fine") width = word;
        else if (word == "shaded") isShaded = true;
        else if (word == "tube") isTube = true;
        else if (word == "under") isTube = isUnder = true;
        else rest += (rest.empty() ? "" : " ") + word;
      }
    }
    // Refused is only a stroke in the very colour of the ink, with neither an opacity nor a width
    // class. Strokes in other colours pass as drawn.
    auto* stroke = tag->Find("stroke");
    if (!hasOwnPens && stroke && *stroke == ink && !tag->Find("opacity") && !tag->Find("stroke-opacity") && width.empty())
      Fail("an outline of its own width: class=\"line\" or \"fine\" draws them all alike");
    // Nothing to rewrite: the text goes back untouched, with its own spacing and quotes.
    if (width.empty() && !isShaded && !isTube) return text;

    if (rest.empty()) tag->Remove("class");
    else tag->Set("class", rest);
    if (isTube) return Tube(*tag, isUnder, width.empty() ? "line" : width, here);
    // SVG fills a shape in black if no fill is named on it or around it, and an outline would
    // become a blot. A g is left alone, because its children would inherit the "none".
    if (here.fill.empty() && tag->name != "g") tag->Set("fill", "none");
    if (!isShaded) return Outlined(std::move(*tag), width, here).ToText();
    return Shaded(std::move(*tag), width, here);
  }

  // Inside scale(2) a line of 3.2 is written as 1.6, which the scale then draws as 3.2. The name
  // has to be in the palette, with interface_ before it for interface drawings.
  float WidthOf(const std::string& name, const Around& here) const {
    return std::strtof(palette.find(isInterface ? "interface_" + name : name)->second.c_str(), nullptr) / here.scale;
  }
  Tag Outlined(Tag tag, const std::string& width, const Around& here) const {
    if (width.empty()) return tag;
    tag.Set("stroke", ink);
    tag.Set("stroke-width", Number(WidthOf(width, here)));
    tag.Set("stroke-linejoin", "round");
    tag.Set("stroke-linecap", "round");
    return tag;
  }

  /// Its own colour with an edge below, or only that.
  std::string Tube(Tag tag, bool isUnder, const std::string& edgeWidth, const Around& here) const {
    // The tag is written out twice, once for each stroke, so it cannot have children. With `under`
    // the colour is not drawn, and need not be named.
    if (!tag.Find("stroke-width") || (!isUnder && !tag.Find("stroke")) || !tag.isClosed) Fail("a tube is one shape with a stroke and a stroke-width");
    const float width = std::strtof(tag.Find("stroke-width")->c_str(), nullptr);
    tag.Set("fill", "none");
    tag.Set("stroke-linejoin", "round");
    if (!tag.Find("stroke-linecap")) tag.Set("stroke-linecap", "round");
    Tag edge = tag;
    edge.Set("stroke", ink);
    // The outline shows on both sides of the colour: a bar of 10 with a line of 3.2 gets an edge
    // of 16.4, and the 10 painted over it leaves 3.2 on each side.
    edge.Set("stroke-width", Number(width + 2 * WidthOf(edgeWidth, here)));
    return edge.ToText() + (isUnder ? "" : tag.ToText());
  }

  /// The shape in its shade, over it the same in its own colour, a little towards the light and cut to the shape.
  std::string Shaded(Tag tag, const std::string& width, const Around& here) {
    const std::string shade = ShadeOf(here.fill);
    if (!tag.isClosed || shade.empty()) Fail("a shaded shape has no children, and a fill from the palette whose name has a _shade");
    std::string wrap = "<g";
    // These hold for the whole and move to the group. Left on the copies, an id would stand there
    // several times, and with an opacity the shade would show through the colour.
    for (const char* key : {"id", "transform", "opacity", "clip-path", "class"})
      if (auto* value = tag.Find(key)) {
        wrap += std::string(" ") + key + "=\"" + *value + "\"";
        tag.Remove(key);
      }
    Tag shape = tag;
    for (const char* key : {"fill", "stroke", "stroke-width"}) shape.Remove(key);
    // A clip is found by its id, so each shaded shape in the drawing needs another one.
    const std::string clip = "shaded" + std::to_string(++shadedCount);
    auto* wide = tag.Find("data-shade");
    // In the shape's own units: at scale 2 the usual 6 becomes 3, and the colour moves by -2.4 and
    // -3. As y grows downwards, that is left and up, and the shade shows at the right and below.
    const float away = (wide ? std::strtof(wide->c_str(), nullptr) : SHADE) / here.scale;
    Tag below = shape, light = shape, edge = Outlined(shape, width, here);
    below.Set("fill", shade);
    light.Set("fill", here.fill);
    edge.Set("fill", "none");
    // Later elements cover earlier ones: shade, colour, outline. The clip sits on the outer group,
    // because on the moved one it would move along and let the colour run over the edge.
    return wrap + "><clipPath id=\"" + clip + "\">" + shape.ToText() + "</clipPath>" + below.ToText() + "<g clip-path=\"url(#" + clip +
           ")\"><g transform=\"translate(" + Number(-0.8f * away) + "," + Number(-away) + ")\">" + light.ToText() + "</g></g>" +
           (width.empty() ? "" : edge.ToText()) + "</g>";
  }

  // Searched by value, since {{name}} has already been replaced by its colour. If several names
  // share the colour, the first that has a _shade decides; empty if none does.
  std::string ShadeOf(const std::string& fill) const {
    for (const auto& [name, value] : palette)
      if (value == fill)
        if (auto shade = palette.find(name + "_shade"); shade != palette.end()) return shade->second;
    return {};
  }

  const ArtValues& palette;
  const std::string& ink;
  const bool hasOwnPens;
  std::vector<Around> groups;
  const std::string* source = nullptr;
  size_t at = 0;                                         // of the tag, in the source
  int shadedCount = 0;
  bool isInterface = false;
};

}  // namespace

ArtValues ReadPalette(const std::filesystem::path& art) {
  ArtValues palette;
  for (const char* file : {"palette.txt", "pieces.txt"})
    if (std::filesystem::exists(art / file)) ReadArtValues(ReadFile(art / file), palette);
  // A value with a line break would push down all lines after it, and faults would be given wrong
  // numbers.
  for (auto& [name, value] : palette) std::replace(value.begin(), value.end(), '\n', ' ');
  // Only fills gaps: try_emplace leaves alone what the files have set.
  for (const auto& [name, otherwise] : {std::pair{"ink", "#6b2d4a"}, {"line", "3.2"}, {"fine", "2.2"}, {"interface_line", "6"}, {"interface_fine", "4"}})
    palette.try_emplace(name, otherwise);
  return palette;
}

std::string ExpandDrawing(const ArtValues& palette, std::string_view path, const std::string& svg) {
  std::string expanded;
  std::istringstream lines(svg);
  int number = 1;
  for (std::string line; std::getline(lines, line); ++number) {
    if (number > 1) expanded += '\n';
    try {
      expanded += ExpandArt(palette, line);
    } catch (const std::runtime_error& fault) {
      throw ContentFault(":" + std::to_string(number) + ": " + fault.what());
    }
  }
  const bool hasOwnPens = std::any_of(std::begin(OWN_PENS), std::end(OWN_PENS), [&](std::string_view folder) { return path.starts_with(folder); });
  return Drawer(palette, hasOwnPens).Run(expanded);
}
