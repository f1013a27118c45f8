#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_layout.h"
#include "engine/ui/ui_scroll_view.h"
#include "game/frame/ui/hold_button.h"
#include "game/frame/ui/item_button.h"
#include "game/frame/ui/ui_burst.h"
#include "game/minigames/coloring/collectable_star_button.h"
#include "game/minigames/coloring/drawing_data.h"

BOOST_DEFINE_ENUM_CLASS(PaintingTools, Pencil, Brush, Bucket)
BOOST_DEFINE_ENUM_CLASS(PaletteTypes, Color, Effect)

/// A page to choose.
class DrawingSelectButton : public ItemButton {
 public:
  void SetData(const DrawingData& page);
  void ShowStar() { starImage->SetActive(true); }        // one hides on this page
  void Click();                                // for its button

  Event<int> OnDrawingOpen;                    // the page's number

  Ref<UiImage> drawingImage;
  Ref<SceneObject> starImage;

  BOOST_DESCRIBE_CLASS(DrawingSelectButton, (ItemButton), (Click, drawingImage, starImage), (), ())

 private:
  int index = 0;
};

/// Where a colour of the palette lies: the middle column stands half a row higher, so that all are as far apart as small fingers
/// need. It catches what is nearer to it than to its neighbours.
class HoneycombCell : public UiGraphic {
 public:
  static Vec2 PlaceOf(int index);
  void Draw(Painter&, const Mat34&, const Color&) override {}
  bool Catches(Vec2 at) const override;

  BOOST_DESCRIBE_CLASS(HoneycombCell, (UiGraphic), (), (), ())
};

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

  Ref<SceneObject> uiGame, uiSelection;
  Ref<UiLayout> drawingsContent;
  Ref<SceneObject> guest;                      // a friend, where the lower row has a page less
  Ref<UiScrollView> scrollRect;
  Ref<HoldButton> scrollBackButton, scrollForwardButton;       // for more pages than fit
  Ref<UiButton> btnPencil, btnBrush, btnBucket, colorsTabButton, effectsTabButton;
  Template drawingButton{"coloring/page_button"}, paletteButton{"coloring/palette_button"};
  Ref<SceneObject> colorParent, effectsParent, paletteMark;
  Ref<UiBurst> splash;                         // out of the chosen colour
  std::vector<Ref<UiImage>> toolPaints;        // what of the tools has that colour
  Ref<CollectableStarButton> starButton;

  BOOST_DESCRIBE_CLASS(ColoringUIController, (Component),
                       (SelectPencilTool, SelectBrushTool, SelectBucketTool, SelectColorsTab, SelectEffectsTab, uiGame, uiSelection, drawingsContent, guest,
                        scrollRect, scrollBackButton, scrollForwardButton, btnPencil, btnBrush, btnBucket, colorsTabButton, effectsTabButton,
                        drawingButton, paletteButton, colorParent, effectsParent, paletteMark, splash, toolPaints, starButton), (), ())

 private:
  void SelectPaintingTool(PaintingTools tool);
  void UpdateTabsAndContent(PaletteTypes type);
  UiButton* AddPaletteButton(SceneObject* page, const Color& color, const PictureAsset& pattern);
  void Choose(UiButton* button, const Color& color);

  void EnlargePages();
  void Scroll(float direction);
  static void MarkChosen(UiButton& button, bool isChosen);

  std::map<int, Ref<DrawingSelectButton>> pages;         // by the page's number
  Ref<UiButton> lastColor, lastEffect;         // chosen on each tab
};
