/*
 * Checks what the kit does with things the player can't see and with changes of the screen.
 * Skeletons and particles are moved out of the camera's view and back, and must stop there and go
 * on from where they stood. The last test changes the device's orientation and cutouts and counts
 * the events that reach a listener. Time passes only through Frame and Play, so the effects show
 * after those calls.
 */
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/template.h"
#include "sdk/ui/device_orientation_change.h"
#include "sdk/ui/scene_object_optimiser.h"
#include "tests/unit/engine_skeleton/skeleton_fixture.h"
#include "tests/unit/sdk_online/kit_fixture.h"

struct RoomView : KitTest {};

TEST_F(RoomView, CreaturesOutOfViewStandStill) {
  RegisterSkeletons();
  SceneObject* view = SceneObject::Create("Camera");
  view->tag = "MainCamera";
  view->SetPosition({100, 0, -10});
  float halfWidth = view->Add<Camera>()->HalfWidth();

  SceneObject* creature = SceneObject::Create("Creature");
  auto* skeleton = creature->Add<SkeletonRenderer>();
  skeleton->skeleton = MakeSkeleton();
  skeleton->Animations().Set(0, "rise", true);
  creature->Add<SpineObjectOptimiser>();
  // Places the creature x away from the camera, which stands at 100, and lets one frame pass so
  // that the optimiser can react before the answer is read.
  auto standAt = [&](float x) {
    creature->SetPosition({100 + x, 0, 0});
    Frame(0.125);
    return skeleton->IsEnabled();
  };
  // The limit is one and a half times the half width: 0.01 inside it the skeleton runs, exactly on
  // it the skeleton is off.
  float edge = halfWidth * 1.5f;
  EXPECT_TRUE(standAt(edge - 0.01f));
  EXPECT_TRUE(standAt(0.01f - edge));
  float time = skeleton->Animations().Current(0).TrackTime();
  EXPECT_FALSE(standAt(edge));
  EXPECT_FALSE(standAt(-edge));
  EXPECT_EQ(skeleton->Animations().Current(0).TrackTime(), time);
  EXPECT_TRUE(standAt(0));
  // The time spent out of view isn't caught up: the one frame back in view adds just its own
  // 0.125, which floats hold exactly.
  EXPECT_EQ(skeleton->Animations().Current(0).TrackTime(), time + 0.125f);

  // What began out of view doesn't fade in before the player's eyes.
  standAt(edge);
  skeleton->Animations().Set(0, "turned", true).SetMixDuration(4);
  standAt(0);
  // On return the mix of 4 seconds is moved on to 3.8, and the same frame adds 0.125, so almost
  // nothing of the fade is left to see.
  EXPECT_FLOAT_EQ(skeleton->Animations().Current(0).MixTime(), 3.8f + 0.125f);

  view->Find<Camera>()->orthographicSize *= 2;         // as when the window gets wider
  // Twice the size doubles the limit, so 1.5 times the old edge now lies inside; the limit must
  // follow the camera.
  EXPECT_TRUE(standAt(edge * 1.5f));
}

TEST_F(RoomView, PetalsFallOnWhenTheyAreBackInView) {
  RegisterRendering();
  SceneObject* view = SceneObject::Create("Camera");
  view->tag = "MainCamera";
  view->Add<Camera>();
  SceneObject* tree = Template("rooms/petals").Instantiate();
  const ParticleSystem* petals = tree->Find<ParticleSystem>();
  Play(1.5);
  tree->SetPosition({100, 0, 0});
  Play(0.5);
  const int inTheAir = petals->ParticleCount();
  EXPECT_GT(inTheAir, 0);
  // An unchanged count over half a second shows that petals neither appear nor die while out of
  // view.
  Play(0.5);
  EXPECT_EQ(petals->ParticleCount(), inTheAir);
  tree->SetPosition({});
  Play(0.75);
  EXPECT_GT(petals->ParticleCount(), inTheAir);
}

TEST_F(RoomView, TellsOfTurnsAndCutouts) {
  // A destructor puts the device's shared state back however the test is left.
  struct Restore { ~Restore() { Device::SetOrientation(ScreenOrientation::Unknown), Device::SetCutouts({}); } } restore;
  SceneObject* object = SceneObject::Create("Screen");
  auto* change = object->Add<DeviceOrientationChange>();
  auto* other = SceneObject::Create("Other")->Add<DeviceOrientationChange>();
  int turns = 0, cutouts = 0;
  change->OnOrientationChange.Add([&] { ++turns; });
  change->OnCutoutsPositionChange.Add([&] { ++cutouts; });
  Play(1);
  EXPECT_EQ(cutouts, 1);                       // the first look, at none
  other->Object()->DestroyNow();               // the others go on
  Device::SetCutouts({{0, 400, 80, 200}});
  Play(1);
  EXPECT_EQ(cutouts, 2);
  Device::SetCutouts({{0, 401, 80, 200}});
  Play(1);
  EXPECT_EQ(cutouts, 3);
  for (ScreenOrientation way : {ScreenOrientation::FaceUp, ScreenOrientation::Portrait, ScreenOrientation::FaceDown, ScreenOrientation::Portrait,
                                ScreenOrientation::LandscapeLeft}) {
    Device::SetOrientation(way);
    Play(1);
  }
  // Lying flat is no turn and the second Portrait repeats the first, so Portrait and LandscapeLeft
  // make 2.
  EXPECT_EQ(turns, 2);
  EXPECT_EQ(cutouts, 3);
}
