/*
 * Moves a creature between its platform, the player's hand and its scripted jumps and falls. A
 * drag runs from OnDragBegin through OnDrag and LateStep to OnDragEnd, which looks for an equal
 * creature, then for a platform, and raises an event for what it finds; the merge or move itself
 * is left to the listeners. The drag flags and the collider decide whether it can be taken up:
 * Lock clears them before a scripted motion, Spawn and a finished JumpToInitialPosition set them
 * again. Animation track 0 holds the pose, track 1 a mood on top of it.
 */
#include "game/minigames/merge/merge_animal.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/grasp.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/motion/squash.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/merge/merge_game_sounds.h"
#include "game/minigames/merge/merge_platform.h"

namespace {
constexpr float DRAG_DEPTH = -4;               // before all platforms
constexpr float BELLY = 0.9f;                  // units from its feet to where the finger holds it
// Units around its feet, not around the finger; the search for an equal creature and the one for a
// platform share it.
constexpr float COLLIDER_DETECTING_RADIUS = 2.7f;
constexpr float TAP_SQUASH = 0.15f;            // share of its height
constexpr float LEAP = 0.4f;                   // units, when it has just come to be
constexpr float DIP = 0.09f;                   // units, before it jumps
constexpr float WAY_HOME = 0.3f;               // seconds from the hand to its platform
constexpr float EMPTY = 0.2f;                  // seconds in which a mood fades
}  // namespace

void MergeAnimal::Spawn(AnimalTypes type, int level) {
  Tweens::Cancel(Object());
  Set(type, level);
  Object()->SetActive(true);
  SetSkin(type);
  isDraggingEnabled = true;
  // Must be cleared before ShowHint below, which leaves the mark as it is while the creature
  // counts as held.
  isBeingDragged = false;
  capsuleCollider->SetEnabled(true);
  ShowDanger(false);
  ShowHint(false);
  ReturnToInitialPosition();
  skeletonAnimation->Animations().SetEmpty(1);
  PlayIdleAnimation();
}

void MergeAnimal::SetSkin(AnimalTypes type) {
  AnimalType = type;
  AnimalSkinsManager::Instance().SetSkin(type, *skeletonAnimation);
}

// While it is held only the flag changes, and LeaveHand brings the mark back from that flag.
// Without a picture the sprite stays as it was, which LeaveHand relies on.
void MergeAnimal::ShowHint(bool isEnabled, const PictureAsset& picture) {
  isHintShown = isEnabled;
  if (isBeingDragged) return;
  if (picture) hint->sprite = picture;
  hint->Object()->SetActive(isEnabled);
}

void MergeAnimal::ReturnToInitialPosition() { Object()->SetLocalPosition({}); }

void MergeAnimal::ComeFrom(const Vec3& start) {
  SetPosition(start);
  Tweens::Cancel(Object());
  // The goal is the origin of its parent's space, so it still ends on its platform if that moves
  // meanwhile.
  Tweens::MoveLocal(Object(), {}, WAY_HOME).SetEase(Ease::OutCubic);
}

// Callers start their own tweens after this, as it cancels those running on the object.
void MergeAnimal::Lock() {
  capsuleCollider->SetEnabled(false);
  isDraggingEnabled = isBeingDragged = false;
  Tweens::Cancel(Object());
}

// ---- In the hand ----

void MergeAnimal::OnDragBegin(const PointerEvent& event) {
  if (!isDraggingEnabled || isBeingDragged) return;
  Tweens::Cancel(Object());                    // it may still be on its way home
  capsuleCollider->SetEnabled(false);
  if (isHintShown) {
    // Switched off directly and not through ShowHint, so that isHintShown stays true and LeaveHand
    // knows to show it again.
    hint->Object()->SetActive(false);
    OnShowHint.Raise(this, true);
  }
  isBeingDragged = true;
  SoundController::PlayAnimalSound(AnimalSounds::AnimalPickup, {.spatial = true, .x = Position().x});
  Play("inTheAir", true);
  OnDrag(event);
}

void MergeAnimal::OnDrag(const PointerEvent& event) {
  if (!isBeingDragged || Grasp::IsLed(event)) return;
  finger = event.position;
  FollowFinger();
}

/// Its platform may shake and fall meanwhile, and the camera move.
void MergeAnimal::LateStep() {
  if (isBeingDragged) FollowFinger();
}

