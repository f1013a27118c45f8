/*
 * Decides which textures have their pixels on the card, in which of up to four sizes, and when
 * those are sent. Drawing calls Place, which reserves room, marks the copy as seen in this frame
 * and queues the texture for SendDue. SendAhead spends a limited number of pixels a frame on
 * copies that Approach reserved. The `seen` frame numbers decide which copies make room for
 * others. A copy counts while its epoch is the card's, so after a change of epoch new places are
 * taken on demand.
 */
#include "engine/render/card_texture.h"
#include "engine/base/find.h"
#include "engine/data/picture_file.h"
#include "engine/render/atlas_file.h"
#include "engine/render/card.h"

uint32_t Premultiplied(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24;
  if (alpha == 255) return pixel;
  // Rounded to the nearest: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
  auto scaled = [alpha](uint32_t byte) { return (byte * alpha + 127) / 255; };
  return scaled(pixel & 255) | scaled(pixel >> 8 & 255) << 8 | scaled(pixel >> 16 & 255) << 16 | alpha << 24;
}

uint32_t Straight(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24;
  if (alpha == 255 || alpha == 0) return pixel;
  // 100 at alpha 128 gives (25500 + 64) / 128 = 199, though it may have come from 200: the way
  // there and back loses a little. The limit catches bytes greater than their alpha.
  auto scaled = [alpha](uint32_t byte) { return std::min(255u, (byte * 255 + alpha / 2) / alpha); };
  return scaled(pixel & 255) | scaled(pixel >> 8 & 255) << 8 | scaled(pixel >> 16 & 255) << 16 | alpha << 24;
}

// ---- CardTexture ----

namespace {

constexpr uint32_t NO_LONGER_SEEN = 60;    // frames after which what has a sheet of its own leaves
constexpr uint32_t MAY_MAKE_ROOM = 6;      // frames after which what comes into view may take its place
constexpr int STEP = 1 << 18;              // pixels on their way to the card in each frame, ahead of the camera

struct Step {
  CardTexture* texture;
  int size;
};
struct Textures {
  uint32_t frame = 1;
  int sent = 0;                            // pixels, since this was set back
  std::vector<CardTexture*> placed;        // with a place on the card
  std::vector<CardTexture*> due;
  std::vector<Step> ahead;
};
Textures& all = *new Textures;             // never destroyed: textures may outlive everything else at the end

}  // namespace

CardTexture::~CardTexture() {
  for (int size = 0; size < SIZES; ++size)
    if (IsHere(copies[size])) CardStore::Free(copies[size].cells, copies[size].seen == all.frame);
  std::erase(all.placed, this);
  if (isDue) std::erase(all.due, this);
  std::erase_if(all.ahead, [this](const Step& step) { return step.texture == this; });
}

bool CardTexture::IsHere(const Copy& copy) const { return copy.epoch && copy.epoch == Card::Epoch(); }

int CardTexture::SizeFor(float texelsPerPixel) const {
  if (texelsPerPixel < halfFrom || alone) return 0;
  // With 5 texels to a pixel, 5 >= 4 leads to size 2 and 5 < 8 stops there, so a quarter of the
  // width and height is used. The second loop goes back to a larger size as long as that fits into
  // one cell.
  int size = 1;
  while (size + 1 < SIZES && texelsPerPixel >= float(2 << size)) ++size;
  while (size && std::max(width, height) >> (size - 1) <= LayerPlan::CELL) --size;       // it would fill a whole cell too
  return size;
}

const CardPlace& CardTexture::Place(float texelsPerPixel) {
  const int size = SizeFor(texelsPerPixel);
  Copy& copy = copies[size];
  if (!IsHere(copy)) TakePlace(size, true);
  copy.seen = all.frame;
  // The place is known at once, though its pixels follow in SendDue. `isDue` keeps a texture that
  // is drawn many times from being queued twice.
  if ((changed || !copy.complete) && !std::exchange(isDue, true)) all.due.push_back(this);
  return copy.place;
}

void CardTexture::Approach(float texelsPerPixel) {
  const int size = SizeFor(texelsPerPixel);
  Copy& copy = copies[size];
  if (!IsHere(copy)) {
    if (!TakePlace(size, false)) return;   // full: it waits until it is seen
    all.ahead.push_back({this, size});
  }
  copy.seen = std::max(copy.seen, all.frame - 1);          // it makes room before anything that this frame shows
}

