/*
 * Checks that a fill spreads over several frames and that a new touch finishes the one before it.
 * The last pixel of the paper, far from the touch, shows how far the paint has come.
 */
#include "game/minigames/coloring/coloring_page.h"
#include <gtest/gtest.h>
#include "engine/scene/stage.h"

TEST(ColoringPage, AFillThatStillSpreadsIsFinishedFirst) {
  SceneObject* easel = SceneObject::Create("Easel");
  easel->SetActive(false);
  ColoringPage* page = easel->Add<ColoringPage>();
  page->paper = SceneObject::Create("Paper", easel)->Add<SpriteRenderer>();
  page->lines = SceneObject::Create("Lines", easel)->Add<SpriteRenderer>();
  // Activated only now, so that the page starts with its paper and lines set.
  easel->SetActive(true);
  const auto cornerAfter = [&](auto touch) {
    page->Fill({-5, 4}, touch);                // in the upper left
    for (int i = 0; i < 3; ++i) Stage::RunFrame(1.0 / 60, false);
    return page->paper->sprite->ToImage().pixels.back();
  };
  EXPECT_EQ(cornerAfter(PaintSurface::Paint{.color = {1, 0, 0, 1}}), 0xffffffff);
  EXPECT_EQ(cornerAfter(PaintSurface::Paint{.color = {0, 1, 0, 1}}), 0xff0000ff) << "by the next touch";
  page->FinishFill();
  EXPECT_EQ(page->paper->sprite->ToImage().pixels.back(), 0xff00ff00);
  Stage::Reset();
}
