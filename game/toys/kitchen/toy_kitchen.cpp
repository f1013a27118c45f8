/*
 * Leads a creature's visit from the drop to the landing outside. BeginEquip shuts out touches and
 * camera movement and starts loading the foods; EndEquip brings the camera close, lights the
 * kitchen and opens the menu a little later. BeginRemove undoes most of this through CloseKitchen,
 * and EndRemove the rest once the creature has landed. `visit` is set from BeginEquip to
 * EndRemove, so FrameStep can tell a creature that vanished from a kitchen that is simply empty.
 * Loading and boarding may finish in either order, so both ends try to show the first wish.
 */
#include "game/toys/kitchen/toy_kitchen.h"
#include "engine/base/random.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_image.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/util/extensions.h"
#include "game/toys/kitchen/kitchen_area_trigger.h"
#include "game/toys/kitchen/kitchen_toy_animation_controller.h"
#include "game/toys/kitchen/kitchen_toy_ui_manager.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr const char* FOOD_PATH = "Food/KitchenFoods";
constexpr float DISEMBARK_Z = 2;
constexpr float ASK_FOR_FOOD_INTERVAL = 9;                       // seconds, as all times here
constexpr float SPECIAL_ITEM_SHOW_CHANCE = 0.3f;
constexpr float TOY_COLLIDER_ENABLE_DELAY = 12;
constexpr float BABY_COLLIDERS_DELAY = 0.1f;                     // the area sees them first
constexpr float CLEAR_VIEW_TIME = 1;
constexpr float UI_DELAY = 0.5f, CLOSE_DOORS_DELAY = 0.55f, LOOK_BACK_TIME = 0.5f;

// The camera. Narrow screens show it from further above, so that the menu hides none of it.
constexpr float WIDE = 1.78f, NARROW = 1.33f;                    // aspects
constexpr float MIN_CAM_RAISE_AMOUNT = 0.4f, MAX_CAM_RAISE_AMOUNT = 0.6f;
constexpr float SHIFT_BY_ASPECT = -0.4f;
constexpr Vec2 ZOOM_SIZE{2.45f, 3.3f};

/// Keeps touches from the whole room. A change of scenes has its own use for that shield.
void BlockTouches(bool isBlocked) {
  SceneTransitionController* transition = SceneTransitionController::instance.Get();
  if (transition && !transition->FadeActive) transition->RaycastBlock()->raycastTarget = isBlocked;
}

void AllowCameraMovement(bool isAllowed) {
  if (CameraMovement::instance) CameraMovement::instance->SetAllowMovement(isAllowed);
}

}  // namespace

KitchenView KitchenView::For(float aspect, Vec2 offset, float size) {
  const float share = aspect / 2;              // of the aspect for which it is authored
  const float raise = aspect >= WIDE ? 0 : std::clamp(MathHelper::Remap(aspect, NARROW, WIDE, MAX_CAM_RAISE_AMOUNT, MIN_CAM_RAISE_AMOUNT),
                                                      MIN_CAM_RAISE_AMOUNT, MAX_CAM_RAISE_AMOUNT);
  return {offset + Vec2((share - 1) * SHIFT_BY_ASPECT, raise), std::clamp(size / share, ZOOM_SIZE.x, ZOOM_SIZE.y)};
}

/// Not in `Init`, which only the room's own furniture is given: this one may stand in the scene.
void ToyKitchen::Created() {
  ToyBase::Created();
  SavedDataHelper::SetBool(SaveKeys::KITCHEN_CLAIMED, true);
  // BeginEquip moves this collider to z 0, and CloseKitchen needs the authored depth to put it
  // back.
  initialActivityColliderZ = activityCollider->Object()->LocalPosition().z;
  askForFoodTimer = ASK_FOR_FOOD_INTERVAL;
  ui->OnDoneClick().Add(this, [this] {
    // A tap while the creature is still getting in, or is already leaving, must not start the way
    // out.
    if (state == ToyState::Equipped) BeginRemove();
  });
  oven.touchable->TouchStartEvent.Add(this, [this] { ToggleOven(); });
  cabinetLeft.touchable->TouchStartEvent.Add(this, [this] { ToggleCabinetLeft(); });
  cabinetRight.touchable->TouchStartEvent.Add(this, [this] { ToggleCabinetRight(); });
  pot.touchable->TouchStartEvent.Add(this, [this] { StartPotCooking(); });
  // What has been eaten stays away for the rest of the visit; the next one draws anew in
  // SetSpecialItemVisibility.
  ui->SpecialItemOven()->OnFoodUsed.Add(this, [this] { showOvenItem = false; });
  ui->SpecialItemCabinet()->OnFoodUsed.Add(this, [this] { showCabinetItem = false; });
}

