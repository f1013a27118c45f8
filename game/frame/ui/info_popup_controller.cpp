/*
 * Lays out an icon, its rays and a caption, and runs the popup from opening to closing by tweens
 * and one routine. The setters come before Show, which looks at the active caption to decide
 * whether a title pulses. Once the panel has grown to full size, ShowAndClose waits for showTime
 * and calls Hide; a tap does so earlier, but only during that wait. Hide shrinks the panel or, if
 * a target is set, sends the icon flying, and both ways end in OnHidden.
 */
#include "game/frame/ui/info_popup_controller.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"

namespace {

constexpr float FADER_ALPHA = 0.75f;
constexpr float RAYS_TURN_TIME = 25;           // seconds, as all times here
constexpr float RAYS_PULSE_TIME = 0.5f;
constexpr float TITLE_PULSE_TIME = 0.55f;
constexpr float ICON_GROW_TIME = 0.8f;
constexpr float FLY_TIME = 1.2f;

void SetLocalXY(SceneObject* object, Vec2 position) { object->SetLocalPosition(Vec3(position)); }

}  // namespace

// ---- What it shows ----

void InfoPopupController::SetImage(const PictureAsset& sprite, float scale) {
  image->pictures = {sprite};
  image->Object()->SetLocalScale(1);
  SetLocalXY(image->Object(), initialImagePos);
  const Vec2 size = sprite ? sprite->size * scale : Vec2{};
  image->Box()->SetSize(size);

  // The rays are square and follow the longer side: an icon of 200 by 300 with an offset of 300
  // gets 600 by 600.
  const float across = std::max(size.x, size.y) + raysSizeOffset;
  rays->Box()->SetSize({across, across});
  SetLocalXY(rays->Object(), initialImagePos);

  // Half of each height plus the gap: with the icon at -35 and 300 high, a caption 60 high and a
  // spacing of 40, this is -35 + 150 + 30 + 40 = 185.
  const float captionY = initialImagePos.y + size.y / 2 + message->Box()->Height() / 2 + textSpacingAboveImage;
  const Vec3 caption = message->Object()->LocalPosition();
  message->Object()->SetLocalPosition({caption.x, captionY, caption.z});
  if (messageImageContainer) messageImageContainer->SetLocalPosition({caption.x, captionY, caption.z});
}

void InfoPopupController::SetMessage(const std::string& text) {
  // Title takes a hidden container to mean plain text, which neither pulses nor gets stars.
  if (messageImageContainer) messageImageContainer->SetActive(false);
  message->Object()->SetActive(true);
  message->SetText(text);
}

void InfoPopupController::SetTitle(const std::string& text) {
  SetMessage(text);
  messageImage->Object()->SetActive(false);
  // The width of the letters, at most that of the box: 220 in a box of 500 stays 220, while 640
  // becomes 500.
  PutStarsAround(std::min(message->NaturalSize(0).x, message->Box()->Width()));
}

void InfoPopupController::SetMessageImage(const PictureAsset& sprite, float scale) {
  message->Object()->SetActive(false);
  messageImage->Object()->SetActive(true);
  messageImage->picture = sprite;
  messageImage->SetNativeSize();
  messageImage->Box()->SetSize(messageImage->Box()->Size() * scale);
  messageImage->color = Color::WHITE;
  PutStarsAround(messageImage->Box()->Width());
}

void InfoPopupController::PutStarsAround(float titleWidth) {
  messageImageContainer->SetActive(true);
  messageImageContainer->Find<UiRect>()->SetWidth(titleWidth);
}

// ---- Opening ----

void InfoPopupController::Show() {
  if (fader) {
    // Ends a closing fade that may still run, since its completion would switch the fader off
    // again.
    Tweens::Cancel(fader->Object());
    fader->Object()->SetActive(true);
    Tweens::Fade(fader->Object(), FADER_ALPHA, fadeTime).SetEase(Ease::OutQuart);
  }
  show.Stop();

  SceneObject* turning = rays->Object();
  SceneObject* icon = image->Object();
  Tweens::Cancel(turning);
  Tweens::Cancel(icon);
  Tweens::Cancel(rect->Object());
  rect->Object()->SetLocalScale(0);
  Object()->SetActive(true);
  if (showParticles) showParticles->Play();
  if (iconTrail) iconTrail->Object()->SetActive(false);    // it may have been on its way
  icon->SetLocalScale(0.5f);
  turning->SetLocalScale(1);
  message->Object()->SetLocalScale(1);
  Tweens::RotateAround(turning, {0, 0, 1}, -360, RAYS_TURN_TIME).SetRepeat(-1);
  Tweens::Scale(turning, 0.9f, RAYS_PULSE_TIME).SetThereAndBack();
  // The wait starts only when the panel is fully open. Until then the routine isn't running, so a
  // tap during the opening does nothing.
  Tweens::Scale(rect->Object(), 1, fadeTime).SetEase(Ease::OutQuart).OnComplete([this] { show = StartRoutine(ShowAndClose()); });
  Tweens::MoveLocalY(turning, icon->LocalPosition().y, fadeTime / 2);
  Tweens::Scale(icon, 1, ICON_GROW_TIME).SetEase(Ease::OutBounce);

  SceneObject* title = Title();
  if (!title) return;
  TwinkleStars();
  Tweens::Cancel(title);
  title->SetLocalScale(0.95f);
  Tweens::Scale(title, 1, TITLE_PULSE_TIME).SetThereAndBack();
}

