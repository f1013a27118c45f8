#pragma once
#include <functional>
#include "engine/base/math.h"

class SceneObject;

constexpr float REVEAL_LANDING = 0.7f;     // seconds until the thing lands: the moment's sound is timed for it

/// What flies apart with the flash.
enum class RevealParts { None, Shells, Ribbons };

struct RevealLook {
  RevealParts parts = RevealParts::None;
  float size = 1;                      // of the thing, in grown creatures
  float middle = 0.95f;                // above its position, in its size; 0 for what hangs on a wall
  float restScale = 1;                 // the object's own scale at rest
};

/// The great moment, one for all: eggs that hatch, friends that grow up, gifts, prizes, trophies. A flash covers the exchange,
/// so make the new thing first and tell this in the same frame; a ring goes round it, and it lands with a bounce.
///
///     Reveal(adult->skeletonAnimation->Object(), {.parts = RevealParts::Ribbons});
///
/// `thing` stands on its position. Nothing else may move or scale that object meanwhile: take what shows the thing, not what
/// walks. It takes 1.2 seconds; told again before that, it only flashes anew.
void Reveal(SceneObject* thing, const RevealLook& look = {});

/// Its movement alone: out of the flash, up by `high` in the thing's own space, and down again with a bounce.
void LeapAndLand(SceneObject* thing, float high, float restScale, std::function<void()> onLanded);
