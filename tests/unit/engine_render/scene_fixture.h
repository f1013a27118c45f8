/*
 * Gives rendering tests a small scene that is drawn off screen, with one context for a whole suite
 * and a new camera for each test. A test places pictures with Show, draws with Frame and then asks
 * At for colours. At reads the image kept by the last Frame, so changes to the scene count only
 * after another one.
 */
#pragma once
#include <gtest/gtest.h>
#include "engine/data/picture_file.h"
#include "engine/render/camera.h"
#include "engine/render/drawable.h"
#include "engine/render/offscreen.h"
#include "engine/render/renderer.h"
#include "engine/scene/stage.h"

/// A small screen of 100 x 100 pixels that shows 10 x 10 units, so a unit is 10 pixels and the middle is (0, 0).
class DrawingTest : public testing::Test {
 protected:
  static constexpr int SIZE = 100;

  static void SetUpTestSuite() { context = OffscreenContext::Create(SIZE, SIZE); }
  static void TearDownTestSuite() {
    Renderer::Shutdown();
    context = nullptr;
  }
  void SetUp() override {
    ASSERT_TRUE(context);
    Renderer::BeginFrame(SIZE, SIZE);
    camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->SetPosition({0, 0, -10});
    camera->background = Color::BLACK;
  }
  void TearDown() override { Stage::Reset(); }

  static PictureAsset Plain(uint32_t pixel, int width = 100, int height = 100) {
    return PictureAsset(Picture::FromTexture(Texture::FromImage(Image(width, height, pixel))));
  }
  SpriteRenderer* Show(const PictureAsset& picture, Vec3 position, SceneObject* parent = nullptr) {
    SpriteRenderer* sprite = SceneObject::Create("Sprite", parent)->Add<SpriteRenderer>();
    sprite->sprite = picture;
    sprite->SetPosition(position);
    return sprite;
  }
  const Image& Frame() {
    EXPECT_TRUE(Renderer::DrawFrame());
    return image = Renderer::ReadPixels();
  }
  /// The last frame's colour at a point of the world, as 0xrrggbb.
  uint32_t At(float x, float y) const {
    // World y goes up while rows go down, hence the minus: (-0.2, 0.3) is column 48, row 47.
    const uint32_t pixel = image.At(int(50 + x * 10), int(50 - y * 10));
    // Red is in the lowest byte, so red and blue change places: BLUE, 0xffff0000, becomes
    // 0x0000ff.
    return (pixel & 255) << 16 | (pixel & 0xff00) | (pixel >> 16 & 255);
  }

  static inline std::unique_ptr<OffscreenContext> context;
  Camera* camera = nullptr;
  Image image;
};

inline constexpr uint32_t RED = 0xff0000ff, GREEN = 0xff00ff00, BLUE = 0xffff0000, WHITE = ~0u;
