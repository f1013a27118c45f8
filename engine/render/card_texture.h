#pragma once
#include <vector>
#include "engine/render/layer_plan.h"
#include "engine/render/picture.h"

/// Where a texture's pixels lie on the card. Sheet 0 holds the shared layers, others one texture each.
struct CardPlace {
  uint16_t sheet = 0;
  uint8_t layer = 0;
  float x = 0, y = 0, width = 1, height = 1;       // share of the sheet's sides
};

/// What every texture is inside the renderer: it comes to the card when it is first drawn, and again after a lost context.
class CardTexture : public Texture {
 public:
  ~CardTexture() override;
  int Width() const final { return width; }
  int Height() const final { return height; }
  void Update(int, int, int, int, std::span<const uint32_t>) override {}

  /// Where it lies, or will as soon as the frame is drawn. On the shared layers a texture lies in several sizes, each half
  /// the one before, for far and small things: this is the one that fits so many texels to a pixel of the screen. The card
  /// could choose by itself, but for every pixel anew, which makes all drawing a fifth dearer.
  const CardPlace& Place(float texelsPerPixel = 0);
  /// Brings the pixels of all that was asked for its place since to the card.
  static void SendWaiting();
  /// Before a frame is recorded. After a change of scene few are left of those that shared the card's layers: they move
  /// together, or the layers would stay for ever.
  static void Gather();
  /// It lies on the card, or will, with half as many pixels, which is enough while it is drawn small.
  bool IsCoarse() const { return coarse; }
  void Refine();
  /// Premultiplied.
  virtual Image Pixels() const = 0;

 protected:
  static constexpr int SIZES = 3, BLOCK = 1 << (SIZES - 1);        // areas that are sent lie in whole blocks
  static int WholeBlocks(int pixels);
  /// `margin` pixels around it belong to its place too.
  CardTexture(int width, int height, int margin) : width(width), height(height), margin(margin) {}
  /// Sends pixels to the card: what changed, or `all` when it is new there.
  virtual void Send(bool all) = 0;
  /// Comes some time before `Send`, for work that another thread can do.
  virtual void Prepare() {}
  /// An area from the margin's corner, in all sizes that its sheet has.
  void Upload(int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const;
  int SizeCount() const { return sizeCount; }
  void UploadSize(int size, int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const;
  void LeaveCard();
  bool IsOnCard() const;

  int width = 0, height = 0;
  int margin = 0;
  bool changed = false;                            // pixels are newer than those on the card
  bool alone = false;                              // on a sheet of its own, also if it is small
  bool coarse = false;

 private:
  static std::vector<CardTexture*>& Waiting();
  static std::vector<CardTexture*>& Placed();      // on the card
  void TakePlace();
  int sizeCount = 1;
  CardPlace places[SIZES];
  LayerPlan::Place cells[SIZES];
  struct {
    int width = 0, height = 0;
  } room;                                          // on the card, with the margin
  uint32_t epoch = 0;                              // of the context in which it has its place; 0: none
  bool isNew = false;                              // there
  bool waits = false;                              // to be sent
};

/// Made at run time; keeps its pixels, premultiplied, with a margin that repeats the edge.
class MadeTexture : public CardTexture {
 public:
  MadeTexture(int width, int height);
  void Update(int x, int y, int width, int height, std::span<const uint32_t> pixels) override;
  Image Pixels() const override;

 protected:
  void Send(bool all) override;

 private:
  int rowLength = 0;                               // of `pixels`: whole blocks
  std::vector<uint32_t> pixels;
  int left = 0, top = 0, right = 0, bottom = 0;    // the changed area of `pixels`
};

uint32_t Premultiplied(uint32_t pixel);
uint32_t Straight(uint32_t premultiplied);