SceneObject* InfoPopupController::Title() const {
  if (!messageImageContainer || !messageImageContainer->IsActiveSelf()) return nullptr;
  // SetTitle and SetMessageImage leave just one of the two active, so the message's own flag tells
  // letters from a picture.
  return message->Object()->IsActiveSelf() ? message->Object() : messageImage->Object();
}

void InfoPopupController::TwinkleStars() {
  for (const Ref<UiImage>& star : stars) {
    Tweens::Cancel(star->Object());
    // Separate random delays for opacity and size keep the stars from twinkling in unison.
    Tweens::Fade(star->Object(), 0.5f, 1).SetThereAndBack().SetDelay(Random::Value());
    Tweens::Scale(star->Object(), 0.5f, 1).SetThereAndBack().SetDelay(Random::Value());
  }
}

Routine InfoPopupController::ShowAndClose() {
  rays->Object()->SetLocalPosition(image->Object()->LocalPosition());
  co_await Seconds(showTime);
  // Lets go of the handle first: Hide stops whatever it holds, which would be this very routine.
  show = {};
  Hide();
}

void InfoPopupController::OnPointerClick(const PointerEvent&) {
  if (show.IsRunning()) Hide();
}

// ---- Closing ----

void InfoPopupController::Hide() {
  // After a tap the wait is still running, and left alone it would call Hide a second time.
  show.Stop();
  Tweens::Cancel(rect->Object());
  if (fader) {
    Tweens::Cancel(fader->Object());
    Tweens::Fade(fader->Object(), 0, fadeTime).OnComplete([this] { fader->Object()->SetActive(false); });
  }
  if (SceneObject* title = Title()) {
    for (const Ref<UiImage>& star : stars) {
      Tweens::Cancel(star->Object());
      // A cancelled tween leaves a star half faded or half shrunk, so both are reset for the next
      // opening.
      star->color = Color::WHITE;
      star->Object()->SetLocalScale(1);
    }
    Tweens::Cancel(title);
  }
  Tweens::Cancel(rays->Object());
  Tweens::Cancel(image->Object());
  // Takes the target and clears it in one step, so the next closing shrinks again unless a new one
  // is set.
  if (flyOutTarget != Vec3{}) return FlyOut(std::exchange(flyOutTarget, {}));
  image->Object()->SetLocalScale(1);
  Tweens::Scale(rect->Object(), 0, fadeTime).SetEase(Ease::OutQuart).OnComplete([this] { OnHidden(); });
}

void InfoPopupController::FlyOut(const Vec3& target) {
  SceneObject* icon = image->Object();
  if (iconTrail) iconTrail->Object()->SetActive(true);
  if (messageImageContainer) messageImageContainer->SetActive(false);
  for (SceneObject* staying : {rays->Object(), message->Object()}) Tweens::Scale(staying, 0, fadeTime).SetEase(Ease::OutQuart);
  if (fxTemplate) fxTemplate.Instantiate(Object()->Parent(), icon->Position());
  Tweens::Scale(icon, {1.1f, 1.1f, 1}, 0.45f).SetEase(Ease::InBounce);
  // The delay lets the first tween finish: the icon swells until 0.45 seconds, shrinks until 0.95
  // and lands at 1.2.
  Tweens::Scale(icon, {0.45f, 0.45f, 1}, 0.5f).SetDelay(0.45f);
  Tweens::Move(icon, target, FLY_TIME).SetEase(Ease::InQuart).OnComplete([this, target] {
    if (fxTemplate) fxTemplate.Instantiate(Object()->Parent(), target);
    if (iconTrail) iconTrail->Object()->SetActive(false);
    SetLocalXY(image->Object(), initialImagePos);          // for the next time
    // Raised before OnClose, while the popup is still active.
    OnHomeButtonReach.Raise();
    OnHidden();
  });
}

void InfoPopupController::OnHidden() {
  // Switched off before the event, so that a listener can call Show again without the popup being
  // hidden right after.
  Object()->SetActive(false);
  OnClose.Raise();
}

REGISTER_COMPONENT(InfoPopupController)
