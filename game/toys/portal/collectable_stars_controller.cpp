/*
 * Runs the star hunt on the saved star lists. SpawnStars fills them and lets ShowEgg play the
 * opening, while Init rebuilds egg, bar and stars from what is saved; both go through
 * EnableController first, because they use the popup it looks up. A tapped star leaves
 * AvailableStars at once, then flies to the bar, where CountStar updates the number and TryEndHunt
 * checks for the end. flyingStars keeps the bar locked and the end postponed while another star is
 * in the air.
 */
#include "game/toys/portal/collectable_stars_controller.h"
#include <numeric>
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/sight.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/ui/popups_manager.h"
#include "game/frame/ui/stars_bar.h"
#include "game/frame/util/extensions.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/portal/collectable_star.h"
#include "game/toys/portal/star_hints_popup_controller.h"

namespace {

constexpr float CAMERA_TIME = 2, SPREAD_TIME = 5;      // from wall to wall, seconds
constexpr float EGG_DELAY = 0.25f, EGG_ALONE_TIME = 2, FLY_TIME = 0.5f;        // seconds
constexpr float FLY_Z = -9;                    // before everything in the room
constexpr float LOCK_SCALE = 0.75f;            // in the egg's bubble

PlayerDataManager& Player() { return PlayerDataManager::Instance(); }
CameraMovement* RoomCamera() { return Room::current->camMovement.Get(); }

}  // namespace

void CollectableStarsController::Enabled() {
  if (!hintsPopup) return;
  starsBar->OnBarClick().Add(this, &CollectableStarsController::ShowHints);
  hintsPopup->OnMapHintClick().Add(this, &CollectableStarsController::ShowMapHint);
  hintsPopup->OnMiniGameHintClick().Add(this, &CollectableStarsController::ShowMiniGameHint);
}

void CollectableStarsController::Disabled() {
  if (starsBar) starsBar->OnBarClick().RemoveOwner(this);
  if (!hintsPopup) return;
  hintsPopup->OnMapHintClick().RemoveOwner(this);
  hintsPopup->OnMiniGameHintClick().RemoveOwner(this);
}

void CollectableStarsController::EnableController() {
  // Looked up before the object is activated, since Enabled returns early without it and the
  // clicks on bar and hints would have no listener.
  hintsPopup = static_cast<StarHintsPopupController*>(popupManager->GetPopup(Popups::StarHints));
  Object()->SetActive(true);
}

// ---- The hunt begins ----

void CollectableStarsController::SpawnStars() {
  EnableController();
  hintsPopup->ToggleMapButton(true);
  hintsPopup->ToggleMiniGamesButton(true);
  // Stars already in the list mean a hunt under way; filling it again would bring back those
  // already found.
  if (!Player().AvailableStars.Get().empty()) return;
  std::vector<int> all(starSpots.size());
  std::iota(all.begin(), all.end(), 0);
  Player().AvailableStars = all;
  Player().AvailableDrawingStars = portalData->spawnEggInPictureIndexes;
  UpdateStickers();
  StartRoutine(ShowEgg());
}

Routine CollectableStarsController::ShowEgg() {
  co_await NextFrame();                        // the room is still being furnished
  co_await Sight::Turn();
  // Held to the end of the routine, so that others waiting for Sight::Turn come after the egg.
  const Sight egg;
  co_await Sight::GoTo(Roster()->GetSpecialSpawnPosition().x, CAMERA_TIME, false);
  RoomCamera()->SetAllowMovement(false);
  co_await Seconds(EGG_DELAY);
  SpawnLockedEgg();
  lockedEgg->ShowAppearEffects();
  co_await Seconds(EGG_ALONE_TIME);
  co_await Until([this] { return !popupManager->ActivePopup(); });       // the player shall see where the stars go
  UpdateBar();
  lockedEgg->ShowSpawnStarsEffects();
  RoomCamera()->SetAllowMovement(true);
  SpawnRoomStars(true);
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);
}

// ---- It goes on ----

