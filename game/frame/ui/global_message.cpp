/*
 * Shows a timed text and a dimming layer that share one object. Show and ToggleFade switch the
 * object on; HideMessage and HideFade each switch off their own part, and the object too once the
 * other part is gone. FrameStep counts the text's time and hides it after visibleTime.
 */
#include "game/frame/ui/global_message.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "sdk/util/single_instance.h"

namespace {
constexpr float DIMMED = 0.8f, DIM_TIME = 0.55f;           // opacity; seconds
constexpr float PULSE_SCALE = 0.9f, PULSE_TIME = 0.8f;
}  // namespace

void GlobalMessage::Created() {
  if (instance && instance != this) instance->Object()->SetActive(false);
  if (!KeepSingle(this, instance)) return;
  messagePanel->SetActive(false);
  fade->Object()->SetActive(false);
  Vec3 size = fadeLabel->Object()->LocalScale() * PULSE_SCALE;
  Tweens::Scale(fadeLabel->Object(), size, PULSE_TIME).SetThereAndBack();
  Object()->SetActive(false);
}

void GlobalMessage::Show(const std::string& message) {
  if (!Trim(message).empty()) label->SetText(message);
  Object()->SetActive(true);
  messagePanel->SetActive(true);
  // Starts the count anew, so a message that replaces another gets its full time.
  currentTime = 0;
}

void GlobalMessage::HideMessage() {
  messagePanel->SetActive(false);
  // Switching the object off now would take a visible dimming layer with it; HideFade does it
  // later.
  if (!fade->Object()->IsActiveSelf()) Object()->SetActive(false);
  currentTime = 0;
}

void GlobalMessage::FrameStep() {
  currentTime += Clock::DeltaTime();
  if (currentTime >= visibleTime) HideMessage();
}

void GlobalMessage::ToggleFade(bool isEnabled) {
  SceneObject* layer = fade->Object();
  if (isEnabled == layer->IsActiveSelf()) return;
  Tweens::Cancel(layer);
  if (!isEnabled) {
    Tweens::Fade(layer, 0, DIM_TIME).OnComplete([this] { HideFade(); });
    return;
  }
  // Starts from clear, or the layer would appear at whatever opacity it had last.
  fade->SetColor(fade->GetColor().WithAlpha(0));
  Object()->SetActive(true);
  layer->SetActive(true);
  Tweens::Fade(layer, DIMMED, DIM_TIME);
}

void GlobalMessage::HideFade() {
  fade->Object()->SetActive(false);
  if (!messagePanel->IsActiveSelf()) Object()->SetActive(false);
}

REGISTER_COMPONENT(GlobalMessage)
