#pragma once
#include "engine/render/camera.h"
#include "engine/render/gradient_quad.h"
#include "engine/render/particle_system.h"
#include "engine/scene/authored.h"
#include "game/creatures/anim/popup_friends.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/input/painting_finger.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/idle_hint.h"
#include "game/minigames/coloring/coloring_page.h"
#include "game/minigames/coloring/coloring_ui_controller.h"
#include "game/minigames/coloring/onlooker.h"

/// The coloring book: choose a page, paint it with pencil, brush and bucket, and hang it up in a room.
class ColoringController : public Component {
 public:
  void OpenPicture(int index);
  void GoToHome();
  void RenderPainting();                       // done: it is kept, and shown where it hangs

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FirstFrame() override;
  void FrameStep() override;
  void Paused(bool paused) override;

  TableAsset<ColoringBook> book{"ColoringBook"};
  TableAsset<RewardsData> rewardsData{"RewardsData"};
  Ref<ColoringUIController> uiController;
  Ref<Camera> gameCamera, saveCamera;          // the second one sees just the page
  Ref<GradientQuad> background;
  Ref<SpriteRenderer> stripes;                 // of the wall, until a page is chosen
  Ref<SceneObject> choice, easel;              // what stands round the choice of pages; what holds the page
  Ref<ColoringPage> page;
  Ref<ParticleSystem> drawParticles;           // under the finger
  std::vector<Ref<ParticleSystem>> bucketParticles;      // one after another splashes
  Ref<Onlooker> onlooker;                      // a friend beside the easel
  Ref<PopupFriends> friends;                   // that one and another come to see what was painted
  Template poppers{"fx/poppers"};
  Ref<IdleHint> hint;                          // while a page is open

  BOOST_DESCRIBE_CLASS(ColoringController, (Component),
                       (GoToHome, RenderPainting, book, rewardsData, uiController, gameCamera, saveCamera, background, stripes, choice, easel, page, drawParticles,
                        bucketParticles, onlooker, friends, poppers, hint), (), ())

 private:
  void CollectStar();
  void SetCurrentPaintingTool(PaintingTools tool);
  void SetDrawColor(const Color& color);
  void SetDrawMaterial(const PaletteEffectData& effect);
  void ShowPage();
  void StopColoringSound() { coloringSound.Stop(); }
  void TouchDown(Vec2 at);
  void DrawUpdate(const std::vector<Vec2>& points);
  std::string SavedPath() const;
  std::string UnfinishedKey() const;           // of the save store: it hangs, but was never done
  void Keep();
  void Save(std::function<void(bool)> done = {});
  void Praise(Scenes room);
  void LeaveScene(Scenes scene);

  int pictureIndex = -1;                       // none is open
  RoomID selectedDrawingRoom = RoomID::Main;
  bool isGamePlay = false;                     // no star waits on the page
  PaintingTools currentTool = PaintingTools::Pencil;
  PaintSurface::Paint paint;                   // and the part that gets it
  float drawSize = 0;                          // pixels of the page
  PaintingFinger painter;
  int tapper = -1;                             // a finger that taps on where a button has gone, and may yet paint
  bool wasDrawingLastFrame = false;
  Vec2 lastDrawPos;
  float restTime = 0;                          // seconds
  LastingSound coloringSound;
  bool isLeaving = false;
};
