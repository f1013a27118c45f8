/*
 * Steps two preview creatures through the kinds and builds a third from them: the base's skin,
 * with the switched-on slots taken from the other.
 */
#include "game/creatures/skins/custom_animal.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"

namespace {
constexpr int KINDS_SHOWN = 17;                // the buttons pass over the last one
}

void CustomAnimal::ShowNext(int& number, UiSkeleton& skeleton, UiText& text) {
  // `number` is the kind to show next. After boar (16) it becomes 17, and the next press starts
  // again at bunny (0).
  if (number == KINDS_SHOWN) number = 0;
  skeleton.LoadSkin(skins[AnimalSkin(number)]);
  text.SetText(Text("Base Animal: ", GetAnimalKindByIndex(number)));
  ++number;
}

void CustomAnimal::ChangeBaseAnimal() {
  // All 18 kinds count here, so unicat (17) can turn up too.
  const int kind = Random::Range(0, int(EnumValues<AnimalSkin>().size()));
  combineAnimal->LoadSkin(skins[AnimalSkin(kind)]);
  baseAnimalText->SetText(Text("Change Base To: ", GetAnimalKindByIndex(kind)));
}

void CustomAnimal::Reset() { skeletonAnimation->LoadSkin(skins[AnimalSkin::bear]); }

void CustomAnimal::Combine() {
  const std::shared_ptr<Skin> base = baseAnimal->Pose().GetSkin(), other = combineAnimal->Pose().GetSkin();
  std::shared_ptr<Skin> made = base->Copy("combined");
  for (const Ref<UiToggle>& toggle : slotFilterToggle) {
    if (!toggle->IsOn()) continue;
    const int slot = skeletonAnimation->Data().FindSlot(toggle->Name());
    // Where the other creature has nothing in the slot, the base's parts stay.
    for (const Skin::Entry& entry : other->Entries())
      if (entry.slot == slot) made->Set(slot, entry.name, entry.attachment);
  }
  skeletonAnimation->LoadSkin(made);
}

REGISTER_COMPONENT(CustomAnimal)
