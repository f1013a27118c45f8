/*
 * Washes a creature in stages driven by taps. BeginEquip hides its clothes and EndEquip starts the
 * water; the first tap starts the wash, and each tap then adds foam or a shower until the tub
 * foams over. Tap count, open showers and looping sounds last for one bath: StopWashing ends what
 * is seen and heard, and EndRemove gives the clothes back and resets the counters.
 */
#include "game/toys/toys/toy_bathtub.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr float DISEMBARK_Z = -3;
constexpr int MAX_CLICK_COUNT = 6;             // from here on the tub foams over
constexpr int SHOWERS = 3, FOAM_TRACK = 4;
constexpr float MAKE_UP_HOLDS = 0.2f;          // seconds: the finger that swipes the creature out lands on the tub, too
constexpr float FOG_TIME = 6, FOAM_FADE = 2, WATER_FADE = 0.5f, DRIPS_AGAIN = 3;           // seconds
constexpr float SHOWER_VOLUME = 0.4f, SHOWER_VOLUME_STEP = 0.3f, FOAM_VOLUME = 0.3f;          // at first
constexpr Vec3 CLOTHES_ABOVE{0, 1, -0.1f}, MAKE_UP_ABOVE{0, 1.25f, -0.1f};

std::string Numbered(const char* name, int number) { return name + std::to_string(number); }

}  // namespace

void ToyBathtub::PlacedIn(Room& room) {
  for (const Ref<SceneObject>& fog : room.Places("windowFog")) windowFog = fog->Find<SpriteRenderer>();
}

void ToyBathtub::Init() {
  ToyBase::Init();
  PlayRandomShowerIdleAnim();
}

void ToyBathtub::PlayRandomShowerIdleAnim() { showers->Animations().Set(1, Numbered("drop", Random::Range(1, SHOWERS + 1)), true); }

void ToyBathtub::SetFog(float targetAlpha) {
  if (!windowFog) return;
  // A fade still under way, up to 6 seconds long, would otherwise pull the fog towards its old
  // target as well.
  Tweens::Cancel(windowFog->Object());
  Tweens::Fade(windowFog->Object(), targetAlpha, FOG_TIME).SetEase(Ease::InOutSine);
}

void ToyBathtub::Splash(SecondRoomToysSounds sound) {
  SoundController::PlaySecondRoomToySound(sound, {.spatial = true, .x = Position().x});
  splashParticles->Play();
  tub->Animations().Set(0, "splash", false);
  tub->Animations().Queue(0, "idle", true);
}

// ---- In ----

void ToyBathtub::BeginEquip(AnimalBehaviour* creature) {
  if (creature->HideAllClothes(true)) Room::ShowPoof(creature->Position() + CLOTHES_ABOVE);
  ToyBase::BeginEquip(creature);
  // Drops the call by which StopWashing brings the drips back after 3 seconds. If the next
  // creature gets in sooner, it could start them in the middle of the new wash.
  CancelCalls();
}

void ToyBathtub::EndEquip() {
  Splash(SecondRoomToysSounds::BathSplashIn);
  bubbleParticles->Play();
  washingSource.Start(SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::BathWater, {.fade = WATER_FADE, .loop = true}));
  ToyBase::EndEquip();
  SetUsualPace();
}

// ---- Taps ----

void ToyBathtub::OnTouch(const PelTouchPtr& touch) {
  equipedTimer = 0;
  ToyBase::OnTouch(touch);
  if (state != ToyState::Equipped || !animal) return;
  if (firstTouch) StartWashing();
  IncreaseWashingIntensity();
  // Raised after use, so the counter holds the number of the coming tap: the first works with the
  // 1 from StartWashing and leaves 2.
  ++clickCounter;
}

void ToyBathtub::StartWashing() {
  firstTouch = false;
  clickCounter = 1;
  CallLater(MAKE_UP_HOLDS, [this] { WashMakeUpOff(); });
  SetFog(1);
  ShowOwnFace();
  animal->PlayAnimation(animal->Animations().wash, true);
  showers->Animations().SetEmpty(1, 0);
  showerSource.Start(SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::BathShower, {.volume = SHOWER_VOLUME, .loop = true}));
  washingSource.Start(SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::BathSplashes, {.loop = true}));
}

