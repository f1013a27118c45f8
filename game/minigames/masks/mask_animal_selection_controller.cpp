#include "game/minigames/masks/mask_animal_selection_controller.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_canvas.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/progress/animal_data_manager.h"

namespace {

constexpr int ROW_COUNT = 3, FIRST_COLUMNS = 4;
constexpr Vec2 CELL{390, 480};                 // canvas units from one to the next
constexpr float GAP = 20;                      // of them between two
constexpr float HEIGHT = 1440, SMALLEST = 0.9f, LARGEST = 2;        // of them for all rows; of the cells' own size
constexpr float SCROLL_MOVE_DELTA = 1070;      // units a second
constexpr float AT_REST = 150, ARRIVED = 1;    // units a second; units
constexpr float UP_DELAY = 0.35f, UP_TIME = 0.65f, TRANSITION_TIME = 1;
constexpr Vec2 MASK_PLACE{0, 0.9f};            // from the face's bone

}  // namespace

// ---- A cell ----

void MaskSelectionAnimal::InitActive(AnimalTypes type, const AnimationReference& idle) {
  AnimalType = type;
  AnimalSkinsManager::Instance().SetSkin(type, *animal);
  const std::shared_ptr<Material> mask = AnimalBehaviour::TryLoadMask(type);
  hasMask = mask != nullptr;
  if (mask) existingMask->picture = PictureAsset(mask->mainPicture);
  animal->Animations().Set(0, idle, true).SetTrackTime(Random::Range(0.0f, 1.0f));
  ShowCell(true);
}

void MaskSelectionAnimal::InitInactive(const PictureAsset& place) {
  constexpr float INACTIVE_ALPHA_VAL = 0.7f;
  ShowCell(false);
  background->picture = place;
  background->SetColor(Color::WHITE.WithAlpha(INACTIVE_ALPHA_VAL));
}

void MaskSelectionAnimal::ShowCell(bool isShown) {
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
  existingMask->Box()->SetAnchoredPosition(animal->Box()->AnchoredPosition() + face.ToSkeleton(MASK_PLACE) * 100 * animal->scale);
  existingMask->Object()->SetLocalAngle(face.Angle());
}

// ---- The grid ----

MaskAnimalSelectionController::Place MaskAnimalSelectionController::PlaceOf(int index) {
  if (index < ROW_COUNT * FIRST_COLUMNS) return {index % FIRST_COLUMNS, index / FIRST_COLUMNS};
  return {index / ROW_COUNT, index % ROW_COUNT};
}

MaskAnimalSelectionController::Place MaskAnimalSelectionController::PlaceAmongFew(int index) const {
  return rows < ROW_COUNT ? Place{index % columns, index / columns} : PlaceOf(index);
}

void MaskAnimalSelectionController::FirstFrame() {
  std::vector<AnimalTypes> available;
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None && AnimalDataManager::Instance().GetAnimalLifeType(type) == AnimalLifeTypes::Adult) available.push_back(type);
  const int count = int(available.size());
  rows = std::clamp((count + FIRST_COLUMNS - 1) / FIRST_COLUMNS, 1, ROW_COUNT);
  columns = std::max(rows < ROW_COUNT ? 1 : FIRST_COLUMNS, (count + rows - 1) / rows);
  for (int i = 0; i < columns * rows; ++i) AddCell(i, i < count ? available[size_t(i)] : AnimalTypes::None);
  leftButton->WhilePointerDown = [this] { Scroll(1); };
  rightButton->WhilePointerDown = [this] { Scroll(-1); };
  FitToScreen();
}

void MaskAnimalSelectionController::AddCell(int index, AnimalTypes type) {
  auto* made = cell.Instantiate<MaskSelectionAnimal>(scrollArea->content->Object());
  if (!made) return;
  const Place place = PlaceAmongFew(index);
  if (!selectionBackgrounds.empty()) made->background->picture = selectionBackgrounds[size_t(place.column + 2 * place.row) % selectionBackgrounds.size()];
  if (type == AnimalTypes::None) made->InitInactive(freePlace);
  else made->InitActive(type, animalIdleAnimations.empty() ? AnimationReference{{}, "idle"} : Random::Pick(animalIdleAnimations));
  made->button->onClick.Add(this, [this, made] { OnAnimalSelected.Raise(made); });
  selectionAnimals.push_back(made);
}