// ---- Who comes by ----

void ToyKitchen::OnZoneEnter(Collider* other) {
  // The other collider may be missing or belong to something that is no creature. The kitchen's
  // collider rests for 12 seconds in either case, but only a creature on its own that is not
  // eating gets hungry.
  AnimalBehaviour* creature = other ? other->Find<AnimalBehaviour>() : nullptr;
  toyCollider->SetEnabled(false);
  EnableToyColliderLater();
  if (creature && creature->State() != AnimalState::Eating && IsOnItsOwn(*creature)) creature->SetHungryState();
}

void ToyKitchen::EnableToyColliderLater() {
  // The kitchen is passed as a parameter because a coroutine keeps its parameters, while a
  // lambda's captures would be gone with the temporary lambda at the first wait.
  StartRoutine([](ToyKitchen* kitchen) -> Routine {
    co_await Seconds(TOY_COLLIDER_ENABLE_DELAY);
    kitchen->toyCollider->SetEnabled(true);
  }(this));
}

// ---- In ----

void ToyKitchen::BeginEquip(AnimalBehaviour* creature) {
  visit.emplace();
  creature->ToggleMask(false);
  ui->SetUpPages();
  toyCollider->SetEnabled(false);
  // Also ends a pending EnableToyColliderLater, which would otherwise switch the collider on again
  // in the middle of the visit.
  StopRoutines();
  potSound.Stop();
  CallLater(BABY_COLLIDERS_DELAY, [this] {
    // The visit may be over before the delay is, and then the babies' colliders must stay on.
    if (visit && Roster()) Roster()->ToggleBabyColliders(false);
  });
  SetAreaActive(true);
  // Stays until EndEquip has opened the menu.
  BlockTouches(true);
  ui->ToggleGameUI(true);
  SetSpecialItemVisibility();
  LoadFoods();
  ToyBase::BeginEquip(creature);
  AllowCameraMovement(false);
  TogglePartColliders(true);
  Tweens::Cancel(activityCollider->Object());
  // Starts from the present depth, as an earlier visit may have left it anywhere on the way.
  Tweens::Value(activityCollider->Object(), activityCollider->Object()->LocalPosition().z, 0, CLEAR_VIEW_TIME, [this](float z) {
    activityCollider->Object()->SetLocalPosition({0, 0, z});
  });
}

void ToyKitchen::SetAreaActive(bool active) {
  activityTrigger->SetEnabled(active);
  if (!Room::current) return;
  for (RestricedArea& area : Room::current->restricedAreas)
    if (MathHelper::IsInAreaBounds(area.areaBounds, Position().x)) area.isActive = active;
}

/// The first visit of a run always has something to find.
void ToyKitchen::SetSpecialItemVisibility() {
  // Reads the flag and clears it in one step, so later visits go by chance. Each place then has
  // 0.3, which leaves both empty in 0.7 * 0.7 = 49 percent of them.
  const bool isFirst = std::exchange(TempDataManager::Instance().ShowSpecialKitchenItems, false);
  showOvenItem = isFirst || Random::Chance(SPECIAL_ITEM_SHOW_CHANCE);
  showCabinetItem = isFirst || Random::Chance(SPECIAL_ITEM_SHOW_CHANCE);
}

void ToyKitchen::LoadFoods() {
  ForgetFoods();
  // The load may end after the kitchen is gone, so `self` is checked before any member is touched.
  loadFood = AssetLoad<Table<KitchenFoodsData>>::Start(FOOD_PATH, [this, self = Ref<ToyKitchen>(this)](const TableAsset<KitchenFoodsData>& loaded) {
    if (!self) return;
    foods = loaded;
    loadFood = nullptr;
    ui->SetFoodTypesData(foods->data);
    ui->SetSpecialFoodData(foods->specialFood);
    if (state == ToyState::Equipped) TryShowSuggestion();        // it had to wait
  });
}

// Stops a load that is still running and unloads a finished one. With neither it does nothing, so
// it may be called at any time.
void ToyKitchen::ForgetFoods() {
  if (loadFood) loadFood->Cancel();
  loadFood = nullptr;
  if (foods) foods.Unload();
}

void ToyKitchen::EndEquip() {
  ToyBase::EndEquip();
  CallLater(UI_DELAY, [this] {
    // The creature may have left during the delay; opening the menu then would leave it over an
    // empty kitchen.
    if (state != ToyState::Equipped) return;
    ui->Active(true);
    if (Roster()) Roster()->ToggleBabyAnimals(false);
    BlockTouches(false);
  });
  animationController->PlayEquip();
  SoundController::Play(SecondRoomToysSounds::KitchenTurnActive);
  // No screen has aspect 0, so the next ShowCloseUp cannot take the close-up for done.
  closeUpAspect = 0;
  ShowCloseUp();
  animal->PlayAnimation(animal->Animations().idleDirectional.left, true);
  SetUsualPace();
  ActiveDraggableItem = nullptr;
  canReactToPot = true;
  TryShowSuggestion();
  animal->touchCollider->SetEnabled(true);
}

