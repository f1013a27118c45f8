/*
 * Runs the membership's promo panel and its video overlay. For the panel, each configuration load
 * may name a picture, which comes from the cache or by download, and the card stays hidden until a
 * picture has arrived. The video follows its player's events: PlayVideo merely asks for a start,
 * the started event pauses the mixer and opens the canvas, and both the end and the close button
 * pass through Leave, which undoes the two. Progress is polled in each frame while the video
 * plays.
 */
#include "sdk/account/membership/promo.h"
#include <cmath>
#include "engine/audio/mixer.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/account/membership/screen_fitting.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_image_loader.h"
#include "sdk/account/membership/subscription_loading_controller.h"

using Analytics = SubscriptionFirebaseAnalytics;

// ---- The panel ----

void SubscriptionPanel::Created() {
  UiPart::Created();
  instance = this;
  card->SetActive(false);
  // The configuration may have been loaded before this panel existed, so it subscribes for later
  // loads and then also looks at what is there now.
  SubscriptionDataConfig::onLoad.Add(this, &SubscriptionPanel::OnConfigLoaded);
  OnConfigLoaded();
}

void SubscriptionPanel::OnConfigLoaded() {
  constexpr const char* FOLDER = "cached_icons";
  if (!SubscriptionDataConfig::subscriptionEnabledOnPlatform) {                  // a tap would open nothing
    // With the address forgotten, a download still under way fails the comparison in its receiver
    // and can't bring the card back. The same picture can also be asked for again once the
    // membership is enabled.
    currentLink.clear();
    return card->SetActive(false);
  }
  const auto& adverts = SubscriptionDataConfig::advertData;
  const std::string address = adverts.empty() ? "" : adverts[0].image;
  // A repeated load that names the same picture changes nothing, so it starts no second download.
  if (address.empty() || address == currentLink) return;
  auto kept = Subscription::ImageLoader::GetCachedImage(address, FOLDER);
  // Leaves before currentLink is set; otherwise the later load with this same address would be
  // taken for a repeat and skipped.
  if (!kept && !SubscriptionDataConfig::isLoadedFromServer) return;              // the server's answer will name it again
  currentLink = address;
  if (kept) return InitButton(std::move(kept));
  // By the time the picture arrives the panel may be gone or a newer load may have named another
  // address; either way the late picture is dropped.
  auto receive = [self = Ref<SubscriptionPanel>(this), address](std::shared_ptr<const Picture> texture) {
    if (self && self->currentLink == address) self->InitButton(std::move(texture));
  };
  Subscription::ImageLoader::GetTextureAsync(address, receive, FOLDER, true);
}

void SubscriptionPanel::InitButton(std::shared_ptr<const Picture> texture) {
  // The flag belongs to the panel, so later pictures on the same panel count no further
  // impression.
  if (!std::exchange(impressionTracked, true)) Analytics::SubscriptionPanelImpression();
  if (!texture) return;
  LogInfo("Init button: " + currentLink);
  rawImage->picture = PictureAsset(std::move(texture));
  card->SetActive(true);
}

void SubscriptionPanel::OnPointerClick(const PointerEvent&) {
  SubscriptionLoadingController* controller = SubscriptionLoadingController::GetController();
  // A tap while the controller is busy is ignored as a whole: no animation, no second opening, no
  // click counted.
  if (!controller || controller->IsBusy()) return;
  if (!Tweens::IsRunning(Object())) Tweens::Scale(Object(), 1.05f, 0.15f).SetThereAndBack(2).SetUnscaled();
  controller->TryToOpenSubscriptionScene(true);
  Analytics::SubscriptionPanelClick();
}

// Static, so the caller needs no panel at hand; without one it does nothing. The box moves right
// by its own width: from x = 0 with a width of 300 it ends at 300.
void SubscriptionPanel::FadeOut() {
  if (!instance || !instance->rawImage) return;
  UiRect* box = instance->Box();
  box->MoveTo({box->AnchoredPosition().x + box->Width(), 0}, instance->animationDuration).SetEase(Ease::OutSine).SetUnscaled();
}

// ---- The video ----

void SubscriptionVideo::Created() {
  UiPart::Created();
  videoPlayer = Find<VideoPlayer>();
  // Without a player nothing is wired up, and PlayVideo and FrameStep test for it before they do
  // anything.
  if (!videoPlayer) return LogError("the membership's video has no player");
  videoPlayer->onEnded.Add(this, &SubscriptionVideo::EndReached);
  videoPlayer->onStarted.Add(this, &SubscriptionVideo::VideoStarted);
  videoPlayer->onError.Add(this, [](const std::string& message) { LogInfo("video error: " + message); });
  btnClose->onClick.Add(this, &SubscriptionVideo::Close);
  videoCanvas->SetActive(false);
}