void CollectableStarsController::Init() {
  EnableController();
  const auto isUnknown = [this](int id) { return id < 0 || id >= int(starSpots.size()); };
  // Ids are indexes into starSpots: with 8 spots, 0 to 7 stay and 8 or -1 is dropped, which also
  // keeps SpawnRoomStars from indexing past the end.
  Player().AvailableStars.Modify([&](std::vector<int>& stars) { std::erase_if(stars, isUnknown); });      // nobody could ever find them
  const bool areInRoom = !Player().AvailableStars.Get().empty(), areInGames = !Player().CollectedStarsInMiniGames();
  if (areInRoom) SpawnRoomStars(false);
  if (areInRoom || areInGames) {
    SpawnLockedEgg();
    UpdateBar();
    UpdateStickers();
  }
  hintsPopup->ToggleMapButton(areInRoom);
  hintsPopup->ToggleMiniGamesButton(areInGames);
}

void CollectableStarsController::SpawnLockedEgg() {
  lockedEgg = lockedEggPrefab.Instantiate<LockedEggController>(Room::current->gameParent.Get(), Roster()->GetSpecialSpawnPosition());
  lockedEgg->SetAnimalType(portalData->spawnEgg);
  lockedEgg->SetStars(GetTotalStarsCount());
  lockedEgg->SetLockIcon(blackStarIcon, LOCK_SCALE);
  lockedEgg->OnTouched.Add(this, &CollectableStarsController::OnEggTouch);
  Roster()->LockedNewborns().push_back(lockedEgg);
}

void CollectableStarsController::SpawnRoomStars(bool fromEgg) {
  const Room& room = *Room::current;
  const float roomWidth = Distance(room.rightWall->Position(), room.leftWall->Position());
  for (int id : Player().AvailableStars.Get()) {
    SceneObject* spot = starSpots[size_t(id)].Get();
    auto* star = starPrefab.Instantiate<CollectableStar>(spot);
    if (!star) return;
    if (!fromEgg) {
      InitStar(id, star);
      continue;
    }
    const Vec3 egg = lockedEgg->Position(), place = spot->Position();
    star->SetPosition({egg.x, egg.y, place.z});
    // The stars fly at one common speed: one whose spot is half a room's width from the egg takes
    // 0.5 * 5 = 2.5 seconds. It can be tapped only once it has landed, as InitStar comes on
    // completion.
    Tweens::Move(star->Object(), place, Distance(egg.XY(), place.XY()) / roomWidth * SPREAD_TIME).OnComplete([=, this] {
      InitStar(id, star);
    });
  }
}

void CollectableStarsController::InitStar(int id, CollectableStar* star) {
  star->EnableAnimations();
  star->OnTouched.Add(this, [=, this] { OnStarClick(id, star->Object()); });
}

// ---- What is shown of it ----

int CollectableStarsController::GetTotalStarsCount() const {
  constexpr int IN_JUMPER_AND_BASKETBALL = 2;
  // With 8 spots and 3 pictures the total is 8 + 3 + 2 = 13; if the player data still counts 4,
  // FoundStars gives 9.
  return int(starSpots.size() + portalData->spawnEggInPictureIndexes.size()) + IN_JUMPER_AND_BASKETBALL;
}

int CollectableStarsController::FoundStars() const { return GetTotalStarsCount() - Player().GetTotalStarsCount(); }

Vec2 CollectableStarsController::GetMinMaxStars() const {
  // An inverted range, so that the first star sets both ends. Without a star it stays inverted,
  // and the zero vector is returned instead.
  Vec2 range(INFINITY, -INFINITY);
  for (int id : Player().AvailableStars.Get())
    if (id >= 0 && id < int(starSpots.size())) range = Including(range, starSpots[size_t(id)]->Position().x);
  return range.x <= range.y ? range : Vec2();
}

void CollectableStarsController::UpdateBar() {
  starsBar->Show(FoundStars(), portalData->spawnEgg);
  starsBar->SetIcon(blackStarIcon);
}

void CollectableStarsController::UpdateStickers() {
  jumperStarSticker->SetActive(!Player().CollectedJumperPortalStar);
  basketballStarSticker->SetActive(!Player().CollectedBasketballPortalStar);
  drawingStarSticker->SetActive(Player().HasDrawingMiniGameStars());
}

// ---- A star is found ----

