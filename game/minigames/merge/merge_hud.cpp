/*
 * Shows the player what to do, how far the level is and the rainbow of a power-up, in three
 * components that don't call one another. A new hint first stops the last one's tweens. A step
 * flies to the bar as a star, and the bar fills only when it arrives; Init must come first, as it
 * sets the total. One tween draws the rainbow point by point, and a timed call puts it away.
 */
#include "game/minigames/merge/merge_hud.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/merge/merge_game_sounds.h"

namespace {
constexpr Vec3 TIP{0.1f, 0.5f, -6}, CIRCLE{-0.03f, 0.6f, -5.9f};       // from the place to the hand, and to what spreads below it
constexpr float HINT_ROTATION_Z = 45;
constexpr Vec3 TAP_WAY{-0.3f, 0.3f, 0};
constexpr float SCALE_IN_ANIM_DURATION = 0.7f, DRAG_TIME = 1.4f, FADE_TIME = 1, DIMMED = 0.3f;
constexpr float RAINBOW_DRAW_DURATION = 0.5f, RAINBOW_FADE_TIME = 1.5f, RAINBOW_TIME = 3.5f, RAINBOW_CURVE_HEIGHT = 3.5f;
}  // namespace

// ---- The finger ----

void MergeTutorialHints::SetActive(bool isEnabled) {
  HideHint();
  // With nothing dimmed the hints go at once; otherwise they stay until the dimming has faded to
  // 0.
  if (isEnabled || !fade->IsActive()) return Object()->SetActive(isEnabled);
  Tweens::Cancel(fade.Get());
  Tweens::Fade(fade.Get(), 0, FADE_TIME).OnComplete([this] { Object()->SetActive(false); });
}

void MergeTutorialHints::HideHint() {
  for (const Ref<SceneObject>& one : {hint, circleHint}) {
    Tweens::Cancel(one.Get());
    one->SetActive(false);
  }
}

void MergeTutorialHints::ShowHand(const Vec3& place, std::function<void()> then) {
  HideHint();
  // HideHint leaves the dimming alone, so it starts with the first hint and holds while hints
  // change.
  if (dims && !fade->IsActive()) {
    fade->SetActive(true);
    Tweens::Fade(fade.Get(), DIMMED, FADE_TIME);
  }
  hint->SetActive(true);
  // The place's own depth is dropped, so the hand keeps z = -6 whatever it points at: a place at
  // (2, 1) puts it at (2.1, 1.5, -6).
  hint->SetPosition(Vec3(place.x, place.y) + TIP);
  hint->SetLocalAngle(HINT_ROTATION_Z);
  hint->SetLocalScale(0);
  Tweens::Scale(hint.Get(), 1, SCALE_IN_ANIM_DURATION).SetEase(Ease::OutBounce).OnComplete(std::move(then));
}

void MergeTutorialHints::ShowTapHint(const Vec3& place) {
  ShowHand(place, [this] { Tweens::Move(hint.Get(), hint->Position() + TAP_WAY, SCALE_IN_ANIM_DURATION).SetEase(Ease::InQuad).SetThereAndBack(); });
  circleHint->SetActive(true);
  circleHint->SetPosition(Vec3(place.x, place.y) + CIRCLE);
  circleHint->SetLocalScale(0);
  Tweens::Scale(circleHint.Get(), 1, SCALE_IN_ANIM_DURATION).SetEase(Ease::OutBounce).SetDelay(0.3f);
}

void MergeTutorialHints::ShowDragHint(const Vec3& from, const Vec3& to) {
  const Vec3 end(to.x, to.y, TIP.z);
  ShowHand(from, [this, end] { Tweens::Move(hint.Get(), end, DRAG_TIME).SetEase(Ease::OutQuad).SetRepeat(-1); });
}

// ---- The bar ----

void MergeProgressBarController::Init(float totalStepsCount, bool isGameEndless) {
  // A hidden bar also keeps SpawnParticlesAndUpdateBar from sending stars.
  Object()->SetActive(!isGameEndless);
  total = totalStepsCount;
  initialBarColor = progressBarFill->GetColor();
  progressBarFill->fillAmount = 0;
}

void MergeProgressBarController::SpawnParticlesAndUpdateBar(float stepsCount, const Vec3& from) {
  if (!Object()->IsActive()) return;
  const Vec3 icon = barIcon->Position();
  // The icon is placed on the screen and the star in the world, so the goal is worked out at the
  // star's depth.
  const Vec3 to = Camera::Main()->ToWorld({icon.x, icon.y}, from.z);
  SceneObject* star = starBurst.Instantiate(nullptr, from);
  const float height = from.y + 0.5f;
  Tweens::Path(star, {from, {(from.x + to.x) / 1.5f, height, from.z}, {(from.x + to.x) / 3, height, from.z}, to}, 0.5f)
      .SetEase(Ease::OutQuad)
      .OnComplete([this, stepsCount] { PlayFillAnimation(stepsCount); });
  Tweens::Scale(star, 0, 0.3f).SetDelay(0.3f);
  star->Destroy(1.1f);
  SoundController::Play(MergeGameSounds::StarFly, {.volume = 0.75f, .spatial = true, .x = from.x});
}

