#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include "engine/base/find.h"

class AdData;

/// A place in the game that may ask for an ad, and one of the ads that may show there.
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

  /// Without the console's, which is no place in the game.
  static constexpr std::array all_locations{
      KEYWORD_START, KEYWORD_BETWEEN_SCENES, KEYWORD_MOVIE_THEATER, KEYWORD_SCENE_BANNER, KEYWORD_BRANCH_END, KEYWORD_PURCHASE_BRANCH,
      KEYWORD_PURCHASE_UNLOCK_ALL, KEYWORD_PURCHASE_TIME_LIMIT, KEYWORD_DRESS_UP_ITEM, KEYWORD_DECORATE_ITEM, KEYWORD_DRAWING_COLOR,
      KEYWORD_DRAWING_ITEM, KEYWORD_MAIN_MAP_PANEL, KEYWORD_MAP_PANEL, KEYWORD_START_PANEL, KEYWORD_PURCHASE_LIVE, KEYWORD_INCREASE_STATUS,
      KEYWORD_DRAG_ITEM, KEYWORD_REWARD_COINS, KEYWORD_DOUBLE_COINS, KEYWORD_TOOL_UNLOCK, KEYWORD_NOT_ENOUGH_COINS, KEYWORD_TIMED_GIFT,
      KEYWORD_CUSTOM_MORE_APPS, KEYWORD_WATCH_AD_BUTTON, KEYWORD_BRANCH_START_END};
  /// Where the game shows an ad unasked: only after a while without one.
  static constexpr std::array forced_locations{KEYWORD_START, KEYWORD_BETWEEN_SCENES, KEYWORD_BRANCH_END, KEYWORD_BRANCH_START_END};
  /// The only ones in builds that were paid for.
  static constexpr std::array soft_locations{KEYWORD_START_PANEL, KEYWORD_MAIN_MAP_PANEL, KEYWORD_MAP_PANEL, KEYWORD_MOVIE_THEATER};
  static bool IsLocationForced(std::string_view keyword) { return Contains(forced_locations, keyword); }
  static bool IsLocationSoft(std::string_view keyword) { return Contains(soft_locations, keyword); }

  std::string keyword;
  int location_id = 0, campaign_id = 0, ad_id = 0;
  double fill_rate = 0;                          // its weight in the draw among the ads of the place
  int priority = 0;                              // the lowest comes first
  std::shared_ptr<AdData> ad;                    // several places may share one
};
