/*
 * Plays celebrations from the first step to the last: guests walk to their places, go through the
 * states of the party, and get their own life back. The fixture sets up the skins and the roster
 * before the birthday controller, and Invite enters each creature in the roster before a party can
 * look for guests. Other tests cover the drawing of dances, the Christmas party and its calendar,
 * and the hats, which change a skin looked up by creature type.
 */
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/toys/christmas/christmas_party_controller.h"
#include "game/toys/christmas/toy_calendar.h"
#include "game/toys/christmas/toy_christmas_tree.h"
#include "game/toys/party/birthday_controller.h"
#include "game/toys/party/celebration_hats_manager.h"
#include "tests/unit/room_fixture.h"

namespace {

TEST(Dances, AreDrawnByTheirWeight) {
  const auto dance = [](const char* name, float weight) { return CelebrationAnimation{weight, {{}, name}}; };
  const CelebrationWeightedAnimations dances({dance("often", 3), dance("never", 0), dance("seldom", 1)});
  std::map<std::string, int> drawn;
  for (int i = 0; i < 4000; ++i) ++drawn[dances.GetRandomAnimation()->animation.name];
  // The weights add up to 4, so 3 of 4 draws, or 3000 of 4000, fall to the first. The spread is
  // about 27, which makes a miss by 150 through bad luck practically impossible.
  EXPECT_NEAR(drawn["often"], 3000, 150);
  EXPECT_EQ(drawn["never"], 0);
  // Without any weight to draw by, the last entry is the answer. An empty list gives nothing, so
  // callers have to check for that.
  EXPECT_EQ(CelebrationWeightedAnimations({dance("no", 0), dance("last", 0)}).GetRandomAnimation()->animation.name, "last");
  EXPECT_FALSE(CelebrationWeightedAnimations().GetRandomAnimation());
}

class PartyTest : public RoomTest {
 protected:
  void SetUp() override {
    RoomTest::SetUp();
    SceneObject* managers = SceneObject::Create("Managers");
    managers->Add<ClothSkinsManager>();
    roster = managers->Add<AnimalsManager>();
    party = Template("party/birthday").Instantiate<BirthdayController>();
    party->Initialize();
    cat = Invite(AnimalTypes::StrawberryCat, 0);
  }
  AnimalBehaviour* Invite(AnimalTypes type, float x) {
    AnimalBehaviour* guest = Add(type, x, -1);
    roster->AddNewAnimal(guest);
    Run(0.1f);                                       // it notices the ground
    return guest;
  }
  // A party takes a creature over by switching off its behaviour or its colliders, so one of the
  // three being off is enough for false. A released creature needs them all back.
  static bool LivesByItself(const AnimalBehaviour* creature) {
    return creature->IsEnabled() && creature->sphereCollider->IsEnabled() && creature->touchCollider->IsEnabled();
  }
  std::shared_ptr<Skin> SkinOf(const AnimalBehaviour* creature) { return AnimalSkinsManager::Instance().GetCustomizationSkin(creature->AnimalType()); }