void ToyBathtub::WashMakeUpOff() {
  // Checked anew, because the creature may have been swiped out during the delay. Without face
  // paint there is no poof either.
  if (state != ToyState::Equipped || !animal || PlayerDataManager::Instance().GetAnimalFacePaint(animal->AnimalType()).empty()) return;
  animal->RemoveAllMakeup();
  Room::ShowPoof(animal->Position() + MAKE_UP_ABOVE);
}

/// Taps 1, 3 and 5 open a shower, 1 to 5 add foam.
void ToyBathtub::IncreaseWashingIntensity() {
  if (clickCounter >= MAX_CLICK_COUNT) {
    // Started once; further taps only play the particles again.
    if (!foamSource.Get()) {
      foamSource.Start(SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::BathBubbles, {.volume = FOAM_VOLUME, .loop = true}));
      Tweens::Value(Object(), FOAM_VOLUME, 1, FOAM_FADE, [this](float volume) {
        // The sound may be stopped before the two seconds of the tween are over, so it is looked
        // up at each step.
        if (foamSource.Get()) foamSource.Get()->SetVolume(volume);
      });
    }
    foamParticles->Play();
    return;
  }
  // Each foam has its own track, 5 to 9, so that they add up instead of replacing one another.
  tub->Animations().Set(FOAM_TRACK + clickCounter, Numbered("foam", clickCounter), true);
  if (clickCounter % 2 == 0) return;
  ++showerIntensity;
  // Track 1 belongs to the drips, so showers 1 to 3 use tracks 2 to 4. Tap 3, for example, opens
  // shower 2 on track 3.
  showers->Animations().Set(showerIntensity + 1, Numbered("active", showerIntensity), true);
  bubbleParticles->rate = float(showerIntensity);
  // From 0.4 the first shower makes it 0.7 and the second 1; the third is held at 1.
  if (AudioSource* shower = showerSource.Get()) shower->SetVolume(std::min(shower->Volume() + SHOWER_VOLUME_STEP, 1.0f));
}

// ---- Out ----

void ToyBathtub::StopSounds() {
  showerSource.Stop();
  washingSource.Stop();
  foamSource.Stop(FOAM_FADE);
}

void ToyBathtub::StopWashing() {
  StopSounds();
  bubbleParticles->Stop();
  foamParticles->Stop();
  // Clears the tracks of every shower and foam, whether or not the taps got that far.
  for (int i = 1; i <= SHOWERS; ++i) showers->Animations().SetEmpty(i + 1, 0);
  for (int i = 1; i < MAX_CLICK_COUNT; ++i) tub->Animations().QueueEmpty(FOAM_TRACK + i, 0);
  CallLater(DRIPS_AGAIN, [this] { PlayRandomShowerIdleAnim(); });
}

void ToyBathtub::BeginRemove() {
  beginPos = Room::OnFloor(toySnapPosition->Position().x, DISEMBARK_Z);
  SetFog(0);
  StopWashing();
  ToyBase::BeginRemove();
  Splash(SecondRoomToysSounds::BathSplashOut);
}

void ToyBathtub::EndRemove() {
  if (animal) {
    // Counted before the clothes are shown again, so that the poof appears only if something was
    // hidden.
    if (animal->HiddenAnimalClothes() > 0) Room::ShowPoof(animal->Position() + CLOTHES_ABOVE);
    animal->ShowAllHiddenClothes(true);
  }
  ToyBase::EndRemove();
  firstTouch = true;
  clickCounter = showerIntensity = 0;
  // EndEquip starts the bubbles before any tap; at rate 0 none rise for the next creature until
  // its first shower opens.
  bubbleParticles->rate = 0;
}

// Skips the splash and the landing place of BeginRemove but clears fog, water and foam the same
// way.
void ToyBathtub::TryForceRemove() {
  SetFog(0);
  StopWashing();
  EndRemove();
}

void ToyBathtub::Disabled() {
  ToyBase::Disabled();
  // The sounds loop, so they would not end by themselves.
  StopSounds();
}

REGISTER_COMPONENT(ToyBathtub)
