#pragma once
#include <string>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/video/video_player.h"

/// The title's promo panel: a picture that the membership's configuration names. A tap opens the membership screen.
class SubscriptionPanel : public UiPart, public PointerClickHandler {
 public:
  static void FadeOut();                         // out of view, when the game starts

  void OnConfigLoaded();
  void OnPointerClick(const PointerEvent& event) override;
  void Created() override;

  static inline Ref<SubscriptionPanel> instance;

  BOOST_DESCRIBE_CLASS(SubscriptionPanel, (UiPart), (), (), (card, rawImage, animationDuration))

 private:
  void InitButton(std::shared_ptr<const Picture> texture);

  Ref<SceneObject> card;                         // hidden until there is a picture on it
  Ref<UiImage> rawImage;
  float animationDuration = 0.35f;               // seconds
  std::string currentLink;
  bool impressionTracked = false;
};

/// Plays the membership's video over everything, with the game's sounds held.
class SubscriptionVideo : public UiPart {
 public:
  void PlayVideo();
  void Close();
  int GetCurrentPercent() const;

  void Created() override;
  void FrameStep() override;
  void Disabled() override;

  BOOST_DESCRIBE_CLASS(SubscriptionVideo, (UiPart), (PlayVideo, Close), (), (videoCanvas, btnClose, rawImage))

 private:
  void UpdateURL();
  void VideoStarted();
  void ReportProgress();
  void EndReached();
  void Leave();
  void ResizeImageWithVideoAspectRatio();

  Ref<VideoPlayer> videoPlayer;                  // its own
  Ref<SceneObject> videoCanvas;
  Ref<UiButton> btnClose;
  Ref<UiImage> rawImage;
  int marks = 0;                                 // of 25, 50, 75 and 100 percent that were told
  bool holdsSound = false;
};