/// For the screen's present shape; a camera that is still on its way gets there first.
void ToyKitchen::ShowCloseUp() {
  CameraMovement* camera = CameraMovement::instance.Get();
  // While the camera is moving, closeUpAspect is not updated, so FrameStep tries again in the next
  // frame. Once it matches the screen, nothing happens until the shape changes.
  if (!camera || camera->IsMovingTransition() || camera->CameraToMove()->Aspect() == closeUpAspect) return;
  closeUpAspect = camera->CameraToMove()->Aspect();
  const KitchenView view = KitchenView::For(closeUpAspect, cameraZoomOffset, cameraZoomSize);
  camera->ZoomCameraTo(Position() + Vec3(view.offset), view.size, cameraZoomTime);
}

void ToyKitchen::FrameStep() {
  if (visit && !animal) return TryForceRemove();                 // it was taken out of the room
  ToyBase::FrameStep();
  if (state != ToyState::Equipped) return;
  ShowCloseUp();
  if (askForFoodTimer <= 0) {
    // Adding rather than setting keeps the overshoot: a timer at -0.02 goes on from 8.98, so the
    // wishes do not drift.
    askForFoodTimer += ASK_FOR_FOOD_INTERVAL;
    TryShowSuggestion();
  }
  askForFoodTimer -= Clock::DeltaTime();
}

// ---- Out ----

/// All that the visit changed around the creature, but for what waits until it has landed.
void ToyKitchen::CloseKitchen() {
  // TryForceRemove also comes here when the creature is already gone, so do not count on `animal`
  // in this method.
  if (ActiveDraggableItem) ActiveDraggableItem->CancelDrag();
  ActiveDraggableItem = nullptr;
  foodParticles->Stop();
  kitchenArea->TryMoveAnimalsOutOfArea();
  if (Roster()) {
    Roster()->ToggleBabyAnimals(true);
    Roster()->ToggleBabyColliders(true);
  }
  BlockTouches(true);
  SettleParts();
  CallLater(CLOSE_DOORS_DELAY, [this] { CloseOpenDoors(); });
  TogglePartColliders(false);
  StopWaitingAnims();
  ui->Active(false);
  animationController->PlayUnEquip();
  SoundController::Play(SecondRoomToysSounds::KitchenTurnInactive);
  if (CameraMovement::instance) CameraMovement::instance->ResetZoom(cameraZoomTime);
  AllowCameraMovement(true);
  // Without this, a tween from BeginEquip that is still running would pull the collider back to 0.
  Tweens::Cancel(activityCollider->Object());
  activityCollider->Object()->SetLocalPosition({0, 0, initialActivityColliderZ});
  EnableToyColliderLater();
  queuedReactionSounds.Stop();
}

// Asks for a creature before using it, then closes the kitchen before the base class starts the
// way out. Touches stay blocked from here until EndRemove.
void ToyKitchen::BeginRemove() {
  if (animal) {
    animal->mindBubble->Hide();
    LookAtTable(LOOK_BACK_TIME);
  }
  CloseKitchen();
  beginPos = Room::OnFloor(toySnapPosition->Position().x, DISEMBARK_Z);
  ToyBase::BeginRemove();
}

void ToyKitchen::EndRemove() {
  if (animal) {
    animal->ToggleMask(true);
    LookAtTable(LOOK_BACK_TIME);
  }
  ui->ToggleGameUI(false);
  ToyBase::EndRemove();
  ForgetFoods();
  AllowCameraMovement(true);
  BlockTouches(false);
  SetAreaActive(false);
  kitchenArea->TryEnableDisabledColliders();
  // Last, since FrameStep takes a set `visit` without a creature as a reason to force the end.
  visit.reset();
}

void ToyKitchen::TryForceRemove() {
  // When the creature was already on its way out, BeginRemove has closed the kitchen, and this
  // must not happen twice.
  if (state != ToyState::Removing) CloseKitchen();
  EndRemove();
}

/// The room ends in the middle of a visit.
void ToyKitchen::Disabled() {
  ToyBase::Disabled();
  potSound.Stop();
  queuedReactionSounds.Stop();
  ForgetFoods();
  // Without a visit the touch shield and the camera are not the kitchen's to change, so they are
  // left alone.
  if (!visit) return;
  visit.reset();
  BlockTouches(false);
  AllowCameraMovement(true);
}

REGISTER_COMPONENT(ToyKitchen)
