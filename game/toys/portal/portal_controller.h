#pragma once
#include "game/creatures/adult/release_target.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/input/unlockable_item.h"
#include "game/frame/progress/portal_data.h"

class CollectableStarsController;

/// The portal in the main room. Who is dropped into it goes to its own jumper, where a rare egg can be won.
class PortalController : public UnlockableItem, public ReleaseTarget {
 public:
  void PlacedIn(Room& room) override;
  void Init() override;
  void Disabled() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) override;
  ::CollectableStarsController* CollectableStarsController() const { return starsController.Get(); }

  TableAsset<PortalData> portalData = PortalData::Load();
  Ref<SceneObject> portal;                     // all that is seen
  Ref<SceneObject> particles;
  Ref<SceneObject> gate;                       // the ring with what is in it; it floats over the foot
  Ref<SceneObject> doorLeft, doorRight, fill, insideFillBack;
  float doorOpenX = 1.2f;                      // units to each side
  Vec2 openYMinMax{0.12f, 0.3f};               // between these the open gate floats
  float floatTime = 1.6f, openTime = 1;        // seconds

  BOOST_DESCRIBE_CLASS(PortalController, (UnlockableItem),
                       (portalData, portal, particles, gate, doorLeft, doorRight, fill, insideFillBack, doorOpenX, openYMinMax, floatTime,
                        openTime), (), ())

 private:
  void Appear();
  void OpenPortal();
  void ContinueStory();
  void LayEgg();

  Ref<::CollectableStarsController> starsController;
  LastingSound idleSound;
};
