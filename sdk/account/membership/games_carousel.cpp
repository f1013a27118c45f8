/*
 * Fills a strip with advertised apps and carries it round in a circle. Init asks for the pictures,
 * and each one that arrives becomes an icon in AddIcon, which then raises the controller's count.
 * The controller moves the strip by timer or finger and reports the slot where it came to rest to
 * the list, which finds the icon for it. Slot i rests at x = -i * image_width, and slot
 * total_items is the copy of the first icon.
 */
#include "sdk/account/membership/games_carousel.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "sdk/account/membership/links.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_image_loader.h"
#include "sdk/native/pel_tools.h"

namespace {
/// Tells an address of a step; nobody reads the answer.
void TrackSubscriptionEvent(const std::string& address) {
  if (!address.empty()) Http::Get(address);
}
}  // namespace

// ---- An icon ----

void GameIcon::SetData(PictureAsset texture, const AdvertisingApp& app) {
  ad_app = app;
  if (aspectRatioFitter && texture->size.y > 0) aspectRatioFitter->ratio = texture->size.x / texture->size.y;
  if (icon_image) icon_image->picture = std::move(texture);
}

// Index 0 exists because Init passes over apps without creatives; SetData must have run before.
void GameIcon::TrackImpression() const { TrackSubscriptionEvent(ad_app.creatives[0].impression); }

void GameIcon::TrackClick() const {
  const SubscriptionCreative& creative = ad_app.creatives[0];
  LogInfo(Text("SUBSCRIPTION Track click, id = ", ad_app.bundle_id, ", referrer = ", creative.referrer));
  PelTools::TrackSubscriptionClick(ad_app.bundle_id, creative.referrer);
  TrackSubscriptionEvent(creative.click);
}

void GameIcon::OnPointerClick(const PointerEvent&) {
  // Counted before the gate opens, so a tap counts even if the gate is not passed afterwards.
  TrackClick();
  SubscriptionFirebaseAnalytics::ClickedOnBanner();
  // A store is no place for a child: the way there leads through the gate.
  URLLink::OpenBehindGate(ad_app.store_link + "&" + ad_app.creatives[0].referrer);
}

// ---- The strip ----

void SubscribeGamesList::Init() {
  loaded_games.clear();
  for (const AdvertisingApp& app : SubscriptionDataConfig::advertising_apps) {
    if (app.creatives.empty() || app.creatives[0].creative.empty()) continue;
    // The picture may come when the list is already gone, so the reference is checked. An app
    // whose picture is null gets no icon.
    auto receive = [self = Ref<SubscribeGamesList>(this), app](std::shared_ptr<const Picture> texture) {
      if (self && texture) self->AddIcon(PictureAsset(std::move(texture)), app);
    };
    Subscription::ImageLoader::GetTextureAsync(app.creatives[0].creative, receive, FOLDER_NAME);
  }
}

void SubscribeGamesList::AddIcon(const PictureAsset& texture, const AdvertisingApp& app) {
  auto add = [&]() -> GameIcon* {
    auto* icon = entry.Instantiate<GameIcon>(icons_parent_transform.Get());
    if (icon) icon->SetData(texture, app);
    return icon;
  };
  GameIcon* icon = add();
  if (!icon) return;
  // The first game adds two icons, A A. The next one lands behind the copy, A A B, and the copy
  // then moves to the end: A B A. The copy is neither in loaded_games nor counted.
  if (!last_icon_go) {
    if (GameIcon* copy = add()) last_icon_go = copy->Object();
  } else {
    last_icon_go->SetAsLastSibling();
  }
  loaded_games.push_back(icon);
  if (title) title->SetActive(true);
  if (scroll_controller) scroll_controller->IncreaseIconCount();
}

void SubscribeGamesList::TrackImpression(int index) const {
  // The slot of the copy wraps to the first icon: with 3 games, 3 % 3 = 0.
  if (!loaded_games.empty()) loaded_games[index % loaded_games.size()]->TrackImpression();
}

// ---- Moving it ----

void ScrollController::FirstFrame() { image_width = games_list ? games_list->EntryWidth() : Box()->Width(); }

float ScrollController::X() const { return moving_transform->LocalPosition().x; }
void ScrollController::SetX(float x) { moving_transform->SetLocalPosition({x, moving_transform->LocalPosition().y, 0}); }
/// Pixels as units of the strip.
float ScrollController::PointerX(const PointerEvent& event) const { return Box()->FromScreen(event.position).x; }

