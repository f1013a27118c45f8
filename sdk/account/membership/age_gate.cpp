/*
 * Asks for a year of birth on a wheel and lets the player on only if the age it gives is high
 * enough. ScrollView holds the years and the selected row and fills the wheel's cells;
 * ParentalGate supplies the years, moves the wheel by its arrows and judges the nearest year on
 * submit. What to do after passing waits in a static until the gate's Created takes it over.
 * OnSubmit, Pass, Fail and Close share hasVerdict, so a gate is decided only once.
 */
#include "sdk/account/membership/age_gate.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/account/membership/links.h"
#include "sdk/account/membership/membership_scenes.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/config/app_config.h"
#include "sdk/util/system_utils.h"
#include "sdk/util/time_utils.h"

namespace ParentalGateAge {

namespace {
// Rows on the wheel, the current year being the last: for 2024 they run from 1925 at row 0 to 2024
// at row 99.
constexpr int YEARS = 100;
constexpr float FIRST_TURN = 1;                                    // seconds
constexpr float CLOSE_ICON_DELAY = 0.32f;                          // seconds
const Color SELECTED{0, 1, 1, 100 / 255.0f}, PLAIN{1, 1, 1, 77 / 255.0f};

void Pop(SceneObject* object) { Tweens::Pulse(object, 1.1f, 0.15f).SetUnscaled(); }
}  // namespace

// ---- The wheel ----

void ScrollViewCell::UpdateContent(const std::string& year, bool isSelected) {
  if (message) message->SetText(year);
  if (image) image->SetColor(isSelected ? SELECTED : PLAIN);
}

void ScrollView::Created() {
  UiPart::Created();
  if (wheel) wheel->onSelected.Add(this, [this](int index) { Select(index); });
}

void ScrollView::UpdateData(std::vector<std::string> list) {
  // In place before Build, which is given this view as the source of its cells; SetCell reads the
  // years by index.
  years = std::move(list);
  wheel->Build(this);
}

float ScrollView::SetCell(SceneObject* cell, int index) {
  if (auto* view = cell->FindInChildren<ScrollViewCell>()) view->UpdateContent(years[index], index == selectedIndex);
  return -1;
}

void ScrollView::OnPointerClick(const PointerEvent& event) {
  // A tap may hit a text or image inside a cell, so the cell is looked up by parentage; a tap
  // beside the cells does nothing.
  for (const UiList::Cell& cell : wheel->Cells())
    if (event.hit.object->IsChildOf(cell.object.Get())) return UpdateSelection(cell.index);
}

void ScrollView::Select(int index) {
  // Redraws only on a real change, as the same row may be reported both by the wheel and by
  // UpdateSelection.
  if (std::exchange(selectedIndex, index) != index) wheel->Refresh();
}

void ScrollView::UpdateSelection(int index, float seconds) {
  // This is what stops the arrows at both ends, where they ask for row -1 or one past the last.
  if (index < 0 || index >= GetItemCount()) return;
  wheel->ScrollTo(index, seconds);
  Select(index);
}

void ScrollView::SelectNextCell() {
  // Steps are ignored while the wheel moves, so a held arrow can't pile up turns.
  if (wheel->Velocity() == 0) UpdateSelection(wheel->Nearest() + 1);
}

void ScrollView::SelectPrevCell() {
  if (wheel->Velocity() == 0) UpdateSelection(wheel->Nearest() - 1);
}

// Needs a filled list. The clamp keeps a position beyond either end on the first or last year.
const std::string& ScrollView::NearestYear() const { return years[std::clamp(wheel->Nearest(), 0, int(years.size()) - 1)]; }

// ---- The gate ----

void ParentalGate::OpenParentalGate(std::function<void()> on_completed) {
  if (MembershipScenes::IsOpen(SubscriptionManager::PARENTAL_GATE_SCENE())) return;      // that one has its own purpose
  // Stored before the scene opens, because the gate picks it up in Created.
  action_on_successful_pg = std::move(on_completed);
  MembershipScenes::Open(SubscriptionManager::PARENTAL_GATE_SCENE());
}

void ParentalGate::Created() {
  // Taken out, not copied, so a later gate opened without a purpose doesn't inherit this one.
  onPassed = std::exchange(action_on_successful_pg, nullptr);
  // The authored place, to which Close slides the popup back.
  bottomPosition = popup->AnchoredPosition();
  popup->MoveTo({}, transitionAnimDuration).SetEase(Ease::OutQuad).SetUnscaled();
  prevCellTrigger->onDown.Add(this, [this](const PointerEvent&) { OnSelectPrevious(); });
  nextCellTrigger->onDown.Add(this, [this](const PointerEvent&) { OnSelectNext(); });
  for (UiPointerEvents* arrow : {prevCellTrigger.Get(), nextCellTrigger.Get()}) {
    // Sliding off the arrow ends the hold as lifting does, or the wheel would go on turning.
    arrow->onExit.Add(this, [this](const PointerEvent&) { Release(); });
    arrow->onUp.Add(this, [this](const PointerEvent&) { Release(); });
  }
  btnClose->onClick.Add(this, &ParentalGate::Close);
  if (btnSubmit) btnSubmit->onClick.Add(this, &ParentalGate::OnSubmit);

  // The year comes from the app's configuration, not from the device's clock.
  current_year = SystemUtils::DateTimeParse(AppConfig::info.updated_readable).Year();
  std::vector<std::string> years;
  for (int i = 0; i < YEARS; ++i) years.push_back(Text(current_year - YEARS + 1 + i));
  scrollView->UpdateData(std::move(years));
  // Begins at the newest year and visibly rolls back from there; a startAge of 10 would end at row
  // 90.
  scrollView->wheel->JumpTo(YEARS - 1);
  scrollView->UpdateSelection(YEARS - startAge, FIRST_TURN);
  if (btnCloseIcon) {
    // Only the icon is held back; btnClose already has its handler.
    btnCloseIcon->Object()->SetActive(false);
    CallLater(CLOSE_ICON_DELAY, [this] { btnCloseIcon->Object()->SetActive(true); });
  }
}

/// Also when a link leads to another room: the next gate may be for the sign-in.
void ParentalGate::Destroyed() {
  URLLink::urlToOpenAfterParentGate.clear();
  URLLink::openInAppBrowserAfterParentalGate = false;
}

void ParentalGate::FrameStep() {
  const float time = TimeUtils::capped_unscaled_delta_time();
  if (buttonDownTimer > 0) buttonDownTimer -= time;
  // The press itself has made the first step. Repeats begin when buttonDownTimer has run out, then
  // come each time clickTimer drops below 0.
  if (buttonDownTimer >= 0 || (!prevButtonDown && !nextButtonDown)) return;
  clickTimer -= time;
  if (clickTimer >= 0) return;
  clickTimer = mouseDownSpeed;
  // With both arrows held, back wins.
  Step(prevButtonDown);
}

void ParentalGate::Step(bool back) { back ? scrollView->SelectPrevCell() : scrollView->SelectNextCell(); }

void ParentalGate::OnSelectPrevious() {
  Step(true);
  prevButtonDown = true;
  buttonDownTimer = buttonDownTimerValue;
  Pop(prevCellTrigger->Object());
}

void ParentalGate::OnSelectNext() {
  Step(false);
  nextButtonDown = true;
  buttonDownTimer = buttonDownTimerValue;
  Pop(nextCellTrigger->Object());
}

void ParentalGate::OnSubmit() {
  if (hasVerdict) return;
  if (btnSubmit) Pop(btnSubmit->Object());
  // Text that isn't a number counts as the current year, hence as an age of 0.
  const int year = ParseInt(scrollView->NearestYear()).value_or(current_year);
  // Strictly more, as a year alone doesn't tell whether the birthday has passed: with a minimumAge
  // of 18 in 2024, 2006 fails and 2005 passes.
  current_year - year > minimumAge ? Pass() : Fail();
}

void ParentalGate::Fail() {
  if (hasVerdict) return;
  SubscriptionFirebaseAnalytics::ParentalGateFailed();
  // Close sets hasVerdict itself and does nothing if it is already set, so setting it here first
  // would leave the gate standing.
  Close();
  MembershipScenes::Close(SubscriptionManager::SUBSCRIPTION_SCENE_NAME());
}

/// On to one thing: the page that waits, else what this gate was opened for, else the sign-in.
void ParentalGate::Pass() {
  // Set first, so a tap on submit or close during the change of scenes has no effect.
  hasVerdict = true;
  SubscriptionFirebaseAnalytics::ParentalGateSuccess();
  if (!URLLink::urlToOpenAfterParentGate.empty()) URLLink::OpenAfterGate();
  else if (onPassed) std::exchange(onPassed, nullptr)();
  else MembershipScenes::Open(SubscriptionManager::SIGN_IN_SCREEN_SCENE());
  MembershipScenes::Close(SubscriptionManager::PARENTAL_GATE_SCENE());
}

// Gives up the purpose for good, and a second tap can't start the slide again. The scene closes
// only when the popup has slid out; the completion captures nothing, so it doesn't lean on this
// object.
void ParentalGate::Close() {
  if (std::exchange(hasVerdict, true)) return;
  onPassed = nullptr;
  popup->MoveTo(bottomPosition, transitionAnimDuration).SetEase(Ease::OutQuad).SetUnscaled().OnComplete([] {
    MembershipScenes::Close(SubscriptionManager::PARENTAL_GATE_SCENE());
  });
}

void ParentalGate::PulsateCloseButton() {
  // A second call would otherwise lay another tween over the first.
  if (std::exchange(pulsating, true)) return;
  Tweens::Scale(btnClose->Object(), 1.4f, 0.8f).SetUnscaled().SetThereAndBack(-1);
}

REGISTER_COMPONENT(ScrollViewCell, ScrollView, ParentalGate)

}  // namespace ParentalGateAge
