#pragma once
#include "game/creatures/skins/animal_clothes_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/rooms/room_base.h"
#include "tests/unit/room_fixture.h"

inline constexpr AnimalTypes CAT = AnimalTypes::StrawberryCat, BEAR = AnimalTypes::AppleBear, FOX = AnimalTypes::OrangeFox;
using Clothes = WornItems<ClothType>;
using Names = std::set<std::string>;

/// The empty room with the clothes and make-up of its creatures.
class WardrobeTest : public RoomTest {
 protected:
  void SetUp() override {
    RoomTest::SetUp();
    SceneObject* managers = SceneObject::Create("Managers");
    clothes = managers->Add<ClothSkinsManager>();
    makeUp = managers->Add<MakeUpSkinsManager>();
    SceneObject* asleep = SceneObject::Create("Room");       // of the room itself only the managers are needed
    asleep->SetActive(false);
    RoomBase* room = asleep->Add<RoomBase>();
    room->clothSkinsController = clothes;
    room->makeUpSkinsManager = makeUp;
    RoomBase::instance = room;
  }

  static PlayerDataManager& Player() { return PlayerDataManager::Instance(); }
  /// Creatures that wear it, and uses that are loaded.
  static std::pair<int, int> Counts(const std::string& name) {
    const auto* cached = ClothSkinsCacheManager::Instance().Find(name);
    return cached ? std::pair(cached->AnimalRefsCount, cached->UseRefsCount) : NOT_CACHED;
  }
  static constexpr std::pair NOT_CACHED{-1, -1};

  /// Shows the creature as it is dressed.
  static void Show(AnimalTypes type) {
    auto* skeleton = SceneObject::Create("Skeleton")->Add<SkeletonRenderer>();
    skeleton->skeleton = SkeletonAsset("creature");
    AnimalSkinsManager::Instance().SetCustomizationSkin(type, *skeleton);
  }
  /// The names of the clothes and the make-up on a skin, by its pictures.
  static Names Worn(const std::shared_ptr<Skin>& skin) {
    Names names;
    for (const Skin::Entry& entry : skin->Entries()) {
      const std::string& path = entry.attachment->path;
      size_t name = path.rfind('/') + 1;
      if (path.starts_with("clothes/") || path.starts_with("makeup/")) names.insert(path.substr(name, path.find('#') - name));
    }
    return names;
  }
  static Names Worn(AnimalTypes type) { return Worn(AnimalSkinsManager::Instance().GetCustomizationSkin(type)); }

  ClothSkinsManager* clothes = nullptr;
  MakeUpSkinsManager* makeUp = nullptr;
};
