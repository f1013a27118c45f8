#pragma once
#include <array>
#include <vector>
#include "engine/render/card_store.h"
#include "engine/render/picture.h"
#include "engine/render/texture_cells.h"

/// Where a texture's pixels lie on the card.
struct CardPlace {
  uint16_t sheet = 0;
  uint8_t layer = 0;
  float x = 0, y = 0, width = 1, height = 1;       // share of the sheet's sides
};

/// What every texture is inside the renderer. It comes to the card when it is first drawn, or in small steps when it is
/// about to come into view; it leaves when it wasn't seen for a while, and comes again when it is.
///
/// It can lie there in several sizes, each half as wide and high as the one before, for far and small things. Only those
/// that are drawn do. The card could keep and choose them by itself, but chooses for every pixel anew, which makes all
/// drawing a fifth dearer.
class CardTexture : public Texture {
 public:
  ~CardTexture() override;
  int Width() const final { return width; }
  int Height() const final { return height; }
  void Update(int, int, int, int, std::span<const uint32_t>) override {}

  /// It is a `CutTexture`, which isn't drawn itself.
  bool IsCut() const { return isCut; }
  /// Where the size lies that fits so many texels to a pixel of the screen, or will as soon as the frame is drawn.
  const CardPlace& Place(float texelsPerPixel = 0);
  /// It is about to be drawn so.
  void Approach(float texelsPerPixel);

  // ---- By the renderer, in this order ----
  /// Frees what wasn't seen for a while. With a new scene all that shares sheets moves together anew: of the old one's
  /// textures few are left, and they would keep large sheets for ever.
  static void BeginFrame(bool isNewScene);
  /// Brings what the frame shows to the card.
  static void SendDue();
  /// A step of what is about to come into view.
  static void SendAhead();

  /// Premultiplied.
  virtual Image Pixels() const = 0;
  /// Only these. Of a baked page it takes a share of the time and memory.
  virtual Image PixelsIn(int x, int y, int width, int height) const;

  /// Known once it was sent; none when that isn't worth the time.
  const std::shared_ptr<const TextureCells>& Cells() const { return cells; }

 protected:
  static constexpr int SIZES = 4, BLOCK = 1 << (SIZES - 1);        // areas that are sent lie in whole blocks
  static int WholeBlocks(int pixels) { return (pixels + BLOCK - 1) / BLOCK * BLOCK; }
  /// `margin` pixels around it belong to its place too.
  CardTexture(int width, int height, int margin) : width(width), height(height), margin(margin) {}

  /// Sends one size, or at least `most` pixels more of it; true: all is there.
  virtual bool Send(int size, int most) = 0;
  /// Sends what changed of a size that was there before.
  virtual void SendChange(int size) { Send(size, ALL); }
  /// The first size takes a place: work that another thread can do may begin.
  virtual void Prepare(int /*size*/) {}
  /// What was prepared isn't wanted any more.
  virtual void Forget(int /*size*/) {}
  static constexpr int ALL = 0x7fffffff;
  void Upload(int size, int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const;

  int width = 0, height = 0;
  int margin = 0;
  float halfFrom = 2;                              // texels to a pixel, from which on half of them do
  bool changed = false;                            // pixels are newer than those on the card
  bool alone = false;                              // on a sheet of its own and in one size, also if it is small
  bool comesBack = true;                           // can be sent again
  bool isCut = false;
  std::shared_ptr<const TextureCells> cells;

 private:
  /// One size on the card.
  struct Copy {
    CardPlace place;
    CardStore::Place cells;
    uint32_t epoch = 0;                            // of the context in which it has its place; 0: none
    uint32_t seen = 0;                             // the frame that last drew it
    bool complete = false;
  };
  bool IsHere(const Copy& copy) const;
  int SizeFor(float texelsPerPixel) const;
  bool TakePlace(int size, bool isSeen);
  void LieAt(int size, const CardStore::Place& cells);
  void Leave(int size);
  static std::optional<CardStore::Place> FindRoom(int width, int height, uint32_t kept, uint16_t sheet = 0);
  static void MoveTogether();
  static void LeaveAll(bool (*which)(const CardTexture&, const Copy&));

  std::array<Copy, SIZES> copies;
  bool isDue = false;                              // to be sent before the frame is drawn
};

/// Made at run time; keeps its pixels, premultiplied, with a margin that repeats the edge.
class MadeTexture : public CardTexture {
 public:
  MadeTexture(int width, int height);
  void Update(int x, int y, int width, int height, std::span<const uint32_t> pixels) override;
  Image Pixels() const override;

 protected:
  bool Send(int size, int most) override;
  void SendChange(int size) override;

 private:
  void SendArea(int size, int x, int y, int right, int bottom) const;
  int rowLength = 0;                               // of `pixels`: whole blocks
  std::vector<uint32_t> pixels;
  int left = 0, top = 0, right = 0, bottom = 0;    // the changed area of `pixels`
};

uint32_t Premultiplied(uint32_t pixel);
uint32_t Straight(uint32_t premultiplied);