void MergeProgressBarController::PlayFillAnimation(float stepsCount) {
  SceneObject* bar = progressBarFill->Object();
  Tweens::Cancel(bar);
  // An earlier highlight may have been cut off halfway; without this the new one would start from
  // a mixed colour and return to it.
  progressBarFill->SetColor(initialBarColor);
  Tweens::Tint(bar, progressBarHighlight, 0.3f).SetEase(Ease::OutQuad).SetThereAndBack(2);
  // Starts from the fill now shown, so a cut-off animation goes on without a jump. stepsCount is
  // the sum so far, not an increase: 3 of 4 gives 0.75, and 5 of 4 stays at 1.
  Tweens::Value(bar, progressBarFill->fillAmount, Clamp01(stepsCount / total), 0.6f, [this](float share) { progressBarFill->fillAmount = share; })
      .SetEase(Ease::OutQuad);
  Tweens::Pulse(barIcon.Get(), 1.15f, 0.3f).SetEase(Ease::OutQuad);
  iconParticles->Play();
  if (stepsCount >= total) {
    Tweens::Scale(giftIcon.Get(), 0, 0.8f).SetEase(Ease::OutQuart).OnComplete([this] { giftIcon->SetActive(false); });
    SoundController::Play(MergeGameSounds::BarFill, {.volume = 0.6f, .spatial = true, .pitch = 1});
  }
  SoundController::Play(MergeGameSounds::StarCollect, {.volume = 0.7f, .spatial = true, .pitch = 1});
}

// ---- The rainbow ----

void MergePowerUpBackgroundEffect::Play(const Vec3& from, const Vec3& to) {
  // A Stop still due from an earlier rainbow would hide this one too soon.
  CancelCalls();
  SceneObject* trail = rainbowTrail->Object();
  Object()->SetActive(true);
  Tweens::Cancel(trail);
  trail->SetPosition(from);
  rainbowTrail->Play();
  for (const Ref<LineRenderer>& stripe : stripes) {
    stripe->points.clear();
    Tweens::Cancel(stripe->Object());
    stripe->color.a = 1;
    // Starts after 3.5 - 1.5 = 2 seconds, so the stripes have faded just when Stop is due.
    Tweens::Fade(stripe->Object(), 0, RAINBOW_FADE_TIME).SetDelay(RAINBOW_TIME - RAINBOW_FADE_TIME);
  }
  Tweens::Value(trail, 0, 1, RAINBOW_DRAW_DURATION, [=, this](float t) {
    trail->SetPosition(MathHelper::Parabola(from, to, RAINBOW_CURVE_HEIGHT, t));
    DrawStripes(from, to, t);
  });
  Tweens::Cancel(lightRenderer->Object());
  lightRenderer->color.a = 0;
  Tweens::Fade(lightRenderer->Object(), 0.7f, 1.25f).SetThereAndBack(2);
  CallLater(RAINBOW_TIME, [this] { Stop(); });
}

void MergePowerUpBackgroundEffect::DrawStripes(const Vec3& from, const Vec3& to, float until) const {
  constexpr float STEP = 0.02f;                // of the way
  constexpr float APART = 0.97f;               // of their width: nothing shines through between them
  const auto at = [&](float t) { return MathHelper::Parabola(from, to, RAINBOW_CURVE_HEIGHT, t); };
  // With five stripes this runs 2, 1, 0, -1, -2, so the middle one lies on the arc itself.
  float outwards = float(stripes.size() - 1) / 2;          // from the arc's middle, in widths
  for (const Ref<LineRenderer>& stripe : stripes) {
    // The number of points tells where to go on: 10 points mean t = 0.2. Half a step of tolerance
    // lets t = 1 in despite rounding, so a whole stripe has 51 points.
    for (float t = float(stripe->points.size()) * STEP; t < until + STEP / 2; t += STEP) {
      const Vec3 along = at(t + STEP) - at(t - STEP);
      // At right angles to the way, with the sign taken from its direction, so that it points
      // upwards whether the rainbow runs left or right and the first stripe stays outermost.
      const Vec2 up = Vec2(along.y, -along.x).Normalized() * (along.x < 0 ? 1.0f : -1.0f);
      stripe->points.push_back(at(t) + Vec3(up * (outwards * APART * stripe->width)));
    }
    --outwards;
  }
}

void MergePowerUpBackgroundEffect::Stop() {
  rainbowTrail->Clear();
  Object()->SetActive(false);
}

REGISTER_COMPONENT(MergeTutorialHints, MergeProgressBarController, MergePowerUpBackgroundEffect)
