#pragma once
#include "engine/scene/scene_object.h"
#include "game/frame/progress/christmas_event_data_manager.h"

class ChristmasPartyController;
class EggRewardsCollectablesController;
class ToyChristmasTree;

/// The Christmas event in the main room: its tree, calendar and party.
class ChristmasEventController : public Component {
 public:
  static inline Ref<ChristmasEventController> instance;

  void Created() override { instance = this; }
  void Init(EggRewardsCollectablesController* collectables);
  void SetReferencesAndLoadGifts(ToyChristmasTree* /*tree*/) {}
  ChristmasPartyController* PartyController() const { return partyController.Get(); }
  void Unload() { Object()->Destroy(); }       // there is no event

  Ref<ChristmasPartyController> partyController;
  AnimalTypes eventAnimal = AnimalTypes::MelonPanda;       // whose egg is the calendar's last gift

  BOOST_DESCRIBE_CLASS(ChristmasEventController, (Component), (partyController, eventAnimal), (), ())
};
