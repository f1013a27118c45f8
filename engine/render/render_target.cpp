/*
 * Draws into a texture instead of the window, by a camera or by a callback, and offers the result
 * as a picture. Both ways go through Record, which collects the commands and draws them at once.
 * The content is only on the card, so the texture remembers the epoch it was drawn in; when that
 * no longer matches the card's, the target counts as lost and reads come back empty.
 */
#include "engine/render/render_target.h"
#include "engine/data/picture_file.h"
#include "engine/render/card.h"
#include "engine/render/card_texture.h"
#include "engine/render/draw_recorder.h"
#include "engine/render/renderer.h"
#include "engine/render/camera.h"

/// Lives only on the card.
class TargetTexture : public CardTexture {
 public:
  TargetTexture(int width, int height) : CardTexture(width, height, 0) {
    alone = true;
    comesBack = false;
  }
  Image Pixels() const override {
    return drawnIn && drawnIn == Card::Epoch() ? Card::Read(const_cast<TargetTexture*>(this)->Place().sheet, width, height) : Image();
  }
  uint32_t drawnIn = 0;                    // the card's epoch

 protected:
  bool Send(int, int) override { return true; }
};

// At least one pixel each way. `picture` is made from `texture`, so `texture` must stay declared
// before it.
RenderTarget::RenderTarget(int width, int height)
    : texture(std::make_shared<TargetTexture>(std::max(width, 1), std::max(height, 1))), picture(Picture::FromTexture(texture)) {}

RenderTarget::~RenderTarget() = default;

bool RenderTarget::Record(const std::function<void(DrawRecorder&)>& record, bool clear, uint32_t background) {
  if (!Card::Open()) return false;
  const int screenWidth = Screen::Width(), screenHeight = Screen::Height();
  const int width = texture->Width(), height = texture->Height();
  DrawRecorder recorder;
  recorder.Begin(width, height);
  Renderer::BeginFrame(width, height);     // for whoever asks while drawing: the picture is the screen now
  record(recorder);
  recorder.End();
  // The window's size has to be back before anything else asks for the screen.
  Renderer::BeginFrame(screenWidth, screenHeight);
  const uint16_t sheet = texture->Place().sheet;
  CardTexture::SendDue();
  // A lost target is cleared even when `clear` is false, since there is nothing valid to draw on
  // top of.
  Card::Draw({sheet, width, height, clear || WasLost(), background}, recorder.Vertices(), recorder.Indices(), recorder.Commands());
  texture->drawnIn = Card::Epoch();
  return true;
}

bool RenderTarget::Draw(const Camera& camera, bool clear) {
  return Record([&](DrawRecorder& recorder) { Renderer::DrawCamera(camera, recorder); }, clear, Premultiplied(camera.background.Packed()));
}

bool RenderTarget::Draw(const std::function<void(Painter&)>& draw, bool clear) {
  return Record([&](DrawRecorder& recorder) {
    recorder.LookAtScreen();
    draw(recorder);
  }, clear, 0);
}

bool RenderTarget::WasLost() const { return !Card::Epoch() || texture->drawnIn != Card::Epoch(); }

Image RenderTarget::Read() const {
  if (WasLost()) return {};
  Image image = texture->Pixels();
  for (uint32_t& pixel : image.pixels) pixel = Straight(pixel);
  return image;
}
