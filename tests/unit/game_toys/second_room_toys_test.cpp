/*
 * Plays the smoothie maker, the octopus, the vacuum and the toilet as a player would: a creature
 * is dropped on a placed toy, frames run until the toy reaches a wanted ToyState, and taps or
 * drags act on it meanwhile. Where a guest takes part it visits more than once, because what one
 * visit leaves behind, such as the fill of the jar, a pending blend or the dust, must be right for
 * the next. Waits are bounded, and one that fails under ASSERT ends its test, since later steps
 * build on the state it waited for.
 */
#include "game/frame/progress/player_data_manager.h"
#include "game/toys/toys/toy_smoothie_maker.h"
#include "game/toys/toys/toy_vacuum.h"
#include "tests/unit/toy_fixture.h"

namespace {

class SecondRoomToysTest : public ToyTest {
 protected:
  static constexpr float SHOWN = 1.2f;               // seconds, until the fruits can be picked up
  // The finger rests for 0.05 seconds, three frames at 60 a second, after each phase, so that
  // press, move and lift are met in separate frames instead of all at once.
  void Drag(const Vec3& from, const Vec3& to) {
    Press(from);
    Run(0.05f);
    Move(to);
    Run(0.05f);
    Lift(to);
    Run(0.05f);
  }
};

TEST_F(SecondRoomToysTest, SmoothieTakesTheColourOfItsFruits) {
  using enum SmoothieFruitColor;
  const Color ruby(0.9f, 0, 0), cherry(1, 0, 0), lemon(1, 1, 0), sky(0, 0, 1), plum(0.5f, 0, 0.5f);
  // The table names Blue before Red while the cases bring Red first, so the order of a pair must
  // not matter. Plum also differs from the mean of ruby and sky, (0.45, 0, 0.5), so a result that
  // was merely averaged would fail.
  const std::vector<SmoothieColorMix> mixes = {{Blue, Red, {{Purple, plum}}}};
  // Two fruits of one kind give the colour of the first, not a mean. Red with Yellow has no entry
  // and gives black. Blue added to them finds its pair with Red, yet a fourth colour gives black
  // again.
  const struct { std::vector<SmoothieFruitColorData> fruits; Color color; } cases[] = {
      {{{Red, ruby}}, ruby},
      {{{Red, ruby}, {Red, cherry}}, ruby},
      {{{Red, ruby}, {Blue, sky}}, plum},
      {{{Red, ruby}, {Blue, sky}, {Red, cherry}}, plum},
      {{{Red, ruby}, {Yellow, lemon}}, Color::BLACK},
      {{{Red, ruby}, {Yellow, lemon}, {Blue, sky}}, plum},
      {{{Red, ruby}, {Yellow, lemon}, {Blue, sky}, {Green, lemon}}, Color::BLACK},
      {{}, Color::BLACK}};
  for (const auto& [fruits, color] : cases) EXPECT_EQ(MixSmoothie(fruits, mixes), color) << fruits.size();
}

TEST_F(SecondRoomToysTest, OneFullJarServesThree) {
  auto* maker = Place<ToySmoothieMaker>("smoothie_maker");
  AnimalBehaviour* guest = Rider();
  SmoothieMakerFruit& fruit = *maker->ingredients.front();
  Drop(maker, guest);
  ASSERT_TRUE(RunUntilIn(maker, ToyState::Equipped));
  Run(SHOWN);
  const Vec3 home = fruit.Position();
  Drag(home, home + Vec3(3, 3));
  EXPECT_FALSE(fruit.InTargetArea);
  // A fruit let go outside the jar has this long to get back to its place.
  Run(0.6f);
  EXPECT_NEAR((fruit.Position() - home).Length(), 0, 0.01f);
  Drag(home, maker->ingredientTarget->data[3].pos->Position());
  ASSERT_TRUE(fruit.InTargetArea);
  const Vec3 slot = fruit.Position();
  Drag(slot, home);
  EXPECT_EQ(fruit.Position(), slot);                 // it stays in the jar

  maker->StartBlending();
  EXPECT_FALSE(maker->AnimalCanBeRemovedManually());
  EXPECT_NEAR(PlayerDataManager::Instance().SmoothieMakerColor().g, fruit.fruitColor.colorValue.g, 0.01f);     // the strawberry's
  // One filling gives three servings, which leave Medium, Small and Empty. When the guest returns,
  // the maker starts by itself as long as something is left, so IsWorking is expected after the
  // first two rounds and not after the third.
  for (SmoothieMakerFill left : {SmoothieMakerFill::Medium, SmoothieMakerFill::Small, SmoothieMakerFill::Empty}) {
    ASSERT_TRUE(RunUntilIn(maker, ToyState::Empty, 20));
    ExpectFree(guest, EnumName(left));
    EXPECT_EQ(PlayerDataManager::Instance().SmoothieMakerFillAmount, left);
    EXPECT_FALSE(maker->ingredientTarget->HasParts());
    Drop(maker, guest);
    ASSERT_TRUE(RunUntilIn(maker, ToyState::Equipped));
    EXPECT_EQ(maker->IsWorking, left != SmoothieMakerFill::Empty);
  }
  Run(SHOWN);
  Drag(home, home);
  EXPECT_TRUE(fruit.InTargetArea);                   // a tap is enough
  EXPECT_TRUE(RunUntil(8, [&] { return maker->IsWorking; }));              // left alone, it takes fruits by itself
}

TEST_F(SecondRoomToysTest, SmoothieMakerForgetsABlendThatItsGuestDidNotAwait) {
  auto* maker = Place<ToySmoothieMaker>("smoothie_maker");
  AnimalBehaviour* guest = Rider();
  Drop(maker, guest);
  ASSERT_TRUE(RunUntilIn(maker, ToyState::Equipped));
  maker->StartBlending();                            // with an empty jar it first takes fruits
  ASSERT_TRUE(maker->autoBlendStart);
  // The guest goes while the blend still waits for its fruits. If leaving didn't drop that wish,
  // the maker would start unasked for the next guest.
  maker->BeginRemove();
  ASSERT_TRUE(RunUntilIn(maker, ToyState::Empty));
  Drop(maker, guest);
  ASSERT_TRUE(RunUntilIn(maker, ToyState::Equipped));
  Run(SHOWN);
  EXPECT_FALSE(maker->IsWorking);
  EXPECT_TRUE(maker->AnimalCanBeRemovedManually());
  for (const Ref<SmoothieMakerFruit>& fruit : maker->ingredients) EXPECT_TRUE(fruit->col->IsEnabled());

  // No frame runs between these taps, so no fruit can have arrived when IsWorking is read.
  for (int tap = 0; tap < 3; ++tap) maker->Object()->FindInChildren<SmoothieMakerButton>()->OnTouch({});
  EXPECT_FALSE(maker->IsWorking) << "its fruits are still on their way into the jar";
  EXPECT_TRUE(RunUntil(2, [&] { return maker->IsWorking; }));
}

TEST_F(SecondRoomToysTest, TapsOnTheOctopusLengthenTheRide) {
  ToyBase* octopus = Place("octopus");
  AnimalBehaviour* rider = Rider();
  Drop(octopus, rider);
  ASSERT_TRUE(RunUntilIn(octopus, ToyState::Equipped));
  EXPECT_NEAR(SecondsIn(octopus), 5, 0.1f);
  ASSERT_TRUE(RunUntilIn(octopus, ToyState::Empty));
  Drop(octopus, rider);
  ASSERT_TRUE(RunUntilIn(octopus, ToyState::Equipped));
  float highest = 0;
  for (int i = 0; i < 3; ++i) {
    Run(3, [&] { highest = std::max(highest, rider->Position().y - octopus->toySnapPosition->Position().y); });
    Tap(octopus);
  }
  // Taps after 3, 6 and 9 seconds stretch the untouched 5 seconds to 13.4. Nine have passed by
  // now, so 4.4 are left to measure.
  EXPECT_NEAR(SecondsIn(octopus), 13.4f - 9, 0.1f);
  EXPECT_NEAR(highest, 1.6f, 0.1f);
}

TEST_F(SecondRoomToysTest, TheVacuumCalmsDownHoweverItsRiderLeaves) {
  auto* vacuum = Place<ToyVacuum>("vacuum");
  AnimalBehaviour* rider = Rider();
  // A reference, so each check below reads the present value, while calm is a copy from before the
  // first ride.
  const float& dust = vacuum->dustParticles->bursts.front().probability;
  const float calm = dust;
  for (bool isTakenOut : {false, true}) {
    Drop(vacuum, rider);
    ASSERT_TRUE(RunUntilIn(vacuum, ToyState::Equipped));
    Tap(vacuum);
    EXPECT_GT(dust, calm);
    // The first rider stays until the ride ends, the second is taken out early. Both ways must
    // bring back exactly the value from the start.
    if (isTakenOut) vacuum->TryForceRemove();
    ASSERT_TRUE(RunUntilIn(vacuum, ToyState::Empty, 10));
    EXPECT_EQ(dust, calm) << isTakenOut;
  }
}

TEST_F(SecondRoomToysTest, NothingIsLeftToTapWhereTheVacuumTookDirt) {
  auto* vacuum = Place<ToyVacuum>("vacuum");
  const Ref<SceneObject> dirt = Template("trash/PawPrint").Instantiate();
  // The meeting is reported by hand, so the vacuum needn't drive to the dirt.
  vacuum->OnZoneEnter(dirt->Find<Collider>());
  EXPECT_TRUE(dirt);                                 // it fades
  Run(0.6f);
  EXPECT_FALSE(dirt);
}

TEST_F(SecondRoomToysTest, WhoLeavesTheToiletSighsBeforeItIsFree) {
  ToyBase* toilet = Place("toilet");
  AnimalBehaviour* guest = Rider();
  for (int i = 0; i < 3; ++i) {
    Drop(toilet, guest);
    ASSERT_TRUE(RunUntilIn(toilet, ToyState::Equipped));
    // A visit passes through Equipped twice, first on the toilet and then beside it, so the second
    // wait isn't a repetition. The first part varies between 5 and 7 seconds, with 0.1 to spare on
    // either side; the sigh keeps the toilet taken for 2.4 more.
    const float stay = SecondsIn(toilet);
    EXPECT_GT(stay, 4.9f);
    EXPECT_LT(stay, 7.1f);
    ASSERT_TRUE(RunUntilIn(toilet, ToyState::Equipped));           // outside
    EXPECT_NEAR(guest->Position().x, toilet->Position().x + 1, 0.01f);
    toilet->SwipedOut();                             // it is out already
    EXPECT_EQ(toilet->state, ToyState::Equipped);
    EXPECT_NEAR(SecondsIn(toilet), 2.4f, 0.1f);
    ExpectFree(guest, "after the sigh");
    Run(0.1f);
  }
}

}  // namespace
