/*
 * Sets the goal of the bar, a star or the next trophy not yet owned, and moves the creature one
 * step nearer for each call of `MoveToNewPos`. With neither left, the goal stays 0, the bar is
 * hidden and the other calls do nothing.
 */
#include "game/minigames/basketball/basketball_progress.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/progress/player_data_manager.h"

void BasketballProgress::InitTrophy(RunRules& rules, int starLevel) {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const size_t owned = size_t(std::max(0, int(player.TrophieLevel)));
  if (player.SpawnStarInBasketball()) {
    rules.AimForStar(starLevel, int(owned));
    // Read back from the rules, which may have moved the star to a level that exists.
    goalLevel = rules.starLevel;
    trophyImage->picture = star;
  } else if (owned < std::min(trophies.size(), rules.trophieLevels.size())) {
    goalLevel = rules.trophieLevels[owned];
    trophyImage->picture = trophies[owned];
  }
  rectTransform->Object()->SetActive(IsActive());
  if (IsActive()) InitSteps();
}

// Measured from the middle of the bar: with a goal of 4 and a width of 200, place 1 is at -50.
// Needs a goal above 0; places beyond it stay at the end.
float BasketballProgress::PlaceOf(int place) const { return rectTransform->Width() * (float(std::min(place, goalLevel)) / float(goalLevel) - 0.5f); }

void BasketballProgress::InitSteps() {
  for (int i = 1; i < goalLevel; ++i)
    if (SceneObject* mark = step.Instantiate(stepPlaceholder.Get())) mark->Find<UiRect>()->SetAnchoredPosition({PlaceOf(i), 0});
  Restart();
}

void BasketballProgress::PutAnimal(float x) {
  UiRect* rect = animalImage->Find<UiRect>();
  rect->SetAnchoredPosition({x, rect->AnchoredPosition().y});
}

void BasketballProgress::Restart() {
  steps = 0;
  isMoving = false;
  if (IsActive()) PutAnimal(PlaceOf(0));
}

void BasketballProgress::MoveToNewPos() {
  if (!IsActive()) return;
  ++steps;
  moveTimer = 0;
  isMoving = true;
}

void BasketballProgress::FrameStep() {
  if (!isMoving) return;
  moveTimer += Clock::DeltaTime();
  isMoving = moveTimer < moveTime;
  PutAnimal(Lerp(PlaceOf(steps - 1), PlaceOf(steps), moveTimer / moveTime));
}

REGISTER_COMPONENT(BasketballProgress)
