/*
 * Follows what a creature looks like in the room while clothes, make-up and a drawn mask are put
 * on, hidden and removed. The player's saved choice, the skin built from it and the mask object
 * are separate, and the tests check which of them an action touches: hiding changes the skin and
 * leaves the choice, removing changes both. Enter saves the choice and loads the items before it
 * adds the creature. Names are compared as sets, so the order in which things are worn plays no
 * part.
 */
#include "engine/base/wall_clock.h"
#include "engine/data/picture_file.h"
#include "engine/render/mesh_renderer.h"
#include "game/creatures/beds/bed_behaviour.h"
#include "game/frame/input/collideable.h"
#include "game/toys/toy_base.h"
#include "tests/unit/game_skins/wardrobe.h"

class AppearanceTest : public WardrobeTest {
 protected:
  // Overwrites both saved choices, so a call without clothes or paint gives a bare creature
  // whatever was saved before.
  AnimalBehaviour* Enter(AnimalTypes type, const Clothes& worn = {}, const WornItems<MakeUpType>& paint = {}) {
    Player().SetAnimalClothing(type, worn);
    Player().SetAnimalFacePaint(type, paint);
    clothes->InitializeAnimalItemSkins(type);
    makeUp->InitializeAnimalItemSkins(type);
    return Add(type, 0, -2);
  }
  static void DrawMask(AnimalTypes type) { WritePng(AnimalBehaviour::GetAnimalMaskPath(type), Image(512, 512, ~0u)); }
};

TEST_F(AppearanceTest, ClothesGoOffForAWhileAndComeBackOnce) {
  const Clothes worn{{ClothType::Hat, "Straw"}, {ClothType::Shoes, "Sneakers"}, {ClothType::Bow, "Dots"}};
  AnimalBehaviour* cat = Enter(CAT, worn);
  // Taken before the first hiding and compared at the very end: a hide or show that loads or
  // releases an item without its counterpart would shift these numbers.
  const auto counts = Counts("Straw");

  EXPECT_TRUE(cat->HideClothType(ClothType::Hat, true));
  // Hiding reports true only for something that was visible until then. The hat is already hidden
  // and no dress is worn, so neither adds to the hidden count.
  EXPECT_FALSE(cat->HideClothType(ClothType::Hat, true));
  EXPECT_FALSE(cat->HideClothType(ClothType::Dress, true));
  EXPECT_EQ(cat->HiddenAnimalClothes(), 1);
  EXPECT_EQ(Worn(CAT), (Names{"Sneakers", "Dots"}));
  // The shoes were never hidden; showing them must not put them on twice.
  cat->ShowHiddenClothType(ClothType::Shoes, true);
  EXPECT_EQ(Worn(CAT), (Names{"Sneakers", "Dots"}));
  cat->ShowHiddenClothType(ClothType::Hat, true);
  EXPECT_EQ(Worn(CAT), (Names{"Straw", "Sneakers", "Dots"}));

  cat->HideHeadGear();
  EXPECT_EQ(Worn(CAT), Names{"Sneakers"}) << "hat and bow sit on the head";
  cat->ShowHeadGear();
  EXPECT_TRUE(cat->HideAllClothes(true));
  EXPECT_EQ(Worn(CAT), Names());
  cat->ShowAllHiddenClothes(true);
  EXPECT_EQ(Worn(CAT), (Names{"Straw", "Sneakers", "Dots"}));
  EXPECT_EQ(cat->HiddenAnimalClothes(), 0);
  EXPECT_EQ(Player().GetAnimalClothing(CAT), worn);
  EXPECT_EQ(Counts("Straw"), counts);
}

