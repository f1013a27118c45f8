/*
 * Puts creatures into the demasking machine in a running room and checks what becomes of the mask,
 * its picture file and the creature. The fixture creates and loads the trash manager before it
 * places the machine, because a coin is counted as a TrashBehaviour in the scene. Simulated time
 * moves on in Run and RunUntil, so each wait says by when a step must have happened.
 */
#include "game/toys/machines/demasking_machine.h"
#include "engine/data/picture_file.h"
#include "engine/scene/scene.h"
#include "game/creatures/trash/trash_behaviour.h"
#include "game/creatures/trash/trash_manager.h"
#include "tests/unit/room_fixture.h"

class DemaskingMachineTest : public RoomTest {
 protected:
  void SetUp() override {
    RoomTest::SetUp();
    SceneObject::Create("Trash")->Add<TrashManager>()->trashTemplates = {Template("trash/Coin")};
    TrashManager::instance->Load("Trash");
    machine = Template("toys/demasking_machine").Instantiate<DemaskingMachine>(nullptr, {0, 1, 3});
    machine->Init();
  }
  AnimalBehaviour* AddMasked(AnimalTypes type) {
    WritePng(AnimalBehaviour::GetAnimalMaskPath(type), Image(64, 64, ~0u));
    return Add(type, 0, -1);
  }
  static size_t Coins() { return FindComponents<TrashBehaviour>(false).size(); }

  DemaskingMachine* machine = nullptr;
};

TEST_F(DemaskingMachineTest, EatsAMaskForOneCoin) {
  AnimalBehaviour* bare = Add(AnimalTypes::AppleBear, 2, -1);
  machine->PutAnimalInPod(bare);
  EXPECT_FALSE(machine->IsPodOcupied());

  AnimalBehaviour* masked = AddMasked(AnimalTypes::StrawberryCat);
  machine->PutAnimalInPod(masked);
  EXPECT_EQ(masked->State(), AnimalState::InPod);
  Run(3.5f);
  EXPECT_FALSE(masked->DoesMaskExist());
  EXPECT_FALSE(Files::Exists(AnimalBehaviour::GetAnimalMaskPath(AnimalTypes::StrawberryCat)));
  EXPECT_TRUE(RunUntil(6, [&] { return masked->State() != AnimalState::InPod; }));
  Run(0.1f);
  EXPECT_FALSE(machine->IsPodOcupied());
  EXPECT_EQ(Coins(), 1u);
  EXPECT_FALSE(SavedData::GetJSON("Trash").empty()) << "it lies there next time, too";
}

TEST_F(DemaskingMachineTest, KeepsTheMaskOfACreatureThatIsTakenAway) {
  // One machine and one room serve the three passes, so coins pile up and each pass compares with
  // the number it started from. AddMasked writes the picture anew, as the pass before has used it
  // up.
  for (float seconds : {1.0f, 4.0f, 6.4f}) {         // while it eats, before the creature hops out, and in the air
    AnimalBehaviour* masked = AddMasked(AnimalTypes::StrawberryCat);
    const size_t before = Coins();
    machine->PutAnimalInPod(masked);
    Run(seconds);
    machine->TryForceRemove(masked);
    masked->SetPosition({6, 1, -1});                 // where the player carries it
    // A hop that went on after the removal would pull the creature away from x = 6 in this time.
    Run(0.1f);
    EXPECT_GT(masked->Position().x, 5);
    EXPECT_FALSE(masked->DoesMaskExist());
    EXPECT_FALSE(machine->IsPodOcupied());
    EXPECT_NE(masked->State(), AnimalState::InPod);
    // Long enough for the coin to drop late, and for a second one to show up if the removal paid
    // twice.
    Run(5);
    EXPECT_EQ(Coins(), before + 1) << "after " << seconds << " seconds";
  }
}
