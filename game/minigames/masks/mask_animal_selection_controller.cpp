/*
 * Builds a scrolling grid with a cell for each adult friend and free places for the rest, and
 * reports the cell that is tapped. FirstFrame makes the cells once; hiding and resetting only
 * switch their contents and slide the whole grid. The grid's position is the content's x, which
 * runs from 0 at the left end down to a negative limit at the right. An arrow that is held moves
 * it directly; otherwise SnapToColumn brings it to a column frame by frame.
 */
#include "game/minigames/masks/mask_animal_selection_controller.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_canvas.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/util/extensions.h"

namespace {

constexpr int ROW_COUNT = 3, VISIBLE_COLUMNS = 4;
constexpr Vec2 CELL{390, 480};                 // canvas units from one to the next
constexpr float GAP = 20;                      // of them between two
constexpr float SCROLL_MOVE_DELTA = 1070;      // units a second
constexpr float AT_REST = 150, ARRIVED = 1;    // units a second; units
constexpr float ONWARD = 0.49f;                // columns that an arrow adds, so that a tap on it brings the next one
constexpr float UP_DELAY = 0.35f, UP_TIME = 0.65f, TRANSITION_TIME = 1;
constexpr Vec2 MASK_PLACE{0, 0.9f};            // from the face's bone

}  // namespace

// ---- A cell ----

void MaskSelectionAnimal::InitActive(AnimalTypes type, const PictureAsset& place, const AnimationReference& idle) {
  AnimalType = type;
  background->picture = place;
  AnimalSkinsManager::Instance().SetSkin(type, *animal);
  const std::shared_ptr<Material> mask = AnimalBehaviour::TryLoadMask(type);
  hasMask = mask != nullptr;
  if (mask) existingMask->picture = PictureAsset(mask->mainPicture);
  // A random start keeps friends with the same idle animation from moving in step.
  animal->Animations().Set(0, idle, true).SetTrackTime(Random::Range(0.0f, 1.0f));
  // This comes last, as ShowCell reads both AnimalType and hasMask.
  ShowCell(true);
}

void MaskSelectionAnimal::InitInactive(const PictureAsset& place) {
  constexpr float INACTIVE_ALPHA_VAL = 0.4f;
  ShowCell(false);
  background->picture = place;
  background->SetColor(Color::WHITE.WithAlpha(INACTIVE_ALPHA_VAL));
}

void MaskSelectionAnimal::ShowCell(bool isShown) {
  // A free place keeps the type None, so it stays empty and can't be tapped even when
  // ResetSelection shows every cell.
  const bool isActive = isShown && AnimalType != AnimalTypes::None;
  animal->Object()->SetActive(isActive);
  existingMask->Object()->SetActive(isActive && hasMask);
  button->SetInteractable(isActive);
}

float MaskSelectionAnimal::Scale() const { return 100 * animal->scale * Object()->LocalScale().x * button->Box()->Canvas()->ScaleFactor(); }

/// The mask stays on the face.
void MaskSelectionAnimal::LateStep() {
  if (!existingMask->Object()->IsActive()) return;
  const Skeleton::BonePose& face = animal->Pose().Bone(animal->Data().FindBone("face"));
  // The face's pose is in the skeleton's units; 100 times the animal's scale brings it to those of
  // the canvas. This runs in the late step, to follow the pose of the frame.
  existingMask->Box()->SetAnchoredPosition(animal->Box()->AnchoredPosition() + face.ToSkeleton(MASK_PLACE) * 100 * animal->scale);
  existingMask->Object()->SetLocalAngle(face.Angle());
}

// ---- The grid ----

MaskAnimalSelectionController::Place MaskAnimalSelectionController::PlaceOf(int index) {
  // Index 5 lands in column 1, row 1.
  if (index < ROW_COUNT * VISIBLE_COLUMNS) return {index % VISIBLE_COLUMNS, index / VISIBLE_COLUMNS};
  // Index 12 opens column 4 at row 0, and 13 goes below it.
  return {index / ROW_COUNT, index % ROW_COUNT};
}

void MaskAnimalSelectionController::FirstFrame() {
  std::vector<AnimalTypes> available;
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None && AnimalDataManager::Instance().GetAnimalLifeType(type) == AnimalLifeTypes::Adult) available.push_back(type);
  // Rounded up to whole columns: 14 friends need 5, which leaves one free place, while 7 still get
  // 4 columns with five free.
  const int count = int(available.size()), columns = std::max(VISIBLE_COLUMNS, (count + ROW_COUNT - 1) / ROW_COUNT);
  for (int i = 0; i < columns * ROW_COUNT; ++i) AddCell(i, i < count ? available[size_t(i)] : AnimalTypes::None);
  scrollArea->content->SetSize(CELL * Vec2(float(columns), ROW_COUNT));
  leftButton->WhilePointerDown = [this] { Scroll(1); };
  rightButton->WhilePointerDown = [this] { Scroll(-1); };
  for (const Ref<HoldButton>& arrow : {leftButton, rightButton}) arrow->Object()->SetActive(columns > VISIBLE_COLUMNS);
}

