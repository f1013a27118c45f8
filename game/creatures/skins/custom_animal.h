#pragma once
#include <map>
#include "engine/data/describe.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_skeleton.h"
#include "engine/ui/ui_text.h"

/// The kinds of animals of which new creatures are tried out.
BOOST_DEFINE_ENUM_CLASS(AnimalSkin, bunny, cat, cheetah, cow, deer, dragon, elephant, hamster, horse, panda, platypus, puppy, sheep,
                        unicorn, zebra, bear, boar, unicat)

/// The scene CustomAnimal, for designers: puts chosen parts of one creature on another one.
class CustomAnimal : public Component {
 public:
  void NextBaseAnimal() { ShowNext(baseAnimalNum, *baseAnimal, *baseAnimalText); }
  void NextCombineAnimal() { ShowNext(combineAnimalNum, *combineAnimal, *combineAnimalText); }
  void ChangeBaseAnimal();                     // the creature that gives its parts becomes any other one
  void Combine();
  void Reset();
  static const std::string& GetAnimalKindByIndex(int index) { return EnumName(AnimalSkin(index)); }

  Ref<UiText> baseAnimalText, combineAnimalText;
  std::vector<Ref<UiToggle>> slotFilterToggle; // named after the slots that they take from `combineAnimal`
  Ref<UiSkeleton> skeletonAnimation;           // the new creature
  Ref<UiSkeleton> baseAnimal, combineAnimal;
  std::map<AnimalSkin, std::string> skins;     // which skin of the rig stands for a kind

  BOOST_DESCRIBE_CLASS(CustomAnimal, (Component),
                       (baseAnimalText, combineAnimalText, slotFilterToggle, skeletonAnimation, baseAnimal, combineAnimal, skins,
                        NextBaseAnimal, NextCombineAnimal, ChangeBaseAnimal, Combine, Reset), (), ())

 private:
  void ShowNext(int& number, UiSkeleton& skeleton, UiText& text);

  int baseAnimalNum = 0, combineAnimalNum = 0;
};
