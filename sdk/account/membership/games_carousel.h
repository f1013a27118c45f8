#pragma once
#include <vector>
#include "engine/scene/template.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_layout.h"
#include "engine/ui/ui_scroll_view.h"
#include "sdk/account/membership/subscription_data.h"

class ScrollController;

/// One of the maker's other apps in the carousel.
class GameIcon : public UiPart, public PointerClickHandler {
 public:
  void SetData(PictureAsset texture, const AdvertisingApp& app);
  void TrackImpression() const;

  void OnPointerClick(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(GameIcon, (UiPart), (), (), (icon_image, aspectRatioFitter))

 private:
  void TrackClick() const;

  Ref<UiImage> icon_image;
  Ref<UiFit> aspectRatioFitter;
  AdvertisingApp ad_app;
};

/// The apps that the membership's configuration advertises, each as soon as its picture has come. The first one stands at the
/// end once more, so that the strip can go round.
class SubscribeGamesList : public Component {
 public:
  static constexpr const char* FOLDER_NAME = "icons";
  void Init();
  void TrackImpression(int index) const;
  float EntryWidth() const { return entry_width; }

  BOOST_DESCRIBE_CLASS(SubscribeGamesList, (Component), (), (), (entry, entry_width, icons_parent_transform, scroll_controller, title))

 private:
  void AddIcon(const PictureAsset& texture, const AdvertisingApp& app);

  Template entry;
  float entry_width = 400;                       // and the way from one icon to the next
  Ref<SceneObject> icons_parent_transform;
  Ref<ScrollController> scroll_controller;
  Ref<SceneObject> title;                        // hidden until there is a game below it
  std::vector<Ref<GameIcon>> loaded_games;       // in the order in which they came
  Ref<SceneObject> last_icon_go;                 // the first one again
};

enum class ScrollState { waiting, animating, dragging };

/// Moves the strip on by itself, and under the finger.
class ScrollController : public UiPart, public PointerDragHandler {
 public:
  static constexpr float SWITCH_ANIM_TIMER = 5, ANIMATION_TIME = 1;       // seconds that an icon rests, and that a move takes
  static constexpr float SWITCH_ICON_THRESHHOLD = 0.1f;                   // of an icon's width: a swipe that moves on

  void IncreaseIconCount();
  void MoveToNext();
  void MoveToPrevious();

  void OnDragPossible(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void FirstFrame() override;
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(ScrollController, (UiPart), (), (), (games_list, moving_transform, scrollRect))

 private:
  float X() const;
  void SetX(float x);
  void TeleportImages(bool to_front);
  void CalculateNewPositions();
  float PointerX(const PointerEvent& event) const;

  Ref<SubscribeGamesList> games_list;
  Ref<SceneObject> moving_transform;
  Ref<UiScrollView> scrollRect;                  // around the carousel: hears of the drags too
  ScrollState state = ScrollState::waiting;
  int total_items = 0, current_selected = 0, last_tracked_impression_index = 0;
  float last_pos = 0, next_pos = 0;
  float timer = 0, switch_anim_timer = SWITCH_ANIM_TIMER;
  float image_width = 0;
  float drag_previous_x_pos = 0, drag_start_x_pos = 0;
};
