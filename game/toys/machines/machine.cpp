/*
 * Judges the pair of creatures in its two pods, works for a while when the player taps the hen,
 * and lays an egg of the new kind. Each arrival or departure leads to a new verdict in result, and
 * BeginMatching starts only on Correct. FrameStep first frees pods whose creatures have left, then
 * counts the working time and calls FinishMatching. That sends the creatures out and lays the egg,
 * which is recorded before it is shown. The flag and the two kinds at work are also kept in the
 * player's data, from which FirstFrame starts again.
 */
#include "game/toys/machines/machine.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/sight.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/machines/leave_machine.h"
#include "sdk/analytics/tracking_manager.h"

namespace {

constexpr float COOLDOWN_TIME = 2, MATCHING_TIME = 2;                   // seconds
constexpr Vec2 GLAD_TIME{0.75f, 1.25f};        // before they hop out, seconds

// The egg lies there for a moment, then hops to where eggs hatch.
constexpr float HEN_JUMPS_TIME = 0.42f;        // seconds until it can be seen under the hen
constexpr float EGG_SHOWN_TIME = 1.8f;         // until it hops away
constexpr float HOP_LENGTH = 4, HOP_HEIGHT = 1.4f, HOP_TIME = 0.5f;     // units, and seconds for each

void PlaySound(MainRoomToysSounds sound, float x) { SoundController::PlayMainRoomToySound(sound, {.spatial = true, .x = x}); }

}  // namespace

void Machine::PlacedIn(Room&) {
  ItemsDisplayBase::instance->MatchingMachine = this;
  if (Roster()) Roster()->onAnimalAdded.Add(this, &Machine::AnimalAdded);
}

void Machine::Init() { SetMachineIdleAnim(); }

/// The game ended while it worked: it begins anew as soon as all creatures are in the room.
void Machine::FirstFrame() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (!player.MatchingMachineActive) return;
  AnimalBehaviour* first = Roster() ? Roster()->FindAnimalByType(player.GetMatchingAnimalType(1)) : nullptr;
  AnimalBehaviour* second = Roster() ? Roster()->FindAnimalByType(player.GetMatchingAnimalType(2)) : nullptr;
  // Cleared before the attempt, so that a failed one isn't repeated next time; BeginMatching sets
  // it again. Filling the second pod gives the verdict that BeginMatching asks for.
  player.MatchingMachineActive = false;
  if (!first || !second || !TryPutAnimalInPod(first, 0) || !TryPutAnimalInPod(second, 1)) return;
  BeginMatching();
}

void Machine::AnimalAdded() {
  // A newcomer may make other pairs possible, but that matters only while a pod is free.
  if (matchingInProgress || AreBothPodsEquipped()) return;
  SetMachineIdleAnim();
  matchingHint->TryShowHint();
}

// The hen asks only when there is no ordinary match but an optional one.
void Machine::SetMachineIdleAnim() { Play(!matchingHint->CanMatch() && matchingHint->CanMatchOptional() ? "ask" : "idle"); }

// ---- In and out ----

void Machine::AnimalReleased(AnimalBehaviour* animal, SceneObject* place) {
  if (animal->LifeType() != AnimalLifeTypes::Adult) return;
  for (int i = 0; i < int(pods.size()); ++i)
    if (pods[size_t(i)].boxCol->Object() == place) TryPutAnimalInPod(animal, i);
  // On the hen, the creature takes pod 0, or pod 1 when that is occupied.
  if (place == hen->Object() && !TryPutAnimalInPod(animal, 0)) TryPutAnimalInPod(animal, 1);
}

bool Machine::TryPutAnimalInPod(AnimalBehaviour* animal, int podId) {
  if (IsPodOccupied(podId)) return false;
  MachinePod& pod = pods[size_t(podId)];
  pod.Animal = animal;
  animal->PutInsidePod(pod);
  pod.boxCol->SetEnabled(false);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDrop, {.spatial = true, .x = Position().x});
  // A full pair is judged by the scheme. A single creature is judged by the hint: when there is
  // none to show for it, it is already wrong.
  if (AreBothPodsEquipped()) DisplayResult();
  else if (matchingHint->TryShowHintWithAnimal(animal->AnimalType())) SetMachineIdleAnim();
  else SetResult(MachineResults::Wrong);
  return true;
}

void Machine::TryForceRemove(AnimalBehaviour* animal) {
  ReleaseFromMachine(*animal);
  workingTimer = 0;
  // Done at once and not at the next frame, so that work stops and the verdict is taken back
  // before the caller goes on.
  FreeLeftPods();
}

