/*
 * Follows creatures won as rewards: the gift box, the stickers to be collected, the locked egg in
 * the room and the newborn that comes out. Collect() notes in PlayerDataManager what the player
 * has, and StartRewards() lets a new EggRewardsController turn that into locked eggs or newborns
 * on the roster. Progress must therefore be noted before StartRewards(), and calling it again
 * stands for another start of the room. The collectables controller and its stars bar are made
 * once in SetUp() and are shared by the rewards controllers of a test.
 */
#include "engine/ui/ui_canvas.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/creatures/reward_eggs/collectable_sticker.h"
#include "game/creatures/reward_eggs/egg_gift_box.h"
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "game/creatures/reward_eggs/egg_rewards_controller.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/ui/stars_bar.h"
#include "tests/unit/game_roster/roster_fixture.h"

namespace {

using enum AnimalTypes;

class RewardEggsTest : public RosterTest {
 protected:
  void SetUp() override {
    RosterTest::SetUp();
    room->camMovement = camera->Object()->Add<CameraMovement>();
    canvas = SceneObject::Create("Canvas")->Add<UiCanvas>()->Object();
    collectables = SceneObject::Create("Stickers", canvas)->Add<EggRewardsCollectablesController>();
    collectables->starsBar = Template("ui/stars_bar").Instantiate<StarsBar>(canvas);
  }
  static PlayerDataManager& Player() { return PlayerDataManager::Instance(); }
  // Stickers are unlocked from index 0 on, so a later call with a higher number adds to the
  // earlier ones. The type needs a row in the table as soon as `stickers` is above 0, because the
  // result of Find() is used unchecked.
  void Collect(AnimalTypes type, int stickers) {
    Player().SetEggRewardAnimalUnlocked(type);
    for (int i = 0; i < stickers; ++i) Player().SetEggRewardsStickerUnlocked(type, i, rows->Find(type)->requiredStickersCount);
  }
  // The roster outlives the rewards controllers, so its list is emptied first; otherwise eggs of
  // an earlier start would be counted again. The collectables must be handed over before Init().
  void StartRewards() {
    roster->LockedNewborns().clear();
    auto* rewards = SceneObject::Create("Rewards")->Add<EggRewardsController>();
    rewards->collectablesController = collectables;
    rewards->Init();
  }

