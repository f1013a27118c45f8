/*
 * Checks how make-up on a drawing is uncovered, by rubbing in Paint mode and by swipes in FadeIn
 * mode. StartSide picks the part that counts, strokes or swipes change it, and
 * CheckIfAreaIsCompleted tells when it is done.
 */
#include "game/minigames/makeup/make_up_paint_area.h"
#include <gtest/gtest.h>

namespace {

/// 600 x 820 as the drawing, with a 100 pixel square of make-up on each cheek.
PictureAsset Cheeks() {
  Image image(600, 820);
  for (int y = 400; y < 500; ++y)
    for (int x = 0; x < 100; ++x) image.At(100 + x, y) = image.At(400 + x, y) = 0xff0000ff;
  return PictureAsset(Picture::FromTexture(Texture::FromImage(image)));
}

// The top byte of a pixel is its alpha: 0 is hidden, 255 fully shown.
uint32_t ShownAt(const MakeUpPaintArea& painting, float x, float y) { return painting.PaintedAt({x, y}) >> 24; }

TEST(MakeUpPaintArea, OneSideAfterTheOtherIsRubbedFree) {
  MakeUpPaintArea painting(MakeUpApplyMode::Paint);
  painting.Add(*Cheeks());
  painting.StartSide(FaceDirection::Left);
  // The square covers pixels 100 to 199, and the width is the last minus the first, so 99.
  EXPECT_EQ(painting.Area(), (Rect{100, 400, 99, 99}));
  EXPECT_FALSE(painting.IsDrawn());
  painting.IsStuck();                          // from here on
  painting.Stroke({80, 420}, {220, 420});
  EXPECT_FALSE(painting.IsStuck());
  // IsStuck looks at what changed since its last call, so a second call without a stroke between
  // says true.
  EXPECT_TRUE(painting.IsStuck());
  EXPECT_TRUE(painting.IsDrawn());
  EXPECT_FALSE(painting.CheckIfAreaIsCompleted()) << "four fifths are done";
  painting.Stroke({80, 450}, {220, 450});
  EXPECT_TRUE(painting.CheckIfAreaIsCompleted());
  EXPECT_EQ(ShownAt(painting, 110, 499), 255u) << "the rest shows by itself";
  EXPECT_EQ(ShownAt(painting, 410, 450), 0u) << "the other cheek waits";
  painting.StartSide(FaceDirection::Right);
  EXPECT_EQ(painting.Area(), (Rect{400, 400, 99, 99}));
  EXPECT_TRUE(painting.IsDrawn()) << "the first cheek has to be wiped, if it ends now";
}

TEST(MakeUpPaintArea, FacePaintGetsClearerWithEachSwipe) {
  MakeUpPaintArea painting(MakeUpApplyMode::FadeIn);
  painting.Add(*Cheeks());
  painting.StartSide(FaceDirection::Front);
  std::vector<int> percent;
  for (; !painting.CheckIfAreaIsCompleted(); painting.AddSwipe()) percent.push_back(int(painting.Opacity() * 100 + 0.5f));
  // 35 is the opacity before the first swipe; the fourth swipe completes it and ends the loop.
  EXPECT_EQ(percent, (std::vector{35, 57, 73, 90}));
  EXPECT_EQ(painting.Opacity(), 1);
}

}  // namespace
