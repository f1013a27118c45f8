/*
 * Picks a pair whose egg the player still lacks and keeps its bubble up while it is of use. The
 * TryShow methods choose the pair and hand it to ShowHint, which fills the three pictures and
 * starts the popup; FrameStep then carries the popup through its states. A full hint stays until
 * its result is owned, while an optional one also runs out after a time. During the cool-down
 * TryShowHint and TryShowOptionalHint do nothing.
 */
#include "game/toys/machines/popup_matching_hint.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/progress/animal_data_manager.h"

namespace {

constexpr float ACTIVE_TIME = 10;              // seconds for which an optional hint is shown
constexpr float COOL_DOWN_TIME = 10;
constexpr float PICTURE_SIZE = 0.98f;          // units

bool IsOwned(AnimalTypes type) { return AnimalDataManager::Instance().AnimalExists(type); }
bool IsAdult(AnimalTypes type) { return AnimalDataManager::Instance().AnimalExists(type, AnimalLifeTypes::Adult); }

int AdultParents(const AnimalCombination& hint) { return int(IsAdult(hint.type1)) + int(IsAdult(hint.type2)); }
int OwnedParents(const AnimalCombination& hint) { return int(IsOwned(hint.type1)) + int(IsOwned(hint.type2)); }

/// In the middle of its place, whatever the pivot of the drawing.
void ShowPicture(SpriteRenderer& renderer, const std::string& path) {
  renderer.sprite = PictureAsset(path);
  const Vec2 size = renderer.sprite->size / renderer.sprite->pixelsPerUnit;
  // The longer side becomes PICTURE_SIZE: a drawing of 2 by 1 units is scaled by 0.49 to 0.98 by
  // 0.49. With its pivot at the middle of the lower edge (0.5, 0) it is then moved by -0.5 * 1 *
  // 0.49 = -0.245 in y, which brings its middle to the origin.
  const float scale = PICTURE_SIZE / std::max(size.x, size.y);
  const Vec2 pivot = renderer.sprite->pivot;
  renderer.Object()->SetLocalScale(scale);
  renderer.Object()->SetLocalPosition({(pivot.x - 0.5f) * size.x * scale, (pivot.y - 0.5f) * size.y * scale, 0});
}

void ShowAnimal(SpriteRenderer& renderer, AnimalTypes type) {
  ShowPicture(renderer, IsOwned(type) ? "icons/" + EnumName(type) : "eggs/" + EnumName(type) + "#egg");
}

}  // namespace

const AnimalCombination* PopupMatchingHint::FindHint(int parents, bool grownUp) const {
  // The number must match exactly, so a search for 1 passes over pairs with both parents; among
  // those that match, the first in the table wins.
  for (const AnimalCombination& hint : scheme->combinations)
    if (!IsOwned(hint.resultType) && (grownUp ? AdultParents(hint) : OwnedParents(hint)) == parents) return &hint;
  return nullptr;
}

bool PopupMatchingHint::IsShowing(PopupType type) const {
  // A hint whose egg has been got meanwhile no longer counts, so the TryShow methods may replace
  // it at once.
  return (state == PopupState::Active || state == PopupState::BeginShow) && popupType == type && !IsOwned(shownResult);
}

void PopupMatchingHint::TryShowHint() {
  if (state == PopupState::CoolDown || IsShowing(PopupType::Hint)) return;
  if (const AnimalCombination* hint = FindHint(2)) ShowHint(*hint, PopupType::Hint);
  else TryShowOptionalHint();
}

void PopupMatchingHint::TryShowOptionalHint() {
  if (state == PopupState::CoolDown || IsShowing(PopupType::Hint)) return;
  // An optional hint that is already up just gets its full time again.
  if (IsShowing(PopupType::OptionalHint)) activeTimer = 0;
  else if (const AnimalCombination* hint = FindHint(1, false)) ShowHint(*hint, PopupType::OptionalHint);
  else Hide();
}

bool PopupMatchingHint::TryShowHintWithAnimal(AnimalTypes type) {
  const AnimalCombination* best = nullptr;     // better one whose other creature is there too
  // On a tie the earlier pair stays, because only a strictly higher count replaces it.
  for (const AnimalCombination& hint : scheme->combinations)
    if (!IsOwned(hint.resultType) && (hint.type1 == type || hint.type2 == type) && (!best || AdultParents(hint) > AdultParents(*best))) best = &hint;
  if (best && !(IsShowing(PopupType::Hint) && shownResult == best->resultType))
    ShowHint(*best, AdultParents(*best) == 2 ? PopupType::Hint : PopupType::OptionalHint);
  return best != nullptr;
}

void PopupMatchingHint::ShowHint(const AnimalCombination& hint, PopupType type) {
  popupType = type;
  shownResult = hint.resultType;
  activeTimer = 0;
  ShowAnimal(*animal1, hint.type1);
  ShowAnimal(*animal2, hint.type2);
  ShowAnimal(*result, hint.resultType);
  Show();
}

void PopupMatchingHint::Hide() {
  shownResult = AnimalTypes::None;
  activeTimer = 0;
  PopupBase::Hide();
}

void PopupMatchingHint::BeginCoolDown() {
  // Hide goes first, so that the state set below has the last word; FrameStep does the shrinking
  // in that state too.
  Hide();
  coolDownTimer = 0;
  state = PopupState::CoolDown;
}

void PopupMatchingHint::EndCoolDown() {
  if (state == PopupState::CoolDown) state = PopupState::Inactive;
}

void PopupMatchingHint::FirstFrame() {
  Object()->SetLocalScale(0);                  // there may be nothing left to show
  PopupBase::FirstFrame();
  TryShowHint();
}

void PopupMatchingHint::FrameStep() {
  switch (state) {
    case PopupState::BeginShow: return Grow();
    case PopupState::BeginHide:
      Shrink();
      if (scale == 0) state = PopupState::Inactive;
      return;
    case PopupState::Active:
      activeTimer += Clock::DeltaTime();
      // Tested before the kind of hint, so that a full one, which has no time limit, goes as well.
      if (IsOwned(shownResult)) return Hide();
      if (popupType == PopupType::Hint || activeTimer < ACTIVE_TIME) return;
      if (const AnimalCombination* pair = FindHint(2)) ShowHint(*pair, PopupType::Hint);         // both are there, and wait
      else Hide();
      return;
    case PopupState::CoolDown:
      Shrink();
      coolDownTimer += Clock::DeltaTime();
      if (coolDownTimer < COOL_DOWN_TIME) return;
      // Has to leave the cool-down first, or TryShowHint would return without doing anything.
      EndCoolDown();
      return TryShowHint();
    case PopupState::Inactive: return;
  }
}

void PopupMatchingHint::Shrink() {
  if (scale == 0) return;
  scale = SmoothDamp(scale, 0, velocity, smoothTime, Clock::DeltaTime());
  // Snaps to exactly zero, which the test above and FrameStep's step to Inactive compare with.
  if (scale < 0.01f) scale = velocity = 0;
  Object()->SetLocalScale(scale);
}

REGISTER_COMPONENT(PopupMatchingHint)
