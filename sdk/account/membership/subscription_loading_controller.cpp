/*
 * Carries a request to open a membership scene from the first call to the closing of the last
 * scene. If the server's configuration is there, the scene opens directly; otherwise a panel is
 * shown, and FrameStep decides between opening, retrying and giving up. From then on a list of
 * open scenes follows the visit, and the scene callback runs when it is empty and no other scene
 * is coming. One request is held at a time, so a new one replaces the scene name and callbacks of
 * the last.
 */
#include "sdk/account/membership/subscription_loading_controller.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "sdk/account/membership/membership_scenes.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/util/time_utils.h"

namespace {
/// What was given, and may open something anew meanwhile.
void Call(const SubscriptionLoadingController::Callback& callback) {
  // Works on a copy, because a callback that makes a new request overwrites the member it was
  // called from, which would destroy the function while it runs.
  if (SubscriptionLoadingController::Callback now = callback) now();
}
}  // namespace

SubscriptionLoadingController* SubscriptionLoadingController::GetController() {
  if (!instance) instance = Template("SubscriptionLoadingPanel").Instantiate<SubscriptionLoadingController>();
  return instance.Get();
}

void SubscriptionLoadingController::Created() {
  instance = this;
  if (canvas_scaler) canvas_scaler->matchHeight = SubscriptionManager::IsPortrait() ? 0 : 1;
  close_button->onClick.Add(this, &SubscriptionLoadingController::HideAllPanels);
  retry_button->onClick.Add(this, &SubscriptionLoadingController::Retry);
  DisableAllPanels();
}

// ---- Requests ----

void SubscriptionLoadingController::TryToOpenSubscriptionScene(bool check, Callback on_scene_close, Callback on_pop_up_close) {
  Request(SubscriptionManager::SUBSCRIPTION_SCENE_NAME(), check, std::move(on_scene_close), std::move(on_pop_up_close));
}

// Passes false for the check, so the gate opens even where the membership isn't on offer.
void SubscriptionLoadingController::TryToOpenParentGateScene(Callback on_scene_close, Callback on_pop_up_close) {
  Request(SubscriptionManager::PARENTAL_GATE_SCENE(), false, std::move(on_scene_close), std::move(on_pop_up_close));
}

void SubscriptionLoadingController::Request(std::string scene, bool check, Callback on_scene_close, Callback on_pop_up_close) {
  scene_to_open = std::move(scene);
  check_if_enabled = check;
  // Must come before the next line, which moves on_scene_close away. Without a callback of its
  // own, closing the panel calls the scene's.
  onPopUpClosed = on_pop_up_close ? std::move(on_pop_up_close) : on_scene_close;
  onSceneClosed = std::move(on_scene_close);
  TryOpenScene();
}

/// Leads to the membership screen, also after a request for the gate.
void SubscriptionLoadingController::Retry() { TryToOpenSubscriptionScene(check_if_enabled, onSceneClosed, onPopUpClosed); }

bool SubscriptionLoadingController::MayOpen() const { return !check_if_enabled || SubscriptionDataConfig::subscriptionEnabledOnPlatform; }

void SubscriptionLoadingController::TryOpenScene() {
  if (SubscriptionDataConfig::isLoaded && SubscriptionDataConfig::isLoadedFromServer) {
    if (MayOpen()) LoadScene();
    return;
  }
  // Does nothing when a download is already running; the panel then waits for that one.
  SubscriptionDataConfig::ReloadServerConfig();
  timer = FAKE_LOADING_TIME;
  ShowPanel(LoadingPanelState::showing_loading);
}

// ---- The panel ----

void SubscriptionLoadingController::ShowPanel(LoadingPanelState state) {
  panel_state = state;
  // Needed on each showing, because HideAllPanels switches it off.
  touches->blocksRaycasts = true;
  panel.Show(true);
  loading_panel->SetActive(state == LoadingPanelState::showing_loading);
  retry_panel->SetActive(state == LoadingPanelState::showing_retry);
}

