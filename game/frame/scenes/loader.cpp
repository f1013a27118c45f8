/*
 * Loads the next scene behind a progress bar. Loader waits until the logo animation is over, then
 * starts a load that may not activate yet and moves the bar towards its progress. When the bar is
 * full, ProgressBar raises OnDone, and only that lets the new scene take over.
 */
#include "game/frame/scenes/loader.h"
#include "engine/base/text.h"
#include "engine/data/describe.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"

namespace {
constexpr float FADE_TIME = 0.25f, FADE_AT = 0.35f;      // seconds; from when the title is read, the bar takes some 0.6 to get full
}

void IntroSoundController::PlayIntroSound() {
  if (!SoundController::IsSFXEnabled()) return;            // the title's switch isn't there yet
  audioPlayer->SetClip(intro);
  audioPlayer->Play(delay);
}

void ProgressBar::Created() {
  if (!m_fillImage) m_fillImage = Find<UiImage>();
  if (!m_fillText) m_fillText = Find<UiText>();
  Value = 0;
}

void ProgressBar::FrameStep() {
  // Done is acted on one frame after the value reaches 1, so the full bar is set first. Clearing
  // the listeners keeps them from being called again in later frames.
  if (m_isDone) {
    OnDone.Raise();
    OnDone.Clear();
    OnChange.Clear();
    return;
  }
  OnChange.Raise(Value);
  if (m_fillImage) m_fillImage->fillAmount = Value;
  // 0.456 shows as 45%, exactly 1 as 100%; only a value above 1 shows the word.
  if (m_fillText) m_fillText->SetText(Value > 1 ? " Done!" : Text(int(Value * 100), "%"));
  m_isDone = Value >= 1;
}

void Loader::Created() { progressBarHolder->SetActive(false); }

bool Loader::IsLogoPlaying() const {
  return animator && animator->Animations().Current(0).Name() == animName && !animator->Animations().Current(0).IsComplete();
}

void Loader::FrameStep() {
  if (!asyncOperation) {
    // The operation is still null in the frame after Start, so the active holder is what prevents
    // a second start.
    if (!progressBarHolder->IsActiveSelf() && !IsLogoPlaying()) Start();
    return;
  }
  // Comparing the timer before and after this step starts the fades in the one frame that passes
  // 0.35 seconds.
  if (timer < FADE_AT && timer + Clock::DeltaTime() >= FADE_AT) {
    Tweens::Fade(progressBarHolder.Get(), 0, FADE_TIME, true);
    if (animator) Tweens::Fade(animator->Object(), 0, FADE_TIME);
  }
  timer += Clock::DeltaTime();
  // Up to 0.9 the bar follows slowly; after that the growing timer is the weight, so it closes the
  // gap faster each frame.
  progressBar->Value = Lerp(progressBar->Value, progressValue, asyncOperation->progress < 0.9f ? Clock::DeltaTime() : timer);
}

void Loader::Start() {
  progressBarHolder->SetActive(true);
  Tweens::Fade(progressBarHolder.Get(), 0, 0, true);
  Tweens::Fade(progressBarHolder.Get(), 1, FADE_TIME, true);
  progressBar->Value = progressValue;
  // The operation doesn't exist yet; the callback reads it through this when the bar is full.
  progressBar->OnDone.Add(this, [this] { asyncOperation->allowActivation = true; });
  StartRoutine(Load());
}

Routine Loader::Load() {
  co_await NextFrame();
  asyncOperation = SceneLoader::Load(EnumName(sceneToLoad), LoadMode::Single, false);
  while (!asyncOperation->done) {
    // Progress of 0.9 counts as a full bar, so 0.45 gives 0.5.
    progressValue = Clamp01(asyncOperation->progress / 0.9f);
    // Holding the timer at 0 until then makes the fade-out and the final filling count from the
    // moment the scene is ready.
    if (asyncOperation->progress < 0.9f) timer = 0;
    co_await NextFrame();
  }
}

REGISTER_COMPONENT(ProgressBar, Loader, IntroSoundController)
