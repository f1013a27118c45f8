/*
 * Builds the choice of pages, then replaces it with the painting tools and palette once a page is
 * opened. Taps on page buttons are passed on as this controller's own event, and tools, colours
 * and effects are reported the same way, so the listener does the painting. The choice must be
 * filled before stars are shown, as they are looked up among its buttons. The last colour and the
 * last effect are remembered apart, so each tab can return to its own.
 */
#include "game/minigames/coloring/coloring_ui_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/aspect_ratio.h"

namespace {
constexpr Vec2 PALETTE_STEP{170, 197};         // canvas units from column to column, from row to row: 9 mm on a phone
constexpr int PALETTE_COLUMNS = 3;
constexpr float PATTERN_SIZE = 104;            // canvas units: within the round button
constexpr size_t DEFAULT_DRAWINGS_COUNT = 6;                   // pages that fit
constexpr float LARGEST_PAGE = 1.72f, BESIDE_PAGES = 420;      // of its own size; canvas units
constexpr float SCROLL_SPEED = 800;                            // canvas units a second
constexpr float FIRST_DELAY = 0.5f, NEXT_DELAY = 0.07f, GROW_TIME = 0.5f;      // of the page buttons, seconds
}

void DrawingSelectButton::SetData(const DrawingData& page) {
  index = page.paintingIndex;
  drawingImage->picture = page.drawingSprite;
}

void DrawingSelectButton::Click() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  OnDrawingOpen.Raise(index);
}

// ---- A colour ----

Vec2 HoneycombCell::PlaceOf(int index) {
  // The middle column stands half a step higher, which makes the honeycomb. Index 0 is at (-170,
  // 0), index 1 at (0, 98.5) and index 4, in the next row, at (0, -98.5).
  const int column = index % PALETTE_COLUMNS, row = index / PALETTE_COLUMNS;
  return PALETTE_STEP * Vec2(float(column - 1), (column == 1 ? 0.5f : 0) - float(row));
}

bool HoneycombCell::Catches(Vec2 at) const {
  // A slanted side runs halfway to the neighbour at (170, 98.5), at right angles to the way there.
  // The midpoint (85, 49.25) gives 19301.125, just the limit. The absolute values fold all four
  // slanted sides into this one test.
  const Vec2 neighbour = PALETTE_STEP * Vec2(1, 0.5f);
  return std::abs(at.x) * neighbour.x + std::abs(at.y) * neighbour.y <= neighbour.LengthSquared() / 2;
}

// ---- The choice ----

void ColoringUIController::Init(const std::vector<DrawingData>& drawings) {
  float delay = FIRST_DELAY;
  for (const DrawingData& page : drawings) {
    auto* button = drawingButton.Instantiate<DrawingSelectButton>(drawingsContent->Object());
    if (!button) continue;
    button->SetData(page);
    button->OnDrawingOpen.Add(this, [this](int index) { OnDrawingOpen.Raise(index); });
    pages[page.paintingIndex] = button;
    button->Object()->SetLocalScale(0);
    Tweens::Scale(button->Object(), 1, GROW_TIME).SetDelay(delay).SetEase(Ease::OutBounce);
    // Buttons pop up one after another, at 0.5, 0.57 and 0.64 seconds; one that could not be made
    // takes no turn.
    delay += NEXT_DELAY;
  }
  const bool scrolls = drawings.size() > DEFAULT_DRAWINGS_COUNT;
  // Two rows, so the columns are half the count rounded up: 7 pages need 4 columns, and the
  // content becomes 4.4 cells wide, a tenth of it for gaps.
  if (scrolls) drawingsContent->Box()->SetWidth(drawingsContent->cell.x * 1.1f * float((drawings.size() + 1) / 2));
  if (scrolls) scrollRect->SetHorizontalPosition(0);
  scrollRect->SetEnabled(scrolls);             // else they stay in the middle
  for (const Ref<HoldButton>& arrow : {scrollBackButton, scrollForwardButton}) arrow->Object()->SetActive(scrolls);
  // Back moves the content to the right, which brings earlier pages into view.
  scrollBackButton->WhilePointerDown = [this] { Scroll(1); };
  scrollForwardButton->WhilePointerDown = [this] { Scroll(-1); };
  // Behind the last page in the order, so that with an odd count the guest takes the place left
  // over in the second row.
  guest->SetAsLastSibling();
  if (scrolls) return guest->SetActive(drawings.size() % 2 == 1);
  EnlargePages();
  AspectRatioListener::OnAspectRatioChanged.Add(uiSelection.Get(), [this](float) { EnlargePages(); });         // while it is there
}

