#pragma once
#include "game/frame/audio/sound_group.h"

/// The toys and machines of the main room, its portal and the door.
SOUND_GROUP(MainRoomToysSounds, main_room,
  TrampolineHit, CannonShoot, TreadmillTurnOn, TreadmillPreLoop, TreadmillBreakdown, TreadmillRun, TreadmillShake,
  RockingHorseBack, RockingHorseForth, BallHit, Plane, SkateboardRide, SkateboardJump, SeesawSwings, SqueakyToy,
  MachineApprove, MachineNegative, MachineClick, MachineWorking, BallPitWalk, ToySwingLeft, ToySwingRight, ToyTunnel,
  ToyCarousel, ToySlideRoll, PortalOpen, PortalIdle, PortalBoxUp, PortalBoxDown, DemaskingMachine, RoomDoorLocked,
  RoomDoorUnlock, RoomDoorIdleUnlocked, SlideDown, PlaneFlies, ToyTunnelSteps)
