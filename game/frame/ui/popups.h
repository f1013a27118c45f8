#pragma once
#include "engine/base/describe.h"

/// The popups of the game; each scene registers those that it has with its PopupsManager.
enum class Popups {
  AdSkipEggHatching, BonusCoins, WatchAdGetCoins, PrivacyPolicy, Shop, Games, Win, Lose, WatchAdToContinue, Portal, StarHints, EggRewardsHints,
  AdventCalendar, WatchAdToSkipWashing, Settings
};
BOOST_DESCRIBE_ENUM(Popups, AdSkipEggHatching, BonusCoins, WatchAdGetCoins, PrivacyPolicy, Shop, Games, Win, Lose, WatchAdToContinue, Portal,
                    StarHints, EggRewardsHints, AdventCalendar, WatchAdToSkipWashing, Settings)
