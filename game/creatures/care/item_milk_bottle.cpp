#include "game/creatures/care/item_milk_bottle.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/scenes/room.h"
#include "sdk/save/saved_data.h"

namespace {

constexpr const char* HINT_SHOWN = "Tutorial_show_milk_bottle";
constexpr float HOLD_TIME = 0.5f;            // over a newborn, seconds
constexpr float WAY_SHARE = 0.7f;            // of the way to the newborn, so that its face stays free
constexpr float WAY_TIME = 0.9f;             // seconds there, half of them at rest, and as many back

bool IsHungry(const AnimalBabyBehaviour& baby) { return baby.LifeType() == AnimalLifeTypes::Newborn && baby.Status() == AnimalBabyStatus::Hungry; }

}  // namespace

void ItemMilkBottle::ShowWithDelay() {
  Object()->SetActive(true);
  if (SavedData::GetInt(HINT_SHOWN) != 0) return Show();
  if (showState == ShowState::Show) return;
  showState = ShowState::Delay;
  image->SetEnabled(false);
}

void ItemMilkBottle::Show() {
  ItemBehaviour::Show();
  showState = ShowState::Show;
  image->SetEnabled(true);
  if (SavedData::GetInt(HINT_SHOWN) != 1) ShowTutorial();
}

void ItemMilkBottle::ShowTutorial() {
  Tweens::Rotate(image->Object(), 14, 0.25f).SetEase(Ease::InOutSine).SetThereAndBack();
  ShowTheWay();
  PlayAttentionEffect();
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  SavedData::SetInt(HINT_SHOWN, 1);
}

/// To a newborn and back, until it is touched.
void ItemMilkBottle::ShowTheWay() {
  if (!Roster()) return;
  const std::vector<Ref<AnimalBabyBehaviour>>& babies = Roster()->BabyAnimals();
  auto hungry = std::ranges::find_if(babies, [](const auto& baby) { return baby && IsHungry(*baby); });
  if (hungry == babies.end()) return;
  auto fly = [this, eater = (*hungry)->circleCollider](float way) {
    const Camera* view = Room::View();
    const Vec3 there = view && eater ? Vec3(view->ToScreen(Vec3(eater->Bounds().Center()))) : Position();
    image->Object()->SetPosition(Lerp(Position(), there, way));
  };
  auto afterRest = [](float t) { return Eased(Ease::InOutSine, std::max(0.0f, 2 * t - 1)); };
  Tweens::Value(image->Object(), 0, WAY_SHARE, WAY_TIME, fly).SetCurve(afterRest).SetThereAndBack();
}

/// The bottle is where the finger caught its picture.
void ItemMilkBottle::StopShowingTheWay() {
  SceneObject* picture = image->Object();
  if (!Tweens::IsRunning(picture)) return;
  Tweens::Cancel(picture);
  const Vec3 seen = picture->Position();
  SetPosition(seen);
  picture->SetPosition(seen);
  picture->SetLocalAngle(0);
}

void ItemMilkBottle::Hide() {
  showState = ShowState::Hide;
  image->SetEnabled(false);
  ItemBehaviour::Hide();
}

void ItemMilkBottle::OnTouch(const PelTouchPtr& touch) {
  if (showState != ShowState::Show) return;
  StopShowingTheWay();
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

void ItemMilkBottle::UpdateDraggingLogic() {
  EnableNewborns(true);                      // the other hand may hold the food box
  AnimalBabyBehaviour* newborn = CreatureUnder(&AnimalBabyBehaviour::circleCollider, IsHungry);
  if (!newborn) holdTimer = 0;
  if (!activeTouch->HasEnded() && holdTimer < HOLD_TIME) {
    if (newborn) holdTimer += Clock::DeltaTime();
    return;
  }
  holdTimer = 0;
  if (newborn && IsHungry(*newborn)) {
    newborn->ChangeStatus(AnimalBabyStatus::Eat);
    PutIntoSlot();
  }
  Return();
}

REGISTER_COMPONENT(ItemMilkBottle)
