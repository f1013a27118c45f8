#pragma once
#include "game/frame/audio/sound_group.h"

/// What the interface answers with.
SOUND_GROUP(UISounds, ui,
  ButtonClick, ButtonExit, ClickAndScroll, Buy, EarnCoin, NotEnough, Pop)
