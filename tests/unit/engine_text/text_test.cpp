/*
 * Tests taking markup out of text, laying text out in lines, and drawing it. Most tests need only
 * the sizes and line counts that a layout reports, and take the width of a word from the layout
 * itself, so they don't depend on the measures of a font. The two drawing tests need an offscreen
 * context before the renderer is used. They draw through an overlay, read the frame back and count
 * its white pixels.
 */
#include <gtest/gtest.h>
#include "engine/data/picture_file.h"
#include "engine/render/offscreen.h"
#include "engine/render/renderer.h"
#include "engine/text/rich_text.h"
#include "engine/text/text_layout.h"

namespace {

// An area left at zero sets no limit, which is how the tests measure a text in one piece.
TextLayout Laid(std::string_view text, Vec2 area = {}, TextStyle style = {}) {
  TextLayout layout;
  layout.Set(text, style, area);
  return layout;
}

}  // namespace

// A "<" that does not open a tag stays as text, while a tag that is merely unknown is dropped and
// its content kept.
TEST(RichText, TagsAreTakenOutAndUnknownOnesToo) {
  const std::pair<const char*, const char*> cases[] = {
      {"plain", "plain"},
      {"<b>bold</b> and <i>slanted</i>", "bold and slanted"},
      {"<unknown>a</unknown><mspace=0.6em>12</mspace>", "a12"},
      {"a < b, <3, 1 <> 2, <b", "a < b, <3, 1 <> 2, <b"},
      {"one<br>two<sprite=0>", "one\ntwo"},
      {"<#ff0000>red</#ff0000>, <#>not", "red, not"},
      {"</b>closed <color=#ff0000><size=50%>never", "closed never"}};
  for (const auto& [text, plain] : cases) EXPECT_EQ(TextLayout::Plain(text), plain);

  const RichText rich = RichText::Parse("<size=60>a<size=50%>b</size>c</size><color=red>d</color>e<sprite index=3 tint=1>", 30, false, true);
  ASSERT_EQ(rich.runs.size(), 6u);
  // Sizes are factors of the 30 given to Parse: 60 is 2. The 50% counts from that 30 too, not from
  // the 60 around it, and closing the inner tag returns to 2.
  EXPECT_EQ(rich.runs[0].size, 2);
  EXPECT_EQ(rich.runs[1].size, 0.5f);
  EXPECT_EQ(rich.runs[2].size, 2);
  EXPECT_TRUE(rich.runs[3].hasColor);
  EXPECT_FALSE(rich.runs[4].hasColor);
  EXPECT_EQ(rich.runs[5].sprite, 3);
  EXPECT_TRUE(rich.runs[5].tinted);
}

TEST(TextLayout, BreaksLinesAtBlanksAndKeepsWordsWhole) {
  const float word = Laid("creature").Size().x;
  EXPECT_EQ(Laid("creature creature creature", {word * 1.5f, 0}).LineCount(), 3);
  EXPECT_EQ(Laid("creature creature creature", {word * 2.5f, 0}).LineCount(), 2);
  // The no-break space holds the first two words together, so the third goes to the second line.
  EXPECT_EQ(Laid("creature\u00a0creature creature", {word * 2.3f, 0}).LineCount(), 2);
  EXPECT_EQ(Laid("creature", {word * 0.6f, 0}).LineCount(), 2) << "a word without room is cut";
  // A line break at the very end opens one more line, and the blank line counts as well: 5.
  EXPECT_EQ(Laid("one\ntwo\n\nfour\n").LineCount(), 5);
  EXPECT_EQ(Laid("").LineCount(), 1);
  EXPECT_FLOAT_EQ(Laid("creature   ").Size().x, word) << "blanks at the end take no room";
}

TEST(TextLayout, ShrinksUntilItFits) {
  TextStyle style;
  style.size = 80;
  style.smallestSize = 10;
  const TextLayout fitted = Laid("A title that is too long", {300, 60}, style);
  // The size may go from 80 down to 10. Text that fits keeps 80, and text too large even at 10
  // says so through Fits.
  EXPECT_TRUE(fitted.Fits());
  EXPECT_LT(fitted.LetterSize(), 60);
  EXPECT_GT(fitted.LetterSize(), 20);
  EXPECT_LE(fitted.Size().x, 300.01f);
  EXPECT_LE(fitted.Size().y, 60.01f);
  EXPECT_EQ(Laid("OK", {300, 100}, style).LetterSize(), 80);
  EXPECT_FALSE(Laid("A title that is much too long", {20, 10}, style).Fits());
}