/// In one row or two, whatever lets them be larger.
void ColoringUIController::EnlargePages() {
  const int count = int(pages.size());
  const Vec2 room = scrollRect->Box()->Size() - Vec2(BESIDE_PAGES, 0), page = drawingsContent->cell + drawingsContent->spacing;
  float largest = 0;
  for (int rows : {1, 2}) {
    // The tighter of width and height decides, with columns rounded up. Six pages of 300 by 300 in
    // a room of 1800 by 800 get min(1, 2.67) = 1 in one row and min(2, 1.33) = 1.33 in two, so two
    // rows win. On a tie one row stays.
    const float size = std::min(room.x / (page.x * float((count + rows - 1) / rows)), room.y / (page.y * float(rows)));
    if (size <= largest) continue;
    largest = size;
    drawingsContent->rows = rows;
  }
  drawingsContent->Object()->SetLocalScale(std::min(largest, LARGEST_PAGE));
  guest->SetActive(drawingsContent->rows == 2 && count % 2 == 1);
}

void ColoringUIController::Scroll(float direction) {
  UiRect* content = drawingsContent->Box();
  // Scaled by the frame's time, so holding an arrow scrolls equally fast at any frame rate.
  content->SetAnchoredPosition(content->AnchoredPosition() + Vec2(direction * SCROLL_SPEED * Clock::DeltaTime(), 0));
}

void ColoringUIController::ShowStars(const std::vector<int>& paintings) {
  for (int index : paintings)
    if (auto page = pages.find(index); page != pages.end()) page->second->ShowStar();
}

// ---- Tools and colours ----

void ColoringUIController::BeginPainting(const ColoringBook& book, bool hasStar) {
  uiSelection->SetActive(false);               // else it would be seen for one more frame, over the page
  uiSelection->Destroy();
  SetGameUIStatus(true);
  starButton->Object()->SetActive(hasStar);
  for (const PaletteColorData& row : book.drawingColors) {
    UiButton* button = AddPaletteButton(colorParent.Get(), row.color, {});
    // The colour is copied into the handler, which is called long after this loop is over.
    button->onClick.Add(this, [this, button, color = row.color] {
      lastColor = button;
      Choose(button, color);
      OnPaletteColorButtonClick.Raise(color);
    });
    // The first of each kind stands in as the last one chosen, so a tab has something to click
    // before the player has picked anything.
    if (!lastColor) lastColor = button;
  }
  for (const PaletteEffectData& row : book.drawingEffects) {
    UiButton* button = AddPaletteButton(effectsParent.Get(), row.color, row.pattern);
    button->onClick.Add(this, [this, button, row] {
      lastEffect = button;
      Choose(button, row.color);
      OnPaletteEffectButtonClick.Raise(row);
    });
    if (!lastEffect) lastEffect = button;
  }
  SelectPencilTool();
  SelectColorsTab();
}

/// What is chosen has a ring.
void ColoringUIController::MarkChosen(UiButton& button, bool isChosen) {
  button.Object()->FindChild("Mark")->SetActive(isChosen);
}

UiButton* ColoringUIController::AddPaletteButton(SceneObject* page, const Color& color, const PictureAsset& pattern) {
  SceneObject* button = paletteButton.Instantiate(page);
  // The new button is already among the children, so the count less one is its index. Anything
  // else put under this parent would shift the cells.
  button->Find<UiRect>()->SetAnchoredPosition(HoneycombCell::PlaceOf(int(page->Children().size()) - 1));
  UiImage* paint = button->FindChild("Paint")->Find<UiImage>();
  // An effect shows its pattern within the button and its colour on the base as well; a plain
  // colour needs just the tint below.
  if (pattern) {
    paint->picture = pattern;
    paint->Box()->SetSize({PATTERN_SIZE, PATTERN_SIZE});
    button->FindChild("Base")->Find<UiImage>()->SetColor(color);
  }
  paint->SetColor(color);
  return button->Find<UiButton>();
}

void ColoringUIController::Choose(UiButton* button, const Color& color) {
  for (const Ref<UiImage>& paint : toolPaints) paint->SetColor(color);
  // One mark serves both tabs. It moves under the chosen button, so the former one needs no
  // clearing, and it is hidden along with that button's tab.
  paletteMark->SetParent(button->Object(), false);
  paletteMark->SetLocalPosition({});
  paletteMark->SetActive(true);
  splash->SetColor(color);
  splash->Play();
}

void ColoringUIController::SelectPaintingTool(PaintingTools tool) {
  // All three are set from the one tool, so no earlier ring can be left over.
  MarkChosen(*btnPencil, tool == PaintingTools::Pencil);
  MarkChosen(*btnBrush, tool == PaintingTools::Brush);
  MarkChosen(*btnBucket, tool == PaintingTools::Bucket);
  OnPaintingToolSelect.Raise(tool);
}

void ColoringUIController::UpdateTabsAndContent(PaletteTypes type) {
  MarkChosen(*colorsTabButton, type == PaletteTypes::Color);
  MarkChosen(*effectsTabButton, type == PaletteTypes::Effect);
  colorParent->SetActive(type == PaletteTypes::Color);
  effectsParent->SetActive(type == PaletteTypes::Effect);
  // Clicked as if by the player, so changing the tab also changes the paint, the tools' colour and
  // the mark to what was last used there.
  if (UiButton* last = (type == PaletteTypes::Color ? lastColor : lastEffect).Get()) last->Click();
}

REGISTER_COMPONENT(DrawingSelectButton, HoneycombCell, ColoringUIController)
