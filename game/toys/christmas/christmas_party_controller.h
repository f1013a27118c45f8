#pragma once
#include "game/toys/party/celebration_event_base.h"

/// The party around the Christmas tree, for the creature that has jumped into it.
class ChristmasPartyController : public CelebrationEventBase {
 public:
  void StartCelebration(AnimalBehaviour* animal, CelebrationTypes celebrationType) override;
  bool IsChristmasPartyInProgress() const { return isInProgress; }

  BOOST_DESCRIBE_CLASS(ChristmasPartyController, (CelebrationEventBase), (), (), ())

 protected:
  Routine StartCoreCelebrationSequence() override;
};
