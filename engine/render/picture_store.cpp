/*
 * Serves pictures that were packed into atlas pages beforehand. The store reads one sorted index,
 * finds a path in it by binary search and hands out pictures that point at a region of a shared
 * page texture. A page keeps no pixels in memory: Prepare starts a task that reads the packed
 * bytes, and Send unpacks them in bands and uploads them, to be called again while it returns
 * false. Reading pixels back goes to the file once more. What can't be read is shown as a chequer.
 */
#include "engine/render/picture_store.h"
#include <cstdio>
#include <map>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/render/card.h"
#include "engine/render/cut_texture.h"
#include "engine/render/textures.h"

namespace {

constexpr int SMALLEST_WITH_CELLS = 2 * TextureCells::COUNT;          // pixels each way, so that each cell has one also in half size
constexpr uint32_t MISSING_COLORS[] = {0xffff00ff, 0xffffffff};        // a magenta chequer: nobody overlooks it

// Squares of 16 pixels: (0, 0) is magenta, (16, 0) white and (16, 16) magenta again.
uint32_t MissingPixel(int x, int y) { return MISSING_COLORS[(x / 16 + y / 16) % 2]; }

/// Empty when the file is shorter or missing.
std::string ReadPacked(const std::string& file, uint64_t offset, uint64_t length) {
  std::string packed(length, '\0');
  FILE* stream = std::fopen(file.c_str(), "rb");
  // Checked from left to right, so nothing is read from a file that didn't open. A short read
  // fails as a whole: half-filled bytes are not handed on.
  const bool whole = stream && std::fseek(stream, long(offset), SEEK_SET) == 0 && std::fread(packed.data(), 1, length, stream) == length;
  if (stream) std::fclose(stream);
  return whole ? packed : "";
}

void LogDamage(const std::string& file) { LogError(Text("pictures in '", file, "' are missing or damaged: using the stand-in")); }

}  // namespace

// ---- PageTexture ----

/// A worker reads the packed bytes, few as they are; they are unpacked row by row on the way to the card.
struct PageTexture::Reading {
  // Written by the worker, so it may be read only once the task has ended.
  std::string packed;
  std::shared_ptr<Task> task;
  std::string key;                         // of the task
  std::optional<PixelReader> reader;
  int row = 0;                             // the next one, of the size in the file
  std::shared_ptr<TextureCells> cells;     // of the rows so far, where they aren't known yet
  bool damaged = false;
};

PageTexture::PageTexture(AtlasPage page, std::string file)
    : CardTexture(page.width, page.height, 0), page(std::move(page)), file(std::move(file)) {
  halfFrom = 1.4f;                         // baked for large screens
}

// Size 0 is the full one, and each further size halves both sides. Where the file has a half
// version, which lies directly behind the full one, the sizes above 0 start from that and fewer
// bytes are read.
void PageTexture::Prepare(int size) {
  const bool half = size > 0 && HasHalf();
  auto reading = std::make_shared<Reading>();
  reading->key = Text(file, "#", page.offset, "#", size);
  reading->task = TaskQueue::Run(reading->key, [file = file, from = half ? page.offset + page.length : page.offset,
                                                length = half ? page.halfLength : page.length, into = std::weak_ptr(reading)] {
    // The task holds the reading weakly: if Forget dropped it in the meantime, the file isn't
    // touched. The lock keeps it alive while the bytes are written into it.
    if (std::shared_ptr<Reading> waiting = into.lock()) waiting->packed = ReadPacked(file, from, length);
  });
  underWay[size] = std::move(reading);
}

// Prepare must have run for this size. The limit `most` counts pixels after halving and is checked
// before each band, so a call can exceed it by up to one band. While the bytes aren't there yet
// nothing is sent, unless `most` is ALL, which waits for them.
bool PageTexture::Send(int size, int most) {
  Reading& reading = *underWay[size];
  if (!reading.task->HasEnded()) {
    if (most != ALL) return false;
    TaskQueue::Wait(reading.key);
  }
  if (!reading.reader) {
    reading.reader.emplace(reading.packed);
    // Gathered in the reading, so that `cells` is set only when all rows have been counted.
    if (!cells && std::min(width, height) >= SMALLEST_WITH_CELLS) reading.cells = std::make_shared<TextureCells>();
  }

  constexpr int ROWS = 64;                 // together: few enough to stay in the processor's cache
  // 1 when the bytes are the half version, else 0: both a shift and the size where halving begins.
  // A page 2048 wide, sent as size 2 from its half version, is unpacked 1024 wide and halved once.
  const int stored = size > 0 && HasHalf();
  const int wide = width >> stored, high = height >> stored;
  // Shared by all pages and reused between calls, so only one thread at a time may be in here.
  static std::vector<uint32_t> rows;
  std::vector<uint32_t> smaller;
  for (int sent = 0; reading.row < high && sent < most; reading.row += ROWS) {
    int w = wide, h = std::min(ROWS, high - reading.row);
    rows.resize(size_t(w) * h);
    // After the first failure the reader isn't asked again: the damage is logged once for this
    // reading, and the chequer fills this band and all later ones.
    if (!reading.damaged && !reading.reader->Read(rows.data(), rows.size())) {
      LogDamage(file);
      reading.damaged = true;
    }
    if (reading.damaged)
      for (int i = 0; i < w * h; ++i) rows[i] = MissingPixel(i % w, reading.row + i / w);
    if (reading.cells) reading.cells->Add(rows.data(), w, h, reading.row, high);
    const uint32_t* pixels = rows.data();
    for (int i = stored; i < size; ++i) {
      smaller = Halved(pixels, w, h, w);
      pixels = smaller.data();
      w /= 2, h /= 2;
    }
    // The band's place shrinks with it: row 128 of the file, halved twice, goes to row 32.
    Upload(size, 0, reading.row >> (size - stored), w, h, pixels, w);
    sent += w * h;
  }
  // The row advances by 64 even for a shorter last band, so it can end beyond `high`.
  if (reading.row < high) return false;
  if (reading.cells) cells = std::move(reading.cells);
  // Drops the packed bytes too. `reading` may dangle from here on.
  underWay[size] = nullptr;
  return true;
}

