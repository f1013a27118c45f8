/*
 * Fills a wall frame from the player's saved PNG. Init() waits for pending work on that file,
 * reads it, shrinks it if need be, widens the room to the frame's place and then shows the
 * picture.
 */
#include "game/rooms/painting.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/scene/authored.h"
#include "game/rooms/room_base.h"

namespace {
constexpr int LARGEST_SIDE = 1000;             // pixels; older pictures were kept at three times the size
}

void Painting::Init() {
  const std::string path = Files::DataPath(Text("Picture", pictureIndex, ".png"));
  TaskQueue::Wait(path);                       // it may just have been painted
  std::optional<Image> picture = Files::Exists(path) ? ReadPng(path) : std::nullopt;
  if (!picture) {
    // RoomBase passes over paintings with this flag when it measures the room, so it is set before
    // the object goes.
    IsDestroyed = true;
    return Object()->Destroy();
  }
  if (std::max(picture->width, picture->height) > LARGEST_SIDE) {
    // A picture of 1200 by 900 becomes 400 by 300 and is written back, so the next Init() finds it
    // small enough.
    picture = Resize(*picture, std::max(picture->width / 3, 1), std::max(picture->height / 3, 1));
    WritePng(path, *picture);
  }
  RoomBase::instance->ExtendRoomWidth(Position().x);
  rend->sprite = PictureAsset(Picture::FromTexture(Texture::FromImage(*picture)));
  rend->Object()->SetLocalScale({scale, scale, 1});
}

REGISTER_COMPONENT(Painting)