void CardTexture::SendDue() {
  CardStore::CloseSheets();
  for (size_t i = 0; i < all.due.size(); ++i) {
    CardTexture& texture = *all.due[i];
    // A change goes to each complete size, also one that this frame doesn't show, since `changed`
    // is cleared for the texture as a whole. Incomplete sizes that aren't seen are left to
    // SendAhead.
    for (int size = 0; size < SIZES; ++size) {
      Copy& copy = texture.copies[size];
      if (!texture.IsHere(copy)) continue;
      if (!copy.complete && copy.seen == all.frame) copy.complete = texture.Send(size, ALL);
      else if (copy.complete && texture.changed) texture.SendChange(size);
    }
    texture.changed = texture.isDue = false;
  }
  all.due.clear();
}

void CardTexture::SendAhead() {
  all.sent = 0;
  std::erase_if(all.ahead, [](const Step& step) {
    Copy& copy = step.texture->copies[step.size];
    if (!step.texture->IsHere(copy) || copy.complete) return true;
    // When a first texture has sent 100000 pixels, the next is given the other 162144. Upload does
    // the counting, and a Send may go beyond its share.
    if (all.sent < STEP) copy.complete = step.texture->Send(step.size, STEP - all.sent);
    return copy.complete;
  });
}

void CardTexture::BeginFrame(bool isNewScene) {
  ++all.frame;
  if (isNewScene) {
    // Reopen begins with empty plans, so whatever is shared has to leave before it.
    LeaveAll([](const CardTexture&, const Copy& copy) { return copy.cells.shared; });
    CardStore::Reopen();
  }
  if (all.frame % 8 == 0)
    LeaveAll([](const CardTexture& texture, const Copy& copy) {
      // Seen last in frame 100, it may leave from frame 161 on, which the check in every eighth
      // frame finds at 168.
      return !copy.cells.shared && texture.comesBack && copy.seen + NO_LONGER_SEEN < all.frame;
    });
  MoveTogether();
}

/// Every change between shared sheets costs a draw call. So what the last frame showed moves to the largest, one a frame.
void CardTexture::MoveTogether() {
  const uint16_t home = CardStore::Home();
  if (!home) return;
  for (CardTexture* texture : all.placed)
    for (int size = 0; size < SIZES; ++size) {
      const Copy& copy = texture->copies[size];
      const CardStore::Place from = copy.cells;
      if (!texture->IsHere(copy) || !copy.complete || !from.shared || from.sheet == home || copy.seen + 1 != all.frame) continue;
      // Keeping 1 frame protects what was just shown: only older copies on the largest sheet make
      // room.
      const std::optional<CardStore::Place> to = FindRoom(from.width, from.height, 1, home);
      if (!to) continue;
      Card::Copy({from.sheet, from.at.layer, from.at.x, from.at.y}, {to->sheet, to->at.layer, to->at.x, to->at.y}, from.width, from.height);
      CardStore::Free(from, false);
      return texture->LieAt(size, *to);
    }
}

void CardTexture::LeaveAll(bool (*which)(const CardTexture&, const Copy&)) {
  for (CardTexture* texture : all.placed)
    for (int size = 0; size < SIZES; ++size)
      if (texture->IsHere(texture->copies[size]) && which(*texture, texture->copies[size])) texture->Leave(size);
}

/// Not what the frame shows that is being recorded.
void CardTexture::Leave(int size) {
  // The texture stays in `all.placed`, because callers are walking through that list.
  CardStore::Free(copies[size].cells, false);
  copies[size] = {};
  Forget(size);
}

bool CardTexture::TakePlace(int size, bool isSeen) {
  // What is drawn into has to end where its pixels do.
  const int wide = (margin ? WholeBlocks(width + 2 * margin) : width) >> size, high = (margin ? WholeBlocks(height + 2 * margin) : height) >> size;
  Copy& copy = copies[size];
  const bool shared = !alone && CardStore::IsShared(wide, high);
  std::optional<CardStore::Place> cells;
  if (shared) cells = FindRoom(wide, high, isSeen ? 0 : MAY_MAKE_ROOM);
  if (!cells && shared && !isSeen) return false;
  copy = {.epoch = Card::Epoch()};
  LieAt(size, cells ? *cells : CardStore::Add(wide, high, shared));
  if (!Contains(all.placed, this)) all.placed.push_back(this);
  Prepare(size);
  return true;
}

