/*
 * Runs the breeding machine from its template and watches its hint bubble and its pods. The bubble
 * depends on which creatures are owned and who sits in a pod, the pod's swelling on a carried
 * creature near it. Both change over several frames, so the tests let time pass with Run or
 * RunUntil before they look.
 */
#include "game/toys/machines/machine.h"
#include "game/toys/machines/popup_matching_hint.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "tests/unit/room_fixture.h"

using BreedingMachineTest = RoomTest;

TEST_F(BreedingMachineTest, ItsBubbleIsGoneOnceAllFriendsAreThere) {
  auto* machine = Template("toys/breeding_machine").Instantiate<Machine>(nullptr, {0, 0, 3});
  // With each type owned there is no new friend left to hint at, so the bubble has shrunk to
  // nothing.
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None) OwnCreature(type);
  Run(0.1f);
  EXPECT_EQ(machine->matchingHint->Object()->LocalScale().x, 0);
}

TEST_F(BreedingMachineTest, ItsBubbleComesBackToTwoWhoAreThereAfterOneWithoutItsPartner) {
  auto* machine = Template("toys/breeding_machine").Instantiate<Machine>(nullptr, {0, 0, 3});
  const PopupMatchingHint& hint = *machine->matchingHint;
  OwnCreature(AnimalTypes::GrapeDog);
  OwnCreature(AnimalTypes::LemonRabbit);
  Run(0.1f);
  // The two owned creatures gave the first hint; a third one alone in a pod switches the bubble to
  // its optional part. After 12 s more it has to be back at the usual one.
  machine->TryPutAnimalInPod(Add(AnimalTypes::StrawberryCat, 4, -1), 0);
  EXPECT_TRUE(RunUntil(2, [&] { return hint.IsOptionalShown(); }));
  Run(12);
  EXPECT_EQ(hint.State(), PopupState::Active);
  EXPECT_FALSE(hint.IsOptionalShown());
}

TEST_F(BreedingMachineTest, PodSwellsForACarriedCreatureUntilItHasIt) {
  auto* controller = SceneObject::Create("Hover")->Add<HoverFeedbackController>();
  auto* machine = Template("toys/breeding_machine").Instantiate<Machine>(nullptr, {0, 0, 3});
  machine->Init();
  // The pods are made known to the controller by hand, as it was created apart from the machine.
  for (HoverFeedback* pod : machine->Object()->FindAllInChildren<HoverFeedback>()) controller->AddNewHoverFeedback(pod);
  const Collider2D& place = *machine->pods[0].boxCol;
  const HoverFeedback* pod = place.Find<HoverFeedback>();
  const Vec3 middle = place.Position() + Vec3(0, 1.5f, 0);

  AnimalBehaviour* creature = Add(AnimalTypes::StrawberryCat, 4, -1);
  Run(0.1f);
  const Vec3 belly = creature->Position() + Vec3(0, 0.6f, 0);
  Press(belly);
  // Gives the creature time to be picked up before the finger moves off.
  Run(0.1f);
  Move(middle);
  ASSERT_TRUE(RunUntil(2, [&] { return pod->Hovering; }));
  Run(0.5f);
  Lift(middle);
  ASSERT_TRUE(RunUntil(1, [&] { return machine->IsPodOccupied(0); }));
  // The pod may still be swollen at the moment it becomes occupied, so a little time passes before
  // the check.
  Run(0.1f);
  EXPECT_FALSE(pod->Hovering);
}