void Machine::FreeLeftPods() {
  for (MachinePod& pod : pods) {
    if (!FreeIfLeft(pod)) continue;
    // Somebody left in the middle of the work: it ends without an egg. After FinishMatching the
    // flag is already false, so the ordinary way out doesn't come here.
    if (matchingInProgress) SetWorking(false);
    DisplayResult();
  }
}

void Machine::DisplayResult() {
  // The old verdict is needed below: only after Correct is there love to take back from the one
  // who stays.
  const MachineResults before = std::exchange(result, MachineResults::Waiting);
  if (!AreBothPodsEquipped()) {
    if (before == MachineResults::Correct) ShowFeelings(false);          // of whoever is left alone
    return SetMachineIdleAnim();
  }
  matchingResult = scheme->TryMatch(pods[0].Animal->AnimalType(), pods[1].Animal->AnimalType());
  // A pair without offspring and one whose offspring the player already has are both wrong.
  const bool isNew = matchingResult != AnimalTypes::None && !AnimalDataManager::Instance().AnimalExists(matchingResult);
  SetResult(isNew ? MachineResults::Correct : MachineResults::Wrong);
}

void Machine::SetResult(MachineResults newResult) {
  result = newResult;
  const bool isCorrect = result == MachineResults::Correct;
  Play(isCorrect ? "correct" : "wrong");
  PlaySound(isCorrect ? MainRoomToysSounds::MachineApprove : MainRoomToysSounds::MachineNegative, Position().x);
  ShowFeelings(isCorrect);
  if (!isCorrect && matchingHint->IsOptionalShown()) matchingHint->TryShowHint();
}

void Machine::ShowFeelings(bool areInLove) const {
  for (const MachinePod& pod : pods)
    if (pod.Animal) pod.Animal->PlayAnimation(areInLove ? pod.Animal->Animations().inLove : pod.Animal->Animations().neutral, true);
}

// ---- A tap on the hen ----

void Machine::OnTouch(const PelTouchPtr& touch) {
  UnlockableItem::OnTouch(touch);
  // The hen gets the touch even where it covers a pod, so the pod beneath is told of it here.
  for (const MachinePod& pod : pods)
    if (pod.boxCol->Contains(touch->pos.XY())) pod.boxCol->Find<HoverFeedback>()->HoverUnder(touch);
}

void Machine::OnTouchEnd() {
  UnlockableItem::OnTouchEnd();
  if (matchingInProgress) return;
  // Track 1, so that the loop that Play has set on track 0 goes on beneath.
  hen->Animations().Set(1, "press", false);
  SoundController::PlayUISound(UISounds::ButtonClick);
  BeginMatching();
}

void Machine::BeginMatching() {
  if (matchingInProgress) return;
  // Correct is given only with both pods full, and FreeLeftPods takes it back when one is left.
  // The loop below relies on that when it follows both references.
  if (result != MachineResults::Correct) {
    matchingHint->EndCoolDown();
    return matchingHint->TryShowHint();
  }
  // No longer Correct while at work, or FrameStep would turn to Wrong if the kind turned up
  // elsewhere meanwhile. FinishMatching looks into that at the end.
  result = MachineResults::Waiting;
  SetWorking(true);
  for (int i = 0; i < int(pods.size()); ++i) {
    AnimalBehaviour& animal = *pods[size_t(i)].Animal;
    // Pod 0 is saved as 1 and pod 1 as 2, the numbers that FirstFrame reads.
    PlayerDataManager::Instance().SetMatchingAnimalType(i + 1, animal.AnimalType());
    animal.touchCollider->SetEnabled(false);
    animal.PlayAnimation(animal.Animations().playIdle, true);
    Room::UpdateTeleportStatus(animal.AnimalType());
  }
  Play("work");
  matchingHint->Hide();
  PlaySound(MainRoomToysSounds::MachineClick, Position().x);
  PlaySound(MainRoomToysSounds::MachineWorking, Position().x);
}

void Machine::SetWorking(bool works) {
  matchingInProgress = works;
  // Reset on starting as well as on stopping, so that each run lasts its full time.
  workingTimer = 0;
  PlayerDataManager::Instance().MatchingMachineActive = works;
  if (works) steam->Play();
  else steam->Stop();
}

// ---- At work ----