void MaskAnimalSelectionController::AddCell(int index, AnimalTypes type) {
  auto* made = cell.Instantiate<MaskSelectionAnimal>(scrollArea->content->Object());
  if (!made) return;
  const Place place = PlaceOf(index);
  // Half the gap goes before the cell: index 5 lies at 400, -490. Rows go down, hence the minus.
  made->Find<UiRect>()->SetAnchoredPosition({float(place.column) * CELL.x + GAP / 2, -float(place.row) * CELL.y - GAP / 2});
  if (type == AnimalTypes::None) made->InitInactive(freePlace);
  else made->InitActive(type, GetRandomItemFromList(selectionBackgrounds), GetRandomItemFromList(animalIdleAnimations));
  made->button->onClick.Add(this, [this, made] { OnAnimalSelected.Raise(made); });
  selectionAnimals.push_back(made);
}

void MaskAnimalSelectionController::Scroll(float direction) {
  scrollArea->Stop();
  onward = direction * ONWARD;
  UiRect& content = *scrollArea->content;
  // With a view of 1560 and five columns, 1950 wide, the limit is -390. If the content is narrower
  // than the view this is positive, and the min below makes it 0, so that the clamp keeps a valid
  // range.
  const float least = scrollArea->Box()->Width() - content.Width(), at = content.AnchoredPosition().x + direction * SCROLL_MOVE_DELTA * Clock::DeltaTime();
  content.SetAnchoredPosition({std::clamp(at, std::min(least, 0.0f), 0.0f), content.AnchoredPosition().y});
}

void MaskAnimalSelectionController::SnapToColumn() {
  // After a drag the nearest column counts, not the direction of the last arrow.
  if (scrollArea->IsDragged()) onward = 0;
  if (scrollArea->IsDragged() || std::abs(scrollArea->Velocity().x) > AT_REST) return;
  UiRect& content = *scrollArea->content;
  const float at = content.AnchoredPosition().x, least = std::min(scrollArea->Box()->Width() - content.Width(), 0.0f);
  // A short tap on the right arrow leaves the grid at about -18: -0.05 - 0.49 rounds to -1, so it
  // goes on to -390. There -1.49 still rounds to -1 and it rests; with half a column or more it
  // could run on.
  const float way = std::clamp(std::round(at / CELL.x + onward) * CELL.x, least, 0.0f) - at;
  // Beyond either end nothing is done here.
  if (std::abs(way) < ARRIVED || at > 0 || at < least) return;
  scrollArea->Stop();
  const float step = SCROLL_MOVE_DELTA * Clock::DeltaTime();
  // The step is capped by the way that is left, so the grid doesn't overshoot and swing around the
  // column.
  content.SetAnchoredPosition({at + std::clamp(way, -step, step), content.AnchoredPosition().y});
}

void MaskAnimalSelectionController::FrameStep() {
  // While an arrow is held, snapping would work against its scrolling.
  if (!leftButton->IsPointerDown && !rightButton->IsPointerDown) SnapToColumn();
}

void MaskAnimalSelectionController::HideAllCells() {
  // The buttons go dead at once, though the grid waits before it rises, so no second friend can be
  // chosen meanwhile.
  for (const Ref<MaskSelectionAnimal>& one : selectionAnimals) one->ShowCell(false);
  Tweens::Cancel(backgroundObject->Object());
  backgroundObject->MoveTo({0, backgroundObject->Height()}, UP_TIME).SetEase(Ease::InSine).SetDelay(UP_DELAY).OnComplete([this] {
    backgroundObject->Object()->SetActive(false);
  });
}

void MaskAnimalSelectionController::ResetSelection() {
  backgroundObject->Object()->SetActive(true);
  for (const Ref<MaskSelectionAnimal>& one : selectionAnimals) one->ShowCell(true);
  // A rise that is still under way would otherwise work against the descent and switch the grid
  // off at its end.
  Tweens::Cancel(backgroundObject->Object());
  backgroundObject->MoveTo({0, 0}, TRANSITION_TIME).SetEase(Ease::InSine);
}

REGISTER_COMPONENT(MaskSelectionAnimal, MaskAnimalSelectionController)
