#pragma once
#include "engine/scene/animator.h"
#include "engine/scene/template.h"
#include "game/frame/input/touchable.h"

/// All who sit on the stands. They follow the game, and wave back to who taps on them.
class BasketballCrowd : public Touchable {
 public:
  void Watch(const char* what) { Find<Animator>()->Play(what); }       // "hit" or "miss"

  void OnTouch(const PelTouchPtr& touch) override;

  Template greeting{"fx/hearts"};              // where the finger is

  BOOST_DESCRIBE_CLASS(BasketballCrowd, (Touchable), (greeting), (), ())
};
