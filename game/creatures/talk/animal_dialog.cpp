/*
 * Runs a talk from its first gestures until both creatures walk on. Init assigns the sides, starts
 * the opening animations and sets both to Talking; Update then counts the turns down. In a long
 * talk one timer runs, the speaker's, and the roles swap when it ends. In a short talk each
 * partner has its own timer and leaves by itself. A creature that is no longer Talking counts as
 * gone.
 */
#include "game/creatures/talk/animal_dialog.h"
#include "engine/base/random.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

constexpr float SHORTEST_TURN = 2.5f, LONGEST_TURN = 5;        // seconds
constexpr int FEWEST_EXCHANGES = 2, MOST_EXCHANGES = 4;
constexpr float SAME_DEPTH = 0.01f, STEP_ASIDE = 0.02f;        // units

bool Talks(const Ref<AnimalBehaviour>& animal) { return animal && animal->State() == AnimalState::Talking; }

// A creature that something else has already put into another state keeps that state.
void WalkOn(const Ref<AnimalBehaviour>& animal) {
  if (Talks(animal)) animal->SetState(AnimalState::Walking);
}

void MoveInDepth(AnimalBehaviour* animal, float by) {
  const Vec3 position = animal->Position();
  animal->SetPosition({position.x, position.y, position.z + by});
}

}  // namespace

void AnimalDialog::Init(AnimalBehaviour* animal1, AnimalBehaviour* animal2, float angle) {
  dialogType = Random::Range(0, 2) == 0 ? Type::Short : Type::Long;
  // The upper bound is left out, hence the + 1: two to four exchanges.
  iterations = Random::Range(FEWEST_EXCHANGES, MOST_EXCHANGES + 1);
  for (AnimalBehaviour* animal : {animal1, animal2}) animal->ResetTrack(animal->animList->TrackMovement);
  // At 10 degrees the second creature stands to the right, so the first is left; at 170 they swap.
  // Sides and talk type must be set before the calls below, which tell the side by the partner's
  // address.
  const bool isFirstLeft = angle < MIN_COMMUNICATE_ANGLE;
  left.animal = isFirstLeft ? animal1 : animal2;
  right.animal = isFirstLeft ? animal2 : animal1;

  InitNewDialogAction(left);
  // In a long talk the left one opens. This call makes the right one the listener and counts the
  // first exchange.
  if (dialogType == Type::Long) WaitForResponse(right);
  else InitNewDialogAction(right);

  // At one depth they would flicker through each other.
  const float difference = animal1->Position().z - animal2->Position().z;
  // With a difference of 0.004 the first moves by 0.02 and the second by -0.02, which makes it
  // 0.044. The sign keeps whichever was at the larger depth there.
  if (std::abs(difference) <= SAME_DEPTH) {
    const float step = difference >= 0 ? STEP_ASIDE : -STEP_ASIDE;
    MoveInDepth(animal1, step);
    MoveInDepth(animal2, -step);
  }
  // Both have to be Talking before the first Update, or it would take them for gone.
  animal1->SetState(AnimalState::Talking);
  animal2->SetState(AnimalState::Talking);
  StartDialog();
}

void AnimalDialog::EndDialog() {
  state = State::Completed;
  left.animal = right.animal = nullptr;
}

// ---- Turns ----

void AnimalDialog::InitNewDialogAction(Partner& partner) {
  AnimalBehaviour& animal = *partner.animal;
  const AnimalAnimationsList& list = *animal.animList;
  const bool isLeft = &partner == &left;
  const Direction towards = isLeft ? Direction::Right : Direction::Left;
  const SpineAni& idle = animal.Animations().idleDirectional.GetDirectionAnimation(towards);
  const bool mayShowOff = dialogType == Type::Long && animal.HasClothes && !list.DressUpAnimations.empty();
  // The range takes in DressUp, the last action, just when the creature may show off.
  const Action action = Action(Random::Range(0, mayShowOff ? 3 : 2));
  // Set before any emoji, because the bubble stays for the length of the turn.
  partner.timer = Random::Range(SHORTEST_TURN, LONGEST_TURN);

  if (action == Action::DressUp) {
    animal.ResetTrack(list.TrackEmotion);
    animal.animController->PlayRandomAnimation(list.DressUpAnimations, false);
    animal.QueueAnimation(idle, true);
    return;
  }
  // In a long talk the actions Animation and Emoji come to the same: a bubble with talking.
  if (dialogType == Type::Long) {
    CommunicateEmoji(partner);
    animal.PlayAnimation(animal.Animations().talk, true);
    animal.PlayAnimation(idle, true);
    return;
  }
  if (action == Action::Emoji) CommunicateEmoji(partner);
  if (isLeft) {
    animal.PlayAnimation(list.GetAnimByRandom(towards), true);
    animal.QueueAnimation(idle, true);
  } else {
    animal.PlayRandomAnimation(list.ActionCommunicationEmotions);
    animal.QueueAnimation(idle, true);
    animal.QueueAnimation(animal.Animations().neutral, true);
  }
}

void AnimalDialog::WaitForResponse(Partner& partner) {
  AnimalBehaviour& animal = *partner.animal;
  const bool isLeft = &partner == &left;
  const Direction towards = isLeft ? Direction::Right : Direction::Left;
  animal.PlayAnimation(animal.Animations().idleDirectional.GetDirectionAnimation(towards), true);
  waitingSide = isLeft ? Side::Left : Side::Right;
  animal.PlayAnimation(animal.animList->GetResponseAnimByRandom(towards), true);
  // Counted when a listener is named, so the opening turn is included.
  ++iterationCount;
}

void AnimalDialog::CommunicateEmoji(Partner& partner) {
  partner.animal->mindBubble->ShowRandomEmoji(partner.timer);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalConversation, {.spatial = true, .x = partner.animal->Position().x});
}

// ---- Each frame ----

void AnimalDialog::Update() {
  // Without the frame check two callers would run the timers at double speed.
  if (!IsInProgress() || lastFrame == Clock::Frame()) return;
  lastFrame = Clock::Frame();
  if (dialogType == Type::Long) UpdateLong();
  else UpdateShort();
}

void AnimalDialog::UpdateLong() {
  const bool areBothHere = Talks(left.animal) && Talks(right.animal);
  // The speaker is the side that isn't waiting. Both references are bound here, so they stay right
  // when WaitForResponse changes waitingSide below.
  Partner& speaker = waitingSide == Side::Right ? left : right;
  Partner& listener = waitingSide == Side::Right ? right : left;
  if (areBothHere) {
    speaker.timer -= Clock::DeltaTime();
    if (speaker.timer > 0) return;
    // With two exchanges planned, Init has counted one. After the first turn 1 < 2 lets the
    // listener speak and makes the count 2; after the second turn the talk ends.
    if (iterationCount < iterations) {
      InitNewDialogAction(listener);
      WaitForResponse(speaker);
      return;
    }
  }
  // Reached when the exchanges are used up or one partner has left, even in the middle of a turn.
  WalkOn(left.animal);
  WalkOn(right.animal);
  EndDialog();
}

void AnimalDialog::UpdateShort() {
  for (Partner* partner : {&left, &right}) {
    if (!partner->animal) continue;
    if (!Talks(partner->animal)) {
      partner->animal = nullptr;
      continue;
    }
    partner->timer -= Clock::DeltaTime();
    if (partner->timer > 0) continue;
    WalkOn(partner->animal);
    partner->animal = nullptr;
    // One partner walks on per frame at most. The end is noticed in a later frame, when both
    // references are empty.
    return;
  }
  if (!left.animal && !right.animal) EndDialog();
}
