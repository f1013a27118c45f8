#include "game/minigames/coloring/coloring_ui_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"

namespace {
constexpr float PATTERN_SIZE = 78;             // canvas units: within the round button
constexpr float FIRST_DELAY = 0.5f, NEXT_DELAY = 0.07f, GROW_TIME = 0.5f;      // of the page buttons, seconds
}

void ColoringUIController::Init(const std::vector<DrawingData>& drawings) {
  float delay = FIRST_DELAY;
  for (const DrawingData& page : drawings) {
    SceneObject* button = drawingButton.Instantiate(drawingsContent.Get());
    pages[page.paintingIndex] = button;
    button->FindChild("Picture")->Find<UiImage>()->picture = page.drawingSprite;
    button->Find<UiButton>()->onClick.Add(this, [this, index = page.paintingIndex] {
      SoundController::PlayUISound(UISounds::ButtonClick);
      OnDrawingOpen.Raise(index);
    });
    button->SetLocalScale(0);
    Tweens::Scale(button, 1, GROW_TIME).SetDelay(delay).SetEase(Ease::OutBounce);
    delay += NEXT_DELAY;
  }
}

void ColoringUIController::ShowStars(const std::vector<int>& paintings) {
  for (int index : paintings)
    if (auto page = pages.find(index); page != pages.end()) page->second->FindChild("Star")->SetActive(true);
}

void ColoringUIController::BeginPainting(const ColoringBook& book, bool hasStar) {
  uiSelection->Destroy();
  SetGameUIStatus(true);
  starButton->Object()->SetActive(hasStar);
  for (const PaletteColorData& row : book.drawingColors) {
    UiButton* button = AddPaletteButton(colorParent.Get(), row.color, {});
    button->onClick.Add(this, [this, button, color = row.color] {
      lastColor = button;
      Mark(button);
      OnPaletteColorButtonClick.Raise(color);
    });
    if (!lastColor) lastColor = button;
  }
  for (const PaletteEffectData& row : book.drawingEffects) {
    UiButton* button = AddPaletteButton(effectsParent.Get(), row.color, row.pattern);
    button->onClick.Add(this, [this, button, row] {
      lastEffect = button;
      Mark(button);
      OnPaletteEffectButtonClick.Raise(row);
    });
    if (!lastEffect) lastEffect = button;
  }
  SelectPencilTool();
  SelectColorsTab();
}

UiButton* ColoringUIController::AddPaletteButton(SceneObject* page, const Color& color, const PictureAsset& pattern) {
  SceneObject* button = paletteButton.Instantiate(page);
  UiImage* paint = button->FindChild("Paint")->Find<UiImage>();
  if (pattern) {
    paint->picture = pattern;
    paint->Box()->SetSize({PATTERN_SIZE, PATTERN_SIZE});
  }
  paint->SetColor(color);
  return button->Find<UiButton>();
}

void ColoringUIController::Mark(UiButton* button) {
  paletteMark->SetParent(button->Object(), false);
  paletteMark->SetLocalPosition({});
  paletteMark->SetActive(true);
}

void ColoringUIController::SelectPaintingTool(PaintingTools tool) {
  pencilMark->SetActive(tool == PaintingTools::Pencil);
  brushMark->SetActive(tool == PaintingTools::Brush);
  bucketMark->SetActive(tool == PaintingTools::Bucket);
  OnPaintingToolSelect.Raise(tool);
}

void ColoringUIController::UpdateTabsAndContent(PaletteTypes type) {
  colorParent->SetActive(type == PaletteTypes::Color);
  effectsParent->SetActive(type == PaletteTypes::Effect);
  if (UiButton* last = (type == PaletteTypes::Color ? lastColor : lastEffect).Get()) last->Click();
}

REGISTER_COMPONENT(ColoringUIController)