// The finger is kept in pixels and converted anew each time, so the creature stays under it when
// the camera moves. A finger at world height 3 puts the feet at 2.1.
void MergeAnimal::FollowFinger() {
  const Vec3 at = Camera::Main()->ToWorld(finger);
  SetPosition({at.x, at.y - BELLY, DRAG_DEPTH});
}

void MergeAnimal::LeaveHand() {
  // Comes first, else ShowHint(true) would return before showing the mark.
  isBeingDragged = false;
  if (isHintShown) {
    ShowHint(true);
    OnShowHint.Raise(this, false);
  }
  PlayIdleAnimation();
}

// Ends the hold without a drop: no merge or move is tried and no sound played. It does nothing
// when the creature is not held, so pause and focus changes may both call it.
void MergeAnimal::TryEndDrag() {
  if (!isBeingDragged) return;
  LeaveHand();
  if (FindInParents<MergePlatform>()) ReturnToInitialPosition();         // else that has fallen, and it waits where it was held
  capsuleCollider->SetEnabled(true);
}

void MergeAnimal::OnDragEnd(const PointerEvent& event) {
  if (!isBeingDragged || Grasp::IsHeld(event)) return;
  LeaveHand();
  const bool isMerged = TryMerge();            // its platform no longer listens after a merge
  const bool isMoved = TryChangePlatform();
  // Asked only when nothing was found. If it answers true, the creature neither goes home nor
  // makes its drop sound, and its collider stays off.
  if (!isMerged && !isMoved && OnAnimalRelease && OnAnimalRelease()) return;
  // After a merge or move it snaps to its parent's origin; otherwise it glides back from where it
  // was let go.
  if (isMerged || isMoved) ReturnToInitialPosition();
  else ComeFrom(Position());
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDrop, {.spatial = true, .x = Position().x});
  capsuleCollider->SetEnabled(true);
}

// Takes the first creature of the same MergeLevel that the search yields, not the nearest. It
// skips itself and returns true once the event is raised.
bool MergeAnimal::TryMerge() {
  const Vec3 at = Position();
  for (Collider2D* found : Physics2D::FindInCircle({at.x, at.y}, COLLIDER_DETECTING_RADIUS)) {
    auto* other = found->Find<MergeAnimal>();
    if (!other || other == this || other->MergeLevel != MergeLevel) continue;
    OnAnimalMerge.Raise(other);
    return true;
  }
  return false;
}

/// The nearest one.
bool MergeAnimal::TryChangePlatform() {
  const Vec3 at = Position();
  MergePlatform* nearest = nullptr;
  float least = 0;
  for (Collider2D* found : Physics2D::FindInCircle({at.x, at.y}, COLLIDER_DETECTING_RADIUS)) {
    auto* platform = found->Find<MergePlatform>();
    if (!platform) continue;
    const Vec3 apart = platform->Position() - at;
    // Squared distance is enough to compare, and depth is left out because a held creature is at
    // DRAG_DEPTH. Offsets (1, 2) and (2, 0.5) give 5 and 4.25, so the second wins; on a tie the
    // first found stays.
    const float distance = apart.x * apart.x + apart.y * apart.y;
    if (nearest && distance >= least) continue;
    nearest = platform;
    least = distance;
  }
  if (nearest) OnPlatformSlotChange.Raise(nearest);
  return nearest;
}

/// It laughs, unless its cloud shakes.
void MergeAnimal::OnPointerClick(const PointerEvent&) {
  SceneObject* body = skeletonAnimation->Object();
  // The current scale is passed on as the one at rest, which it would not be in the middle of
  // another squash. The tween runs on the body, apart from those that move the object.
  if (!Tweens::IsRunning(body)) Squash(body, TAP_SQUASH, body->LocalScale().x);          // else it still springs up
  const SoundOptions here{.spatial = true, .x = Position().x};
  if (collapseHint->IsActive()) SoundController::Play(MergeGameSounds::BimblySad, here);
  else SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh, here);
}

// ---- What it does ----

void MergeAnimal::SpringUp() {
  SceneObject* body = skeletonAnimation->Object();
  Template("fx/flash").Instantiate(nullptr, Position() + Vec3(0, BELLY, -0.5f));       // covers the exchange
  if (!Tweens::IsRunning(body)) LeapAndLand(body, LEAP, body->LocalScale().x, [] {});
}

void MergeAnimal::PlayIdleAnimation() { Play("idle", true); }