void Machine::FrameStep() {
  CheckForTouchEnd();
  cooldownTimer = std::max(cooldownTimer - Clock::DeltaTime(), 0.0f);
  // Comes before the check below, since a pod that was just left must end the work even though the
  // pair is no longer complete.
  FreeLeftPods();
  if (!AreBothPodsEquipped()) return;
  if (result == MachineResults::Correct && AnimalDataManager::Instance().AnimalExists(matchingResult)) {
    SetResult(MachineResults::Wrong);          // the player has got it elsewhere
    matchingHint->Hide();
  }
  if (!matchingInProgress) return;
  workingTimer += Clock::DeltaTime();
  if (workingTimer >= MATCHING_TIME && cooldownTimer <= 0) FinishMatching();
}

void Machine::FinishMatching() {
  cooldownTimer = COOLDOWN_TIME;
  matchingHint->BeginCoolDown();
  // Before the creatures go, or FreeLeftPods would take their leaving for an interruption. It
  // leaves matchingResult alone, which LayEgg still needs.
  SetWorking(false);
  PlayerDataManager::Instance().MatchingCount = PlayerDataManager::Instance().MatchingCount + 1;
  // Each draws its own time, so the two rarely hop out together.
  for (const MachinePod& pod : pods) StartRoutine(LeaveMachine(pod.Animal, Random::Range(GLAD_TIME.x, GLAD_TIME.y)));
  SetMachineIdleAnim();
  // The kind may have arrived during the work; then there is no second one.
  if (!AnimalDataManager::Instance().AnimalExists(matchingResult)) LayEgg();
}

void Machine::LayEgg() {
  hen->Animations().Set(0, "lay", false);
  hen->Animations().Queue(0, "idle", true);
  PlaySound(MainRoomToysSounds::MachineApprove, Position().x);
  if (!Roster()) return;
  const AnimalData record(AnimalsManager::NextSpawnId(), matchingResult, AnimalLifeTypes::Egg);
  // Recorded before the egg appears, so it belongs to the player even when its way to the nest is
  // cut short.
  AnimalDataManager::Instance().AddNewAnimalData(matchingResult, record);
  TrackingManager::TrackNewAnimal(matchingResult, false);
  if (AnimalBabyBehaviour* egg = Roster()->InstantiateBabyAnimal(record, Roster()->GetEggSpawnPosition(), 0)) StartRoutine(SendToNest(egg));
}

/// The camera goes along. Whoever leaves the room meanwhile finds it at its spot.
Routine Machine::SendToNest(Ref<AnimalBabyBehaviour> egg) const {
  const Vec3 from = nest->Position(), spot = egg->Position();
  // A distance of 10 gives 2.5, rounded to 3 hops in 1.5 seconds. A distance of 1 would round to
  // 0, so there is at least one.
  const float hops = std::max(std::round(std::abs(spot.x - from.x) / HOP_LENGTH), 1.0f);
  egg->SetPosition(from);
  egg->babyCollider->SetEnabled(false);        // it would push others aside
  egg->Object()->SetActive(false);
  Tweens::Delay(egg->Object(), HEN_JUMPS_TIME, [egg = egg->Object()] { egg->SetActive(true); });
  co_await Seconds(EGG_SHOWN_TIME);
  co_await Sight::Turn();
  // Lives until the routine ends, early returns included, so it covers the whole way.
  const Sight hopping;
  // The egg may have gone during the two waits.
  if (!egg) co_return;

  auto hop = [=, view = std::optional<float>()](float way) mutable {
    Vec3 at = Lerp(from, spot, way);
    // The part of the current hop: with 3 hops, half the way is 1.5, so the second hop is half
    // done. At the end the share is 0 again.
    const float share = way * hops - std::floor(way * hops);
    at.y += MathHelper::ParabolaHelper(share, HOP_HEIGHT);
    egg->SetPosition(at);
    CameraMovement* camera = CameraMovement::instance.Get();
    if (!camera) return;
    if (!view) view = camera->CameraToMove()->Position().x;    // the player may have looked about meanwhile
    camera->SetPosition(Lerp(*view, spot.x, way), true);
  };
  Tweens::Value(egg->Object(), 0, 1, hops * HOP_TIME, hop);
  // As long as the tween above, so the collider comes back only once the egg has arrived.
  co_await Seconds(hops * HOP_TIME);
  if (!egg) co_return;
  egg->babyCollider->SetEnabled(true);
  egg->PlayStarEffect();
}

REGISTER_COMPONENT(Machine)
