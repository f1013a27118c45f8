/*
 * Looks over the loaded scenes and collects what breaks a table of rules on touch, creatures,
 * interface, view, sounds and leftovers. FindUnrest runs the rules in the table's order and gives
 * each one a Tell that puts the rule's name before the thing and stores both in a set, so what one
 * rule tells twice appears once. Rules look their components up anew at each call, and several
 * return early when a popup is open or when there is no room, roster or bar to judge.
 * ViewRestsInTheRoom alone remembers something between calls, so its word on movement counts from
 * the second call on.
 */
#include "tests/drive/rest.h"
#include "engine/base/extent.h"
#include "engine/base/text.h"
#include "engine/physics/collider_2d.h"
#include "engine/render/drawable.h"
#include "engine/scene/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "engine/ui/raycaster.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_scroll_view.h"
#include "engine/ui/ui_text.h"
#include "engine/ui/ui_wheel.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/beds/bed_behaviour.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/fade.h"
#include "game/frame/ui/popup_base.h"
#include "game/frame/ui/popup_controller.h"
#include "game/rooms/teleport_tutorial.h"
#include "game/toys/machines/demasking_machine.h"
#include "game/toys/machines/machine.h"
#include "game/toys/toy_base.h"
#include "game/toys/toys/toy_ferris_wheel.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/membership/entry_buttons.h"
#include "tests/drive/saved.h"
#include "tests/drive/targets.h"

namespace {

/// Names a thing that breaks the rule.
using Tell = std::function<void(const std::string& thing)>;

/// Then a friend asks for another one until the player brings it, and nothing else is offered.
bool IsTutorialRunning() {
  const TeleportTutorial* tutorial = FindComponent<TeleportTutorial>();
  return tutorial && tutorial->IsRunning();
}

/// A prize in it may still show the coins.
bool IsPopupOpen() { return FindComponent<PopupController>(); }

// ---- Touches ----

/// Only looks whether anything is drawn in an area.
class Eye final : public Painter {
 public:
  explicit Eye(const Rect& area) : area(area) {}
  // Goes by the box around the vertices, not by the triangles, so a hollow or slanted shape counts
  // as filling its box. A mesh reduced to a point or a line covers nothing. One hit is enough, and
  // later meshes can't take it back.
  void Mesh(const Texture*, std::span<const Vertex> vertices, std::span<const uint16_t>) override {
    Extent extent;
    // The top byte of the light is the opacity: 0x28 is 40 and counts, 0x27 is 39 and doesn't.
    for (const Vertex& vertex : vertices)
      if (vertex.light >> 24 >= FAINTEST) extent.Add(vertex.position.XY());
    const Rect drawn = extent.Area();
    seesIt |= drawn.width > 0 && drawn.height > 0 && area.Overlaps(drawn);
  }
  // Clips and masks change nothing here: what a mask would hide still counts as drawn.
  void PushClip(const Rect&, const Mat34&) override {}
  void PushMask(const Picture&, const Mat34&, bool) override {}
  void Pop() override {}
  Rect View() const override { return area; }
  float PixelsPerUnit() const override { return 100; }

  bool seesIt = false;