// The mood on track 1 fades while track 0 changes. With a loopingAnimDuration of 2 the animation
// loops and idle is queued with a delay of 2; with 0 it is set to play once. Without an animation
// only idle is queued.
void MergeAnimal::PlayMovementAnimation(const MergeAnimation& what) {
  AnimationState& state = skeletonAnimation->Animations();
  state.SetEmpty(1, EMPTY);
  if (what.animation) state.Set(0, what.animation, what.loopingAnimDuration > 0);
  state.Queue(0, "idle", true, what.loopingAnimDuration);
  if (!what.isAudioEnabled) return;
  const SoundOptions here{.spatial = true, .x = Position().x};
  if (what.isAudioPlayedOnce) SoundController::PlayAnimalSpatialSoundOnce(what.audioType, here);
  else SoundController::PlayAnimalSound(what.audioType, here);
}

void MergeAnimal::PlaySadAnimation() {
  // Track 1 leaves the pose on track 0 alone, so PlayIdleAnimation does not end it; SetEmpty(1)
  // does.
  skeletonAnimation->Animations().Set(1, "sad", true);
  SoundController::Play(MergeGameSounds::BimblySad, {.spatial = true, .x = Position().x});
}

void MergeAnimal::PlayWinAnimation(SceneObject* cloud, const MergeAnimation& animation) {
  Lock();
  ShowHint(false);
  ShowDanger(false);
  Object()->SetParent(cloud->Parent());
  // Both ends are fixed here and captured by value. The small negative depth puts it just before
  // the cloud.
  const Vec3 from = Position(), to = cloud->Position() + Vec3(0, 0, -0.1f);
  AnimationState& state = skeletonAnimation->Animations();
  state.SetEmpty(1, EMPTY);
  state.Set(0, "squat", false);
  state.Queue(0, "inTheAir", true, 0.7f);
  // Half a second of squatting, then a flight of one second: it lands after 1.5 seconds, and only
  // then does the celebration start.
  Tweens::Delay(Object(), 0.5f, [=, this] {
    SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.spatial = true, .x = from.x});
    Tweens::Value(Object(), 0, 1, 1, [=, this](float t) { SetPosition(MathHelper::Parabola(from, to, 1.8f, t)); })
        .SetEase(Ease::InOutCubic)
        .OnComplete([=, this] { PlayMovementAnimation(animation); });
  });
}

// It must already be a child of its new platform, whose position is the goal. onLanded is called
// unchecked, so it must not be empty.
void MergeAnimal::JumpToInitialPosition(const Vec3& start, std::function<void()> onLanded) {
  Lock();
  const Vec3 place = Object()->Parent()->Position();
  const float distance = Vec2(start.x - place.x, start.y - place.y).Length();
  SetPosition(start);
  AnimationState& state = skeletonAnimation->Animations();
  state.Set(0, "squat", false);
  state.Queue(0, "inTheAir", true, 0.2f);
  Tweens::MoveLocalY(Object(), Object()->LocalPosition().y - DIP, 0.3f).OnComplete([=, this] {
    SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.spatial = true, .x = start.x});
    jumpParticles.Instantiate(nullptr, start);
    // A longer way takes a little longer: 7 units give 1.2 seconds. The parent's position is read
    // at each step, so it lands properly on a platform that moves.
    Tweens::Value(Object(), 0, 1, distance / 35 + 1, [=, this](float t) {
      SetPosition(MathHelper::Parabola(start, Object()->Parent()->Position(), 2.3f, t));
    }).SetEase(Ease::OutSine).OnComplete([=, this] {
      ReturnToInitialPosition();
      capsuleCollider->SetEnabled(true);
      isDraggingEnabled = true;
      PlayIdleAnimation();
      // Called last, when the creature is at home and can be dragged, so the callback may lock it
      // again.
      onLanded();
    });
  });
}

void MergeAnimal::CollapseWithPlatform(const MergeAnimation& animation, bool isInTheAir, std::function<void()> onFallen) {
  Lock();
  ShowDanger(false);
  PlayMovementAnimation(animation);
  SoundController::PlayMinigameSpatialSoundOnce(MinigameSounds::JumperFallDown);
  // Only a creature in the air calls onFallen, after 2.1 seconds. On its platform it just shifts
  // within the platform's space and the callback is dropped, so a caller must not wait for it.
  if (isInTheAir) Tweens::MoveY(Object(), OUT_OF_VIEW, 2.1f).SetEase(Ease::InSine).OnComplete(std::move(onFallen));
  else Tweens::MoveLocalY(Object(), 1.1f, 1);
}

REGISTER_COMPONENT(MergeAnimal)
