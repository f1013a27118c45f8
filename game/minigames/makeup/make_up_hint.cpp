#include "engine/scene/tween.h"
#include "game/minigames/makeup/make_up_controller.h"

// Shows where to paint, and how.

namespace {
constexpr float OUTLINE_TIME = 0.5f;           // seconds
constexpr Vec3 TIP{0.35f, -0.4f, 0};           // units from the tool's tip to its middle
constexpr float LIFT = 15;                     // pixels of the drawing beyond lashes, from where to where they are brushed
constexpr float SWING = 90;                    // such pixels that it rubs to the side, at most
constexpr float ALPHA = 0.94f, FADE_TIME = 0.35f, WAY_TIME = 4, SWING_TIME = 0.25f, LASH_TIME = 1;             // seconds
}  // namespace

void MakeUpController::ShowOutline() {
  constexpr int CORNERS = 40;
  constexpr float AROUND = 1.25f, LEAST = 45;            // of what is to be painted; pixels of the drawing
  const Rect& area = painting->Area();
  const Vec2 reach(std::max(area.width / 2 * AROUND, LEAST), std::max(area.height / 2 * AROUND, LEAST));
  hintRenderer->points.clear();
  for (int i = 0; i < CORNERS; ++i) {
    const float turn = 360 * DEG_TO_RAD * float(i) / CORNERS;
    hintRenderer->points.push_back(OnFace(area.Center() + Vec2(reach.x * std::cos(turn), reach.y * std::sin(turn))));
  }
  SceneObject* object = hintRenderer->Object();
  Tweens::Cancel(object);
  object->SetActive(true);
  hintRenderer->SetColor(hintRenderer->GetColor().WithAlpha(0));
  Tweens::Fade(object, 1, OUTLINE_TIME);
}

/// The tool's picture goes over what is to be painted as the player should: rubbing all over it, or up the lashes again and again.
void MakeUpController::ShowHint() {
  if (std::exchange(isHintShown, true)) return;
  SceneObject* tool = hint->Object();
  SceneObject* way = tool->Parent();
  for (SceneObject* one : {tool, way}) Tweens::Cancel(one);
  way->SetActive(true);
  tool->SetLocalPosition(TIP);
  hint->color.a = 0;
  Tweens::Fade(tool, ALPHA, FADE_TIME).SetDelay(OUTLINE_TIME);
  const Rect& area = painting->Area();
  const auto go = [&](Vec2 from, Vec2 to, float seconds) {
    way->SetLocalPosition(OnFace(from) + Vec3(0, 0, way->LocalPosition().z));
    return Tweens::MoveLocal(way, OnFace(to) + Vec3(0, 0, way->LocalPosition().z), seconds);
  };
  if (painting->Mode() == MakeUpApplyMode::EyelashesPaint) {
    go({area.Center().x, area.y + area.height + LIFT}, {area.Center().x, area.y - LIFT}, LASH_TIME).SetEase(Ease::InOutSine).SetRepeat(-1);
    return;
  }
  const float swing = std::min(area.width, SWING);
  go(area.Min(), {area.Right() - swing, area.y + area.height}, WAY_TIME).SetThereAndBack();
  Tweens::MoveLocalX(tool, TIP.x + swing / 100, SWING_TIME).SetEase(Ease::InSine).SetThereAndBack();
}

void MakeUpController::HideHint(float delay) {
  if (!std::exchange(isHintShown, false)) return;
  SceneObject* tool = hint->Object();
  Tweens::Fade(tool, 0, FADE_TIME).SetDelay(delay).OnComplete([tool] { tool->Parent()->SetActive(false); });
}