TEST_F(AppearanceTest, HatsWaitOutsideOfBedsAndToys) {
  const Names bareHeaded{"Sneakers"}, dressed{"Straw", "Sneakers"};
  WallClock::Set(*DateTime::From(2026, 12, 24, 10));
  DrawMask(CAT);
  AnimalBehaviour* cat = Enter(CAT, {{ClothType::Hat, "Straw"}, {ClothType::Shoes, "Sneakers"}});
  // Each time it is asked, it moves the set wall clock on by a sixtieth of a second before it
  // looks at the state, so that waiting measured by that clock passes along with the frames.
  auto isOut = [&] { return WallClock::Advance(1 / 60.0), cat->State() == AnimalState::Walking; };

  BedBehaviour* bed = Template("beds/CrownBed").Instantiate<BedBehaviour>(nullptr, {0, 4 / 2.7475f, 4});
  bed->Init();
  bed->AnimalReleased(cat, nullptr);
  EXPECT_EQ(Worn(CAT), bareHeaded);
  EXPECT_FALSE(cat->hat->IsActive()) << "nor its mask";
  EXPECT_TRUE(RunUntil(20, isOut));
  EXPECT_EQ(Worn(CAT), dressed);
  EXPECT_TRUE(cat->hat->IsActive());

  SceneObject* object = SceneObject::Create("Toy");
  ToyBase* toy = object->Add<ToyBase>();
  // The seat, the collideable and the hat setting are in place before Init, and Init runs before
  // the creature is put on the toy.
  toy->toySnapPosition = SceneObject::Create("Seat");
  toy->collideable = object->Add<Collideable>();
  toy->shouldHideHatWhileInUse = true;
  toy->Init();
  Run(3);                                            // it catches its breath
  ASSERT_TRUE(toy->EquipToy(cat, false));
  EXPECT_TRUE(RunUntil(5, [&] { return toy->state == ToyState::Equipped; }));
  EXPECT_EQ(Worn(CAT), bareHeaded);
  EXPECT_TRUE(RunUntil(20, isOut));
  EXPECT_EQ(Worn(CAT), dressed);
  WallClock::UseReal();
}

TEST_F(AppearanceTest, BareCreaturesShareTheRigsOwnSkin) {
  AnimalBehaviour* fox = Enter(FOX);
  EXPECT_FALSE(fox->HasClothes);
  // The same object is expected, not an equal one: without clothes no skin is built for the
  // creature alone.
  EXPECT_EQ(fox->skeletonAnimation->Pose().GetSkin(), fox->skeletonAnimation->Data().FindSkin("OrangeFox"));
  EXPECT_FALSE(fox->HideAllClothes(true));
}

TEST_F(AppearanceTest, MakeUpIsWashedOffForGood) {
  AnimalBehaviour* cat = Enter(CAT, {{ClothType::Hat, "Straw"}}, {{MakeUpType::Blush, "Hearts"}, {MakeUpType::Eyelash, "Doll"}});
  EXPECT_EQ(Worn(CAT), (Names{"Straw", "Hearts", "Doll"}));
  cat->RemoveAllMakeup();
  EXPECT_EQ(Worn(CAT), Names{"Straw"});
  // Unlike hiding, this also clears the saved choice, so the paint won't return with the creature.
  EXPECT_TRUE(Player().GetAnimalFacePaint(CAT).empty());
}

/// Kinds that rooms don't show are there where the creature is dressed or made up, and stay chosen.
TEST_F(AppearanceTest, SomeMakeUpIsSeenOnlyUpClose) {
  // The rows are changed in a copy, so the table that the manager came with keeps its values. Only
  // the base part is assigned, as the table wraps the data. This has to happen before Enter, which
  // loads the make-up by these rows.
  auto table = std::make_shared<Table<MakeUpSlotAttachmentData>>();
  static_cast<MakeUpSlotAttachmentData&>(*table) = makeUp->AttachmentsData();
  for (MakeUpSlotAttachment& row : table->makeUpAttachmentsList) row.loadInMainScene = row.type != MakeUpType::Blush;
  makeUp->makeUpAttachmentData = TableAsset<MakeUpSlotAttachmentData>(table);
  Enter(CAT, {}, {{MakeUpType::Blush, "Hearts"}, {MakeUpType::Eyelash, "Doll"}});
  EXPECT_EQ(Worn(CAT), Names{"Doll"});
  makeUp->TryInitAnimalFullMakeUp(CAT);
  EXPECT_EQ(Worn(CAT), (Names{"Doll", "Hearts"}));
  makeUp->TryRemoveNonMainSceneMakeUpAssets(CAT);
  EXPECT_EQ(Worn(CAT), Names{"Doll"});
  // Leaving out or taking off the blush concerns the skin alone; both choices remain saved.
  EXPECT_EQ(Player().GetAnimalFacePaint(CAT).size(), 2u);
}