void CardTexture::LieAt(int size, const CardStore::Place& cells) {
  const Vec2 sheet = cells.shared ? Vec2{LayerPlan::WIDTH, LayerPlan::HEIGHT} : Vec2{float(cells.width), float(cells.height)};
  // The place names the picture without its margin. On a sheet of its own, a width of 30 with
  // margin 1 takes 16 texels in size 1: x is 0.5 / 16 and the width 15 / 16.
  const float scale = 1 / float(1 << size), edge = float(margin) * scale;
  copies[size].cells = cells;
  copies[size].place = {cells.sheet, uint8_t(cells.at.layer), (float(cells.at.x) + edge) / sheet.x, (float(cells.at.y) + edge) / sheet.y,
                        float(width) * scale / sheet.x, float(height) * scale / sheet.y};
}

/// On the shared sheets, or on one of them. What was seen longest ago makes room first; what this frame and the last `kept` showed stays.
/// For what is seen now that is this frame alone: to send something once more takes far less time than memory for another sheet.
std::optional<CardStore::Place> CardTexture::FindRoom(int wide, int high, uint32_t kept, uint16_t sheet) {
  // Each round drops one copy and looks again, as one gap may be too small. It ends with a place
  // or when nothing old enough is left; what was dropped by then stays dropped.
  while (true) {
    if (std::optional<CardStore::Place> free = CardStore::Find(wide, high, sheet)) return free;
    CardTexture* oldest = nullptr;
    int oldestSize = 0;
    // In frame 100 with 6 kept, copies seen before frame 94 may go. The minimum keeps the first
    // frames from wrapping below 0.
    uint32_t seen = all.frame - std::min(all.frame, kept);
    for (CardTexture* texture : all.placed)
      for (int size = 0; size < SIZES; ++size) {
        const Copy& copy = texture->copies[size];
        if (!texture->IsHere(copy) || !copy.cells.shared || copy.seen >= seen || (sheet && copy.cells.sheet != sheet)) continue;
        oldest = texture;
        oldestSize = size;
        seen = copy.seen;
      }
    if (!oldest) return std::nullopt;
    oldest->Leave(oldestSize);
  }
}

Image CardTexture::PixelsIn(int x, int y, int wide, int high) const {
  const Image whole = Pixels();
  if (whole.IsEmpty()) return {};
  Image area(wide, high);
  for (int row = 0; row < high; ++row) std::copy_n(&whole.pixels[size_t(y + row) * whole.width + x], wide, &area.pixels[size_t(row) * wide]);
  return area;
}

void CardTexture::Upload(int size, int x, int y, int w, int h, const uint32_t* pixels, int pixelsInRow) const {
  const CardStore::Place& cells = copies[size].cells;
  Card::Upload(cells.sheet, cells.at.layer, cells.at.x + x, cells.at.y + y, w, h, pixels, pixelsInRow);
  all.sent += w * h;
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
  // Copies the margin columns along, so it has to come after them and fills the corners too.
  auto repeatRow = [&](int source, int target) { std::copy_n(&pixels[size_t(source) * row], row, &pixels[size_t(target) * row]); };
  if (y == 0) repeatRow(1, 0);
  if (y + h == height) repeatRow(height, height + 1);

  const bool clean = !changed;
  // Counted with the margin: for x 10 and w 5 the pixels lie at 11 to 15, and the area from 10 up
  // to 17 includes a neighbour on each side.
  left = clean ? x : std::min(left, x);
  top = clean ? y : std::min(top, y);
  right = clean ? x + w + 2 : std::max(right, x + w + 2);
  bottom = clean ? y + h + 2 : std::max(bottom, y + h + 2);
  changed = true;
}

bool MadeTexture::Send(int size, int) {
  SendArea(size, 0, 0, width + 2, height + 2);
  return true;
}

// 10 to 17 becomes 8 to 24: whole blocks can be halved three times and still begin on a whole
// texel.
void MadeTexture::SendChange(int size) { SendArea(size, left / BLOCK * BLOCK, top / BLOCK * BLOCK, right, bottom); }

void MadeTexture::SendArea(int size, int x, int y, int toX, int toY) const {
  const uint32_t* from = &pixels[size_t(y) * rowLength + x];
  int wide = WholeBlocks(toX - x), high = WholeBlocks(toY - y), row = rowLength;
  std::vector<uint32_t> smaller;
  for (int i = 0; i < size; ++i) {
    // In later rounds `from` points into `smaller`, which is replaced only after the result is
    // complete.
    smaller = Halved(from, wide, high, row);
    from = smaller.data();
    wide /= 2, high /= 2, row = wide;
  }
  Upload(size, x >> size, y >> size, wide, high, from, row);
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
  // Update refuses an empty image, which leaves one transparent pixel.
  texture->Update(0, 0, image.width, image.height, image.pixels);
  return texture;
}