TEST(TextLayout, FindsLinksAndCarets) {
  TextStyle style;
  style.align = {0, 1};
  const TextLayout layout = Laid("See <link=\"terms\">our terms</link>\nhere", {1000, 500}, style);
  // Blanks at the end have no width, so start is where "See" ends; the 40 added reach past the
  // blank into the link. Heights count up from the bottom, so the first line lies just below 500.
  const float line = layout.Size().y / 2, start = Laid("See ", {}, style).Size().x;
  EXPECT_EQ(layout.LinkAt({start + 40, 500 - line / 2}), "terms");
  EXPECT_EQ(layout.LinkAt({5, 500 - line / 2}), "");
  EXPECT_EQ(layout.LinkAt({start + 40, 500 - line * 1.5f}), "");

  style.rich = false;
  const std::string text = "ab\u00e4cd\nef";
  const TextLayout field = Laid(text, {1000, 500}, style);
  // Places are bytes, not letters: the ä takes bytes 2 and 3, so 3 is no place for a caret. The
  // second line begins at 7, and 9 is the end of the text.
  for (size_t byte : {0, 1, 2, 4, 5, 7, 8, 9}) {
    const TextLayout::Caret caret = field.CaretAt(byte);
    EXPECT_EQ(field.ByteAt(caret.bottom + Vec2{0.5f, caret.height / 2}), byte);
  }
}

TEST(TextLayout, DigitsOfEqualWidthDontMove) {
  EXPECT_FLOAT_EQ(Laid("<mspace=0.6em>11:11</mspace>").Size().x, Laid("<mspace=0.6em>08:48</mspace>").Size().x);
  EXPECT_FLOAT_EQ(Laid("<mspace=0.6em>1234</mspace>").Size().x, 48 * 0.6f * 4);
}

TEST(TextLayout, LettersStayThroughTheFrameInWhichOthersNeedTheirRoom) {
  std::unique_ptr<OffscreenContext> context = OffscreenContext::Create(300, 300);
  ASSERT_TRUE(context);
  TextStyle style;
  TextLayout letter, others;
  const int overlay = Renderer::AddOverlay(0, [&](Painter& painter) {
    letter.Draw(painter, {});
    Mat34 outside;
    outside.origin.x = 1000;
    // Eight sizes of the alphabet want room after the H was drawn but before the frame ends. They
    // lie far outside the picture, so the white counted below is the H alone.
    for (style.size = 320; style.size > 240; style.size -= 10) {
      others.Set("ABCDEFGHIJKLMNOPQRSTUVWXYZ", style);
      others.Draw(painter, outside);
    }
  });
  for (float size : {250, 251, 252}) {
    // The overlay leaves the shared style at another size, so it is set again for each frame. A
    // new size each time means an H that has not been drawn before.
    style.size = size;
    letter.Set("H", style, {300, 300});
    Renderer::BeginFrame(300, 300);
    EXPECT_TRUE(Renderer::DrawFrame());
    const Image image = Renderer::ReadPixels();
    EXPECT_GT(std::ranges::count(image.pixels, ~0u), 5000);
  }
  Renderer::RemoveOverlay(overlay);
  Renderer::Shutdown();
}

TEST(TextLayout, DrawsLettersOfAllFontsAndCountsOneDrawCall) {
  std::unique_ptr<OffscreenContext> context = OffscreenContext::Create(200, 100);
  ASSERT_TRUE(context);
  Renderer::BeginFrame(200, 100);
  TextLayout layout;
  const int overlay = Renderer::AddOverlay(0, [&](Painter& painter) { layout.Draw(painter, {}); });
  // Lays out the text, draws one frame and counts the pixels that are fully white and opaque.
  auto ink = [&](const char* text) {
    TextStyle style;
    style.outlineWidth = 0.1f;
    layout.Set(text, style, {200, 100});
    EXPECT_TRUE(Renderer::DrawFrame());
    const Image image = Renderer::ReadPixels();
    return std::ranges::count_if(image.pixels, [](uint32_t pixel) { return pixel == ~0u; });
  };
  for (const char* text : {"Ab", "é", "Ж", "Ω", "★"}) EXPECT_GT(ink(text), 50) << text;
  EXPECT_EQ(ink("  "), 0);
  for (const char* text : {"<size=700>l", "<size=9999>l", "<size=1e38>l"}) EXPECT_GT(ink(text), 50) << text << " is enlarged, or it would take seconds";
  ink("Aé Ж");
  // Speaks of the frame drawn just above, whose letters come from different alphabets and have an
  // outline.
  EXPECT_EQ(Renderer::LastFrame().drawCalls, 1);
  Renderer::RemoveOverlay(overlay);
  Renderer::Shutdown();
}
