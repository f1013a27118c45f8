#pragma once
#include <vector>
#include "engine/render/drawable.h"

/// The pictures of the rooms, by their files' names.
BOOST_DEFINE_ENUM_CLASS(BackgroundSprite, FrontTree, bg1, bg2, bg3, bg6, bg7, bg8, tile1, tile2, tile7, tile8, tile9, tile10,
                        atmospheric_light, shower_fog, mainMapSeaPart6, tile13, tile14, plants, fg1, fg2, fg3, fg7, fg8)

/// A piece of a room's scenery, without its picture until the room reaches as far.
class RoomBackgroundPart : public Component {
 public:
  void LoadSprite(bool isSnowUnlocked);

  Event<> onSpriteLoad;
  BackgroundSprite spriteName = BackgroundSprite::FrontTree;
  Ref<SpriteRenderer> spriteRenderer;
  float bound = 0;                             // the piece's end towards the room's middle, x
  bool isCustomizable = false;                 // there is a winter form

  BOOST_DESCRIBE_CLASS(RoomBackgroundPart, (Component), (spriteName, spriteRenderer, bound, isCustomizable), (), ())
};

/// Gives the scenery its pictures as the room grows, and frees them before the room is left.
class RoomBackgroundLoader : public Component {
 public:
  /// `forceLoad` also replaces pictures that are there.
  void CheckForLoad(bool forceLoad);
  void LoadView(float left, float right);      // which reaches beyond the room's ends
  void LoadCustomBackground();                 // winter, from now on
  void UnloadAllBackgrounds();
  bool AssetsUnloaded() const { return assetsUnloaded; }

  std::vector<Ref<RoomBackgroundPart>> leftSideBackgrounds, rightSideBackgrounds;
  std::vector<Ref<SpriteRenderer>> allBackgrounds;       // freed on leaving

  BOOST_DESCRIBE_CLASS(RoomBackgroundLoader, (Component), (leftSideBackgrounds, rightSideBackgrounds, allBackgrounds), (), ())

 private:
  Routine Unload();
  void TryLoad(const Ref<RoomBackgroundPart>& part, bool forceLoad) const;

  float viewLeft = 0, viewRight = 0;           // the furthest that was seen, x
  RoutineHandle unloading;
  bool assetsUnloaded = false;
  bool isSnowUnlocked = false;
};
