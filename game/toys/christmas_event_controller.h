#pragma once
#include "engine/scene/scene_object.h"

class ChristmasPartyController;
class EggRewardsCollectablesController;
class ToyChristmasTree;

/// The Christmas event in the main room: its tree, calendar and party.
class ChristmasEventController : public Component {
 public:
  void Init(EggRewardsCollectablesController* /*collectables*/) {}
  ChristmasPartyController* PartyController() const { return nullptr; }
  void SetReferencesAndLoadGifts(ToyChristmasTree* /*tree*/) {}
  void Unload() { Object()->Destroy(); }       // there is no event

  BOOST_DESCRIBE_CLASS(ChristmasEventController, (Component), (), (), ())
};
