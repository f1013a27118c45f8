#pragma once
#include <algorithm>
#include <iterator>

template <class List, class Value>
bool Contains(const List& list, const Value& value) { return std::find(std::begin(list), std::end(list), value) != std::end(list); }

/// The first element whose member has that value, null when there is none: FindBy(rows, &Row::type, type)
template <class List, class Member, class Value>
auto* FindBy(List& list, Member member, const Value& value) {
  auto found = std::ranges::find(list, value, member);
  return found == std::end(list) ? nullptr : &*found;
}

/// What the map holds for the key, or another value when it holds none.
template <class Map>
typename Map::mapped_type FindOr(const Map& map, const typename Map::key_type& key, typename Map::mapped_type otherwise = {}) {
  auto found = map.find(key);
  return found == map.end() ? otherwise : found->second;
}
