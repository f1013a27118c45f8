/*
 * Lets a fox and a dog stand side by side and checks how they begin, finish and break off a talk,
 * and how long thought bubbles stay. Talks are started directly through BeginCommunication instead
 * of waiting for the two to meet. Both have to be free for it: a showing bubble on one of them is
 * enough to prevent a talk. The tests then run simulated time and compare the states of both
 * partners.
 */
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/animal_dialog.h"
#include "game/creatures/talk/mind_bubble.h"
#include "tests/unit/room_fixture.h"

using enum AnimalState;

class TalkTest : public RoomTest {
 protected:
  void SetUp() override {
    RoomTest::SetUp();
    // The two are 1.6 apart with the fox at the smaller x, which makes it the left one in their
    // dialog.
    fox = Add(AnimalTypes::OrangeFox, -0.8f, 0);
    dog = Add(AnimalTypes::GrapeDog, 0.8f, 0);
    Run(1 / 60.0f);
  }
  void BeginTalk(AnimalDialog::Type type) {
    // The kind of talk isn't an argument but comes out of BeginCommunication, so talks are begun
    // until the wanted kind turns up. Both animals are freed before each attempt, because Talking
    // or a bubble left from the last one would be in the way.
    do {
      for (AnimalBehaviour* animal : {fox, dog}) {
        animal->SetState(Waiting);
        animal->mindBubble->Hide();
      }
      AnimalBehaviour::BeginCommunication(fox, dog, 0);
    } while (fox->dialog->DialogType() != type);
  }

  AnimalBehaviour *fox = nullptr, *dog = nullptr;
};

TEST_F(TalkTest, NeighboursTalkAndWalkOn) {
  for (AnimalDialog::Type type : {AnimalDialog::Type::Short, AnimalDialog::Type::Long}) {
    BeginTalk(type);
    EXPECT_EQ(fox->State(), Talking);
    EXPECT_EQ(dog->State(), Talking);
    EXPECT_EQ(fox->dialog->Left(), fox);
    EXPECT_EQ(fox->dialog->Right(), dog);
    EXPECT_GE(std::abs(fox->Position().z - dog->Position().z), 0.01f);
    // A share of its own keeps the dialog alive for the question below, even after both animals
    // have dropped it.
    const std::shared_ptr<AnimalDialog> talk = fox->dialog;
    EXPECT_TRUE(RunUntil(type == AnimalDialog::Type::Short ? 5.1f : 25.1f, [&] { return !talk->IsInProgress(); }));
    EXPECT_NE(fox->State(), Talking);
    EXPECT_NE(dog->State(), Talking);
  }
}

TEST_F(TalkTest, OneAboveTheOtherOnlyBumps) {
  // The last argument is 90 for one above the other and 0 for side by side, and no talk begins at
  // 90.
  AnimalBehaviour::BeginCommunication(fox, dog, 90);
  EXPECT_EQ(fox->State(), Waiting);
  fox->mindBubble->ShowRandomEmoji(5);               // busy
  AnimalBehaviour::BeginCommunication(fox, dog, 0);
  EXPECT_EQ(dog->State(), Waiting);
}

TEST_F(TalkTest, WhoActsLooksAhead) {
  Press({3, 3, 0});                                  // a finger to look at
  Run(0.5f);
  EXPECT_TRUE(fox->eyeFollower->IsEnabled());
  fox->BeginActing();
  EXPECT_FALSE(fox->eyeFollower->IsEnabled());
}

TEST_F(TalkTest, PartnerWalksOnWhenTheOtherIsPickedUpOrGone) {
  BeginTalk(AnimalDialog::Type::Long);
  for (AnimalBehaviour* animal : {fox, dog}) animal->mindBubble->ShowRandomEmoji(5);
  // Touches the dog on the side away from the fox, and further down the fox on the side away from
  // the dog, as they stand close together.
  Press(dog->Position() + Vec3(0.3f, 0.5f, 0));
  Run(2 / 60.0f);
  EXPECT_EQ(dog->State(), Dragging);
  EXPECT_TRUE(dog->CanInteract());                   // toys take it
  EXPECT_EQ(fox->State(), Walking);
  Lift({0.8f, 0.5f, 0});
  Run(1);
  Press(fox->Position() + Vec3(-0.3f, 0.5f, 0));
  Run(2 / 60.0f);
  EXPECT_EQ(fox->State(), Dragging);
  EXPECT_TRUE(fox->CanInteract());                   // and the other one, whatever it had to say
  Lift({-0.8f, 0.5f, 0});
  Run(2);

  for (AnimalDialog::Type type : {AnimalDialog::Type::Short, AnimalDialog::Type::Long}) {
    BeginTalk(type);
    fox->Object()->DestroyNow();                     // who began it
    // 5.1 seconds have to be enough for the long talk too, though it may last up to 25.1 seconds
    // when both stay.
    EXPECT_TRUE(RunUntil(5.1f, [&] { return dog->State() != Talking; }));
    // The member pointed to the destroyed fox, and the next BeginTalk uses it again.
    fox = Add(AnimalTypes::OrangeFox, -0.8f, 0);
  }
}

TEST_F(TalkTest, BubblesStayAsLongAsTheyMean) {
  MindBubble& bubble = *fox->mindBubble;
  fox->SetEnabled(false);                            // it thinks of nothing by itself
  auto showsFor = [&](float atMost) {
    float seconds = 0;
    // Counts frames until the bubble is gone. A result of atMost or more means that it was still
    // showing when the limit was reached.
    for (; bubble.IsShowing() && seconds < atMost; seconds += 1 / 60.0f) Stage::RunFrame(1 / 60.0, false);
    return seconds;
  };
  // A time of 0 stands for the usual 5 seconds, not for an empty moment.
  bubble.ShowRandomEmoji(0);
  EXPECT_NEAR(showsFor(10), 5, 0.1f);
  bubble.Show(MindBubbleState::Heart, 1.5f);
  EXPECT_NEAR(showsFor(10), 1.5f, 0.1f);

  // With true as the third argument the bubble shows its postcard in place of the icon. The animal
  // icon afterwards has to switch both back.
  bubble.Show(MindBubbleState::Heart, 1, true);
  EXPECT_TRUE(bubble.Object()->FindChild("Postcard")->IsActive());
  EXPECT_FALSE(bubble.Object()->FindChild("Icon")->IsActive());
  bubble.ShowAnimalIcon(AnimalTypes::MangoPig);
  EXPECT_FALSE(bubble.Object()->FindChild("Postcard")->IsActive());
  EXPECT_TRUE(bubble.Object()->FindChild("Icon")->IsActive());

  // No time is given here, and the bubble has to outlast the 10 seconds for which it is watched.
  bubble.Show(MindBubbleState::Growup);
  EXPECT_GE(showsFor(10), 10);
  // Start values beyond the expected range, so the first frame replaces both.
  float least = 10, most = 0;
  Run(4, [&] {
    least = std::min(least, bubble.Object()->LocalScale().x);
    most = std::max(most, bubble.Object()->LocalScale().x);
  });
  // The bubble pulses by a quarter around a scale of 2, and 4 seconds are enough to meet both
  // ends.
  EXPECT_NEAR(least, 1.75f, 0.1f);
  EXPECT_NEAR(most, 2.25f, 0.1f);
  bubble.Hide();
  // Hiding shrinks the bubble down to 0, so its scale is read after it has had time to finish.
  Run(2);
  EXPECT_FLOAT_EQ(bubble.Object()->LocalScale().x, 0);
}
