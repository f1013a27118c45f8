#pragma once
#include "engine/base/describe.h"

/// The popups of the game. Each says which it is by its `popupType`.
enum class Popups {
  AdSkipEggHatching, BonusCoins, WatchAdGetCoins, PrivacyPolicy, Shop, Games, Win, Lose, WatchAdToContinue, Portal, StarHints, EggRewardsHints,
  AdventCalendar, WatchAdToSkipWashing, Settings
};
BOOST_DESCRIBE_ENUM(Popups, AdSkipEggHatching, BonusCoins, WatchAdGetCoins, PrivacyPolicy, Shop, Games, Win, Lose, WatchAdToContinue, Portal,
                    StarHints, EggRewardsHints, AdventCalendar, WatchAdToSkipWashing, Settings)
