/*
 * Keeps a list's end in view with a countdown: showing the tab, or adding rows near the end, sets
 * it to 3, and each frame then lays out and scrolls down until it is 0.
 */
#include "sdk/debug/console_list.h"

namespace {
constexpr int SETTLING_FRAMES = 3;
constexpr float NEAR_END = 40;                   // units
}  // namespace

void ConsoleList::Enabled() {
  scroll->Box()->LayoutNow();
  scroll->SetNormalizedPosition({0, 0});
  shouldScrollDown = SETTLING_FRAMES;
}

void ConsoleList::FrameStep() {
  if (shouldScrollDown <= 0) return;
  --shouldScrollDown;
  scroll->Box()->LayoutNow();
  scroll->SetVerticalPosition(0);
}

void ConsoleList::FollowEnd() {
  if (!Object()->IsActive()) return;             // it begins at its end when it shows
  const float height = scroll->content->Height();
  // Position 0 is the end. In a list 800 units high, up to 40 / 800 = 0.05 counts as there; a list
  // that fits its box always follows.
  if (height <= scroll->Box()->Height() || scroll->NormalizedPosition().y <= NEAR_END / height) shouldScrollDown = SETTLING_FRAMES;
}
