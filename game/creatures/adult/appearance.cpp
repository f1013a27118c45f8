#include "engine/data/describe.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"

void AnimalBehaviour::SetAnimalSkin() { skeletonAnimation->LoadSkin(EnumName(animalType)); }

void AnimalBehaviour::TryInitSkin() { SetAnimalSkin(); }

void AnimalBehaviour::RefreshSkeletonSlots() { skeletonAnimation->Apply(); }

// ---- Clothes and masks: none yet ----

bool AnimalBehaviour::HideClothType(ClothType, bool) { return false; }
bool AnimalBehaviour::HideAllClothes(bool) { return false; }
void AnimalBehaviour::ShowHiddenClothType(ClothType, bool) {}
void AnimalBehaviour::ShowAllHiddenClothes(bool) {}
void AnimalBehaviour::HideHeadGear() {}
void AnimalBehaviour::ShowHeadGear() {}

// ---- Eyes ----

void AnimalBehaviour::ActivateEyeFollower(float blend) {
  Tweens::Cancel(eyeFollower->Object());
  eyeFollower->overrideAlpha = blend;
  eyeFollower->SetEnabled(true);
}

void AnimalBehaviour::MoveEyeFollower(const Vec3& position, const Vec3& offset) { eyeFollower->SetPosition(position + offset); }

void AnimalBehaviour::ResetEyeFollower(const Vec3& position, float time) {
  Tweens::Move(eyeFollower->Object(), position, time).OnComplete([this] {
    eyeFollower->SetEnabled(false);
    eyeFollower->overrideAlpha = initialEyeFollowBlend;
  });
}
