/*
 * Checks when a background chunk shows its layer as the climb shifts past it, and when a chunk
 * moves up to a new index. Add leaves the new layer in the fixture, so IsShownAt reads the layer
 * of the chunk added last, after 0.05 seconds in which the chunk can react.
 */
#include "game/minigames/jumper/background_chunk.h"
#include "tests/unit/room_fixture.h"

namespace {

struct BackgroundChunkTest : RoomTest {
  BackgroundChunk* Add(int index) {
    auto* chunk = SceneObject::Create("Chunk")->Add<BackgroundChunk>();
    chunk->gameCamera = camera;
    chunk->chunkIndex = index;
    layer = SceneObject::Create("Layer", chunk->Object());
    chunk->layers.push_back({.distance = 0, .backgroudLayerObject = layer});
    chunk->Init(26);
    return chunk;
  }
  bool IsShownAt(BackgroundChunk* chunk, int shifts) {
    chunk->SetJumperChunkIndex(shifts);
    Run(0.05f);
    return layer->IsActiveSelf();
  }
  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
  SceneObject* layer = nullptr;
};

TEST_F(BackgroundChunkTest, ShowsWhileTheClimbIsNearAndItsSightIsSeen) {
  BackgroundChunk* chunk = Add(5);
  // Index 5 is shown from 3 to 7, two shifts to either side.
  for (auto [shifts, isShown] : {std::pair{2, false}, {3, true}, {7, true}, {8, false}}) EXPECT_EQ(IsShownAt(chunk, shifts), isShown) << shifts;
  EXPECT_TRUE(IsShownAt(chunk, 7));
  chunk->useVisibility = true;
  chunk->visibilityObject = layer->Add<SpriteRenderer>();
  chunk->visibilityObject->sprite = PictureAsset("ui/coin");
  Run(0.05f);
  EXPECT_TRUE(IsShownAt(chunk, 8)) << "it is still in view";
  chunk->SetPosition({100, 0, 0});
  EXPECT_FALSE(IsShownAt(chunk, 9));
  EXPECT_FALSE(IsShownAt(chunk, 10)) << "what has gone doesn't come back";
}

TEST_F(BackgroundChunkTest, ClimbsAlongHandOverHand) {
  BackgroundChunk* chunk = Add(5);
  chunk->handOverHand = true;
  EXPECT_TRUE(IsShownAt(chunk, 6));
  EXPECT_EQ(chunk->chunkIndex, 5);
  // At 7, two past its index, the chunk jumps four up to 9.
  EXPECT_TRUE(IsShownAt(chunk, 7));
  EXPECT_EQ(chunk->chunkIndex, 9);
}

}  // namespace
