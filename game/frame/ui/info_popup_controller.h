#pragma once
#include <vector>
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "game/frame/ui/ui_burst.h"
#include "game/frame/ui/ui_close_up.h"
#include "game/frame/ui/ui_trail.h"

/// Shows something won in all its glory: a large icon before turning rays, under a text or a title. Closes by itself or by
/// a tap, and may let the icon fly to where the thing now lives.
///
///     popup->SetTitle("New recipe!"); popup->SetImage(recipe->icon, 1); popup->Show();
class InfoPopupController : public Component, public PointerClickHandler {
 public:
  void SetImage(const PictureAsset& sprite, float scale);
  void SetMessage(const std::string& text);
  /// A title pulses between twinkling stars: one in letters, or a picture.
  void SetTitle(const std::string& text);
  void SetMessageImage(const PictureAsset& sprite, float scale);
  /// Where the icon flies when this closes, once. In the world of the canvas: pixels on overlay canvases.
  void SetIconFlyOutTarget(const Vec3& position) { flyOutTarget = position; }
  void Show();
  void Hide();
  Event<> OnClose;
  Event<> OnHomeButtonReach;                   // the flying icon has arrived

  void OnPointerClick(const PointerEvent& event) override;

  Ref<UiRect> rect;                            // the panel
  Ref<UiText> message;
  Ref<UiCloseUp> image;                        // the icon
  Ref<UiImage> fader;                          // darkens what is behind; may be none
  Ref<UiImage> rays;
  float showTime = 3;                          // seconds that it stays open
  float fadeTime = 0.4f;                       // seconds to open and to close
  float raysSizeOffset = 300;                  // larger than the icon
  float textSpacingAboveImage = 40;
  std::vector<Ref<UiImage>> stars;             // they twinkle around the title
  Ref<UiImage> messageImage;
  Ref<SceneObject> messageImageContainer;
  Ref<UiBurst> showParticles;
  Ref<UiTrail> iconTrail;
  Template fxTemplate;                         // beside this, where the icon's flight begins and ends
  Vec2 initialImagePos{0, -35};

  BOOST_DESCRIBE_CLASS(InfoPopupController, (Component),
                       (rect, message, image, fader, rays, showTime, fadeTime, raysSizeOffset, textSpacingAboveImage, stars, messageImage,
                        messageImageContainer, showParticles, iconTrail, fxTemplate, initialImagePos), (), ())

 private:
  Routine ShowAndClose();                      // stays for a while, then closes
  void PutStarsAround(float titleWidth);
  SceneObject* Title() const;                  // null under a plain text
  void TwinkleStars();
  void FlyOut(const Vec3& target);
  void OnHidden();

  RoutineHandle show;
  Vec3 flyOutTarget;                           // zero: it just shrinks
};
