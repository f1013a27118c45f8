/*
 * Fits parts of the screen to the device: it shifts elements sideways out of cutouts and brings
 * two titles to one letter size. Positions are recorded once, and each later pass starts from
 * them, so passes may be repeated at will. Device changes trigger a pass at once and two delayed
 * ones. The titles are matched by a routine that waits until both have been laid out.
 */
#include "sdk/account/membership/screen_fitting.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_canvas.h"
#include "sdk/ui/device_orientation_change.h"

// ---- Cutouts ----

void CutoutDetectionUI::Created() {
  UiPart::Created();
  // CarryFromNotch may have been called first and done the setup. A second Init would record
  // shifted positions as the original ones and subscribe twice.
  if (initialized) return;
  Init();
  CallLater(delayedDetection, [this] { CarryFromNotch(); });
}

void CutoutDetectionUI::Init() {
  initialized = true;
  originalAnchoredPosition = Box()->AnchoredPosition();
  // An empty entry gets a placeholder, which keeps both lists in step by index.
  for (const Ref<UiRect>& pinned : pinnedTransforms) pinnedTransformsPositions.push_back(pinned ? pinned->AnchoredPosition() : Vec2());
  auto* watcher = FindComponent<DeviceOrientationChange>();
  // One watcher serves the scene; this object gets it if none is found.
  if (!watcher) watcher = Object()->Add<DeviceOrientationChange>();
  watcher->OnOrientationChange.Add(this, &CutoutDetectionUI::CarryFromNotchDelayed);
  watcher->OnCutoutsPositionChange.Add(this, &CutoutDetectionUI::CarryFromNotchDelayed);
}

void CutoutDetectionUI::CarryFromNotchDelayed() {
  CarryFromNotch();
  for (float delay : {1.0f, 2.0f}) CallLater(delay, [this] { CarryFromNotch(); });
}

void CutoutDetectionUI::CarryFromNotch() {
  if (!initialized) Init();
  // Back to the recorded place first, or every pass would add its shift to the last one.
  Box()->SetAnchoredPosition(originalAnchoredPosition);
  for (size_t i = 0; i < pinnedTransforms.size(); ++i)
    if (UiRect* pinned = pinnedTransforms[i].Get()) pinned->SetAnchoredPosition({pinnedTransformsPositions[i].x, pinned->AnchoredPosition().y});

  // As the layout put it; moves for several cutouts add up.
  const Rect area = Box()->WorldBounds();
  // The element is tested as a horizontal line at half its height, not as a full box.
  const float middle = area.y + area.height / 2;
  for (const Rect& cutout : Device::Cutouts()) {
    if (!area.Overlaps(cutout)) continue;
    const float pixels = OverlapWidth({area.x, middle}, {area.x + area.width, middle}, cutout);
    // Screen pixels become canvas units by the ratio of heights: 80 pixels on a screen 2160 high
    // with a reference of 1080 are 40 units.
    const float units = pixels * UiCanvas().referenceSize.y / float(Device::ScreenHeight());
    MoveAll(cutout.x < float(Device::ScreenWidth() / 2) ? units : -units);
  }
}

void CutoutDetectionUI::MoveAll(float x) {
  Box()->SetAnchoredPosition(Box()->AnchoredPosition() + Vec2{x, 0});
  for (const Ref<UiRect>& pinned : pinnedTransforms)
    if (pinned) pinned->SetAnchoredPosition(pinned->AnchoredPosition() + Vec2{x, 0});
}

/// How far a horizontal line must move to leave the cutout on the side where more of the screen is.
float CutoutDetectionUI::OverlapWidth(Vec2 min, Vec2 max, const Rect& cutout) {
  const float left = cutout.x, right = cutout.x + cutout.width, bottom = cutout.y, top = cutout.y + cutout.height;
  // Four ways to meet: the left end lies in the cutout, the right end does, the whole line does,
  // or the line reaches past both sides.
  const bool meets = (min.x >= left && min.x < right && max.x >= right) || (min.x <= left && max.x > left && max.x <= right) ||
                     (min.x >= left && max.x <= right) || (min.x < left && max.x > right);
  const bool isAtItsHeight = (min.y <= bottom && max.y >= bottom) || (min.y >= bottom && min.y <= top);
  if (!meets || !isAtItsHeight) return 0;
  // Always a distance without direction; the caller picks the sign. On a screen 2400 wide, a line
  // from 40 to 240 and a cutout from 0 to 100 give 100 - 40 = 60.
  return (min.x + max.x) / 2 < float(Device::ScreenWidth() / 2) ? right - min.x : max.x - left;
}

// ---- Titles ----

void TitleSize::SetTitleSize() {
  if (auto* first = FindComponent<TitleSize>()) first->StartRoutine(first->Match());
}

Routine TitleSize::Match() {
  UiText* thisText = Find<UiText>();
  if (!thisText || !otherText) co_return;
  auto isFitted = [](const UiText& text) { return text.Object()->IsActive() && text.FittedSize() > 0; };
  // A fitted size exists only after layout, so it waits for both; the other title is tested again
  // each time, as it may vanish meanwhile.
  co_await Until([=, this] { return isFitted(*thisText) && otherText && isFitted(*otherText); });
  UiText* larger = thisText->FittedSize() > otherText->FittedSize() ? thisText : otherText.Get();
  const float size = std::min(thisText->FittedSize(), otherText->FittedSize());
  // Fitting is turned off after both sizes were read, so that the fixed size holds: with 42 and 36
  // the first title is set to 36.
  larger->bestFit = false;
  larger->fontSize = size;
}

REGISTER_COMPONENT(CutoutDetectionUI, TitleSize)
