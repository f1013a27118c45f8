/*
 * Checks how clothes and make-up are loaded, counted, exchanged and released, and that the items
 * which ship fit the creatures. The cache holds one entry per item with two counts; unloading a
 * creature lowers the second, while taking a cloth off in the dressing room lowers both. An entry
 * can therefore outlive its last use and be taken up again in the next room. Dressing changes the
 * skin and the current choice at once, and the player's data only when it is saved.
 */
#include "game/frame/progress/temp_data_manager.h"
#include "tests/unit/game_skins/wardrobe.h"

TEST_F(WardrobeTest, CountsUsesAsCreaturesComeAndGo) {
  for (AnimalTypes type : {CAT, BEAR}) Player().SetAnimalClothing(type, {{ClothType::Hat, "Straw"}});
  Player().SetAnimalClothing(FOX, {{ClothType::Hat, "Beanie"}});

  clothes->InitializeAnimalsItemSkins({CAT, BEAR});
  // Two creatures share one entry, so the first count stays at 1 while the second follows the
  // wearers.
  EXPECT_EQ(Counts("Straw"), std::pair(1, 2)) << "built once, used twice";
  EXPECT_EQ(Counts("Beanie"), NOT_CACHED) << "the fox isn't in the room";
  clothes->InitializeAnimalItemSkins(FOX);
  EXPECT_EQ(Counts("Beanie"), std::pair(1, 1));

  clothes->TryUnloadAllAnimalItemAssets(BEAR);
  EXPECT_EQ(Counts("Straw"), std::pair(1, 1));
  // Although only the cat is named, the fox's cap is released as well: both second counts fall to
  // 0. The entries remain.
  clothes->TryUnloadAllAnimalsItemAssets({CAT});
  EXPECT_EQ(Counts("Straw"), std::pair(1, 0));
  EXPECT_EQ(Counts("Beanie"), std::pair(1, 0)) << "kept for the next room";

  // Starting a room clears out entries without a use that nobody in it needs. The straw hat is in
  // the same state as the cap, 1 and 0, but the bear wears it, so its use rises to 1 again.
  clothes->InitializeAnimalsItemSkins({BEAR});
  EXPECT_EQ(Counts("Straw"), std::pair(1, 1));
  EXPECT_EQ(Counts("Beanie"), NOT_CACHED) << "nobody in this room wears it";
  Show(FOX);
  EXPECT_EQ(Worn(FOX), Names{"Beanie"}) << "whoever wears it keeps it";
}

TEST_F(WardrobeTest, ClothesWaitForTheCreature) {
  // The pants name an item that doesn't exist. It is passed over, and what follows it in the list
  // is still put on.
  Player().SetAnimalClothing(CAT, {{ClothType::Hat, "Straw"}, {ClothType::Pants, "Not there"}, {ClothType::Shoes, "Sneakers"}});
  clothes->InitializeAnimalsItemSkins({CAT});
  // Loading the items builds no skin yet; that happens when the creature is shown.
  EXPECT_FALSE(AnimalSkinsManager::Instance().GetCustomizationSkin(CAT));
  Show(CAT);
  EXPECT_EQ(Worn(CAT), (Names{"Straw", "Sneakers"}));
  EXPECT_EQ(AnimalSkinsManager::Instance().GetCustomizationSkin(CAT)->Name(), "StrawberryCat_Customization");
}

class DressingTest : public WardrobeTest {
 protected:
  void SetUp() override {
    WardrobeTest::SetUp();
    chosen = SceneObject::Create("Dressing")->Add<AnimalClothesManager>();
    chosen->skinsManager = clothes;
    TempDataManager::Instance().SelectedAnimalForActivity = CAT;
  }
  // The order matters: items are loaded from the saved clothes, the skin is made from the loaded
  // items, and the dressing room then reads what is worn as its starting point.
  void Begin(const Clothes& worn) {
    Player().SetAnimalClothing(CAT, worn);
    clothes->InitializeAnimalsItemSkins({CAT});
    Show(CAT);
    chosen->LoadItemsData(CAT);
  }
  static TableAsset<ClothData> Cloth(ClothType type, const char* name) { return ClothSkinsCacheManager::Instance().LoadItem(type, name); }

