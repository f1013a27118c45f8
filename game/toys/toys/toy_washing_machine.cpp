/*
 * Runs a visit as one coroutine. EndEquip starts Wash, which undresses the creature, has LoadDrum
 * fill the machine, washes, lets the creature jump out and dresses it again, with WaitForTap as
 * the pause at two points. OnTouch and WaitForTap meet in machineState and isTapped. The jump out
 * uses the base class's removal, but EndRemove keeps the creature as rider, so the visit really
 * ends where ToyBase::EndRemove is called directly. Whatever breaks a visit off has to stop the
 * routine before it cleans up.
 */
#include "game/toys/toys/toy_washing_machine.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"

namespace {

constexpr float AUTO_ACTION_TIME = 3;          // seconds until it goes on without a tap
constexpr float INTENSE_TIME = 4;
constexpr float OPENING_TIME = 0.45f;          // of its door
constexpr float JUMP_ON_MACHINE_TIME = 0.75f, JUMP_ON_MACHINE_HEIGHT = 1.5f;
constexpr float DISEMBARK_X = 3, DISEMBARK_Z = 2;      // where it lands: left of the machine's top, and how far back
constexpr float WASHING_SOUND_MIX_TIME = 0.15f;
constexpr int DRUM = 0, FRONT = 1, BASKET = 2;         // tracks
constexpr std::array THROWS{"throw1", "throw2", "throw3"};
constexpr std::array CLOTHES{"cloth1", "cloth2", "cloth3"};

// Glasses, hair clips and tiaras stay on.
constexpr ClothType WASHABLE[] = {ClothType::Dress, ClothType::Hat,    ClothType::Pants,     ClothType::Shirt, ClothType::Shoes,
                                  ClothType::Skirt, ClothType::Jacket, ClothType::TankShirt, ClothType::Bow,   ClothType::Bow2};

}  // namespace

// ---- Taps ----

void ToyWashingMachine::OnTouch(const PelTouchPtr& touch) {
  // A tap counts while the routine waits for one or while nobody is here; at other times it is
  // dropped before the base class sees it. Only the first kind sets isTapped.
  const bool waits = machineState == WashingMachineState::WaitingForWashingStart || machineState == WashingMachineState::WaitingForClothing;
  if (!waits && state != ToyState::Empty) return;
  ToyBase::OnTouch(touch);
  isTapped = waits;
}

// Clears isTapped first, so an earlier tap can't end this wait. Then it watches the flag and the
// clock until one of them lets it go: without a tap, a wait begun at 100 ends at about 103.
Routine ToyWashingMachine::WaitForTap(WashingMachineState waiting) {
  machineState = waiting;
  isTapped = false;
  SetTouchable(true);
  Play(FRONT, "complete", true);               // the button invites
  const double end = Clock::Time() + AUTO_ACTION_TIME;
  co_await Until([this, end] { return isTapped || Clock::Time() >= end; });
  SetTouchable(false);
  Play(FRONT, "buttonOff");
  animal->mindBubble->Hide();
}

// ---- The visit ----

void ToyWashingMachine::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  washing = StartRoutine(Wash());
}

