#pragma once
#include "engine/base/describe.h"

/// The popups of the game. Each says which it is by its `popupType`.
BOOST_DEFINE_ENUM_CLASS(Popups, AdSkipEggHatching, BonusCoins, WatchAdGetCoins, PrivacyPolicy, Shop, Games, Win, Lose, WatchAdToContinue,
                        Portal, StarHints, EggRewardsHints, AdventCalendar, WatchAdToSkipWashing, Settings)