  AnimalClothesManager* chosen = nullptr;
};

TEST_F(DressingTest, ANewClothTakesThePlaceOfWhatDoesNotGoWithIt) {
  struct Case {
    Clothes worn;
    ClothType type;
    const char* name;
    Clothes after;
  };
  // A dress excludes shirt and pants, a skirt excludes the dress, and a second hat replaces the
  // first. Hat and glasses go together, and choosing what is already worn leaves it there once.
  const std::vector<Case> cases{
      {{{ClothType::Shirt, "Heart"}, {ClothType::Pants, "Jeans"}}, ClothType::Dress, "Polka", {{ClothType::Dress, "Polka"}}},
      {{{ClothType::Dress, "Polka"}, {ClothType::Hat, "Straw"}}, ClothType::Skirt, "Tutu", {{ClothType::Skirt, "Tutu"}, {ClothType::Hat, "Straw"}}},
      {{{ClothType::Hat, "Straw"}}, ClothType::Hat, "Beanie", {{ClothType::Hat, "Beanie"}}},
      {{{ClothType::Hat, "Straw"}}, ClothType::Hat, "Straw", {{ClothType::Hat, "Straw"}}},
      {{{ClothType::Glasses, "Sun"}}, ClothType::Hat, "Party", {{ClothType::Glasses, "Sun"}, {ClothType::Hat, "Party"}}}};
  for (const Case& one : cases) {
    // Begin comes after the reset, because it has to supply the saved clothes and the loaded items
    // anew for this case.
    LazySingles::ResetAll();
    Begin(one.worn);
    chosen->AddItem(*Cloth(one.type, one.name));
    EXPECT_EQ(chosen->CurrentItems(), one.after) << one.name;
    Names names;
    for (const auto& [type, name] : one.after) names.insert(name);
    EXPECT_EQ(Worn(CAT), names) << "what is chosen is seen";
    EXPECT_EQ(Player().GetAnimalClothing(CAT), one.worn) << "not yet saved";
    chosen->SaveSkinData();
    EXPECT_EQ(Player().GetAnimalClothing(CAT), one.after);
  }
}

TEST_F(DressingTest, CountsWhatIsPutOn) {
  Begin({{ClothType::Hat, "Straw"}, {ClothType::Shirt, "Heart"}});
  chosen->AddItem(*Cloth(ClothType::Hat, "Straw"));
  // Putting on the same hat raises both counts from 1 to 2, as nothing is released for it. The
  // next hat then takes one off each, which leaves 1 and 1.
  EXPECT_EQ(Counts("Straw"), std::pair(2, 2)) << "the same again takes nothing off";
  chosen->AddItem(*Cloth(ClothType::Hat, "Beanie"));
  EXPECT_EQ(Counts("Straw"), std::pair(1, 1));
  chosen->AddItem(*Cloth(ClothType::Dress, "Polka"));
  // A cloth pushed out by another kind loses its use but keeps the first count, unlike the hat
  // replaced by a hat above.
  EXPECT_EQ(Counts("Heart"), std::pair(1, 0)) << "displaced by another kind";
}

TEST_F(DressingTest, KeepsForOthersWhatOneTakesOff) {
  Player().SetAnimalClothing(BEAR, {{ClothType::Hat, "Straw"}});
  Begin({{ClothType::Hat, "Straw"}});
  // Uses are reset before the cat gives up its hat. When the room starts again, the bear's use
  // must be the single one counted, neither cancelled by the cat's removal nor added to an old
  // one.
  clothes->TryResetAllAnimalsItemAssetRefs();          // on the way to the dressing room
  chosen->AddItem(*Cloth(ClothType::Tiara, "Flowers"));
  chosen->SaveSkinData();
  clothes->InitializeAnimalsItemSkins({CAT, BEAR});
  EXPECT_EQ(Counts("Straw"), std::pair(1, 1)) << "from here the bear gets its hat back after a sleep";
}

