/*
 * Puts two creatures beside a popup, dresses them and lets them dance to the moment. Choose loads
 * both skins; Show switches the pair on or off, lifts it from below when it was hidden, and loops
 * the animations listed for that state. Friends and animations are matched by index, so no list
 * may be longer than friends.
 */
#include "game/creatures/anim/popup_friends.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_rect.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/progress/animal_data_manager.h"

namespace {

constexpr float RISE = 900, RISE_TIME = 0.45f;         // canvas units; seconds

// Never the hero itself: with nobody else unlocked, LemonRabbit gets StrawberryCat, and any other
// hero gets LemonRabbit.
AnimalTypes SomebodyElse(AnimalTypes hero) {
  std::vector<AnimalTypes> others = AnimalDataManager::Instance().GetUnlockedAnimals();
  std::erase(others, hero);
  if (!others.empty()) return Random::Pick(others);
  return hero == AnimalTypes::LemonRabbit ? AnimalTypes::StrawberryCat : AnimalTypes::LemonRabbit;       // one whom the player will meet
}

/// The friends and what they stand on, from below the screen.
void RiseInto(const SceneObject& crew) {
  for (SceneObject* part : crew.Children()) {
    // A part still rising is not at its resting place, which is read below as the end of the
    // tween.
    if (Tweens::IsRunning(part)) continue;
    auto* box = part->Find<UiRect>();
    const auto rise = [box, place = box->AnchoredPosition()](float by) { box->SetAnchoredPosition(place + Vec2(0, by)); };
    rise(-RISE);                               // the tween may begin in the next frame only
    Tweens::Value(part, -RISE, 0, RISE_TIME, rise).SetEase(Ease::OutBack);
  }
}

}  // namespace

void PopupFriends::Choose(AnimalTypes hero, AnimalTypes other) {
  if (other == AnimalTypes::None) other = SomebodyElse(hero);
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  for (const auto& [type, skeleton] : {std::pair{hero, friends.at(0)}, {other, friends.at(1)}}) {
    skins.SetSkin(type, *skeleton);
    skins.TrySetCustomSkin(type, *skeleton);             // what it wears in this game
  }
}

void PopupFriends::Show(PopupAnimState moment) {
  // Asked before SetActive changes the answer. Going from Lose to Win must not raise them again.
  const bool isComing = moment != PopupAnimState::Empty && !Object()->IsActiveSelf();
  Object()->SetActive(moment != PopupAnimState::Empty);
  if (isComing) RiseInto(*Object());
  for (const PopupAnimation& one : animations) {
    if (one.state != moment) continue;
    for (size_t i = 0; i < one.animationReferenceAssets.size(); ++i) {
      const SpineAni& does = one.animationReferenceAssets[i];
      TrackEntry dance = friends.at(i)->Animations().Set(does.Ind(), does.refAni, true);
      // In a dance of 4 seconds, friend 0 starts at 0 and friend 1 at 2.
      dance.SetTrackTime(dance.Duration() / 2 * float(i));       // out of step
    }
  }
}

REGISTER_COMPONENT(PopupFriends)
