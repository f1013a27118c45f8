/*
 * Lays out, measures and draws a text, and finds links and carets in it. Style gathers the fields
 * into one style, Laid applies it to the layout at the rectangle's present size, and drawing and
 * lookups go through that, so they agree. Measuring uses a second layout. Enabled texts are listed
 * in `shown`, where NoticeChanges looks for changes that need a new layout pass.
 */
#include "engine/ui/ui_text.h"
#include "engine/ui/layout_pass.h"
#include "engine/ui/ui_layout.h"

namespace {

std::vector<UiText*> shown;

bool DecidesOnSizes(const UiText* text) {
  for (const SceneObject* at = text->Object(); at; at = at->Parent()) {
    // One fitting or size-giving component on the object itself or anywhere above is enough.
    if (auto* fit = at->Find<UiFit>(); fit && (fit->width || fit->height)) return true;
    if (auto* layout = at->Find<UiLayout>(); layout && (layout->fitWidth || layout->fitHeight || layout->sizesWidth || layout->sizesHeight)) return true;
  }
  return false;
}

}  // namespace

void UiText::Enabled() {
  UiGraphic::Enabled();
  shown.push_back(this);
}

void UiText::Disabled() {
  UiGraphic::Disabled();
  std::erase(shown, this);
}

// NoticeChanges follows these pointers, so none may outlive its text; erasing one that is gone
// already does nothing.
UiText::~UiText() { std::erase(shown, this); }

void UiText::NoticeChanges() {
  for (UiText* one : shown) {
    // Only the text and the font size, in steps of a sixteenth, are watched; other fields don't
    // mark sizes here.
    size_t now = std::hash<std::string_view>()(one->text) + size_t(one->fontSize * 16);
    if (std::exchange(one->seen, now) != now && DecidesOnSizes(one)) UiLayoutPass::MarkSize();
  }
}

const TextStyle& UiText::Style() const {
  if (style.font != font.Shared()) style.font = font.Shared();
  style.size = fontSize;
  style.smallestSize = bestFit ? smallestSize : 0;
  style.bold = bold;
  style.wrap = wrap;
  style.rich = rich;
  style.align = AlignShare(align);
  style.lineSpacing = lineSpacing;
  style.color = color.WithAlpha(1);              // fading needs no new layout
  style.outline = outlineColor;
  style.outlineWidth = outlineWidth;
  if (style.sprites != sprites) style.sprites = sprites;
  return style;
}

const TextLayout& UiText::Laid() const {
  layout.Set(text, Style(), Box()->Size());
  return layout;
}

void UiText::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  if (text.empty()) return;
  Mat34 corner = world;
  corner.origin = world.Point(Box()->LocalArea().Min());
  // The style's colour is opaque, so the text's own alpha comes in here, multiplied with the
  // tint's.
  Laid().Draw(painter, corner, tint.WithAlpha(tint.a * color.a));
}

Vec2 UiText::NaturalSize(float width) const {
  Style();
  // Changes the shared style just for this measurement; the next call of Style() sets both fields
  // again.
  style.smallestSize = 0;
  if (width <= 0) style.wrap = false;
  measure.Set(text, style, {width, 0});
  Vec2 size = measure.Size();
  return {std::ceil(size.x), size.y};            // a width that wraps nothing when it is given back
}

float UiText::PreferredHeight() const { return NaturalSize(Box()->Width()).y; }
float UiText::FittedSize() const { return Laid().LetterSize(); }

std::string UiText::LinkAt(Vec2 pixels) const {
  if (!rich) return {};
  // The layout counts from the lower left corner, the rectangle from its pivot.
  return Laid().LinkAt(Box()->FromScreen(pixels) - Box()->LocalArea().Min());
}

Rect UiText::CaretAt(size_t byte) const {
  TextLayout::Caret caret = Laid().CaretAt(byte);
  Vec2 bottom = Box()->LocalArea().Min() + caret.bottom;
  return {bottom.x, bottom.y, 0, caret.height};
}

size_t UiText::ByteAt(Vec2 pixels) const { return Laid().ByteAt(Box()->FromScreen(pixels) - Box()->LocalArea().Min()); }

// The plain search comes first and spares texts without links the layout.
bool UiText::TakesClick(const PointerEvent& event) const { return text.find("<link") != text.npos && !LinkAt(event.pressPosition).empty(); }

void UiText::OnPointerClick(const PointerEvent& event) {
  std::string link = LinkAt(event.pressPosition);
  if (!link.empty()) onLink.Raise(link);
}
