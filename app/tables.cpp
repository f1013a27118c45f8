/*
 * Loads tables by the names and enum values that stand in code, so that a fault in one shows
 * without the game being played. ReadTables walks the enums, hands creatures to ReadCreature and
 * both families of worn pieces to ReadWorn, and then loads single tables by name. The two helpers
 * compare what a row says of itself with the name or folder by which it was found. A mismatch is
 * logged and the walk goes on, so one run can name many.
 */
#include "app/tables.h"
#include <set>
#include "engine/skeleton/skeleton_data.h"
#include "game/creatures/roster/animal_spawn_data.h"
#include "game/creatures/skins/cloth_skins_cache_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/egg_spawn_times_data.h"
#include "game/frame/ui/lerp_base.h"
#include "game/toys/christmas/christmas_gift_data.h"
#include "game/toys/kitchen/kitchen_foods_data.h"
#include "sdk/account/membership/subscription_localization.h"
#include "sdk/debug/integration_test.h"

static void ReadCreature(const std::string& name) {
  const TableAsset<AnimalSpawnData> row("AnimalSpawnData/" + name);
  if (EnumName(row->animalType) != name) LogError(Text(TableFiles::Of(row.Path()), ":1: its animalType should be ", name));
  // One name has to be a skin in all four skeletons; each that lacks it gets a message of its own.
  for (const char* skeleton : {"creature", "egg", "newborn", "locked_egg"})
    if (!SkeletonAsset(skeleton)->FindSkin(name)) LogError(Text(Files::ContentPath("skeletons/"), skeleton, ".json:1: there is no skin '", name, "'"));
}

/// What creatures wear is found by its folder and file, and its skin by the name alone.
template <class Kind>
static void ReadWorn(const auto& family) {
  // Kept across all kinds: the same name under two different kinds is a clash too.
  std::set<std::string> names;
  for (Kind kind : EnumValues<Kind>())
    for (const auto& item : family.LoadItemsDataByType(kind)) {
      const auto fault = [&](const char* what) { LogError(Text(TableFiles::Of(item.Path()), ":1: ", what)); };
      // With the slash the whole file name has to match, so a piece 'hat' does not pass in a file
      // 'redhat'. One that fails here is not added to names.
      if (item->Type() != kind || !item.Path().ends_with("/" + item->Name())) fault("its type and name should be those of its folder and file");
      else if (!names.insert(item->Name()).second) fault("another piece has this name, and would be worn in its place");
    }
}

void ReadTables() {
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None) ReadCreature(EnumName(type));
  for (ClothType type : EnumValues<ClothType>())
    for (const auto& cloth : ClothSkinsCacheManager::Instance().LoadItemsDataByType(type))
      if (!cloth->icon) LogError(Text(TableFiles::Of(cloth.Path()), ":1: its card in the dressing room needs an icon"));
  ReadWorn<ClothType>(ClothSkinsCacheManager::Instance());
  ClothSkinsCacheManager::Instance().LoadRegularClothSets();
  ClothSkinsCacheManager::Instance().LoadMoreClothSets();
  ReadWorn<MakeUpType>(MakeUpSkinsCacheManager::Instance());
  LoadChristmasGifts("ChristmasGifts/Data");
  TableAsset<KitchenFoodsData>("Food/KitchenFoods");
  TableAsset<SoundTable>("sounds/clips");
  EggSpawnTimesData::Load();
  AnimationCurvesHolder::GetCurveByType({});
  SubscriptionLocalizationSettings::Instance();
  TableAsset<IntegrationTestDataRoot>("Pelmora/integration_tests");
  // The kit's own documents, in the form in which servers send them:
  for (const char* document : {"app_config.android", "subscription_games_data"}) TableFiles::Read(document);
}
