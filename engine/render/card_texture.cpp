#include "engine/render/card_texture.h"
#include "engine/data/picture_file.h"
#include "engine/render/card.h"

namespace {

int WholeBlocks(int pixels) { return (pixels + Card::BLOCK - 1) / Card::BLOCK * Card::BLOCK; }

}  // namespace

uint32_t Premultiplied(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24;
  if (alpha == 255) return pixel;
  auto scaled = [alpha](uint32_t byte) { return (byte * alpha + 127) / 255; };
  return scaled(pixel & 255) | scaled(pixel >> 8 & 255) << 8 | scaled(pixel >> 16 & 255) << 16 | alpha << 24;
}

uint32_t Straight(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24;
  if (alpha == 255 || alpha == 0) return pixel;
  auto scaled = [alpha](uint32_t byte) { return std::min(255u, (byte * 255 + alpha / 2) / alpha); };
  return scaled(pixel & 255) | scaled(pixel >> 8 & 255) << 8 | scaled(pixel >> 16 & 255) << 16 | alpha << 24;
}

std::vector<uint32_t> Halved(const uint32_t* pixels, int width, int height, int pixelsInRow) {
  std::vector<uint32_t> half(size_t(width / 2) * (height / 2));
  uint32_t* out = half.data();
  for (int y = 0; y + 1 < height; y += 2) {
    const uint32_t *upper = pixels + size_t(y) * pixelsInRow, *lower = upper + pixelsInRow;
    for (int x = 0; x + 1 < width; x += 2) {
      // Two colours at a time, each with room for the sum of four.
      constexpr uint32_t PAIR = 0x00ff00ff, HALF = 0x00020002;
      const uint32_t a = upper[x], b = upper[x + 1], c = lower[x], d = lower[x + 1];
      const uint32_t even = (a & PAIR) + (b & PAIR) + (c & PAIR) + (d & PAIR) + HALF;
      const uint32_t odd = (a >> 8 & PAIR) + (b >> 8 & PAIR) + (c >> 8 & PAIR) + (d >> 8 & PAIR) + HALF;
      *out++ = (even >> 2 & PAIR) | (odd >> 2 & PAIR) << 8;
    }
  }
  return half;
}

// ---- CardTexture ----

std::vector<CardTexture*>& CardTexture::Waiting() {
  static std::vector<CardTexture*>& waiting = *new std::vector<CardTexture*>;
  return waiting;
}

std::vector<CardTexture*>& CardTexture::Placed() {
  static std::vector<CardTexture*>& placed = *new std::vector<CardTexture*>;
  return placed;
}

CardTexture::~CardTexture() {
  if (waits) std::erase(Waiting(), this);
  LeaveCard();
}

const CardPlace& CardTexture::Place() {
  const bool here = epoch && epoch == Card::Epoch();
  if (here && !changed) return place;
  if (!here) {
    TakePlace();
    isNew = true;
  }
  if (!std::exchange(waits, true)) Waiting().push_back(this);
  return place;
}

void CardTexture::SendWaiting() {
  Card::MakeRoom();
  constexpr size_t TOGETHER = 8;           // on their way at once: more would only take memory
  const std::vector<CardTexture*>& waiting = Waiting();
  for (size_t i = 0, prepared = 0; i < waiting.size(); ++i) {
    for (; waiting.size() > 1 && prepared < std::min(i + TOGETHER, waiting.size()); ++prepared) waiting[prepared]->Prepare();
    CardTexture* texture = waiting[i];
    texture->Send(std::exchange(texture->isNew, false));
    texture->changed = texture->waits = false;
  }
  Waiting().clear();
}

void CardTexture::Gather() {
  if (!Waiting().empty() || !Card::DropIdleLayers()) return;
  std::erase_if(Placed(), [](CardTexture* texture) { return !texture->place.sheet && (texture->epoch = 0, true); });
}

bool CardTexture::IsOnCard() const { return epoch && epoch == Card::Epoch() && !waits; }

void CardTexture::Refine() {
  if (std::exchange(coarse, false)) LeaveCard();
}