TEST_F(DressingTest, ClothesComeOff) {
  Begin({{ClothType::Hat, "Straw"}, {ClothType::Shoes, "Sneakers"}, {ClothType::Glasses, "Sun"}});
  // True means that at least one of the kinds was worn. The hat is enough here; the second call
  // finds neither bow nor hat and reports false.
  EXPECT_TRUE(chosen->TryRemoveItems({ClothType::Bow, ClothType::Hat, ClothType::Tiara}, false));
  EXPECT_FALSE(chosen->TryRemoveItems({ClothType::Bow, ClothType::Hat}, false));
  EXPECT_EQ(Worn(CAT), (Names{"Sneakers", "Sun"}));
  // Both counts reach 0, so the cleaning below may drop the entry. After a mere unload the first
  // would still be 1.
  EXPECT_EQ(Counts("Straw"), std::pair(0, 0));
  ClothSkinsCacheManager::Instance().CleanUnusedItemSkinsCache();
  EXPECT_EQ(Counts("Straw"), NOT_CACHED);
  Player().SetAnimalClothing(BEAR, {{ClothType::Hat, "Straw"}});
  clothes->InitializeAnimalItemSkins(BEAR);
  EXPECT_EQ(Counts("Straw"), std::pair(1, 1)) << "built anew for whoever else wears it";

  // With true the clothes leave the skin but stay chosen, so a refresh can put them back. With
  // false the choice is emptied too, and there is nothing left to restore.
  chosen->RemoveAllItems(true);
  EXPECT_EQ(Worn(CAT), Names());
  EXPECT_EQ(chosen->CurrentItems().size(), 2u);
  chosen->RefreshSkinsFromCache(*AnimalSkinsManager::Instance().GetCustomizationSkin(CAT));
  EXPECT_EQ(Worn(CAT), (Names{"Sneakers", "Sun"}));
  chosen->RemoveAllItems(false);
  EXPECT_TRUE(chosen->CurrentItems().empty());
}

TEST_F(WardrobeTest, PartsOfOneNameFillOneSlotAfterTheOther) {
  Skin skin("template");
  // Slots 4 and 9 both hold an attachment called "stripe", with a different one between them.
  for (int slot : {4, 7, 9}) skin.Set(slot, slot == 7 ? "other" : "stripe", nullptr);
  SlotAttachment row;
  row.attachments = {{"stripe"}, {"missing"}, {"stripe"}, {"stripe"}};
  auto filled = [&] {
    std::vector<std::pair<size_t, int>> all;
    FillSlots(row, skin, [&](size_t index, const Skin::Entry& entry) { all.emplace_back(index, entry.slot); });
    return all;
  };
  using Filled = std::vector<std::pair<size_t, int>>;
  // Normally each name is searched from the start, so all three stripes end in slot 4. The index
  // counts the missing row too, hence 0, 2 and 3.
  EXPECT_EQ(filled(), (Filled{{0, 4}, {2, 4}, {3, 4}}));
  // Now a search goes on behind the slot filled last: the first stripe takes 4, the next takes 9,
  // and the third finds none and is left out. The lambda holds the row by reference and so sees
  // the change.
  row.isUsingSameNames = true;
  EXPECT_EQ(filled(), (Filled{{0, 4}, {2, 9}}));
}

static int PictureCount(const ClothData& cloth) { return int(cloth.clothParts.size()); }
static int PictureCount(const MakeUpToolData& tool) { return int(tool.makeUpSprites.size()); }

