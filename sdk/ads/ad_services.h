#pragma once
#include <functional>
#include <string_view>

/// The places in the game that may ask for an ad.
struct AdLocation {
  static constexpr std::string_view KEYWORD_START = "start", KEYWORD_BETWEEN_SCENES = "between_scenes", KEYWORD_MOVIE_THEATER = "movie_theater",
      KEYWORD_SCENE_BANNER = "scene_banner", KEYWORD_BRANCH_END = "forced", KEYWORD_PURCHASE_BRANCH = "purchase_branch",
      KEYWORD_PURCHASE_UNLOCK_ALL = "purchase_unlock_all", KEYWORD_PURCHASE_TIME_LIMIT = "purchase_time_limit",
      KEYWORD_DRESS_UP_ITEM = "dressup_item", KEYWORD_DECORATE_ITEM = "decorate_item", KEYWORD_DRAWING_COLOR = "drawing_color",
      KEYWORD_DRAWING_ITEM = "drawing_item", KEYWORD_MAIN_MAP_PANEL = "main_map_panel", KEYWORD_MAP_PANEL = "map_panel",
      KEYWORD_START_PANEL = "start_panel", KEYWORD_PURCHASE_LIVE = "purchase_live", KEYWORD_INCREASE_STATUS = "increase_status",
      KEYWORD_DRAG_ITEM = "drag_and_drop_item", KEYWORD_REWARD_COINS = "reward_coins", KEYWORD_DOUBLE_COINS = "double_coins",
      KEYWORD_TOOL_UNLOCK = "tool_unlock", KEYWORD_NOT_ENOUGH_COINS = "not_enough_coins", KEYWORD_TIMED_GIFT = "timed_gift",
      KEYWORD_CUSTOM_MORE_APPS = "custom_more_apps", KEYWORD_WATCH_AD_BUTTON = "watch_ad_button", KEYWORD_BRANCH_START_END = "branch_start_end",
      KEYWORD_DEBUG_CONSOLE = "debug_console";
};

/// The game's way to ads. It has no networks: the layer ends disabled, and every feature takes its way without ads.
class AdServices {
 public:
  enum State { STATE_DISABLED, STATE_LOADING_CONFIG, STATE_WAITING_FOR_PRIVACY_SETTINGS, STATE_ENABLED, STATE_SHOWING_AD };
  using OnAdFinished = std::function<void(bool completed)>;

  static void Init();
  static void Update();
  static void OnApllicationPause(bool) {}

  static bool CanShowAd(std::string_view) { return false; }
  /// False when nothing was shown; `callback` is then never called.
  static bool ShowAd(std::string_view, OnAdFinished = {}) { return false; }
  static bool RewardedAdsEnabled() { return false; }
  static void HidePanelAd(bool /*animated*/) {}

  static inline State state = STATE_DISABLED;          // the game and the membership may switch it off
};
