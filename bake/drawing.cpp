/*
 * Reads an SVG text twice. A plain markup pass collects the attributes of the root, its named
 * groups and its places; librsvg then draws each group, or the whole, onto one cairo surface, from
 * which the visible pixels are cut out. Marked places need the first pass alone. Every fault
 * leaves as a ContentFault whose text begins with ":", so that a file name can be set before it.
 */
#include "bake/drawing.h"
#include <librsvg/rsvg.h>
#include <cmath>
#include <cstring>
#include <map>
#include <memory>
#include <set>
#include "bake/coloring_page.h"
#include "bake/pack.h"

namespace {

/// Of one element.
struct Attributes : std::map<std::string, std::string> {
  // Noted while parsing, so that a fault found later can still name the element's line.
  int line = 0;
  [[noreturn]] void Fail(const std::string& what) const { throw ContentFault(":" + std::to_string(line) + ": " + what); }
};

/// What the baker has to know of a drawing beyond its looks: the svg element's attributes and the parts'.
struct Outline {
  Attributes svg;
  std::vector<Attributes> parts;   // top-level `<g>` with an id
  std::vector<Attributes> places;  // top-level `<place>`
  int depth = 0;
};

void OnElement(GMarkupParseContext* context, const char* name, const char** keys, const char** values, void* data, GError**) {
  auto& outline = *static_cast<Outline*>(data);
  // Raised before the early return below, since the end of every element lowers it again. The root
  // has depth 0, its direct children 1.
  int depth = outline.depth++;
  const bool isPlace = std::strcmp(name, "place") == 0;
  if (depth > 1 || (depth == 1 && !isPlace && std::strcmp(name, "g") != 0)) return;
  Attributes attributes;
  g_markup_parse_context_get_position(context, &attributes.line, nullptr);
  for (; *keys; ++keys, ++values) attributes[*keys] = *values;
  if (depth == 0) outline.svg = std::move(attributes);
  else if (isPlace) outline.places.push_back(std::move(attributes));
  else if (attributes.contains("id")) outline.parts.push_back(std::move(attributes));
}

void OnElementEnd(GMarkupParseContext*, const char*, void* data, GError**) { --static_cast<Outline*>(data)->depth; }

/// A library's message as a fault; "Error on line 3 char 7: text" turns into ":3:7: text" as compilers write it.
[[noreturn]] void Throw(GError* error) {
  // Copied first, as the message is freed along with the error.
  std::string text = error->message;
  g_error_free(error);
  int line = 0, column = 0, length = 0;
  // `length` stays 0 unless the text matches up to the blank after the colon, so both checks are
  // needed before cutting there.
  if (std::sscanf(text.c_str(), "Error on line %d char %d: %n", &line, &column, &length) == 2 && length)
    text = ":" + std::to_string(line) + ":" + std::to_string(column) + ": " + text.substr(size_t(length));
  throw ContentFault(text.front() == ':' ? text : ": " + text);
}

Outline ReadOutline(const std::string& svg) {
  Outline outline;
  GMarkupParser parser{OnElement, OnElementEnd, nullptr, nullptr, nullptr};
  std::unique_ptr<GMarkupParseContext, decltype(&g_markup_parse_context_free)> context(
      g_markup_parse_context_new(&parser, GMarkupParseFlags(0), &outline, nullptr), g_markup_parse_context_free);
  GError* error = nullptr;
  // The second call reports a document that stops before its elements are closed.
  if (!g_markup_parse_context_parse(context.get(), svg.data(), gssize(svg.size()), &error) ||
      !g_markup_parse_context_end_parse(context.get(), &error))
    Throw(error);
  return outline;
}

/// The numbers of an attribute, or none when it is absent. Any other amount than `count` is a fault.
std::vector<float> Numbers(const Attributes& attributes, const std::string& key, size_t count) {
  auto found = attributes.find(key);
  // An empty result means only that the attribute is absent: one that is there without numbers
  // fails the count below.
  if (found == attributes.end()) return {};
  std::vector<float> numbers;
  const char* at = found->second.c_str();
  for (char* end = nullptr;; at = end) {
    at += std::strspn(at, " ,\t\n");
    float number = float(g_ascii_strtod(at, &end));
    // Nothing more could be read: either the text is at its end, or `at` stands on something else,
    // which is a fault below. "10 20px" yields 10 and 20 and stops at "p".
    if (end == at) break;
    numbers.push_back(number);
  }
  if (numbers.size() != count || *at || !std::ranges::all_of(numbers, [](float f) { return std::isfinite(f); }))
    attributes.Fail(key + "=\"" + found->second + "\" should be " + std::to_string(count) + " number" + (count > 1 ? "s" : ""));
  return numbers;
}

// Overrides only what the element itself states, so a part keeps the drawing's pivot and border
// otherwise. The picture's size must be set before. The pivot turns from pixels, y down, into
// shares, y up: "50 25" in a drawing of 200 by 100 becomes 0.25, 0.75.
void ReadPlace(const Attributes& attributes, BakedPicture& picture) {
  if (auto pivot = Numbers(attributes, "data-pivot", 2); !pivot.empty())
    picture.pivot = {pivot[0] / picture.size.x, 1 - pivot[1] / picture.size.y};
  if (auto border = Numbers(attributes, "data-border", 4); !border.empty())
    std::copy(border.begin(), border.end(), picture.border.begin());
}

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Canvas = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

/// Keeps what is visible. One transparent pixel stays around it, so that edges remain smooth when the picture turns;
/// where the surface ends there is none, so that tiles meet without a seam. `around` pixels of it lie on each side of the drawing.
void Trim(cairo_surface_t* surface, float scale, int around, BakedPicture& picture) {
  int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
  // Cairo gives the stride in bytes, and a row may be longer than the picture is wide.
  int stride = cairo_image_surface_get_stride(surface) / 4;
  auto* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface));
  int left = width, right = -1, top = height, bottom = -1;
  for (int y = 0; y < height; ++y) {
    const uint32_t* row = pixels + ptrdiff_t(y) * stride;
    int first = 0;
    while (first < width && !row[first]) ++first;
    // Empty rows must be left out here, or the search from the right would find no pixel to stop
    // at.
    if (first == width) continue;
    int last = width - 1;
    while (!row[last]) --last;
    left = std::min(left, first), right = std::max(right, last);
    top = std::min(top, y), bottom = y;
  }
  // Nothing is visible: width and height stay 0, and Pack gives such a picture no place.
  if (right < 0) return;
  left = std::max(left - 1, 0), top = std::max(top - 1, 0);
  right = std::min(right + 1, width - 1), bottom = std::min(bottom + 1, height - 1);

  picture.width = right - left + 1, picture.height = bottom - top + 1;
  // Back from surface pixels to drawing pixels: at scale 2 with 10 pixels around, a left edge at
  // 30 becomes (30 - 10) / 2 = 10. What overflows to the left or top gets a negative position.
  picture.trim = {float(left - around) / scale, float(top - around) / scale, float(picture.width) / scale, float(picture.height) / scale};
  picture.pixels.reserve(size_t(picture.width) * size_t(picture.height));
  for (int y = top; y <= bottom; ++y)
    for (int x = left; x <= right; ++x) {
      uint32_t p = pixels[ptrdiff_t(y) * stride + x];   // blue in the lowest byte
      // Swaps red and blue and leaves alpha and green: 0xff102030 becomes 0xff302010.
      picture.pixels.push_back((p & 0xff00ff00) | (p & 0xff) << 16 | (p >> 16 & 0xff));
    }
}