  AnimalsManager* roster = nullptr;
  BirthdayController* party = nullptr;
  AnimalBehaviour* cat = nullptr;
};

TEST_F(PartyTest, RunsFromTheCakeToTheLastDance) {
  AnimalBehaviour* fox = Invite(AnimalTypes::OrangeFox, 3);
  party->BeginParty(cat, CelebrationTypes::BirthdayParty);
  EXPECT_EQ(party->WalkingAnimals(), 2);
  // The alternative inside the negation demands that both are taken over, not just one.
  EXPECT_FALSE(LivesByItself(cat) || LivesByItself(fox));
  // Waits for the states one after the other, up to eight seconds each, so one that is skipped or
  // reached out of order fails under its own name.
  for (BirthdayState state : {BirthdayState::BlowCandles, BirthdayState::EatCake, BirthdayState::EndCelebrate})
    ASSERT_TRUE(RunUntil(8, [&] { return party->State() == state; })) << EnumName(state);
  ASSERT_TRUE(RunUntil(5, [&] { return !party->IsInProgress(); }));
  Run(0.1f);
  EXPECT_TRUE(LivesByItself(cat) && LivesByItself(fox));
  EXPECT_FALSE(party->hatManager->HasHat(AnimalTypes::OrangeFox));
  EXPECT_FALSE(party->cake->Object()->IsActive());
}

TEST_F(PartyTest, NobodyWaitsForThoseWhoHaveLeft) {
  AnimalBehaviour* fox = Invite(AnimalTypes::OrangeFox, 5);
  party->BeginParty(cat, CelebrationTypes::BirthdayParty);
  // Destroyed while it still counts as walking. The candles' turn comes only if the party stops
  // waiting for it.
  fox->Object()->DestroyNow();                       // on its way
  EXPECT_TRUE(RunUntil(8, [&] { return party->State() == BirthdayState::BlowCandles; }));

  AnimalBehaviour* bear = Invite(AnimalTypes::AppleBear, -3);
  party->AddParticipant(bear);
  EXPECT_FALSE(LivesByItself(bear));
  cat->Object()->DestroyNow();                       // the guest of honour
  // The party can't go on without the one it is held for. It has to end by itself and also release
  // the bear, which joined late.
  EXPECT_TRUE(RunUntil(3, [&] { return !party->IsInProgress() && LivesByItself(bear); }));
}

TEST_F(PartyTest, FartherGuestsThanPlacesFindOneNearby) {
  // One place per formation is too few for the guests, so the others need places that no formation
  // lists.
  for (AnimalsFormation& formation : party->formations) formation.animalPositions.resize(1);
  AnimalBehaviour *fox = Invite(AnimalTypes::OrangeFox, 2), *bear = Invite(AnimalTypes::AppleBear, -6), *dog = Invite(AnimalTypes::GrapeDog, 6.9f);
  camera->SetPosition({-3, 0, -10});                 // the dog isn't seen
  party->BeginParty(cat, CelebrationTypes::BirthdayParty);
  EXPECT_FALSE(LivesByItself(fox) || LivesByItself(bear));
  EXPECT_TRUE(LivesByItself(dog));
  ASSERT_TRUE(RunUntil(7, [&] { return party->WalkingAnimals() == 0; }));
  // The bear comes from x = -6 and must stay on that side instead of being sent across to the cat.
  EXPECT_LT(bear->Position().x, -2);
}

TEST_F(PartyTest, WhoWalksByJoinsTheOneAroundTheTree) {
  auto* christmas = Template("party/christmas").Instantiate<ChristmasPartyController>();
  christmas->Initialize();
  // A kinematic body doesn't fall, so the cat keeps its place above the floor.
  cat->rb->isKinematic = true;
  cat->SetPosition({0, 2.6f, 3.6f});                 // sits up in the tree
  christmas->StartCelebration(cat, CelebrationTypes::ChristmasParty);
  struct { AnimalTypes type; float z; } guests[] = {{AnimalTypes::OrangeFox, -3.8f}, {AnimalTypes::AppleBear, -1.5f}, {AnimalTypes::GrapeDog, 1}};
  for (const auto& [type, z] : guests) {
    AnimalBehaviour* guest = Invite(type, -8.5f);
    // Invited far to the left, then set down beside the tree at the depth under test. The height
    // goes with the depth: z = 1 gives about 0.36, and z = -3.8 about -1.38.
    guest->SetPosition({-5.5f, z / 2.7475f, z});
    Run(0.1f);
    EXPECT_FALSE(guest->IsEnabled()) << "at the depth " << z;
  }
}

TEST_F(PartyTest, TheCalendarGoesAndComesBackWhileItIsRead) {
  ToyCalendar* calendar = Template("toys/christmas_tree").Instantiate<ToyChristmasTree>()->Calendar();
  calendar->Object()->SetActive(true);
  calendar->Show(false);
  Run(0.3f);
  // Closed 0.3 seconds after it was shown. After Show(false) this ends with the calendar inactive;
  // after Show(true) it ends at the place of afterUnlockTransform.
  calendar->EnableIdleAnimation(true);               // the player closes it
  Run(1);
  EXPECT_FALSE(calendar->Object()->IsActive());
  calendar->Show(true);
  Run(0.3f);
  calendar->EnableIdleAnimation(true);
  Run(1);
  EXPECT_EQ(calendar->Object()->LocalPosition(), calendar->afterUnlockTransform->LocalPosition());
}

TEST_F(PartyTest, HatsGiveWayToTheCreaturesOwn) {
  // The hat is stored first, then the item skins for this type are set up, and then the creature
  // puts its skin on. The straw hat is thus part of the looks to be restored.
  PlayerDataManager::Instance().SetAnimalClothing(cat->AnimalType(), {{ClothType::Hat, "Straw"}});
  ClothSkinsManager::instance->InitializeAnimalItemSkins(cat->AnimalType());
  cat->SetAnimalSkin();
  // The paths are sorted, so two skins count as equal when they hold the same parts, in whatever
  // order these were attached.
  const auto looks = [&] {
    std::vector<std::string> parts;
    for (const Skin::Entry& entry : SkinOf(cat)->Entries()) parts.push_back(entry.attachment->path);
    std::ranges::sort(parts);
    return parts;
  };
  const std::vector<std::string> before = looks();
  party->hatManager->PutHatOnAnimal(cat);
  EXPECT_NE(looks(), before);
  // The second call must not remember the party hat as the creature's own, or the single removal
  // below would bring the wrong one back.
  party->hatManager->PutHatOnAnimal(cat);            // it has one
  party->hatManager->RemoveHat(cat);
  EXPECT_EQ(looks(), before);
  party->hatManager->RemoveHat(cat);
  EXPECT_EQ(looks(), before);

  party->hatManager->PutHatOnAnimal(cat);
  // The skin is found by type and not through the party, so a hat left on it would remain after
  // the room is gone. Destruction has to take it off.
  party->Object()->DestroyNow();                     // the room is left in the middle of a party
  EXPECT_EQ(looks(), before);
}

}  // namespace
