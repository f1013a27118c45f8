/*
 * Follows the shell through its stages: closed, opened with an egg for sale, and a bed once the
 * egg is sold. One test plays them in order by touches and coins, the other adds a shell to saved
 * progress and checks which stage it takes up.
 */
#include "game/creatures/beds/mermaid_bed.h"
#include "game/frame/progress/player_data_manager.h"
#include "tests/unit/room_fixture.h"

namespace {

using enum ShellBedStates;

class MermaidBedTest : public RoomTest {
 protected:
  MermaidBed* AddShell() {
    MermaidBed* shell = Template("beds/Shell").Instantiate<MermaidBed>(nullptr, {0, 4 / 2.7475f, 4});
    shell->Init();
    return shell;
  }
  static PlayerDataManager& Player() { return PlayerDataManager::Instance(); }
};

TEST_F(MermaidBedTest, SellsItsEggAndIsABedFromThenOn) {
  MermaidBed* shell = AddShell();
  AnimalBehaviour* cat = Add(AnimalTypes::StrawberryCat, 1, 0);
  shell->AnimalReleased(cat, nullptr);
  EXPECT_EQ(shell->State(), Opening);
  EXPECT_NE(cat->State(), AnimalState::InBed) << "it only opens the shell";
  shell->OnTouchEnd();
  EXPECT_EQ(shell->State(), Opening) << "the price isn't there yet";
  Run(2);
  ASSERT_EQ(shell->State(), OpenedWithEgg);

  const int price = shell->mermaidSpawnData->price;
  const AnimalTypes sold = shell->mermaidSpawnData->animalType;
  // One coin short: the touch may change neither the stage nor the purse.
  Player().Coins = price - 1;
  shell->OnTouchEnd();
  EXPECT_EQ(shell->State(), OpenedWithEgg);
  EXPECT_EQ(Player().Coins, price - 1);

  Player().Coins = price;
  // The egg takes its number from the global counter, which has to move on by exactly one, or two
  // creatures could share a number.
  const int id = Player().GlobalAnimalId;
  shell->OnTouchEnd();
  EXPECT_EQ(shell->State(), Opened);
  EXPECT_EQ(Player().Coins, 0);
  EXPECT_TRUE(AnimalDataManager::Instance().AnimalExists(sold, AnimalLifeTypes::Egg));
  EXPECT_EQ(Player().GlobalAnimalId, id + 1);
  EXPECT_TRUE(shell->egg->IsActive());
  // The shell is a bed at once, but the egg stays visible while it hops away, for about three
  // seconds.
  Run(3.2f);
  EXPECT_FALSE(shell->egg->IsActive()) << "it has hopped away";

  shell->AnimalReleased(cat, nullptr);
  EXPECT_EQ(cat->State(), AnimalState::InBed);
}

TEST_F(MermaidBedTest, ComesBackAsItWasLeft) {
  struct {
    bool wasOpened, wasSold;
    ShellBedStates state;
  } cases[] = {{false, false, Closed}, {true, false, OpenedWithEgg}, {true, true, Opened}};
  // Nothing is cleared between the cases, so their order matters: the creature added for the last
  // one would make any later shell count as sold. Progress is set before AddShell, because Init
  // picks the stage from it.
  for (const auto& left : cases) {
    Player().IsMermaidBedOpened = left.wasOpened;
    if (left.wasSold) AnimalDataManager::Instance().AddNewAnimalData(AnimalTypes::MelonPanda, AnimalData(9, AnimalTypes::MelonPanda, AnimalLifeTypes::Egg));
    MermaidBed* shell = AddShell();
    EXPECT_EQ(shell->State(), left.state);
    EXPECT_EQ(shell->egg->IsActive(), left.state == OpenedWithEgg);
    EXPECT_EQ(shell->priceTag->Object()->IsActive(), left.state == OpenedWithEgg);
    EXPECT_EQ(shell->selfEquipCollider->IsEnabled(), left.state == Opened) << "creatures walk in only once it is a bed";
  }
}

}  // namespace