/// The drawing's width and height, from its viewBox where it has no others.
Vec2 SizeOf(const Outline& outline) {
  // One missing side is enough to take both from the viewBox. Units are a fault, as Numbers
  // accepts nothing after the number.
  for (const char* side : {"width", "height"})
    if (!outline.svg.contains(side)) {
      auto box = Numbers(outline.svg, "viewBox", 4);
      return box.empty() ? Vec2() : Vec2{box[2], box[3]};
    }
  return {Numbers(outline.svg, "width", 1)[0], Numbers(outline.svg, "height", 1)[0]};
}

Json PlacesIn(const Outline& outline) {
  Json places;
  auto add = [&](const std::string& name, const std::vector<float>& at) { places.Set(name, JsonList{at[0], at[1]}); };
  const Vec2 middle = SizeOf(outline) * 0.5f;
  auto pivot = Numbers(outline.svg, "data-pivot", 2);
  // The entry "" is there for every drawing, with the middle as its default; a part gets an entry
  // only with a pivot of its own.
  add("", pivot.empty() ? std::vector{middle.x, middle.y} : pivot);
  std::set<std::string> names;                           // of two with one name, only the first would be drawn
  // Parts and places share one set of names, since they end up as keys of the same object.
  auto take = [&](const Attributes& element) {
    if (!names.insert(element.at("id")).second) element.Fail("a second '" + element.at("id") + "'");
  };
  for (const Attributes& part : outline.parts) {
    take(part);
    if (auto own = Numbers(part, "data-pivot", 2); !own.empty()) add(part.at("id"), own);
  }
  for (const Attributes& place : outline.places) {
    const auto x = Numbers(place, "x", 1), y = Numbers(place, "y", 1);
    // Has to come before `take`, which relies on the id being there.
    if (!place.contains("id") || x.empty() || y.empty()) place.Fail("a <place> needs an id, x and y");
    take(place);
    add(place.at("id"), {x[0], y[0]});
  }
  return places;
}

}  // namespace

