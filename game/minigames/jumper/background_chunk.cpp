/*
 * Shows and moves a stretch of backdrop: each frame decides whether the chunk is near the climb,
 * then places its layers by the camera's height and the shifts so far. JumperRocket just drifts at
 * its own speed.
 */
#include "game/minigames/jumper/background_chunk.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void BackgroundChunk::Show(bool shown) {
  if (std::exchange(active, shown) == shown) return;
  for (const BackgroundLayer& layer : layers) layer.backgroudLayerObject->SetActive(shown);
}

void BackgroundChunk::FrameStep() {
  if (repositionDistance == 0) return;
  const int lowest = jumperChunkIndex - visibilityDistance;
  if (handOverHand) {
    if (chunkIndex >= lowest) Show(true);
    // With a visibilityDistance of 2, chunk 0 moves up to 4 at shift 2.
    if (chunkIndex <= lowest) chunkIndex += 2 * visibilityDistance;
  } else {
    const bool isNear = chunkIndex >= lowest && chunkIndex <= jumperChunkIndex + visibilityDistance;
    Show(isNear || (active && useVisibility && visibilityObject->IsVisible()));
  }
  if (!active) return;
  // A shift lowers the camera by one repositionDistance and raises jumperChunkIndex by one, so the
  // sum doesn't jump.
  const float way = gameCamera->Position().y + repositionDistance * float(jumperChunkIndex - chunkIndex);
  for (const BackgroundLayer& layer : layers)
    layer.backgroudLayerObject->SetLocalPosition({0, layer.distance * way + layer.offsetFromY, layer.distanceFromCam});
}

void JumperRocket::FrameStep() { Object()->SetLocalPosition(Object()->LocalPosition() + speed * Clock::DeltaTime()); }

REGISTER_COMPONENT(BackgroundChunk, JumperRocket)