void CardTexture::TakePlace() {
  const int shownWidth = coarse ? width / 2 : width, shownHeight = coarse ? height / 2 : height;
  room = {shownWidth + 2 * margin, shownHeight + 2 * margin};
  if (margin) room = {WholeBlocks(room.width), WholeBlocks(room.height)};     // what is drawn into has to end where its pixels do
  float sideX = LayerPlan::SIZE, sideY = LayerPlan::SIZE;
  place.sheet = 0;
  cells = {};
  if (alone || room.width > LayerPlan::SIZE || room.height > LayerPlan::SIZE) {
    place.sheet = Card::AddSheet(room.width, room.height);
    sideX = float(room.width);
    sideY = float(room.height);
  } else {
    cells = Card::Layers().Take(room.width, room.height);
  }
  place.layer = uint8_t(cells.layer);
  place.x = float(cells.x + margin) / sideX;
  place.y = float(cells.y + margin) / sideY;
  place.width = float(shownWidth) / sideX;
  place.height = float(shownHeight) / sideY;
  if (!epoch) Placed().push_back(this);
  epoch = Card::Epoch();
}

void CardTexture::LeaveCard() {
  if (!epoch) return;
  if (epoch == Card::Epoch()) Card::Leave(place.sheet, cells, room.width, room.height);
  std::erase(Placed(), this);
  epoch = 0;
}

void CardTexture::Upload(int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const {
  UploadSize(0, x, y, w, h, pixels, pixelsInRow);
  std::vector<uint32_t> half;
  for (int size = 1; size < Card::SIZES && !place.sheet; ++size) {
    half = Halved(pixels, w >> (size - 1), h >> (size - 1), pixelsInRow);
    pixels = half.data();
    pixelsInRow = w >> size;
    UploadSize(size, x >> size, y >> size, w >> size, h >> size, pixels, pixelsInRow);
  }
}

void CardTexture::UploadSize(int size, int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const {
  Card::Upload(place.sheet, place.layer, size, (cells.x >> size) + x, (cells.y >> size) + y, w, h, pixels, pixelsInRow);
}

// ---- MadeTexture ----

MadeTexture::MadeTexture(int width, int height)
    : CardTexture(width, height, 1), rowLength(WholeBlocks(width + 2)), pixels(size_t(rowLength) * WholeBlocks(height + 2)) {}

void MadeTexture::Update(int x, int y, int w, int h, std::span<const uint32_t> from) {
  if (x < 0 || y < 0 || w <= 0 || h <= 0 || x + w > width || y + h > height || from.size() < size_t(w) * h) return;
  const int row = rowLength;
  for (int i = 0; i < h; ++i) {
    uint32_t* to = &pixels[size_t(y + i + 1) * row + x + 1];
    for (int j = 0; j < w; ++j) to[j] = Premultiplied(from[size_t(i) * w + j]);
    if (x == 0) to[-1] = to[0];
    if (x + w == width) to[w] = to[w - 1];
  }
  auto repeatRow = [&](int source, int target) { std::copy_n(&pixels[size_t(source) * row], row, &pixels[size_t(target) * row]); };
  if (y == 0) repeatRow(1, 0);
  if (y + h == height) repeatRow(height, height + 1);

  const bool clean = left >= right;
  left = clean ? x : std::min(left, x);
  top = clean ? y : std::min(top, y);
  right = clean ? x + w + 2 : std::max(right, x + w + 2);
  bottom = clean ? y + h + 2 : std::max(bottom, y + h + 2);
  changed = true;
}

void MadeTexture::Send(bool all) {
  if (all) left = top = 0, right = width + 2, bottom = height + 2;
  if (left < right) {
    const int x = left / Card::BLOCK * Card::BLOCK, y = top / Card::BLOCK * Card::BLOCK;
    Upload(x, y, WholeBlocks(right - x), WholeBlocks(bottom - y), &pixels[size_t(y) * rowLength + x], rowLength);
  }
  left = right = 0;
}

Image MadeTexture::Pixels() const {
  Image image(width, height);
  for (int y = 0; y < height; ++y) std::copy_n(&pixels[size_t(y + 1) * rowLength + 1], width, &image.pixels[size_t(y) * width]);
  return image;
}

// ---- Texture ----

std::shared_ptr<Texture> Texture::Create(int width, int height) {
  return std::make_shared<MadeTexture>(std::max(width, 1), std::max(height, 1));
}

std::shared_ptr<Texture> Texture::FromImage(const Image& image) {
  std::shared_ptr<Texture> texture = Create(image.width, image.height);
  texture->Update(0, 0, image.width, image.height, image.pixels);
  return texture;
}
