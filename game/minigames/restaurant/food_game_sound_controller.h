#pragma once
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/minigames/restaurant/food_game_sounds.h"

/// What is heard of a restaurant. Creatures speak one at a time, and the customer talks on while its bubble lists.
class FoodGameSoundController : public Component {
 public:
  /// Cuts off what a creature says, unless it is the same.
  void PlayAnimalSound(const GroupedSound& sound);
  /// Again and again while that holds. Another creature sound cuts it off and is heard to its end.
  void PlayLoopAnimalSound(AnimalSounds sound, std::function<bool()> playCheck);
  void StopAnimalLoopingSound(bool stopCurrentPlay);
  bool IsAnimalLoopPlaying() const { return loop.IsRunning(); }

  void PlayEndGameSounds(bool isWin);
  void PlayTipsSound(int reward);
  void PlayCompleteFood();

  BOOST_DESCRIBE_CLASS(FoodGameSoundController, (Component), (), (), ())

 private:
  Routine Talk(AnimalSounds sound, std::function<bool()> playCheck);
  bool IsAnimalHeard() const;
  void Say(const GroupedSound& sound);

  LastingSound animalSound;
  std::string current;                         // the sound's name
  bool isLoopHeard = false;                    // what sounds is the loop's
  RoutineHandle loop;
};
