/*
 * Looks up the points that drawings mark, in a table parsed once from places.json, and turns pixel
 * positions into offsets in units. The content folder must be set before the first lookup, since
 * the parsed table is kept.
 */
#include "engine/data/drawing_places.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"

namespace {
constexpr float PIXEL = 0.01f;                       // units

const Json& AllPlaces() {
  static const Json places = Json::Parse(Files::Read(Files::ContentPath("places.json")).value_or(""));
  return places;
}
const Json& At(std::string_view place) {
  // "toys/trampoline#seat" splits at 15 into the drawing and "seat"; without a '#' the second name
  // is empty.
  const size_t mark = std::min(place.find('#'), place.size());
  return AllPlaces()[place.substr(0, mark)][place.substr(std::min(mark + 1, place.size()))];
}
}  // namespace

bool DrawingPlaces::Exists(std::string_view place) { return At(place).Size() == 2; }

Vec2 DrawingPlaces::InDrawing(std::string_view place) {
  const Json& found = At(place);
  if (found.Size() != 2) LogError(Text("no drawing marks the place '", place, "'"));
  return {found[0].Float(), found[1].Float()};
}

Vec2 DrawingPlaces::Find(std::string_view place, std::string_view from) {
  const Vec2 origin = InDrawing(Text(place.substr(0, place.find('#')), from.empty() ? "" : "#", from));
  // A mark at 130, 40 seen from 100, 90 gives 0.3, 0.5: y is turned over.
  return (InDrawing(place) - origin) * Vec2{PIXEL, -PIXEL};
}