Json PlacesOf(const std::string& svg) { return PlacesIn(ReadOutline(svg)); }

std::vector<BakedPicture> BakeDrawing(const std::string& path, const std::string& svg, float scale) {
  Outline outline = ReadOutline(svg);
  PlacesIn(outline);                       // names what is wrong with them
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> drawing(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
  if (!drawing) Throw(error);

  const Vec2 size = SizeOf(outline);
  if (!(size.x > 0 && size.y > 0)) outline.svg.Fail("the drawing has no width and height");
  const double width = size.x, height = size.y;
  if (auto own = Numbers(outline.svg, "data-scale", 1); !own.empty()) scale = own[0];
  if (scale <= 0) outline.svg.Fail("data-scale should be above 0");
  // Comes after the drawing's own scale, so that this is limited too: a side of 4088 is baked at
  // 0.5 at most, as 2044 pixels.
  scale = std::min(scale, float(LARGEST_PICTURE / std::max(width, height)));

  BakedPicture blank;
  blank.size = size;
  // Every picture starts as a copy of this one and so inherits the drawing's size, pivot and
  // border.
  ReadPlace(outline.svg, blank);

  // Overflowing parts may reach beyond the drawing, by half of its longer side.
  const int around = outline.svg["overflow"] == "visible" ? int(std::max(width, height) * scale / 2) : 0;
  // The small deduction absorbs rounding errors: 100 * 1.1f is slightly above 110 and would
  // otherwise take 111 pixels.
  auto pixels = [=](double length) { return int(std::ceil(length * scale - 0.001)) + 2 * around; };
  const bool isPage = outline.svg["data-coloring"] == "1";
  // JoinColoringPage places layers by whole pixels in a picture of the drawing's size, so one
  // drawing pixel must be exactly one baked pixel. A width of 100.5 would give 101 and is refused.
  if (isPage && (pixels(width) != width || pixels(height) != height)) outline.svg.Fail("a coloring page needs whole pixels, scale 1 and no overflow");
  Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels(width), pixels(height)), cairo_surface_destroy);
  RsvgRectangle viewport{0, 0, width, height};
  std::vector<BakedPicture> pictures;
  // Draws one part, or the whole drawing for null, and appends the trimmed result to `pictures`.
  auto render = [&](const Attributes* part) {
    Canvas canvas(cairo_create(surface.get()), cairo_destroy);
    // The surface is used again for each picture, so the previous one has to be wiped off.
    cairo_set_operator(canvas.get(), CAIRO_OPERATOR_CLEAR);
    cairo_paint(canvas.get());
    cairo_set_operator(canvas.get(), CAIRO_OPERATOR_OVER);
    // Moved before scaling, because `around` counts baked pixels, not drawing pixels.
    cairo_translate(canvas.get(), around, around);
    cairo_scale(canvas.get(), scale, scale);
    // Serves both as librsvg's name for the element and as the end of the picture's path.
    std::string id = part ? "#" + part->at("id") : "";
    bool rendered = part ? rsvg_handle_render_layer(drawing.get(), canvas.get(), id.c_str(), &viewport, &error)
                         : rsvg_handle_render_document(drawing.get(), canvas.get(), &viewport, &error);
    if (!rendered) Throw(error);
    // Cairo must finish its drawing before Trim reads the pixels directly.
    cairo_surface_flush(surface.get());
    BakedPicture& picture = pictures.emplace_back(blank);
    picture.path = path + id;
    if (part) ReadPlace(*part, picture);
    Trim(surface.get(), scale, around, picture);
  };
  for (const Attributes& part : outline.parts) render(&part);
  // Joined before the whole is rendered, which would otherwise be taken for one more layer.
  if (isPage) pictures = JoinColoringPage(path, std::move(pictures));
  if (outline.parts.empty() || isPage || outline.svg["data-whole"] == "1") render(nullptr);
  return pictures;
}

BakedPicture StandInPicture(const std::string& path) {
  constexpr int SIDE = 64;
  BakedPicture picture;
  picture.path = path;
  picture.width = picture.height = SIDE;
  picture.size = {SIDE, SIDE};
  picture.trim = {0, 0, SIDE, SIDE};
  // Squares of 16 pixels: where x / 16 + y / 16 is odd they are magenta, elsewhere black, all
  // opaque.
  for (int y = 0; y < SIDE; ++y)
    for (int x = 0; x < SIDE; ++x) picture.pixels.push_back((x / 16 + y / 16) % 2 ? 0xffff00ff : 0xff000000);
  return picture;
}
