/*
 * Reads a colour from text: cuts off the start and the closing bracket, turns commas into spaces
 * and parses what lies between.
 */
#include "game/frame/util/extensions.h"
#include "engine/base/text.h"

Color ToColor(std::string_view text) {
  constexpr Color NONE{1, 0, 1, 1};
  constexpr std::string_view START = "RGBA(";
  if (text.find(START) == text.npos || text.size() <= START.size()) return NONE;
  std::string inner(text.substr(START.size(), text.size() - START.size() - 1));
  std::replace(inner.begin(), inner.end(), ',', ' ');
  // Channels that the text leaves out stay 0, and numbers after the fourth are passed over.
  float values[4] = {};
  size_t count = 0;
  for (const std::string& part : Split(inner, ' ')) {
    // A comma followed by a space becomes two spaces, which yields an empty part.
    if (part.empty() || count == std::size(values)) continue;
    std::optional<float> value = ParseFloat(part);
    if (!value) return NONE;
    values[count++] = *value;
  }
  return {values[0], values[1], values[2], values[3]};
}
