#pragma once
#include <map>
#include <string>
#include "engine/data/describe.h"
#include "game/frame/progress/states.h"

BOOST_DEFINE_ENUM_CLASS(Track, None, Basketball, Jumper, Intro, Main, Mask, Drawing, Restaurant, Merge, PortalJumper, DressUp)

/// The layers of the rooms' music.
BOOST_DEFINE_ENUM_CLASS(WorldTypeMusic, Garden, Room, Beach)

/// The parties whose music lies over that of the room.
BOOST_DEFINE_ENUM_CLASS(CelebrationTypes, BirthdayParty, PicnicParty, PoolParty, DanceParty, ChristmasParty)

/// Which file plays where, by names below "Audio/Music/". Lies at "AudioLoadData".
struct AudioLoadData {
  std::string intro;
  std::map<WorldTypeMusic, std::string> roomAudio;
  std::map<Track, std::string> minigamesAudio;
  std::map<RestaurantType, std::string> restaurantsAudio;
  std::string bdayPartyAudio;

  void CheckNames(const NameFault& fault) const;
};
BOOST_DESCRIBE_STRUCT(AudioLoadData, (), (intro, roomAudio, minigamesAudio, restaurantsAudio, bdayPartyAudio))
