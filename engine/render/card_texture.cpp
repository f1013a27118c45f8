#include "engine/render/card_texture.h"
#include "engine/data/picture_file.h"
#include "engine/render/atlas_file.h"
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

int CardTexture::WholeBlocks(int pixels) { return (pixels + BLOCK - 1) / BLOCK * BLOCK; }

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

const CardPlace& CardTexture::Place(float texelsPerPixel) {
  const bool here = epoch && epoch == Card::Epoch();
  if (!here) {
    TakePlace();
    isNew = true;
  }
  if ((!here || changed) && !std::exchange(waits, true)) Waiting().push_back(this);
  int size = 0;
  for (float rest = coarse ? texelsPerPixel / 2 : texelsPerPixel; rest >= 2 && size + 1 < sizeCount; rest /= 2) ++size;
  return places[size];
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
  std::erase_if(Placed(), [](CardTexture* texture) {
    if (texture->places[0].sheet) return false;
    texture->epoch = 0;
    return true;
  });
}

bool CardTexture::IsOnCard() const { return epoch && epoch == Card::Epoch() && !waits; }

void CardTexture::Refine() {
  if (std::exchange(coarse, false)) LeaveCard();
}

void CardTexture::TakePlace() {
  const int shownWidth = coarse ? width / 2 : width, shownHeight = coarse ? height / 2 : height;
  room = {shownWidth + 2 * margin, shownHeight + 2 * margin};
  if (margin) room = {WholeBlocks(room.width), WholeBlocks(room.height)};     // what is drawn into has to end where its pixels do
  const bool shared = !alone && room.width <= LayerPlan::SIZE && room.height <= LayerPlan::SIZE;
  const uint16_t sheet = shared ? 0 : Card::AddSheet(room.width, room.height);
  const Vec2 sides = shared ? Vec2{LayerPlan::SIZE, LayerPlan::SIZE} : Vec2{float(room.width), float(room.height)};
  sizeCount = shared && std::max(room.width, room.height) > LayerPlan::CELL ? SIZES : 1;     // smaller ones would fill whole cells too
  for (int size = 0; size < sizeCount; ++size) {
    cells[size] = shared ? Card::Layers().Take(room.width >> size, room.height >> size) : LayerPlan::Place();
    const float scale = 1 / float(1 << size), edge = float(margin) * scale;
    places[size] = {sheet, uint8_t(cells[size].layer), (float(cells[size].x) + edge) / sides.x, (float(cells[size].y) + edge) / sides.y,
                    float(shownWidth) * scale / sides.x, float(shownHeight) * scale / sides.y};
  }
  if (!epoch) Placed().push_back(this);
  epoch = Card::Epoch();
}

void CardTexture::LeaveCard() {
  if (!epoch) return;
  for (int size = 0; size < sizeCount && epoch == Card::Epoch(); ++size)
    Card::Leave(places[size].sheet, cells[size], room.width >> size, room.height >> size);
  std::erase(Placed(), this);
  epoch = 0;
}

void CardTexture::Upload(int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const {
  UploadSize(0, x, y, w, h, pixels, pixelsInRow);
  std::vector<uint32_t> half;
  for (int size = 1; size < sizeCount; ++size) {
    half = Halved(pixels, w >> (size - 1), h >> (size - 1), pixelsInRow);
    pixels = half.data();
    pixelsInRow = w >> size;
    UploadSize(size, x >> size, y >> size, w >> size, h >> size, pixels, pixelsInRow);
  }
}

void CardTexture::UploadSize(int size, int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const {
  Card::Upload(places[size].sheet, places[size].layer, cells[size].x + x, cells[size].y + y, w, h, pixels, pixelsInRow);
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
    const int x = left / BLOCK * BLOCK, y = top / BLOCK * BLOCK;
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