/// All that ships can be worn: it lies where its name and kind say, and each of its pictures has a place on the creatures.
template <class Manager, class Cache, class T>
static void CheckItems(const Manager& manager, const Cache& cache, T) {
  const SkeletonAsset rig("creature");
  for (T type : EnumValues<T>()) {
    const auto* row = manager.AttachmentsData().Find(type);
    ASSERT_TRUE(row) << EnumName(type);
    auto look = rig->FindSkin(row->spineSkinTemplateName);
    ASSERT_TRUE(look) << EnumName(type);
    for (const auto& item : cache.LoadItemsDataByType(type)) {
      // The rule about folders applies to items under the cache's own folder; those from elsewhere
      // are checked for kind and pictures alone.
      if (item.Path().starts_with(cache.AssetsFolder())) {
        EXPECT_TRUE(item.Path().ends_with(EnumName(type) + "/" + item->Name())) << item.Path();
      }
      EXPECT_EQ(item->Type(), type) << item.Path();
      auto skin = cache.CreateItemSkin(manager.AttachmentsData(), *item, look.get());
      auto filled = [](const Skin::Entry& entry) { return !entry.attachment->path.empty(); };
      // A picture without a slot on the template leaves no filled entry, so an item of three
      // pictures with only two places would give 2 instead of 3.
      EXPECT_EQ(std::ranges::count_if(skin->Entries(), filled), PictureCount(*item)) << item.Path();
    }
  }
}

TEST_F(WardrobeTest, RestaurantsDressTheirOwn) {
  const ClothSkinsCacheManager& cache = ClothSkinsCacheManager::Instance();
  auto has = [](const ClothSkinsCacheManager::Clothes& list, const char* name) {
    return std::ranges::any_of(list, [&](const auto& cloth) { return cloth->Name() == name; });
  };
  EXPECT_TRUE(has(cache.LoadItemsDataByType(ClothType::Hat), "DinerCap"));
  EXPECT_FALSE(has(cache.LoadRegularClothesByTypes({ClothType::Hat}), "DinerCap")) << "the wardrobe offers it once it is won";

  Player().SetAnimalClothing(CAT, {{ClothType::Hat, "DinerCap"}, {ClothType::Shoes, "Sneakers"}});
  clothes->InitializeAnimalsItemSkins({CAT});
  // Called without a list, this releases the sneakers, while the restaurant's cap keeps its use of
  // 1.
  clothes->TryUnloadAllAnimalsItemAssets();
  EXPECT_EQ(Counts("DinerCap"), std::pair(1, 1)) << "never released";
  EXPECT_EQ(Counts("Sneakers"), std::pair(1, 0));
}

TEST_F(WardrobeTest, TheBeachPackIsOfferedByItself) {
  const std::string content = Files::DataPath("content"), pack = content + "/resources/Clothes/IAP/BeachClothes/";
  // The content folder now holds nothing but the pack. Any hat or set that the regular loaders
  // return could come only from there.
  Files::SetContentFolder(content);
  ASSERT_TRUE(Files::Write(pack + "Hat/Shell.json", R"({"itemName":"Shell","type":"Hat"})") && Files::Write(pack + "ClothesSets/Diver.json", R"({"itemName":"Diver"})"));
  const ClothSkinsCacheManager& cache = ClothSkinsCacheManager::Instance();
  const auto clothes = cache.LoadBeachClothesByTypes({ClothType::Shoes, ClothType::Hat});
  const auto sets = cache.LoadBeachClothSets();
  const bool isWorn = !cache.LoadRegularClothesByTypes({ClothType::Hat}).empty() || !cache.LoadRegularClothSets().empty();
  // All results are read by now, so the folder is put back before they are judged, and a failed
  // check on them doesn't leave the test folder in use.
  Files::SetContentFolder("content");
  ASSERT_TRUE(clothes.size() == 1 && sets.size() == 1);
  EXPECT_EQ(clothes.front()->Name(), "Shell");
  EXPECT_EQ(sets.front()->itemName, "Diver");
  EXPECT_FALSE(isWorn);
}

TEST_F(WardrobeTest, AllThatShipsFits) {
  CheckItems(*clothes, ClothSkinsCacheManager::Instance(), ClothType());
  CheckItems(*makeUp, MakeUpSkinsCacheManager::Instance(), MakeUpType());
  for (const auto& set : ClothSkinsCacheManager::Instance().LoadRegularClothSets()) {
    // Items are loaded one by one above; this makes sure that the parts which sets refer to are
    // real clothes with a name.
    for (const auto& cloth : set->setParts) EXPECT_FALSE(cloth->Name().empty()) << set.Path() << ": " << cloth.Path();
  }
}
