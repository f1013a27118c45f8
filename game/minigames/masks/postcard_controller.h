#pragma once
#include <optional>
#include "engine/render/camera.h"
#include "engine/render/drawable.h"
#include "engine/scene/authored.h"
#include "engine/scene/template.h"
#include "engine/skeleton/bone_follower.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/ui/idle_hint.h"
#include "game/minigames/masks/mask_animal_selection_controller.h"
#include "game/minigames/masks/mask_lists.h"

class PostcardStamp;

/// Makes a mask for a friend: who, which one, and stickers on it. It is worn in the rooms from then on.
///
/// postcard_controller.cpp: the steps; mask_stickers.cpp: what is stuck on, and the picture that is kept.
class PostcardController : public Component, public PointerClickHandler {
 public:
  // ---- For the buttons ----
  void Done();
  void Back();
  void ReturnHome();
  void FlipStickers();

  // ---- For the lists ----
  void TryEquipMask(const MaskItemData& row);
  const MaskItemData* WornMask() const { return wornMask; }
  void PlaceSticker(const MaskItemData& row);            // in the middle of the mask
  PostcardStamp* CreateStamp(const MaskItemData& row, Vec2 pixels);    // null once the list has gone

  void FirstFrame() override;
  void OnPointerClick(const PointerEvent&) override;     // on the friend: it laughs
  void Paused(bool paused) override;
  void Disabled() override;

  TableAsset<MasksData> data{"MasksData"};
  TableAsset<RewardsData> rewardsData{"RewardsData"};
  Ref<MaskAnimalSelectionController> animalSelectionController;
  Ref<MaskDataHolder> maskDataHolder;
  Ref<StickerDataHolder> stickerDataHolder;
  Ref<UiRect> maskPanel, stickerPanel, coinsBar;
  Ref<UiButton> homeButton, backButton, doneButton, stickerFlipButton;
  Ref<SceneObject> inputBlock;                         // catches all touches
  std::vector<Ref<SceneObject>> backgroundElements;    // for which narrow screens have no room
  Template stampTemplate{"masks/stamp"};
  Template poppers{"fx/poppers"};                      // when the mask is done
  Template stars{"fx/stars"};                          // where a sticker sticks
  Ref<SkeletonRenderer> hero;                          // stands where it is decorated, and as large
  Ref<SpriteRenderer> mask;                            // the one being made
  Ref<SceneObject> stickersHolder;                     // on the mask's place
  Ref<BonePuller> eyeFollower;                         // the friend watches the stickers
  Ref<Camera> gameCam, hatCamera;                      // the second one sees mask and stickers only
  Ref<IdleHint> idleHint;

  BOOST_DESCRIBE_CLASS(PostcardController, (Component),
                       (Done, Back, ReturnHome, FlipStickers, data, rewardsData, animalSelectionController, maskDataHolder, stickerDataHolder, maskPanel,
                        stickerPanel, homeButton, backButton, doneButton, stickerFlipButton, coinsBar, inputBlock, backgroundElements, stampTemplate, poppers, stars,
                        hero, mask, stickersHolder, eyeFollower, gameCam, hatCamera, idleHint), (), ())

 private:
  enum class Step { Friend, Mask, Stickers, Leaving };

  void SetStep(Step next);
  void BlockInput(float seconds);
  void SelectAnimal(MaskSelectionAnimal* cell);
  void InitStickerDecoration();
  void ReturnToMaskSelection();
  void ReturnToSelection();
  void Play(const char* animation, bool loop);
  void MoveAndZoomCamera(float size, float y);
  void Slide(UiRect& panel, bool in, float delay);
  void Complete();
  void Celebrate();
  void LeaveScene(Scenes scene);

  // ---- Stickers ----
  void Admire(const PostcardStamp& stamp);
  void Smile();
  void SortStamps(PostcardStamp* stamp);
  void StickerReleased(PostcardStamp* stamp);
  bool IsOnMask(const Vec3& place) const;
  void ClearStickers();
  void DropLooseStickers();
  Image DrawHat() const;
  bool Keep();
  void TakeOffWhatHidesIt();

  Step step = Step::Friend;
  AnimalTypes who = AnimalTypes::None;
  const MaskItemData* wornMask = nullptr;
  Vec3 selectedCharEndPoint;
  float charEndScale = 1, initialCamY = 0, initialCamSize = 5;
  std::vector<Ref<PostcardStamp>> activeStickers;      // from back to front
  std::optional<PlayerDataManager::WornByType<ClothType>> clothesBeforePause;       // while an unfinished mask is kept
};