// Hides at once and calls nobody; callers that owe an answer give it themselves.
void SubscriptionLoadingController::DisableAllPanels() {
  panel_state = LoadingPanelState::disabled;
  panel.Show(false);
  loading_panel->SetActive(false);
  retry_panel->SetActive(false);
}

void SubscriptionLoadingController::HideAllPanels() {
  // Keeps a second press on the close button from calling back twice.
  if (panel_state == LoadingPanelState::hide || panel_state == LoadingPanelState::disabled) return;
  // Set before the callback, which may ask for a new panel; set afterwards, it would hide that one
  // again.
  panel_state = LoadingPanelState::hide;
  touches->blocksRaycasts = false;
  Call(onPopUpClosed);
}

void SubscriptionLoadingController::FrameStep() {
  if (panel_state != LoadingPanelState::showing_loading) return;
  // Unscaled time lets the wait run on while the game's clock is stopped.
  timer -= TimeUtils::capped_unscaled_delta_time();
  // Both the time and the download must be over. With 3 seconds set, an answer after 1 second
  // still waits for the third, and one after 5 seconds is acted on in the next frame.
  if (timer > 0 || SubscriptionDataConfig::isCurrentlyLoading) return;
  if (!SubscriptionDataConfig::isLoadedFromServer) return ShowPanel(LoadingPanelState::showing_retry);
  DisableAllPanels();
  // Asked only now, since the download may have changed whether the membership is on offer.
  if (MayOpen()) LoadScene();
  else Call(onPopUpClosed);
}

void SubscriptionLoadingController::RealFixedStep() {
  if (panel_state == LoadingPanelState::disabled) return;
  const float time = Clock::UnscaledDeltaTime();
  // Ends the hiding: when the step reports that the panel is gone, the state becomes disabled and
  // these steps stop.
  if (panel.Step(panel_state != LoadingPanelState::hide, time)) return DisableAllPanels();
  // At 100 degrees per second, a step of 0.02 seconds turns the arrow by 2 degrees.
  if (loading_arrow && loading_arrow->IsActive()) loading_arrow->SetLocalAngle(loading_arrow->LocalAngle() - loading_arrow_rotation_speed * time);
}

// ---- The visit ----

void SubscriptionLoadingController::LoadScene() {
  if (Contains(opened_scenes, scene_to_open)) return;
  // Entered before opening, so that OnSceneLoaded finds the name and doesn't add it twice.
  opened_scenes.push_back(scene_to_open);
  MembershipScenes::Open(scene_to_open);
  // The listeners were added with the visit's first scene; adding them again would report each
  // change twice.
  if (opened_scenes.size() > 1) return;
  SceneLoader::onSceneLoaded.Add(this, &SubscriptionLoadingController::OnSceneLoaded);
  SceneLoader::onSceneUnloaded.Add(this, &SubscriptionLoadingController::OnSceneUnloaded);
}

/// What comes on top belongs to the visit: the gate leads to the sign-in.
void SubscriptionLoadingController::OnSceneLoaded(const std::string& name, LoadMode) {
  if (!Contains(opened_scenes, name)) opened_scenes.push_back(name);
}

void SubscriptionLoadingController::OnSceneUnloaded(const std::string& name) {
  auto found = std::ranges::find(opened_scenes, name);
  if (found != opened_scenes.end()) opened_scenes.erase(found);
  if (!opened_scenes.empty() || MembershipScenes::IsAnyComing()) return;         // the gate may go before the sign-in is there
  // Removed before the callback, which may start a new visit and add them again; removing them
  // later would cut that visit off from its events.
  SceneLoader::onSceneLoaded.Remove(this, &SubscriptionLoadingController::OnSceneLoaded);
  SceneLoader::onSceneUnloaded.Remove(this, &SubscriptionLoadingController::OnSceneUnloaded);
  Call(onSceneClosed);
}

REGISTER_COMPONENT(SubscriptionLoadingController)