  TableAsset<EggRewardsData> rows = EggRewardsData::Load();
  SceneObject* canvas = nullptr;
  EggRewardsCollectablesController* collectables = nullptr;
};

TEST_F(RewardEggsTest, WaitBehindALockUntilAllStickersAreThere) {
  StartRewards();
  EXPECT_TRUE(roster->LockedNewborns().empty()) << "none was won";

  Collect(RaspberrySheep, 2);
  Collect(PapayaRabbit, 0);
  StartRewards();
  ASSERT_EQ(roster->LockedNewborns().size(), 2u);
  const LockedEggController* egg = roster->LockedNewborns()[0].Get();
  // The egg shows how many stickers are needed, 3, while the bar shows how many there are, 2.
  EXPECT_EQ(egg->starsLabel->text, "3");
  EXPECT_TRUE(egg->appearFx->IsActive());
  EXPECT_EQ(collectables->LockedAnimal(), RaspberrySheep) << "the bar belongs to the first";
  EXPECT_EQ(collectables->starsBar->starCountText->text, "2");
  StartRewards();
  EXPECT_FALSE(roster->LockedNewborns()[0]->appearFx->IsActive()) << "silently from now on";

  // The two locks go for different reasons: the sheep has its 3 of 3 stickers and becomes a
  // newborn, and the rabbit already belongs to the player.
  Collect(RaspberrySheep, 3);
  Own({PapayaRabbit});
  StartRewards();
  EXPECT_TRUE(roster->LockedNewborns().empty());
  EXPECT_TRUE(roster->FindBabyAnimalByType(RaspberrySheep));
  // Another start must not add a second newborn for the same creature.
  StartRewards();
  EXPECT_EQ(roster->SpawnedBabyAnimalsCount(), 1);
}

TEST_F(RewardEggsTest, CreaturesMakeRoomForThem) {
  Own({StrawberryCat, AppleBear, LemonRabbit});
  // Asked before StartRewards(), because the place found here is the one the coming newborn takes;
  // afterwards the answer is another one.
  const float spot = roster->GetEggXPos(false);
  // Creatures closer than 4 units have to make room. The cat at 3.9 is just inside, the bear at 4
  // is just outside, and the rabbit is well inside but is left alone because it is eating.
  const std::pair<AnimalTypes, float> places[] = {{StrawberryCat, spot + 3.9f}, {AppleBear, spot + 4}, {LemonRabbit, spot - 1}};
  for (auto [type, x] : places) roster->SpawnAdult(type, {x, 0, 0})->SetState(AnimalState::Waiting);
  roster->FindAnimalByType(LemonRabbit)->SetState(AnimalState::Eating);
  Collect(RaspberrySheep, 3);
  StartRewards();
  const Vec3 moved = roster->FindAnimalByType(StrawberryCat)->Position();
  EXPECT_GE(moved.x, spot + 3);
  EXPECT_NEAR(moved.y, moved.z / RoomBase::ROOM_PROJECTION_COF, 0.001f) << "it stands on the floor";
  EXPECT_EQ(roster->FindAnimalByType(AppleBear)->Position().x, spot + 4);
  EXPECT_EQ(roster->FindAnimalByType(LemonRabbit)->Position().x, spot - 1) << "it eats";

  const float next = roster->GetEggXPos(false);
  // The wall is 4 units to the right of the new place and the cat 1 unit to the right of it. There
  // is too little room on that side, so the cat has to end up at least 3 units to the left.
  room->RoomWidthRight = next + 4;
  roster->FindAnimalByType(StrawberryCat)->SetPosition({next + 1, 0, 0});
  Collect(PapayaRabbit, 5);
  StartRewards();
  EXPECT_LE(roster->FindAnimalByType(StrawberryCat)->Position().x, next - 3) << "a wall is on the other side";
}

TEST_F(RewardEggsTest, WhoStandsBeforeOneLeavesItTheTap) {
  Collect(RaspberrySheep, 2);
  StartRewards();
  LockedEggController* egg = roster->LockedNewborns()[0].Get();
  int taps = 0;
  egg->OnTouched.Add([&] { ++taps; });
  Own({StrawberryCat});
  // A smaller z is nearer to the viewer, and x is the same, so the animal covers the egg and a tap
  // in the middle of the egg's collider hits the animal first.
  const float z = egg->Position().z - 1;
  AnimalBehaviour* animal = roster->SpawnAdult(StrawberryCat, Room::OnFloor(egg->Position().x, z));
  Run(0.1f);
  const Vec2 pixels = camera->ToScreen(Vec3(egg->FindInChildren<Collider2D>()->Bounds().Center()));
  Touches::Feed(0, pixels, TouchPhase::Began);
  Run(0.05f);
  EXPECT_EQ(animal->State(), AnimalState::Dragging) << "it is the one that was hit";
  // The finger goes up where it came down, so it was a tap and not a drag, and the animal passes
  // it on to the egg behind it.
  Touches::Feed(0, pixels, TouchPhase::Ended);
  Run(0.05f);
  EXPECT_EQ(taps, 1);
}

TEST_F(RewardEggsTest, ThinkOfTheLockNowAndThenAlsoAfterTheyWereHidden) {
  Collect(RaspberrySheep, 2);
  StartRewards();
  LockedEggController* egg = roster->LockedNewborns()[0].Get();
  egg->OnTouch(nullptr);
  EXPECT_TRUE(egg->mindBubble->IsShowing());
  // Hiding the creature ends the bubble that is showing. The wait for the next thought has to
  // start again when it is shown, or the loop below would run out.
  roster->ToggleBabyAnimals(false);
  roster->ToggleBabyAnimals(true);
  EXPECT_FALSE(egg->mindBubble->IsShowing());
  // Stops at the first second in which the bubble is seen, so that it can't be over before it is
  // checked. It then lasts no longer than another 2.1 s.
  for (int second = 0; second < 13 && !egg->mindBubble->IsShowing(); ++second) Run(1);
  EXPECT_TRUE(egg->mindBubble->IsShowing());
  Run(2.1f);
  EXPECT_FALSE(egg->mindBubble->IsShowing());
}

TEST_F(RewardEggsTest, StickersAreCollectedOnce) {
  const LockedEggRewardAnimal& row = *rows->Find(RaspberrySheep);
  Collect(RaspberrySheep, 1);
  // Refers into an element of clickableStickers, so that list must not grow while `stickers` is in
  // use.
  auto& stickers = collectables->clickableStickers.emplace_back().stickers;
  collectables->clickableStickers[0].animal = RaspberrySheep;
  // One sticker for each index the row asks for. The index links it to the player's progress:
  // index 0 is collected already, so that sticker is hidden.
  for (int i = 0; i < row.requiredStickersCount; ++i) stickers.push_back(Template("ui/collectable_sticker").Instantiate<CollectableSticker>(canvas));
  int updates = 0, clicks = 0;
  collectables->OnBarUpdate.Add([&] { ++updates; });
  collectables->OnBarClickInFoodGame.Add([&](AnimalTypes, bool) { ++clicks; });
  collectables->Init(row);
  collectables->SpawnClickableStickers(*rows, row, {0, 0}, {100, 100}, true);
  EXPECT_FALSE(stickers[0]->Object()->IsActive()) << "the player has it";
  // Clicked in the very moment it is spawned, which must have no effect. After two seconds it has
  // grown and can be collected.
  stickers[1]->OnPointerClick({});
  Run(2);
  EXPECT_EQ(updates, 0) << "it was still growing";
  stickers[1]->OnPointerClick({});
  // The second click comes while the sticker is already being collected and must not count again.
  stickers[1]->OnPointerClick({});
  Run(1);
  EXPECT_EQ(updates, 1);
  EXPECT_FALSE(stickers[1]->Object()->IsActive());
  EXPECT_EQ(Player().GetUnlockedStickersCount(RaspberrySheep), 2);
  EXPECT_EQ(collectables->ClickedStickerAnimal()->animalType, RaspberrySheep);

  bool isShown = false;
  // The player's data already says 2; the bar's text follows through this call, which reports back
  // when it is done.
  collectables->ChangeBarCount([&] { isShown = true; });
  Run(1);
  EXPECT_TRUE(isShown);
  EXPECT_EQ(collectables->starsBar->starCountText->text, "2");
  collectables->starsBar->barButton->Click();
  EXPECT_EQ(clicks, 1);
  // The bar stays visible but no longer answers, so `clicks` remains 1 below.
  collectables->HideStickerBar();
  Run(1);
  EXPECT_TRUE(collectables->starsBar->Object()->IsActive()) << "nothing had changed";
  collectables->starsBar->barButton->Click();
  EXPECT_EQ(clicks, 1);
}

TEST_F(RewardEggsTest, AGiftBoxAnswersOnceAndLetsItsEggFlyHome) {
  auto* box = Template("ui/egg_gift_box").Instantiate<EggGiftBox>(canvas);
  int taps = 0, arrivals = 0;
  // Adds 1 just when the box reports PeachMouse, so a wrong type would show up as a missing tap.
  box->OnGiftBoxClick.Add([&](AnimalTypes type, EggGiftBox*) { taps += type == PeachMouse; });
  box->OnHomeButtonReach.Add([&] { ++arrivals; });
  box->OnPointerClick({});
  EXPECT_EQ(taps, 0) << "locked until it is set up";
  box->Init(*rows->Find(PeachMouse), {900, 600, 0});
  box->OnPointerClick({});
  // The first click locks the box again, so this one is ignored until Unlock().
  box->OnPointerClick({});
  EXPECT_EQ(taps, 1);
  box->Unlock();
  box->OnPointerClick({});
  EXPECT_EQ(taps, 2);
  Player().SetEggRewardAnimalUnlocked(PeachMouse);
  // Unlock() has no effect once the player has the creature, so the count stays at 2.
  box->Unlock();
  box->OnPointerClick({});
  EXPECT_EQ(taps, 2) << "the egg is won";

  box->PlayUnlockAnimation();
  // The egg needs up to 2.1 s to the place given to Init() and reports its arrival there; the box
  // disappears within the next half second.
  Run(2.1f);
  EXPECT_EQ(arrivals, 1);
  EXPECT_LT(Distance(box->eggImage->Position(), {900, 600, 0}), 1);
  Run(0.5f);
  EXPECT_FALSE(box->Object()->IsActive());
}

}  // namespace
