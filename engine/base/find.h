#pragma once
#include <algorithm>
#include <iterator>

template <class List, class Value>
bool Contains(const List& list, const Value& value) { return std::find(std::begin(list), std::end(list), value) != std::end(list); }

/// What the map holds for the key, or another value when it holds none.
template <class Map>
typename Map::mapped_type FindOr(const Map& map, const typename Map::key_type& key, typename Map::mapped_type otherwise = {}) {
  auto found = map.find(key);
  return found == map.end() ? otherwise : found->second;
}
