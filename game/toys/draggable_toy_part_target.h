#pragma once
#include <vector>
#include "engine/scene/action.h"
#include "engine/scene/component.h"

class DraggableToyPart;
class HoverFeedback;

/// One place for a part.
struct ToyPartTargetData {
  Ref<SceneObject> pos;
  Ref<DraggableToyPart> toyPart;               // which is there, or none
};
BOOST_DESCRIBE_STRUCT(ToyPartTargetData, (), (pos))

/// Takes loose parts of a toy into its slots, in order, until they are full. Stands on the object with the 2D collider that
/// carries the parts' tag.
class DraggableToyPartTarget : public Component {
 public:
  bool IsFull() const;                         // also without any slot
  bool HasParts() const;
  /// Puts it into the first free slot, at once.
  bool TryAddPart(DraggableToyPart* part);
  /// Keeps the first free slot for it, which it then goes to by itself. Null, and nothing has changed, when there is none.
  const SceneObject* AddPartAndGetPos(DraggableToyPart* part);
  void Settle();                               // who is still on the way is in its slot at once
  void Clear();                                // the parts stay where they are

  void Created() override;

  std::vector<ToyPartTargetData> data;
  Ref<HoverFeedback> scalingFeedback;          // swells while a part is over it; by default its object's own
  Action onAllTargetsFilled;                   // by a drop

  BOOST_DESCRIBE_CLASS(DraggableToyPartTarget, (Component), (data, scalingFeedback, onAllTargetsFilled), (), ())
};
