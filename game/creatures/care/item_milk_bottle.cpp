/*
 * Offers a milk bottle and feeds the hungry newborn it is held over or dropped on. ShowState tells
 * whether the bottle is away, counting down to its very first appearance, or there to be taken;
 * touches count only in the last case. A saved flag makes the countdown and the tutorial a
 * one-time affair.
 */
#include "game/creatures/care/item_milk_bottle.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/squash.h"
#include "sdk/save/saved_data.h"

namespace {

constexpr const char* HINT_SHOWN = "Tutorial_show_milk_bottle";
constexpr float HOLD_TIME = 0.5f, GROW_TIME = 0.3f;      // over a newborn; as it appears; seconds

bool IsHungry(const AnimalBabyBehaviour& baby) { return baby.LifeType() == AnimalLifeTypes::Newborn && baby.Status() == AnimalBabyStatus::Hungry; }

}  // namespace

void ItemMilkBottle::ShowWithDelay() {
  // The object has to be active even during the delay, because FrameStep does the counting; only
  // the image stays off.
  Object()->SetActive(true);
  if (SavedData::GetInt(HINT_SHOWN) != 0) return Show();
  if (showState == ShowState::Show) return;
  showState = ShowState::Delay;
  image->SetEnabled(false);
}

void ItemMilkBottle::Show() {
  ItemBehaviour::Show();
  image->SetEnabled(true);
  // The exchange lets the picture grow only when it wasn't showing before, so repeated calls to
  // Show don't restart it.
  if (std::exchange(showState, ShowState::Show) != ShowState::Show) GrowIn(image->Object(), GROW_TIME);
  if (SavedData::GetInt(HINT_SHOWN) != 1) ShowTutorial();
}

void ItemMilkBottle::ShowTutorial() {
  Tweens::Rotate(image->Object(), 14, 0.25f).SetEase(Ease::InOutSine).SetThereAndBack();
  ShowTheWay(image->Object(), HungryNewborns(), true);
  PlayAttentionEffect();
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  SavedData::SetInt(HINT_SHOWN, 1);
}

void ItemMilkBottle::Offer() {
  // A running tween means that the picture is still growing, swinging or flying, and a second
  // flight would get in its way.
  if (showState == ShowState::Show && state == ItemState::None && !Tweens::IsRunning(image->Object())) ShowTheWay(image->Object(), HungryNewborns());
}

void ItemMilkBottle::Hide() {
  showState = ShowState::Hide;
  image->SetEnabled(false);
  ItemBehaviour::Hide();
}

void ItemMilkBottle::OnTouch(const PelTouchPtr& touch) {
  if (showState != ShowState::Show || JoinsHand(touch)) return;
  StopShowingTheWay(image->Object());
  // The tutorial swings the picture by up to 14 degrees, and a finger may catch it tilted.
  image->Object()->SetLocalAngle(0);
  SoundController::PlayUISound(UISounds::Pop);
  ItemBehaviour::OnTouch(touch);
}

void ItemMilkBottle::FrameStep() {
  if (showState == ShowState::Delay) {
    delayTimer += Clock::DeltaTime();
    if (delayTimer >= delay) Show();
  }
  ItemBehaviour::FrameStep();
}

std::vector<Collider2D*> ItemMilkBottle::HungryNewborns() const {
  std::vector<Collider2D*> hungry;
  if (!Roster()) return hungry;
  for (const Ref<AnimalBabyBehaviour>& baby : Roster()->BabyAnimals())
    if (baby && IsHungry(*baby)) hungry.push_back(baby->circleCollider.Get());
  return hungry;
}

void ItemMilkBottle::UpdateDraggingLogic() {
  EnableNewborns(true);                      // the other hand may hold the food box
  AnimalBabyBehaviour* newborn = CreatureUnder(&AnimalBabyBehaviour::circleCollider, IsHungry);
  if (!newborn) holdTimer = 0;
  // The hold must be unbroken, since a frame without a baby below resets the timer. At 0.125 s a
  // frame, four frames bring it to 0.5 and the fifth gets past this test. Lifting the finger gets
  // past it at once.
  if (!activeTouch->HasEnded() && holdTimer < HOLD_TIME) {
    if (newborn) holdTimer += Clock::DeltaTime();
    return;
  }
  holdTimer = 0;
  // CreatureUnder may also return a baby that isn't hungry. It counts for the hold too, but then
  // the bottle goes back without feeding it.
  if (newborn && IsHungry(*newborn)) {
    newborn->ChangeStatus(AnimalBabyStatus::Eat);
    PutIntoSlot();
  } else if (WasTapped()) {
    ShowTheWay(image->Object(), HungryNewborns());
  }
  Return();
}

REGISTER_COMPONENT(ItemMilkBottle)