Image PageTexture::Pixels() const { return PixelsIn(0, 0, width, height); }

// The reader goes forward only: it skips to the first corner, then from the end of each row to the
// start of the next. In a page 1000 wide, a region 200 wide at (50, 3) skips 3050 pixels first and
// 800 between rows. The region must lie within the page.
Image PageTexture::PixelsIn(int x, int y, int wide, int high) const {
  const std::string packed = ReadPacked(file, page.offset, page.length);
  PixelReader reader(packed);
  Image image(wide, high);
  bool whole = reader.Read(nullptr, size_t(y) * width + x);
  for (int row = 0; whole && row < high; ++row)
    whole = (row == 0 || reader.Read(nullptr, size_t(width - wide))) && reader.Read(&image.pixels[size_t(row) * wide], size_t(wide));
  if (whole) return image;
  LogDamage(file);
  for (int row = 0; row < high; ++row)
    for (int column = 0; column < wide; ++column) image.At(column, row) = MissingPixel(column, row);
  return image;
}

// ---- PictureStore ----

PictureStore& PictureStore::Get() {
  // Never deleted, so it is still there while other static objects are destroyed at exit.
  static PictureStore& store = *new PictureStore;
  return store;
}

void PictureStore::SetFolder(std::string newFolder) {
  folder = std::move(newFolder);
  read = false;
}

// `read` is set before anything can fail, so a missing or damaged index isn't tried again until
// SetFolder is called. Until then the table is empty and no path is found.
void PictureStore::ReadIndex() {
  if (std::exchange(read, true)) return;
  if (folder.empty()) folder = Files::ContentPath("atlas");
  pages.clear();
  table = {};
  std::optional<std::string> bytes = Files::Read(folder + "/index");
  if (!bytes) return;
  if (std::optional<AtlasTable> found = AtlasTable::Decode(*bytes)) table = std::move(*found);
  else LogError(Text("the list of pictures '", folder, "/index' is damaged"));
  pages.resize(table.pages.size());
}

// Relies on the table being sorted by path. The pointer leads into the table and holds only until
// another index is read.
const AtlasPicture* PictureStore::Find(std::string_view path) {
  ReadIndex();
  auto found = std::lower_bound(table.pictures.begin(), table.pictures.end(), path,
                                [](const AtlasPicture& picture, std::string_view wanted) { return picture.path < wanted; });
  return found != table.pictures.end() && found->path == path ? &*found : nullptr;
}

// Pages are held weakly: pictures share a texture while one of them uses it, and after that it is
// made anew on request. A page with a `wholeWidth` is the first of several pieces that follow each
// other in the table; they become one CutTexture, kept in the slot of the first.
std::shared_ptr<CardTexture> PictureStore::PageAt(size_t number) {
  std::shared_ptr<CardTexture> texture = pages[number].lock();
  if (texture) return texture;
  const AtlasPage& page = table.pages[number];
  auto make = [&](size_t piece) { return std::make_shared<PageTexture>(table.pages[piece], Text(folder, "/", page.atlas, ".atlas")); };
  if (page.wholeWidth) {
    std::vector<std::shared_ptr<CardTexture>> pieces;
    for (size_t i = 0; i < page.PieceCount(); ++i) pieces.push_back(make(number + i));
    texture = std::make_shared<CutTexture>(page.wholeWidth, page.wholeHeight, std::move(pieces));
  } else {
    texture = make(number);
  }
  pages[number] = texture;
  return texture;
}

