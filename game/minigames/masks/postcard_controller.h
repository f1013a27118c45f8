#pragma once
#include "engine/render/camera.h"
#include "engine/render/drawable.h"
#include "engine/scene/template.h"
#include "engine/skeleton/bone_follower.h"
#include "engine/ui/ui_button.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/scenes/scenes.h"
#include "game/minigames/masks/masks_data.h"

class PostcardStamp;
class StickerButton;

/// Makes a mask for a friend: who, which one, and stickers on it. It is worn in the rooms from then on.
///
/// postcard_controller.cpp: the steps; mask_stickers.cpp: what is stuck on, and the picture that is kept.
class PostcardController : public Component {
 public:
  // ---- For the buttons ----
  void Done();
  void Back();
  void ReturnHome();
  void FlipStickers();

  void FirstFrame() override;

  TableAsset<MasksData> data{"MasksData"};
  TableAsset<RewardsData> rewardsData{"RewardsData"};
  Ref<SceneObject> selection, selectionContent;        // the friends to choose from
  Ref<SceneObject> maskPanel, stickerPanel;            // each with a child "Content"
  Ref<UiButton> homeButton, backButton, doneButton;
  Template friendCell{"masks/friend"}, maskCell{"masks/mask"}, stickerCell{"masks/sticker"}, stampTemplate{"masks/stamp"};
  Ref<SkeletonRenderer> hero;
  Ref<SpriteRenderer> mask, existingMask;              // the one being made, and the one worn before
  Ref<SceneObject> stickersHolder;                     // on the mask's place
  Ref<BonePuller> eyeFollower;                         // the friend watches the stickers
  Ref<Camera> hatCamera;                               // sees mask and stickers only

  BOOST_DESCRIBE_CLASS(PostcardController, (Component),
                       (Done, Back, ReturnHome, FlipStickers, data, rewardsData, selection, selectionContent, maskPanel, stickerPanel, homeButton,
                        backButton, doneButton, friendCell, maskCell, stickerCell, stampTemplate, hero, mask, existingMask, stickersHolder, eyeFollower,
                        hatCamera), (), ())

 private:
  enum class Step { Friend, Mask, Stickers, Leaving };

  void SetStep(Step next);
  void ShowFriends();
  void ChooseFriend(AnimalTypes type);
  void EquipMask(const MaskItemData& row);
  void Play(const char* animation, bool loop);
  static void Slide(SceneObject* panel, bool in);
  void Complete();
  void LeaveScene(Scenes scene);

  // ---- Stickers ----
  void FillStickers();
  PostcardStamp* CreateStamp(const MaskItemData& row, Vec2 pixels);
  void SortStamps(PostcardStamp* stamp);
  void StickerReleased(PostcardStamp* stamp);
  bool IsOnMask(const Vec3& place) const;
  void ClearStickers();
  bool SaveHat() const;
  void TakeOffWhatHidesIt();

  Step step = Step::Friend;
  AnimalTypes who = AnimalTypes::None;
  bool flipped = false;
  Ref<PostcardStamp> carried;                          // out of the list, in the player's hand
  std::vector<Ref<PostcardStamp>> activeStickers;      // from back to front
  std::vector<Ref<StickerButton>> stickerButtons;
};
