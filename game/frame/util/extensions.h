#pragma once
#include <map>
#include <string_view>
#include <vector>
#include "engine/base/find.h"
#include "engine/base/math.h"
#include "engine/base/random.h"

/// Small rules that rooms, toys, creatures and mini-games share.
class MathHelper {
 public:
  /// The arc of every jump: straight in x and z, and at t = 0.5 `height` above the straight line. Past its end only y
  /// goes on.
  static Vec3 Parabola(const Vec3& start, const Vec3& end, float height, float t) {
    Vec3 at = Lerp(start, end, t);
    at.y += ParabolaHelper(t, height);
    return at;
  }
  static float ParabolaHelper(float x, float height) { return 4 * height * x - 4 * height * x * x; }
  /// `areaBounds` holds the lower and the upper bound; both belong to the area.
  static bool IsInAreaBounds(Vec2 areaBounds, float position) { return areaBounds.x <= position && position <= areaBounds.y; }
  static float Remap(float value, float from1, float to1, float from2, float to2) {
    return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
  }
};

/// The range from x to y, widened so that it includes that place.
inline Vec2 Including(Vec2 range, float place) { return {std::min(range.x, place), std::max(range.y, place)}; }

/// An element by chance; an empty value when there is none.
template <class T>
T GetRandomItemFromList(const std::vector<T>& list) { return list.empty() ? T{} : Random::Pick(list); }

/// The lists that the map holds for the keys, one after another in the order of the keys.
template <class K, class V>
void AppendItemsFromDictionary(std::vector<V>& destination, const std::map<K, std::vector<V>>& dictionary, const std::vector<K>& keys) {
  for (const K& key : keys) {
    const std::vector<V> items = FindOr(dictionary, key);
    destination.insert(destination.end(), items.begin(), items.end());
  }
}

/// Reads "RGBA(1.000, 0.500, 0.000, 1.000)"; anything else is magenta.
Color ToColor(std::string_view text);