void ScrollController::IncreaseIconCount() {
  // The first icon is in view without a move, so it is reported here. AddIcon must have put it
  // into loaded_games before.
  if (total_items == 0) games_list->TrackImpression(0);
  ++total_items;
}

void ScrollController::FrameStep() {
  if (total_items == 0) return;
  if (state == ScrollState::waiting) {
    switch_anim_timer -= Clock::UnscaledDeltaTime();
    if (switch_anim_timer < 0) MoveToNext();
  } else if (state == ScrollState::animating) {
    timer += Clock::UnscaledDeltaTime();
    SetX(Lerp(last_pos, next_pos, Eased(Ease::InOutSine, std::clamp(timer / ANIMATION_TIME, 0.0f, 1.0f))));
    if (timer <= ANIMATION_TIME) return;
    state = ScrollState::waiting;
    switch_anim_timer = SWITCH_ANIM_TIMER;
    // Coming to rest on the same slot again, as after a short drag, is no new impression.
    if (std::exchange(last_tracked_impression_index, current_selected) != current_selected) games_list->TrackImpression(current_selected);
  }
}

void ScrollController::CalculateNewPositions() {
  last_pos = X();
  next_pos = -image_width * float(current_selected);
  timer = 0;
  state = ScrollState::animating;
}

void ScrollController::MoveToNext() {
  if (state == ScrollState::animating) return;
  // With 3 games of width 400, going on from slot 3 gives 4, which becomes 1: the strip jumps from
  // -1200 to 0 and glides to -400.
  if (++current_selected > total_items) {
    current_selected = 1;
    TeleportImages(true);
  }
  CalculateNewPositions();
}

void ScrollController::MoveToPrevious() {
  if (state == ScrollState::animating) return;
  // The same in reverse: from slot 0 the strip jumps to the copy at -1200 and glides to slot 2 at
  // -800.
  if (--current_selected < 0) {
    current_selected = total_items - 1;
    TeleportImages(false);
  }
  CalculateNewPositions();
}

/// Between the first icon and its copy at the end, which look alike.
void ScrollController::TeleportImages(bool to_front) {
  // A drag may have made the jump already, so the strip's place decides whether one is still due.
  if (to_front && X() < image_width * float(1 - total_items)) SetX(0);
  if (!to_front && X() > -image_width) SetX(-image_width * float(total_items));
}

void ScrollController::OnDragPossible(const PointerEvent& event) {
  if (scrollRect) scrollRect->OnDragPossible(event);
}

void ScrollController::OnDragBegin(const PointerEvent& event) {
  if (scrollRect) scrollRect->OnDragBegin(event);
  if (total_items == 0) return;
  // This also halts the timer and a running move, as FrameStep does nothing in this state.
  state = ScrollState::dragging;
  drag_previous_x_pos = drag_start_x_pos = PointerX(event);
}

void ScrollController::OnDrag(const PointerEvent& event) {
  if (scrollRect) scrollRect->OnDrag(event);
  if (state != ScrollState::dragging) return;
  const float x = PointerX(event);
  SetX(X() + x - drag_previous_x_pos);
  drag_previous_x_pos = x;
  if (X() < -image_width * float(total_items)) TeleportImages(true);
  if (X() > 0) TeleportImages(false);
}

void ScrollController::OnDragEnd(const PointerEvent& event) {
  if (scrollRect) scrollRect->OnDragEnd(event);
  if (state != ScrollState::dragging) return;
  int slot = current_selected;
  for (int i = total_items; i >= 0; --i)
    if (std::abs(X() + image_width * float(i)) < image_width * 0.5f) slot = i;
  const float swipe = (PointerX(event) - drag_start_x_pos) / image_width;
  // At width 400 with 4 games, a drag by -650 from slot 1 ends at -1050, nearest to slot 3, and
  // settles there; one by -60 is a swipe of -0.15 and moves on to slot 2. Slots 0 and total_items
  // are left out because a jump during the drag can swap one for the other.
  const bool isFarther = slot != 0 && slot != total_items && slot != current_selected;
  if (isFarther || std::abs(swipe) <= SWITCH_ICON_THRESHHOLD) {
    current_selected = slot;
    return CalculateNewPositions();
  }
  SubscriptionFirebaseAnalytics::ChangeBannerInCarousel();
  swipe < 0 ? MoveToNext() : MoveToPrevious();
}

REGISTER_COMPONENT(GameIcon, SubscribeGamesList, ScrollController)
