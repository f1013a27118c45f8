#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/minigames/coloring/collectable_star_button.h"
#include "game/minigames/coloring/drawing_data.h"

enum class PaintingTools { Pencil, Brush, Bucket };
BOOST_DESCRIBE_ENUM(PaintingTools, Pencil, Brush, Bucket)
enum class PaletteTypes { Color, Effect };
BOOST_DESCRIBE_ENUM(PaletteTypes, Color, Effect)

/// The choice of pages, and then tools and colours beside the page.
class ColoringUIController : public Component {
 public:
  void Init(const std::vector<DrawingData>& drawings);
  void ShowStars(const std::vector<int>& paintings);           // on the buttons of pages that hold one
  /// A page is open: the choice goes, the tools come.
  void BeginPainting(const ColoringBook& book, bool hasStar);
  void SetGameUIStatus(bool shown) { uiGame->SetActive(shown); }

  // ---- For its buttons ----
  void SelectPencilTool() { SelectPaintingTool(PaintingTools::Pencil); }
  void SelectBrushTool() { SelectPaintingTool(PaintingTools::Brush); }
  void SelectBucketTool() { SelectPaintingTool(PaintingTools::Bucket); }
  void SelectColorsTab() { UpdateTabsAndContent(PaletteTypes::Color); }
  void SelectEffectsTab() { UpdateTabsAndContent(PaletteTypes::Effect); }

  Event<int> OnDrawingOpen;                    // a page's number
  Event<PaintingTools> OnPaintingToolSelect;
  Event<const Color&> OnPaletteColorButtonClick;
  Event<const PaletteEffectData&> OnPaletteEffectButtonClick;

  Ref<SceneObject> uiGame, uiSelection, drawingsContent;
  Template drawingButton{"coloring/page_button"}, paletteButton{"coloring/palette_button"};
  Ref<SceneObject> pencilMark, brushMark, bucketMark;          // around the chosen tool
  Ref<SceneObject> colorParent, effectsParent, paletteMark;
  Ref<CollectableStarButton> starButton;

  BOOST_DESCRIBE_CLASS(ColoringUIController, (Component),
                       (SelectPencilTool, SelectBrushTool, SelectBucketTool, SelectColorsTab, SelectEffectsTab, uiGame, uiSelection, drawingsContent,
                        drawingButton, paletteButton, pencilMark, brushMark, bucketMark, colorParent, effectsParent, paletteMark, starButton), (), ())

 private:
  void SelectPaintingTool(PaintingTools tool);
  void UpdateTabsAndContent(PaletteTypes type);
  UiButton* AddPaletteButton(SceneObject* page, const Color& color, const PictureAsset& pattern);
  void Mark(UiButton* button);

  std::map<int, Ref<SceneObject>> pages;       // buttons by the page's number
  Ref<UiButton> lastColor, lastEffect;         // chosen on each tab
};