Routine ToyWashingMachine::Wash() {
  if (animal->HasClothes) PlayClothingParticles();
  co_await Seconds(0.1);
  HideWashableAnimalClothes();
  co_await Seconds(0.2);
  co_await LoadDrum();
  co_await WaitForTap(WashingMachineState::WaitingForWashingStart);

  machineState = WashingMachineState::Washing;
  Play(DRUM, "close");
  machine->Animations().Queue(DRUM, Random::Chance(0.5f) ? "work" : "work_back", true);
  PlaySound(SecondRoomToysSounds::WashingMachineClose);
  PlayWashingSound(SecondRoomToysSounds::WashingMachineWorking);
  co_await Seconds(0.5);
  PlaySound(SecondRoomToysSounds::WashingMachineStart);
  if (Random::Chance(0.5f)) co_await JumpOnMachine();
  else animal->PlayAnimation(animal->animList->WaitingAnimations.front(), true);

  // Stamped here and again after the intense part, so a visit broken off in between has left a
  // time too.
  PlayerDataManager::Instance().WashingMachineEndTime = DateTime::Now();
  Play(DRUM, Random::Chance(0.5f) ? "intense" : "intense_back", true);
  PlayWashingSound(SecondRoomToysSounds::WashingMachineWorkingIntense);
  dustParticles->Play();
  co_await Seconds(INTENSE_TIME);

  PlayerDataManager::Instance().WashingMachineEndTime = DateTime::Now();
  washingSound.Stop(0.5f);
  dustParticles->Stop();
  Play(DRUM, "idle", true);
  Play(FRONT, "complete", true);
  PlaySound(SecondRoomToysSounds::WashingMachineComplete);
  co_await Seconds(1);

  // The creature jumps while the routine waits; EndRemove then makes it the rider again, so it is
  // still here for its clothes.
  JumpOut();
  co_await Seconds(1);
  Play(DRUM, "open");
  PlaySound(SecondRoomToysSounds::WashingMachineOpen);
  co_await Seconds(OPENING_TIME);
  bubbleParticles->Play();
  // Together with OPENING_TIME this makes one second: 0.45 + 0.55.
  co_await Seconds(1 - OPENING_TIME);
  if (animal->HiddenAnimalClothes() > 0) {
    co_await WaitForTap(WashingMachineState::WaitingForClothing);
    PlayClothingParticles();
    ShowWashableAnimalClothes();
  }
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.spatial = true, .x = Position().x});
  Room::ShowPoof(bubbleParticles->Object()->Position());       // the laundry goes
  Empty();
  Play(DRUM, "close");
  machine->Animations().Queue(DRUM, "idle", true);
  PlaySound(SecondRoomToysSounds::WashingMachineClose);
  co_await Seconds(0.5);
  animal->PlayAnimation(animal->Animations().happy, true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy, {.spatial = true, .x = Position().x});
  co_await Seconds(2);
  // The base class's version, as the override would set the state back to Equipped and the
  // creature would stay.
  ToyBase::EndRemove();
}

// Fixed pauses tie its steps to the animations: 2 s until the first throw, three throws of 0.5 s
// and 1.55 s for the basket to go, 5.05 s in all. A pause changed here shifts sound and picture
// against the creature's movement.
Routine ToyWashingMachine::LoadDrum() {
  machineState = WashingMachineState::Loading;
  const AnimalAnimationsData& a = animal->Animations();
  animal->PlayAnimation(a.basketStart, false);
  animal->QueueAnimation(a.idle, true);
  co_await Seconds(0.25);
  Play(BASKET, "basketAppear");
  PlaySound(SecondRoomToysSounds::ClothesBasketAppear);
  co_await Seconds(1.25);
  Play(DRUM, "open");
  PlaySound(SecondRoomToysSounds::WashingMachineOpen);
  co_await Seconds(0.5);
  for (int i = 0; i < int(THROWS.size()); ++i) {
    animal->PlayAnimation(a.clothesThrow, false);
    co_await Seconds(0.1);
    Play(BASKET, THROWS[size_t(i)]);
    PlaySound(SecondRoomToysSounds::ClothesBasketEmptying);
    co_await Seconds(0.3);
    Play(FRONT, "add");
    ShowClothes(i + 1);
    PlaySound(SecondRoomToysSounds::WashingMachineAddClothes);
    co_await Seconds(0.1);
  }
  animal->PlayAnimation(a.basketKick, false);
  animal->QueueAnimation(a.idle, true);
  co_await Seconds(0.55);
  Play(BASKET, "basketDisappear");
  PlaySound(SecondRoomToysSounds::ClothesBasketDisappear);
  co_await Seconds(1);
}

Routine ToyWashingMachine::JumpOnMachine() {
  animal->PlayAnimation(animal->Animations().squat, false);
  animal->QueueAnimation(animal->Animations().inTheAir, true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.spatial = true, .x = Position().x});
  const Vec3 from = animal->Position();
  co_await Seconds(0.45);
  // t runs from 0 to 1 in 0.75 s, at 60 frames a second in about 45 steps. The last position set
  // lies just short of jumpTarget; once isOnMachine is true, CarryRider holds the creature there.
  for (float t = 0; t < 1; t += Clock::DeltaTime() / JUMP_ON_MACHINE_TIME) {
    animal->SetPosition(MathHelper::Parabola(from, jumpTarget->Position(), JUMP_ON_MACHINE_HEIGHT, t));
    co_await NextFrame();
  }
  isOnMachine = true;
  animal->PlayAnimation(Random::Chance(0.5f) ? animal->Animations().waiting02 : animal->Animations().waiting03, true);
}

