#include "engine/render/card_texture.h"
#include "engine/data/picture_file.h"
#include "engine/render/card.h"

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

// ---- CardTexture ----

CardTexture::~CardTexture() { LeaveCard(); }

const CardPlace* CardTexture::Place() {
  const bool here = epoch == Card::Epoch() && epoch;
  if (here && !changed) return &place;
  if (!here) TakePlace();
  if (!Send(!here)) {
    if (!here) LeaveCard();
    return nullptr;
  }
  changed = false;
  return &place;
}

void CardTexture::TakePlace() {
  const int w = width + 2 * margin, h = height + 2 * margin;
  float sideX = LayerPlan::SIZE, sideY = LayerPlan::SIZE;
  if (alone || w > LayerPlan::SIZE || h > LayerPlan::SIZE) {
    place.sheet = Card::AddSheet(w, h);
    cells = {};
    sideX = float(w);
    sideY = float(h);
  } else {
    place.sheet = 0;
    cells = Card::Layers().Take(w, h);
  }
  place.layer = uint8_t(cells.layer);
  place.x = float(cells.x + margin) / sideX;
  place.y = float(cells.y + margin) / sideY;
  place.width = float(width) / sideX;
  place.height = float(height) / sideY;
  epoch = Card::Epoch();
}

void CardTexture::LeaveCard() {
  if (!epoch || epoch != Card::Epoch()) return;
  if (place.sheet) Card::RemoveSheet(place.sheet);
  else Card::Layers().Free(cells, width + 2 * margin, height + 2 * margin);
  epoch = 0;
}

void CardTexture::Upload(int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const {
  Card::Upload(place.sheet, place.layer, cells.x + x, cells.y + y, w, h, pixels, pixelsInRow);
}

// ---- MadeTexture ----

MadeTexture::MadeTexture(int width, int height)
    : CardTexture(width, height, 1), pixels(size_t(width + 2) * (height + 2)) {}

void MadeTexture::Update(int x, int y, int w, int h, std::span<const uint32_t> from) {
  if (x < 0 || y < 0 || w <= 0 || h <= 0 || x + w > width || y + h > height || from.size() < size_t(w) * h) return;
  const int row = width + 2;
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

bool MadeTexture::Send(bool all) {
  const int row = width + 2;
  if (all) left = top = 0, right = row, bottom = height + 2;
  if (left < right) Upload(left, top, right - left, bottom - top, &pixels[size_t(top) * row + left], row);
  left = right = 0;
  return true;
}

Image MadeTexture::Pixels() const {
  Image image(width, height);
  for (int y = 0; y < height; ++y) std::copy_n(&pixels[size_t(y + 1) * (width + 2) + 1], width, &image.pixels[size_t(y) * width]);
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