void SubscriptionVideo::UpdateURL() {
  const std::string& address = SubscriptionDataConfig::subscriptionVideoURL;
  if (IsWebAddress(address)) videoPlayer->SetAddress(address);
}

void SubscriptionVideo::PlayVideo() {
  if (!videoPlayer) return;
  // Starts the count again, so that a second viewing reports its quarters too.
  marks = 0;
  // An address the player already has is kept; the configuration is asked only when there is none.
  if (videoPlayer->Address().empty()) UpdateURL();
  if (videoPlayer->Address().empty()) return;
  LogInfo("Playing video: " + videoPlayer->Address());
  Analytics::ClickedOnVideo();
  videoPlayer->Play();
}

void SubscriptionVideo::VideoStarted() {
  // The sound is held from the actual start, not from PlayVideo, so a video that never starts
  // leaves the game audible. holdsSound remembers that this component owes the release.
  Mixer::SetPaused(true);
  holdsSound = true;
  rawImage->picture = PictureAsset(videoPlayer->GetPicture());
  videoCanvas->SetActive(true);
  // The button is placed clear of the cutouts before it is shrunk to nothing for its entrance.
  if (auto* cutouts = btnClose->Find<CutoutDetectionUI>()) cutouts->CarryFromNotch();
  btnClose->Object()->SetLocalScale(0);
  Tweens::Scale(btnClose->Object(), 1, 0.15f).SetDelay(0.33f).SetUnscaled();
  ResizeImageWithVideoAspectRatio();
}

/// All of it shows, and two of its edges lie on the screen's.
void SubscriptionVideo::ResizeImageWithVideoAspectRatio() {
  const Vec2 video{float(videoPlayer->Width()), float(videoPlayer->Height())}, room = rawImage->Box()->ParentRect()->Size();
  // The smaller ratio wins, so neither side overflows: 1280 x 720 in a room of 2560 x 1600 gives
  // min(2, 2.22) = 2 and a size of 2560 x 1440.
  const float scale = std::min(room.x / video.x, room.y / video.y);
  rawImage->Box()->SetSize({video.x * scale, video.y * scale});
  rawImage->Object()->SetLocalAngle(0);
}

int SubscriptionVideo::GetCurrentPercent() const {
  // Rounded to the nearest whole percent: 7.4 of 30 seconds is 24.7 and counts as 25. A length of
  // zero, as long as none is known, gives 0.
  return videoPlayer->Length() > 0 ? int(std::nearbyint(videoPlayer->Time() / videoPlayer->Length() * 100)) : 0;
}

void SubscriptionVideo::FrameStep() {
  if (videoPlayer && videoPlayer->IsPlaying()) ReportProgress();
}

void SubscriptionVideo::ReportProgress() {
  constexpr void (*REPORTS[])() = {&Analytics::WatchedVideo25, &Analytics::WatchedVideo50, &Analytics::WatchedVideo75, &Analytics::CompletedVideo};
  // A loop, since one frame may pass several marks: with marks at 1 and 80 percent reached, it
  // reports 50 and 75 and stops at marks = 3. None is told twice in one viewing.
  for (const int percent = GetCurrentPercent(); marks < int(std::size(REPORTS)) && percent >= 25 * (marks + 1); ++marks) REPORTS[marks]();
}

void SubscriptionVideo::Leave() {
  // Releases the mixer only if this video paused it; a second call finds the flag cleared and
  // leaves the mixer alone.
  if (std::exchange(holdsSound, false)) Mixer::SetPaused(false);
  videoCanvas->SetActive(false);
}

void SubscriptionVideo::EndReached() {
  ReportProgress();                              // it may have ended between two frames
  Leave();
}

void SubscriptionVideo::Close() {
  videoPlayer->Stop();
  Leave();
}

void SubscriptionVideo::Disabled() {
  // The component can be disabled in the middle of a video; without this the mixer would stay
  // paused with nobody left to release it.
  if (std::exchange(holdsSound, false)) Mixer::SetPaused(false);
  UiPart::Disabled();
}

REGISTER_COMPONENT(SubscriptionPanel, SubscriptionVideo)
