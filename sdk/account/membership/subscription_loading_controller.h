#pragma once
#include <functional>
#include <string>
#include <vector>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_canvas.h"
#include "sdk/account/membership/scale_in_panel.h"

enum class LoadMode;

enum class LoadingPanelState { disabled, showing_loading, showing_retry, hide };

/// Opens the membership screen or the gate over the running game, and tells when all that followed has closed. Until the
/// membership's configuration has come from its server, a panel waits for it, and offers another try when it doesn't come.
///
///     SubscriptionLoadingController::GetController()->TryToOpenSubscriptionScene(true, [] { … });
class SubscriptionLoadingController : public Component {
 public:
  using Callback = std::function<void()>;
  static constexpr float FAKE_LOADING_TIME = 3;          // seconds that the panel stays at least

  /// Made from the template "SubscriptionLoadingPanel" when there is none yet; it ends with the game's scene. Null only where
  /// the template is missing.
  static SubscriptionLoadingController* GetController();

  /// With `check_if_enabled` only where the membership is on offer. `on_pop_up_close`: the panel was closed, nothing opened.
  void TryToOpenSubscriptionScene(bool check_if_enabled, Callback on_scene_close = {}, Callback on_pop_up_close = {});
  void TryToOpenParentGateScene(Callback on_scene_close = {}, Callback on_pop_up_close = {});
  void HideAllPanels();
  LoadingPanelState State() const { return panel_state; }
  /// A request is under way, or what it opened is still open. A panel that goes away is in nobody's way.
  bool IsBusy() const {
    return !opened_scenes.empty() || (panel_state != LoadingPanelState::disabled && panel_state != LoadingPanelState::hide);
  }

  void Created() override;
  void FrameStep() override;
  void RealFixedStep() override;

  static inline Ref<SubscriptionLoadingController> instance;

  BOOST_DESCRIBE_CLASS(SubscriptionLoadingController, (Component), (HideAllPanels), (),
                       (panel, loading_panel, retry_panel, close_button, retry_button, loading_arrow, canvas_scaler, touches,
                        loading_arrow_rotation_speed))

 private:
  void Request(std::string scene, bool check, Callback on_scene_close, Callback on_pop_up_close);
  void TryOpenScene();
  bool MayOpen() const;
  void LoadScene();
  void Retry();
  void ShowPanel(LoadingPanelState state);
  void DisableAllPanels();
  void OnSceneLoaded(const std::string& name, LoadMode mode);
  void OnSceneUnloaded(const std::string& name);

  ScaleInPanel panel;
  Ref<SceneObject> loading_panel, retry_panel;
  Ref<UiButton> close_button, retry_button;
  Ref<SceneObject> loading_arrow;
  Ref<UiCanvas> canvas_scaler;
  Ref<UiGroup> touches;                                  // catches them, but no longer while it goes away
  float loading_arrow_rotation_speed = 100;              // degrees per second
  LoadingPanelState panel_state = LoadingPanelState::disabled;
  float timer = FAKE_LOADING_TIME;
  std::vector<std::string> opened_scenes;                // of the visit that is under way
  std::string scene_to_open;
  bool check_if_enabled = false;
  Callback onSceneClosed, onPopUpClosed;
};