std::shared_ptr<const Picture> PictureStore::Load(std::string_view path) {
  const AtlasPicture* baked = Find(path);
  if (!baked) return nullptr;
  const std::shared_ptr<CardTexture> texture = PageAt(baked->page);

  auto picture = std::make_shared<Picture>();
  // Without a slash `rfind` gives npos, and npos + 1 is 0: the whole path becomes the name.
  picture->name = path.substr(path.rfind('/') + 1);
  picture->isPart = path.find('#') != path.npos;
  picture->texture = texture;
  const float width = float(texture->Width()), height = float(texture->Height());
  picture->uv = {baked->uv[0] / width, baked->uv[1] / height, baked->uv[2] / width, baked->uv[3] / height};
  picture->size = {baked->size[0], baked->size[1]};
  picture->trim = {baked->trim[0], baked->trim[1], baked->trim[2], baked->trim[3]};
  picture->pivot = {baked->pivot[0], baked->pivot[1]};
  std::copy_n(baked->border, 4, picture->border.begin());
  picture->pixelsPerUnit = baked->pixelsPerUnit > 0 ? baked->pixelsPerUnit : 100;
  picture->opaque = baked->opaque;
  return picture;
}

std::vector<std::string> PictureStore::List(std::string_view start) {
  ReadIndex();
  std::vector<std::string> paths;
  auto at = std::lower_bound(table.pictures.begin(), table.pictures.end(), start,
                             [](const AtlasPicture& picture, std::string_view wanted) { return picture.path < wanted; });
  // Sorted paths with the same start lie side by side, so the first that differs ends the list.
  for (; at != table.pictures.end() && at->path.starts_with(start); ++at) paths.push_back(at->path);
  return paths;
}

// ---- What others see of it ----

std::shared_ptr<const Picture> Picture::LoadAsset(const std::string& path) {
  if (std::shared_ptr<const Picture> picture = PictureStore::Get().Load(path)) return picture;
  LogError(Text("picture '", path, "' is missing: using the stand-in"));
  return Missing();
}

bool Picture::Exists(std::string_view path) { return PictureStore::Get().Find(path); }

const std::shared_ptr<const Picture>& Picture::Missing() {
  static const std::shared_ptr<const Picture> missing = [] {
    Image image(64, 64);
    for (int y = 0; y < 64; ++y)
      for (int x = 0; x < 64; ++x) image.At(x, y) = MissingPixel(x, y);
    return FromTexture(Texture::FromImage(image));
  }();
  return missing;
}

std::shared_ptr<const Picture> Picture::FromTexture(std::shared_ptr<Texture> texture, float pixelsPerUnit) {
  auto picture = std::make_shared<Picture>();
  picture->uv = {0, 0, 1, 1};
  picture->size = {float(texture->Width()), float(texture->Height())};
  picture->trim = {0, 0, picture->size.x, picture->size.y};
  // Moved only now, since the size above is read through it.
  picture->texture = std::move(texture);
  picture->pixelsPerUnit = pixelsPerUnit;
  return picture;
}

// Cuts the visible part from the page and puts it back at its place in the untrimmed drawing. If
// 40 visible pixels at 10 in a drawing 100 wide were baked as 80, the scale is 2: they go to 20 in
// an image 200 wide.
Image Picture::ToImage() const {
  if (!texture || trim.width <= 0 || trim.height <= 0) return {};
  const int pageWidth = texture->Width(), pageHeight = texture->Height();
  const int left = int(std::lround(uv.x * pageWidth)), top = int(std::lround(uv.y * pageHeight));
  const int width = int(std::lround(uv.width * pageWidth)), height = int(std::lround(uv.height * pageHeight));
  // The cast isn't checked: the texture of a picture must be a CardTexture.
  Image visible = static_cast<const CardTexture&>(*texture).PixelsIn(left, top, width, height);
  if (visible.IsEmpty()) return {};
  for (uint32_t& pixel : visible.pixels) pixel = Straight(pixel);
  const float scaleX = float(width) / trim.width, scaleY = float(height) / trim.height;       // baked pixels to a drawing pixel
  const int atX = std::max(int(std::lround(trim.x * scaleX)), 0), atY = std::max(int(std::lround(trim.y * scaleY)), 0);   // it may overflow
  // At least large enough for the part at its place, or the copying below would write past the
  // rows.
  const int wholeWidth = std::max(int(std::lround(size.x * scaleX)), atX + width), wholeHeight = std::max(int(std::lround(size.y * scaleY)), atY + height);
  if (wholeWidth == width && wholeHeight == height) return visible;
  Image image(wholeWidth, wholeHeight);
  for (int y = 0; y < height; ++y) std::copy_n(&visible.At(0, y), width, &image.At(atX, atY + y));
  return image;
}

void Textures::SetFolder(std::string folder) { PictureStore::Get().SetFolder(std::move(folder)); }

std::vector<std::string> Textures::List(std::string_view start) { return PictureStore::Get().List(start); }