void CollectableStarsController::OnStarClick(int id, SceneObject* star) {
  std::vector<int> left = Player().AvailableStars;
  // A star that is no longer in the list has been counted before, so a second call ends here.
  if (std::erase(left, id) == 0) return;
  ++flyingStars;
  starsBar->SetInteractable(false);
  hintsPopup->ToggleMapButton(!left.empty());
  // Written before the flight, so the star counts as found even if the room is left while it is in
  // the air. IsHuntOver must come after this, as it needs the count without this star; the coins
  // are then booked with the tap that finds the last one.
  Player().AvailableStars = left;
  if (IsHuntOver()) GiftsDataManager::Instance().AddOrIncreaseCoinsGift(portalData->collectStarsBonusCoins, true).SaveGifts();
  star->SetPosition(Vec3(star->Position().XY(), FLY_Z));
  const Vec3 target = Room::View()->ToWorld(starsBar->barIcon->Position().XY(), FLY_Z);
  Tweens::Scale(star, 0, FLY_TIME);
  Tweens::Move(star, target, FLY_TIME).OnComplete([=, this] {
    star->Destroy();
    CountStar();
  });
}

void CollectableStarsController::CountStar() {
  // When the bar has counted one of two flying stars while the other is still up, flyingStars is 1
  // and the bar stays locked; the last arrival unlocks it and checks for the end.
  --flyingStars;
  starsBar->ChangeStars(FoundStars()).OnComplete([this] {
    if (flyingStars > 0) return;               // it would bring back the bar that the end of the hunt hides
    starsBar->SetInteractable(true);
    TryEndHunt();
  });
}

bool CollectableStarsController::IsHuntOver() const {
  // The second half turns false once the creature exists, so that neither the bonus nor the new
  // egg comes a second time.
  return Player().GetTotalStarsCount() == 0 && !AnimalDataManager::Instance().AnimalExists(portalData->spawnEgg);
}

/// Where the last star was one of a mini-game, the portal lays the egg when the room is next entered.
void CollectableStarsController::TryEndHunt() {
  if (!IsHuntOver()) return;
  if (eggRewardsCollectables->DoesLockedEggExists()) eggRewardsCollectables->UpdateBar();
  else starsBar->Hide();
  std::erase(Roster()->LockedNewborns(), lockedEgg);
  lockedEgg->Object()->Destroy();
  lockedEgg = nullptr;
  Roster()->SpawnNewAnimal(portalData->spawnEgg, true, CameraMoveTypesOnSpawn::Animated);
  GiftsManager::instance->ShowCoinsGift();
  // Comes last, as it ends the hunt: deactivation runs Disabled, which takes the listeners off the
  // bar and the popup.
  Object()->SetActive(false);
}

// ---- Hints ----

void CollectableStarsController::ShowHints() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  popupManager->ShowPopup(Popups::StarHints);
}

void CollectableStarsController::OnEggTouch() {
  ShowHints();
  starsBar->Flash();
}

void CollectableStarsController::ShowMapHint() {
  // Needs at least one star in the room; OnStarClick turns the map button off when the last one is
  // taken.
  const int star = GetRandomItemFromList(Player().AvailableStars.Get());
  RoomCamera()->MoveCameraTo(starSpots[size_t(star)]->Position().x, CAMERA_TIME, {}, false);
  hintsPopup->Close();
}

GamesList CollectableStarsController::GameWithStar(int place, bool inJumper, bool inBasketball) {
  // Place 0 with the jumper's star taken and basketball's left gives Basketball; place 1 with
  // basketball's taken gives Drawing, even if the jumper still has one. Drawing is returned
  // unchecked, so the caller must know that a star is left.
  if (place == 0 && inJumper) return GamesList::Jumper;
  return place <= 1 && inBasketball ? GamesList::Basketball : GamesList::Drawing;
}

void CollectableStarsController::ShowMiniGameHint() {
  if (Player().CollectedStarsInMiniGames()) return;
  const int place = Random::Range(0, Player().MiniGamesWithStarsCount());
  Room::current->PlayGame(GameWithStar(place, !Player().CollectedJumperPortalStar, !Player().CollectedBasketballPortalStar));
}

REGISTER_COMPONENT(CollectableStarsController)
