/*
 * Scatters paw prints and leaves across the room, more of them the longer the player was away,
 * evenly spaced in x with some jitter.
 */
#include "game/creatures/trash/dirt_spawner.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr int MAX_DIRT_COUNT = 15;
constexpr float DIRT_FILL_TIME = 30;                 // seconds until it is as dirty as it gets
constexpr float LEAF_SHARE = 0.25f;
constexpr Vec2 JITTER{-0.3f, 0.45f};                 // units

}  // namespace

int DirtSpawner::CountAfter(double secondsAway) {
  // Ten seconds make 10 / 30 * 15 = 5 pieces, with fractions cut off. The clamp turns a negative
  // time, as from a clock set back, into none.
  return int(float(std::clamp(secondsAway, 0.0, double(DIRT_FILL_TIME))) / DIRT_FILL_TIME * MAX_DIRT_COUNT);
}

void DirtSpawner::Init() {
  const int count = CountAfter((DateTime::Now() - PlayerDataManager::Instance().LastTime).TotalSeconds());
  for (int i = 0; i < count; ++i) {
    const float z = Random::Range(spawnHeight.x, spawnHeight.y);
    const float x = Lerp(spawnWidth.x, spawnWidth.y, float(i) / float(count)) + Random::Range(JITTER.x, JITTER.y);
    const Template& piece = Random::Value() > LEAF_SHARE ? pawPrint : plantLeaf;
    piece.Instantiate(spawnableParent.Get(), Room::OnFloor(x, z));
  }
}

REGISTER_COMPONENT(DirtSpawner)
