#pragma once
#include <vector>
#include <boost/describe.hpp>
#include "engine/base/math.h"

/// Colours along a way from 0 to 1; beyond its ends the outer ones hold.
struct Gradient {
  struct Key {
    float at = 0;
    Color color;
    BOOST_DESCRIBE_CLASS(Key, (), (at, color), (), ())
  };
  std::vector<Key> keys;       // by `at`

  Color At(float t) const;     // white without keys
};
BOOST_DESCRIBE_STRUCT(Gradient, (), (keys))

/// An authored course of a value: points [t, value], joined smoothly without overshoot; beyond its ends the outer ones hold.
struct Curve {
  std::vector<Vec2> points;    // by t

  float At(float t, float without = 1) const;
};
BOOST_DESCRIBE_STRUCT(Curve, (), (points))