// beginPos and jumpHeight have to be set before BeginRemove, which starts the jump. isOnMachine
// goes back to false first too, or CarryRider would pull the creature back onto the top.
void ToyWashingMachine::JumpOut() {
  beginPos = Room::OnFloor(jumpTarget->Position().x - DISEMBARK_X, DISEMBARK_Z);
  jumpHeight = isOnMachine ? 2 : 0.75f;
  isOnMachine = false;
  BeginRemove();
}

void ToyWashingMachine::EndRemove() {
  state = ToyState::Equipped;
  animal->PlayAnimation(animal->Animations().happy, true);
  animal->PlayAnimation(animal->Animations().idle, true);
}

void ToyWashingMachine::FrameStep() {
  ToyBase::FrameStep();
  equipedTimer = 0;                            // the laundry says how long it stays
  // Wash uses the creature without asking whether it is still there, so the routine ends as soon
  // as it is gone. Nobody is left to be dressed then.
  if (animal || !washing.IsRunning()) return;
  washing.Stop();
  Empty();
  Forget();
}

/// Only on the machine, which shakes: it is also held where it waits for its clothes, on the floor.
void ToyWashingMachine::CarryRider() {
  if (isOnMachine) KeepOnSeat(*animal, *jumpTarget);
}

void ToyWashingMachine::TryForceRemove() {
  // Comes first, or the routine would go on with a creature that has left. The clothes come back
  // before the base class lets go of it.
  washing.Stop();
  Empty();
  ShowWashableAnimalClothes();
  ToyBase::EndRemove();
}

void ToyWashingMachine::Disabled() {
  ToyBase::Disabled();
  washingSound.Stop();
}

void ToyWashingMachine::Empty() {
  machineState = WashingMachineState::Idle;
  isOnMachine = false;
  ShowClothes(0);
  washingSound.Stop(0.5f);
  dustParticles->Stop();
  bubbleParticles->Stop();
}

// ---- Clothes ----

void ToyWashingMachine::HideWashableAnimalClothes() {
  // Hiding and showing both go through WASHABLE, so each type hidden here is asked for again by
  // ShowWashableAnimalClothes.
  for (ClothType type : WASHABLE) animal->HideClothType(type, false);
}

void ToyWashingMachine::ShowWashableAnimalClothes() {
  for (ClothType type : WASHABLE) animal->ShowHiddenClothType(type, false);
}

void ToyWashingMachine::PlayClothingParticles() {
  const Vec3 place = animal->Position();
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.spatial = true, .x = place.x});
  Room::ShowPoof(place + Vec3(0, 0.25f, -0.1f));
  // Asks PlayerDataManager, not what shows on the creature: the second call comes before the
  // clothes are back on.
  const auto worn = PlayerDataManager::Instance().GetAnimalClothing(animal->AnimalType());
  if (worn.contains(ClothType::Bow) || worn.contains(ClothType::Hat)) Room::ShowPoof(place + Vec3(0, 1.25f, -0.1f));
}

void ToyWashingMachine::ShowClothes(int amount) {
  // Sets all three slots at every call, so the number can fall as well as rise: LoadDrum passes 1
  // to 3, Empty passes 0.
  for (int i = 0; i < int(CLOTHES.size()); ++i) machine->Pose().SetAttachment(CLOTHES[size_t(i)], i < amount ? CLOTHES[size_t(i)] : "");
}

// ---- Sounds ----

void ToyWashingMachine::PlaySound(SecondRoomToysSounds sound) const {
  SoundController::PlaySecondRoomToySound(sound, {.spatial = true, .x = Position().x});
}

void ToyWashingMachine::PlayWashingSound(SecondRoomToysSounds sound) {
  // The old loop fades out while the new one fades in, both over 0.15 s, so the motor has no gap.
  washingSound.Stop(WASHING_SOUND_MIX_TIME);
  washingSound.Start(SoundController::PlaySecondRoomToySound(sound, {.fade = WASHING_SOUND_MIX_TIME, .loop = true, .evenDuringTransition = true}));
}

REGISTER_COMPONENT(ToyWashingMachine)