TEST_F(AppearanceTest, WearsTheMaskThatThePlayerDrew) {
  WritePngLater(AnimalBehaviour::GetAnimalMaskPath(CAT), Image(700, 512, ~0u));        // the disk still has it
  AnimalBehaviour* cat = Enter(CAT);
  EXPECT_TRUE(cat->DoesMaskExist());
  EXPECT_TRUE(cat->hat->IsActive());
  const Picture& mask = *cat->maskMesh->SharedMaterial()->mainPicture;
  // The mask comes out 2 units wide whatever its picture measures: 700 pixels need 350 pixels per
  // unit.
  EXPECT_FLOAT_EQ(mask.size.x / mask.pixelsPerUnit, 2);

  // The mask follows the hat's kind even though no hat is worn. Showing everything with false
  // leaves it off; showing the hat's kind brings it back.
  cat->HideClothType(ClothType::Hat, true);
  EXPECT_FALSE(cat->hat->IsActive());
  cat->ShowAllHiddenClothes(false);
  EXPECT_FALSE(cat->hat->IsActive());
  cat->ShowHiddenClothType(ClothType::Hat, true);
  EXPECT_TRUE(cat->hat->IsActive());

  cat->RemoveHat();
  EXPECT_FALSE(cat->DoesMaskExist());
  EXPECT_FALSE(cat->hat->IsActive());
  EXPECT_FALSE(Files::Exists(AnimalBehaviour::GetAnimalMaskPath(CAT)));
  cat->ToggleMask(true);
  EXPECT_FALSE(cat->hat->IsActive()) << "there is none any more";
}

TEST_F(AppearanceTest, AnUnreadableMaskIsNone) {
  DrawMask(CAT);
  const std::string path = AnimalBehaviour::GetAnimalMaskPath(CAT), whole = *Files::Read(path);
  // An empty file, a text and a picture cut in half stand for different ways to fail. The half
  // picture is still on the disk when the cat comes, so the creature itself has to cope with it
  // too.
  for (const std::string& damaged : {std::string(), std::string("no picture"), whole.substr(0, whole.size() / 2)}) {
    Files::Write(path, damaged);
    EXPECT_FALSE(AnimalBehaviour::TryLoadMask(CAT));
  }
  AnimalBehaviour* cat = Enter(CAT);
  EXPECT_FALSE(cat->DoesMaskExist());
  EXPECT_FALSE(cat->hat->IsActive());
}

TEST_F(AppearanceTest, MiniGamesHaveLooksOfTheirOwn) {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  AnimalBehaviour* cat = Enter(CAT, {{ClothType::Hat, "Straw"}});
  SkeletonRenderer& skeleton = *cat->skeletonAnimation;
  auto shown = [&] { return skeleton.Pose().GetSkin(); };

  // This look is built from the worn clothes and only shown. It isn't kept as the creature's
  // custom skin, which is why asking for one finds nothing.
  skins.SetCustomSkin(CAT, skeleton, "cook", true);
  EXPECT_EQ(shown()->Name(), "cook");
  EXPECT_EQ(Worn(shown()), Names{"Straw"}) << "from what it wears";
  EXPECT_FALSE(skins.GetCustomSkin(CAT));

  auto player = skins.CreateAndPreLoadCustomSkin(CAT, "player");
  EXPECT_EQ(player->Name(), "StrawberryCat_player");
  // A creature has one custom skin at a time; a second request returns the first, and its new name
  // is ignored.
  EXPECT_EQ(skins.CreateAndPreLoadCustomSkin(CAT, "cook"), player);
  clothes->AddClothToCustomSkin(*player, *ClothSkinsCacheManager::Instance().LoadItem(ClothType::TankShirt, "Sport"));
  skins.TrySetCustomSkin(CAT, skeleton);
  EXPECT_EQ(Worn(shown()), Names{"Sport"});
  EXPECT_EQ(Worn(CAT), Names{"Straw"});
  // Removal goes by kind: asked to take off "Wave", it clears the tank shirt "Sport".
  clothes->RemoveCustomSkinCloth(*player, *ClothSkinsCacheManager::Instance().LoadItem(ClothType::TankShirt, "Wave"));
  EXPECT_EQ(Worn(shown()), Names()) << "whatever of that kind it was";
  skins.TryUnloadSkin(CAT, false);
  EXPECT_FALSE(skins.GetCustomSkin(CAT));
}
