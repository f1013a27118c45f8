#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/base/describe.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/skeleton/skeleton_data.h"
#include "game/frame/progress/animal_types.h"

/// What a creature wears of one family, by kind: `WornItems<ClothType>`, `WornItems<MakeUpType>`. As the player's progress keeps it.
template <class T> using WornItems = std::map<T, std::string>;

/// One part of an item: the entry of its kind's template skin that it fills.
struct SpineAttachmentInfo {
  std::string skinSlotName;
};
BOOST_DESCRIBE_STRUCT(SpineAttachmentInfo, (), (skinSlotName))

/// For the rows of both families: the creatures' rig has the skin that they name, and a place for each part.
template <class Row>
void CheckSlots(const Row& row, const NameFault& fault) {
  const std::shared_ptr<Skin> skin = SkeletonAsset("creature")->FindSkin(row.spineSkinTemplateName);
  if (!skin) return fault("spineSkinTemplateName", Text("creatures have no skin '", row.spineSkinTemplateName, "'"));
  for (const SpineAttachmentInfo& part : row.attachments)
    if (!FindBy(skin->Entries(), &Skin::Entry::name, part.skinSlotName)) fault("attachments", Text("the skin has no place for '", part.skinSlotName, "'"));
}

/// Finds the entry of a skin that each part of a row fills, and calls `fill(index, entry)`, which may replace it.
/// Parts that repeat a name fill the slots of that name one after the other, if the row says so.
template <class Row, class Fill>
void FillSlots(const Row& row, const Skin& skin, Fill&& fill) {
  std::vector<int> filled;
  for (size_t i = 0; i < row.attachments.size(); ++i) {
    const std::string& name = row.attachments[i].skinSlotName;
    auto free = [&](const Skin::Entry& entry) {
      return entry.name == name && (!row.isUsingSameNames || !Contains(filled, entry.slot));
    };
    auto found = std::ranges::find_if(skin.Entries(), free);
    if (found == skin.Entries().end()) {
      LogWarning(Text("skin '", skin.Name(), "' has no place for '", name, "'"));
      continue;
    }
    filled.push_back(found->slot);
    fill(i, Skin::Entry(*found));
  }
}
