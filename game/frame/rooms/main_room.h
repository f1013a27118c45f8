#pragma once
#include "game/frame/rooms/room_base.h"

/// The room behind the title: garden, house and beach, with the door to the second room in the great tree.
class MainRoom : public RoomBase {
 public:
  std::string TrashLoadName() const override { return "TrashList"; }

  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(MainRoom, (RoomBase), (), (), ())
};