 private:
  static constexpr uint32_t FAINTEST = 40;       // opacity, of 255
  Rect area;
};

// An image without a picture and an empty text show nothing, while a UI graphic of another kind
// counts as it is. An object with only such blanks in its branch is a mere touch area.
bool HasPictures(const SceneObject& thing) {
  auto isPicture = [](const UiGraphic* part) {
    const UiImage* image = dynamic_cast<const UiImage*>(part);
    const UiText* text = dynamic_cast<const UiText*>(part);
    return image ? bool(image->picture) : !text || !text->text.empty();
  };
  return thing.FindInChildren<Drawable>() || std::ranges::any_of(thing.FindAllInChildren<UiGraphic>(), isPicture);
}

/// Itself, or what it is only an area of.
bool IsSeen(const SceneObject& touched, const Rect& area) {
  // Climbs to the nearest object with pictures in its branch. It stops at the root even if that
  // has none, and then nothing is seen.
  const SceneObject* thing = &touched;
  while (thing->Parent() && !HasPictures(*thing)) thing = thing->Parent();
  Eye eye(area);
  for (Drawable* part : thing->FindAllInChildren<Drawable>(false))
    if (part->IsEnabled()) part->Draw(eye);
  for (UiGraphic* part : thing->FindAllInChildren<UiGraphic>(false)) {
    // The tint comes from the changers on the part itself and on each of its parents, nearest
    // first. Without them the part would be judged by its own colour alone, even when something
    // above it has faded it.
    UiLook look;
    for (const SceneObject* at = part->Object(); at; at = at->Parent())
      for (const UiLookChanger* changer : at->FindAll<UiLookChanger>()) changer->Change(look);
    if (part->IsEnabled()) part->Draw(eye, part->Object()->World(), look.tint);
  }
  return eye.seesIt;
}

// A Collideable counts only while it is touchable, but a click or press handler counts by being
// there.
bool TakesTouches(const SceneObject& object) {
  const Collideable* touched = object.Find<Collideable>();
  return (touched && touched->touchable) || object.Find<PointerClickHandler>() || object.Find<PointerPressHandler>();
}

void TouchedIsSeen(const Tell& tell) {
  // With a popup open there is no camera to go by, so colliders in the room are passed over and
  // only the interface below is looked at.
  const Camera* camera = IsPopupOpen() ? nullptr : Room::View();
  for (const Collider2D* shape : FindComponents<Collider2D>()) {
    const Rect area = shape->Bounds();
    if (!camera || !shape->IsEnabled() || area.width <= 0 || !TakesTouches(*shape->Object()) || !camera->View().Overlaps(area)) continue;
    if (!IsSeen(*shape->Object(), area)) tell(shape->Object()->Path());
  }
  for (const UiRect* part : FindComponents<UiRect>()) {
    const SceneObject& object = *part->Object();
    if (!TakesTouches(object) || !HasPictures(object)) continue;
    // Asks what a touch in the part's middle would reach. A button that something else covers
    // there gets another object as the hit and is passed over, since no finger gets to it.
    const Ref<SceneObject> hit = Raycasters::HitAt(ScreenArea(*part).Center()).object;
    if (hit && hit->IsChildOf(&object) && !IsSeen(object, part->WorldBounds())) tell(object.Path());
  }
}

void FingersReachTheScene(const Tell& tell) {
  if (SceneTransitionController::IsCovering()) tell("it is covered");
  const InputManager* input = InputManager::instance.Get();
  if (input && input->IsDraggingAnimal()) tell("a friend is in nobody's hand");
  // An open popup may dim the scene and hold back input, so the rest is asked only without one.
  // What covers the scene or is still being dragged is told either way.
  if (IsPopupOpen()) return;
  if (Fade::instance && Fade::instance->bg->raycastTarget) tell("it is dimmed, with nothing to close");
  if (input && !input->CanInteract()) tell("it answers nobody");
  for (const HoverFeedback* thing : FindComponents<HoverFeedback>())
    if (thing->Hovering && thing->CanHover) tell(thing->Object()->Path() + " is swollen");
}

// ---- Creatures ----

bool IsOffered(ItemType type) {
  // An item counts while its state is None and something of it is drawn within the screen, so one
  // that has been taken or has left the screen is no offer.
  const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
  auto isOffered = [&](const ItemBehaviour* item) { return item->GetItemType() == type && item->State() == ItemState::None && IsSeen(*item->Object(), screen); };
  return std::ranges::any_of(FindComponents<ItemBehaviour>(), isOffered);
}

// The bottle is asked for only when a newborn is hungry, the food box as soon as any animal has
// spawned, hungry or not. Babies must be touchable whatever they need.
void HungryCanBeFed(const Tell& tell) {
  if (!Roster() || IsTutorialRunning() || !FoodItemsManager::instance || !FoodItemsManager::instance->Object()->IsActive()) return;       // a kitchen has its own food
  auto isHungry = [](const auto& baby) { return baby && baby->LifeType() == AnimalLifeTypes::Newborn && baby->Status() == AnimalBabyStatus::Hungry; };
  if (std::ranges::any_of(Roster()->BabyAnimals(), isHungry) && !IsOffered(ItemType::MilkBottle)) tell("no bottle");
  if (Roster()->SpawnedAnimalCount() > 0 && !IsOffered(ItemType::FoodBox)) tell("no food box");
  for (const Ref<AnimalBabyBehaviour>& baby : Roster()->BabyAnimals())
    if (baby && !baby->circleCollider->IsEnabled()) tell(EnumName(baby->AnimalType()) + " can't be touched");
}

/// What has taken it in knows of it.
bool IsHeld(const AnimalBehaviour& creature) {
  auto holdsIt = [&](const MachinePod& pod) { return pod.Animal.Get() == &creature; };
  const ToyBase* toy = dynamic_cast<const ToyBase*>(creature.toy.Get());
  // The creature's state alone isn't believed. One that is InToy while its toy names another
  // animal is not held, so FriendsAreWell goes on to test its place and size. For a bed it is
  // enough to be somewhere below one; SeatsAreTakenBySomebody looks at the seats.
  switch (creature.State()) {
    case AnimalState::InToy: return toy && toy->animal.Get() == &creature;
    case AnimalState::InBed: return creature.FindInParents<BedBehaviour>();
    case AnimalState::InPod:
      return std::ranges::any_of(FindComponents<Machine>(), [&](const Machine* machine) { return std::ranges::any_of(machine->pods, holdsIt); }) ||
             std::ranges::any_of(FindComponents<DemaskingMachine>(), [&](const DemaskingMachine* machine) { return holdsIt(machine->pod); });
    default: return false;
  }
}

void FriendsAreWell(const Tell& tell) {
  constexpr float SCALE = 0.32f, SHRINK_PER_UNIT = 0.025f, SLACK = 0.5f;       // units
  // x is the left end of the walk and y the right one. With bounds of -5 and 5, the slack allows
  // from -5.5 to 5.5.
  const Vec2 bounds = Room::WalkBounds();
  for (const AnimalBehaviour* creature : FindComponents<AnimalBehaviour>()) {
    if (!Roster() || IsHeld(*creature)) continue;
    const SceneObject& body = *creature->skeletonAnimation->Object();
    const Vec3 at = creature->Position();
    const std::string who = EnumName(creature->AnimalType()) + " ";
    if (std::abs(DeltaAngle(body.Angle(), 0)) > 3) tell(who + "isn't upright");
    // Creatures shrink with depth: at z = 2 the size should be 0.32 * (1 - 0.05) = 0.304, give or
    // take 0.01.
    if (std::abs(body.Scale().y - SCALE * (1 - at.z * SHRINK_PER_UNIT)) > 0.01f) tell(who + "has another size");
    if (at.x < bounds.x - SLACK || at.x > bounds.y + SLACK) tell(who + "isn't in the room");
    if (std::abs(at.y - Room::GetYFromZ(at.z)) > SLACK) tell(who + "isn't on the floor");
  }
}

void FriendsAreDressed(const Tell& tell) {
  const Json chosen[] = {Json::Parse(SavedValue("AnimalClothes")), Json::Parse(SavedValue("AnimalMakeUp"))};
  for (const AnimalBehaviour* creature : FindComponents<AnimalBehaviour>()) {
    if (!Roster() || IsHeld(*creature)) continue;
    const std::string who = EnumName(creature->AnimalType());
    // A set sorts the names and drops duplicates, as ShownClothes does, so the two texts can be
    // compared whatever the order of saving. A hat "Straw" and a make-up "Red" become "Red Straw".
    std::set<std::string> names;
    for (const Json& family : chosen)
      for (const auto& [kind, name] : family[who].Object()) names.insert(name.Text());
    const std::string wanted = Join({names.begin(), names.end()}, " "), worn = ShownClothes(creature->Object());
    if (worn != wanted) tell(Text(who, " in '", worn, "' instead of '", wanted, "'"));
  }
}

void SeatsAreTakenBySomebody(const Tell& tell) {
  // IsHeld asks from the creature's side; this asks from the side of the toy or bed, and finds a
  // place still marked as taken after its creature has gone.
  for (const ToyBase* toy : FindComponents<ToyBase>())
    if (toy->state != ToyState::Empty && !toy->animal) tell(toy->Object()->Path());
  for (const BedBehaviour* bed : FindComponents<BedBehaviour>())
    for (int seat = 0; seat < bed->SeatCount(); ++seat) {
      // Seats are matched by number, so a creature in seat 0 doesn't account for seat 1. Two such
      // seats give the same path, which FindUnrest keeps once.
      auto isThere = [&](const AnimalBehaviour* creature) { return creature->bedSeat == seat; };
      if (!bed->IsSeatEmpty(seat) && std::ranges::none_of(bed->Object()->FindAllInChildren<AnimalBehaviour>(), isThere)) tell(bed->Object()->Path());
    }
}

/// What they say; needs stay.
void BubblesGo(const Tell& tell) {
  for (const AnimalBehaviour* creature : FindComponents<AnimalBehaviour>())
    if (creature->mindBubble->IsShowing() && !IsTutorialRunning() && !creature->mindBubble->CanGrowUp()) tell(EnumName(creature->AnimalType()));
}

// ---- The interface ----

void ButtonsStandAsMade(const Tell& tell) {
  for (const UiControl* control : FindComponents<UiControl>()) {
    const SceneObject& object = *control->Object();
    // The control writes its present effect into a blank look, which shows whether it is still
    // squashed.
    UiLook look;
    control->Change(look);
    // Measured against the canvas, so the result is 1 on any screen size: 0.5 on a canvas of 0.5
    // is right, 0.45 gives 0.9 and is told. The lower limit keeps a canvas scaled to zero from
    // dividing by zero.
    const float scale = object.Scale().y / std::max(control->Box()->Canvas()->Object()->Scale().y, 1e-6f);
    const bool isInList = control->FindInParents<UiScrollView>() || control->FindInParents<UiWheel>();      // the middle one may be larger
    const bool isAway = AuthenticationData::signed_in && control->Find<SubscriptionLoginButton>();
    // The remainder is the distance to the nearest quarter turn: 180 gives 0 and 269.5 gives -0.5,
    // which pass, while 45 is told. Being in a list or away excuses the scale only, not this.
    const bool isAskew = std::abs(std::remainder(object.Angle(), 90.0f)) > 1;       // arrows may point anywhere
    if (look.isSquashed || (!isInList && !isAway && std::abs(scale - 1) > 0.02f) || isAskew) tell(object.Path());
  }
}

void PanelsAreOpenOrClosed(const Tell& tell) {
  // A popup that is there must have its full size. Without a panel of its own, its object is
  // measured instead.
  for (const PopupController* popup : FindComponents<PopupController>())
    if (std::abs((popup->panel ? popup->panel.Get() : popup->Object())->LocalScale().x - 1) > 0.01f) tell(popup->Object()->Path());
  for (const PopupBase* panel : FindComponents<PopupBase>())
    if (panel->State() == PopupState::BeginShow || panel->State() == PopupState::BeginHide) tell(panel->Object()->Path());
}

void CoinsAreThoseSaved(const Tell& tell) {
  const CoinsBar* bar = CoinsBar::instance.Get();
  if (!bar || !bar->text->Object()->IsActive() || IsPopupOpen()) return;
  // Compared as texts, so the bar has to write the number just as the store does. An empty saved
  // value stands for "0".
  const std::string saved = SavedValue("Coins"), wanted = saved.empty() ? "0" : saved;
  if (bar->text->text != wanted) tell(Text(bar->text->text, " instead of ", wanted));
}

// ---- View and sounds ----

void ViewRestsInTheRoom(const Tell& tell) {
  static Vec3 before;
  const CameraMovement* view = CameraMovement::instance.Get();
  if (!view || !view->CameraToMove() || !Room::current) return;
  // The zoom travels as the third coordinate, so zooming counts as moving too.
  const Vec3 now(view->Position().XY(), view->CameraToMove()->orthographicSize);
  const bool followsOnlyFriend = Roster() && Roster()->SpawnedAnimalCount() <= 1;
  // The exchange has to stay on the left of the &&. After followsOnlyFriend it would be skipped
  // while the view follows, and a later call would compare with a stale view.
  if (Distance(std::exchange(before, now), now) > 0.001f && !followsOnlyFriend) tell("it moves");
  if (view->IsMovingTransition()) tell("it goes somewhere");
  // Any size but the initial one, compared exactly, is a close-up, and its edges aren't tested.
  // Otherwise ClampX must leave x where it is, within 0.01.
  const bool isCloseUp = now.z != view->InitialCamSize();
  if (!isCloseUp && std::abs(view->ClampX(now.x) - now.x) > 0.01f) tell("it shows what lies beyond");
}

void MusicIsAsLoudAsEver(const Tell& tell) {
  MainGameMusic* music = MusicController::MainMusic();
  if (!music || !Room::current) return;
  // A wheel matters only with somebody in a seat. Then the Beach layer may be silent or quieter;
  // the others are still held to their volume.
  auto isRidden = [](const ToyFerrisWheel* wheel) { return std::ranges::any_of(wheel->Seats(), [](const auto& seat) { return seat->HasAnimal(); }); };
  const bool hasCarousel = std::ranges::any_of(FindComponents<ToyFerrisWheel>(), isRidden);
  // Each source of each layer has to be playing at its layer's volume, so a layer that is merely
  // silent is told as well.
  for (WorldTypeMusic type : EnumValues<WorldTypeMusic>())
    for (const Ref<AudioSource>& source : music->Layer(type).sources) {
      const bool isLoud = source->IsPlaying() && std::abs(source->Volume() - music->Layer(type).volume) < 0.01f;
      if (!isLoud && !(type == WorldTypeMusic::Beach && hasCarousel)) tell(EnumName(type));
    }
}

void LoopsEnd(const Tell& tell) {
  static const std::set<std::string> LASTING = {"PortalIdle", "VacuumCleanerActive", "Street", "RoomDoorIdleUnlocked"};          // as long as the thing is there
  auto isAsleep = [](const AnimalBehaviour* creature) { return creature->State() == AnimalState::InBed; };
  const bool somebodySleeps = std::ranges::any_of(FindComponents<AnimalBehaviour>(), isAsleep);
  for (const SoundSource* sound : FindComponents<SoundSource>()) {
    // Keeps what follows the last slash. Without a slash, rfind gives npos, and adding 1 wraps to
    // 0, which keeps the whole path.
    const std::string path = sound->source->Clip().Path(), clip = path.substr(path.rfind('/') + 1);
    // Sleeping sounds are excused only while some creature is in bed, so one that goes on after
    // the last has got up is told.
    if (!sound->source->IsPlaying() || LASTING.contains(clip) || (somebodySleeps && clip.starts_with("AnimalSleeping"))) continue;
    if (sound->source->IsLooping()) tell(clip);
  }
}

// ---- All over ----

void CheckPile(const SceneObject& object, const Tell& tell) {
  // Counts children of the same name under one parent; 30 under each of two parents are no pile.
  // Telling at exactly the 60th names a pile once, however far it grows. The keys are views, so
  // the names must outlive the map.
  constexpr int MOST_ALIKE = 60;
  std::map<std::string_view, int> alike;
  for (const SceneObject* child : object.Children()) {
    if (++alike[child->Name()] == MOST_ALIKE) tell(child->Path());
    CheckPile(*child, tell);
  }
}

void NothingPilesUp(const Tell& tell) {
  constexpr size_t MOST = 150;
  for (const Scene* scene : SceneLoader::All())
    for (const SceneObject* root : scene->Roots()) CheckPile(*root, tell);
  if (Tweens::Count() > MOST) tell("tweens");
  if (Routines::Count() > MOST) tell("routines");
}

struct Rule {
  const char* name;
  void (*check)(const Tell& tell);
};
// A rule runs only if it has a row here. Its name becomes the start of the text, as in "loops end:
// Rain", so two rules shouldn't share one.
constexpr Rule RULES[] = {
  {"what takes touches is seen", TouchedIsSeen},
  {"fingers reach the scene", FingersReachTheScene},
  {"who is hungry can be fed", HungryCanBeFed},
  {"friends stand on the floor, or something holds them", FriendsAreWell},
  {"friends wear what was chosen for them", FriendsAreDressed},
  {"seats are taken by somebody", SeatsAreTakenBySomebody},
  {"what friends say goes", BubblesGo},
  {"buttons stand as they were made", ButtonsStandAsMade},
  {"panels are open or closed", PanelsAreOpenOrClosed},
  {"the coins that show are those saved", CoinsAreThoseSaved},
  {"the view rests in the room", ViewRestsInTheRoom},
  {"the rooms' music is as loud as ever", MusicIsAsLoudAsEver},
  {"loops end", LoopsEnd},
  {"nothing piles up", NothingPilesUp},
};

}  // namespace

std::set<std::string> FindUnrest() {
  std::set<std::string> unrest;
  for (const Rule& rule : RULES) rule.check([&](const std::string& thing) { unrest.insert(Text(rule.name, ": ", thing)); });
  return unrest;
}
