#pragma once
#include "engine/render/drawable.h"
#include "game/frame/ui/popup_base.h"
#include "game/toys/machines/matching_scheme_data.h"

BOOST_DEFINE_ENUM_CLASS(PopupType, Hint, OptionalHint)   // optional: one of the two creatures is still missing

/// The bubble over the breeding machine: these two together make that egg. Of creatures that the player hasn't got yet it
/// shows the egg.
class PopupMatchingHint : public PopupBase {
 public:
  /// The best one: of two creatures that are there, else of one.
  void TryShowHint();
  void TryShowOptionalHint();
  /// One that needs this creature. False when there is none.
  bool TryShowHintWithAnimal(AnimalTypes type);
  bool CanMatch() const { return FindHint(2) != nullptr; }
  bool CanMatchOptional() const { return FindHint(1) || FindHint(2); }
  bool IsOptionalShown() const { return state == PopupState::Active && popupType == PopupType::OptionalHint; }
  void BeginCoolDown();                        // nothing is shown for a while
  void EndCoolDown();
  void Hide() override;

  void FirstFrame() override;
  void FrameStep() override;

  Ref<SpriteRenderer> animal1, animal2, result;

  BOOST_DESCRIBE_CLASS(PopupMatchingHint, (PopupBase), (animal1, animal2, result), (), ())

 private:
  /// The first whose egg is still missing, and of whose two parents so many have grown up, or are there at all.
  const AnimalCombination* FindHint(int parents, bool grownUp = true) const;
  bool IsShowing(PopupType type) const;        // and it is still of use
  void ShowHint(const AnimalCombination& hint, PopupType type);
  void Shrink();

  TableAsset<MatchingSchemeData> scheme = MatchingSchemeData::Load();
  PopupType popupType = PopupType::Hint;
  AnimalTypes shownResult = AnimalTypes::None;
  float activeTimer = 0, coolDownTimer = 0;    // seconds
};