/// The cells are as large as their number and the screen allow, and so is the window onto them. Arrows are for what doesn't fit.
void MaskAnimalSelectionController::FitToScreen() {
  constexpr float BUTTONS = 490, EDGES = 330;  // canvas units beside the grid, for the way home and the arrows; for one row between them
  const float room = scrollArea->Box()->ParentRect()->Width() - (rows == 1 ? EDGES : BUTTONS);
  if (room == shownWidth) return;
  shownWidth = room;
  size = std::min(room / (CELL.x * float(columns)), HEIGHT / (CELL.y * float(rows)));
  size = size < SMALLEST ? 1 : std::min(size, LARGEST);        // rather some to scroll to than small ones
  const float whole = CELL.x * size * float(columns);
  scrollArea->content->SetSize({whole, CELL.y * size * float(rows)});
  for (size_t i = 0; i < selectionAnimals.size(); ++i) {
    const Place place = PlaceAmongFew(int(i));
    selectionAnimals[i]->Object()->SetLocalScale(size);
    selectionAnimals[i]->Find<UiRect>()->SetAnchoredPosition(Vec2(float(place.column) * CELL.x + GAP / 2, -float(place.row) * CELL.y - GAP / 2) * size);
  }
  scrollArea->Box()->SetWidth(std::min(room, whole));
  for (const Ref<HoldButton>& arrow : {leftButton, rightButton}) arrow->Object()->SetActive(whole > room + 1);
}

void MaskAnimalSelectionController::Scroll(float direction) {
  scrollArea->Stop();
  UiRect& content = *scrollArea->content;
  const float least = scrollArea->Box()->Width() - content.Width(), at = content.AnchoredPosition().x + direction * SCROLL_MOVE_DELTA * Clock::DeltaTime();
  content.SetAnchoredPosition({std::clamp(at, std::min(least, 0.0f), 0.0f), content.AnchoredPosition().y});
}

void MaskAnimalSelectionController::SnapToColumn() {
  if (scrollArea->IsDragged() || std::abs(scrollArea->Velocity().x) > AT_REST) return;
  UiRect& content = *scrollArea->content;
  const float at = content.AnchoredPosition().x, least = std::min(scrollArea->Box()->Width() - content.Width(), 0.0f);
  const float way = std::clamp(std::round(at / (CELL.x * size)) * CELL.x * size, least, 0.0f) - at;
  if (std::abs(way) < ARRIVED || at > 0 || at < least) return;
  scrollArea->Stop();
  const float step = SCROLL_MOVE_DELTA * Clock::DeltaTime();
  content.SetAnchoredPosition({at + std::clamp(way, -step, step), content.AnchoredPosition().y});
}

void MaskAnimalSelectionController::FrameStep() {
  FitToScreen();
  if (!leftButton->IsPointerDown && !rightButton->IsPointerDown) SnapToColumn();
}

void MaskAnimalSelectionController::HideAllCells() {
  for (const Ref<MaskSelectionAnimal>& one : selectionAnimals) one->ShowCell(false);
  Tweens::Cancel(backgroundObject->Object());
  backgroundObject->MoveTo({0, backgroundObject->Height()}, UP_TIME).SetEase(Ease::InSine).SetDelay(UP_DELAY).OnComplete([this] {
    backgroundObject->Object()->SetActive(false);
  });
}

void MaskAnimalSelectionController::ResetSelection() {
  backgroundObject->Object()->SetActive(true);
  for (const Ref<MaskSelectionAnimal>& one : selectionAnimals) one->ShowCell(true);
  Tweens::Cancel(backgroundObject->Object());
  backgroundObject->MoveTo({0, 0}, TRANSITION_TIME).SetEase(Ease::InOutSine);
}

REGISTER_COMPONENT(MaskSelectionAnimal, MaskAnimalSelectionController)
