#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_skeleton.h"
#include "game/frame/input/unlockable_item.h"
#include "game/frame/ui/popup_base.h"
#include "game/toys/machines/matching_scheme_data.h"

/// Two creatures and the one that they make. Who hasn't grown up yet is pale.
class DisplayMatchingSchemeListItem : public Component {
 public:
  void Init(const AnimalCombination& pair);

  Ref<UiSkeleton> spineObject1, spineObject2, spineResult;

  BOOST_DESCRIBE_CLASS(DisplayMatchingSchemeListItem, (Component), (spineObject1, spineObject2, spineResult), (), ())
};

/// All that the breeding machine can make, at a glance.
class PopupMatchingScheme : public PopupBase {
 public:
  void Init() override;
  void Show() override;
  void Hide() override;

  Ref<SceneObject> list;
  Template itemTemplate{"ui/matching_scheme_item"};

  BOOST_DESCRIBE_CLASS(PopupMatchingScheme, (PopupBase), (list, itemTemplate), (), ())

 private:
  std::vector<Ref<DisplayMatchingSchemeListItem>> items;       // only while it is shown: so many creatures take much memory
  TableAsset<MatchingSchemeData> scheme = MatchingSchemeData::Load();
};

/// The bubble over the machine: a tap on its hint opens the whole list.
class MatchingSchemeButton : public UnlockableItem {
 public:
  void OnTouchEnd() override;
  void FrameStep() override { CheckForTouchEnd(); }

  BOOST_DESCRIBE_CLASS(MatchingSchemeButton, (UnlockableItem), (), (), ())
};
