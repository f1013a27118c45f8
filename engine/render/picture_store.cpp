#include "engine/render/picture_store.h"
#include <cstdio>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/render/card.h"
#include "engine/render/textures.h"

namespace {

constexpr uint32_t MISSING_COLORS[] = {0xffff00ff, 0xffffffff};        // a magenta chequer: nobody overlooks it

uint32_t MissingPixel(int x, int y) { return MISSING_COLORS[(x / 16 + y / 16) % 2]; }

/// Premultiplied, with all pixels or half of them each way. A damaged page is logged and shows the chequer.
std::vector<uint32_t> ReadPage(const AtlasPage& page, const std::string& file, bool half = false) {
  const int width = half ? page.width / 2 : page.width, height = half ? page.height / 2 : page.height;
  std::vector<uint32_t> pixels(size_t(width) * height);
  std::string packed(half ? page.halfLength : page.length, '\0');
  FILE* stream = std::fopen(file.c_str(), "rb");
  const bool read = stream && std::fseek(stream, long(half ? page.offset + page.length : page.offset), SEEK_SET) == 0 &&
                    std::fread(packed.data(), 1, packed.size(), stream) == packed.size();
  if (stream) std::fclose(stream);
  if (read && UnpackPixels(packed, pixels.data(), pixels.size())) return pixels;

  LogError(Text("pictures in '", file, "' are ", read ? "damaged" : "missing", ": using the stand-in"));
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) pixels[size_t(y) * width + x] = MissingPixel(x, y);
  return pixels;
}

}  // namespace

// ---- PageTexture ----

PageTexture::PageTexture(AtlasPage page, std::string file)
    : CardTexture(page.width, page.height, 0), page(std::move(page)), file(std::move(file)) {
  coarse = this->page.halfLength > 0;
}

std::string PageTexture::Key() const { return Text(file, "#", page.offset); }

PageTexture::Sizes PageTexture::ReadSizes(const AtlasPage& page, const std::string& file, bool coarse) {
  Sizes sizes{ReadPage(page, file, coarse)};
  int width = coarse ? page.width / 2 : page.width, height = coarse ? page.height / 2 : page.height;
  for (size_t i = 1; i < sizes.size(); ++i, width /= 2, height /= 2) sizes[i] = Halved(sizes[i - 1].data(), width, height, width);
  return sizes;
}

std::shared_ptr<Task> PageTexture::ReadAhead() {
  if (IsOnCard()) return nullptr;
  if (ahead && ahead->coarse == coarse) return ahead->task;
  ahead = std::make_shared<Ahead>();
  ahead->coarse = coarse;
  ahead->task = TaskQueue::Run(Key(), [page = page, file = file, coarse = coarse, into = std::weak_ptr(ahead)] {
    if (into.expired()) return;
    Sizes sizes = ReadSizes(page, file, coarse);
    if (std::shared_ptr<Ahead> waiting = into.lock()) waiting->sizes = std::move(sizes);
  });
  return ahead->task;
}

void PageTexture::Send(bool) {
  const bool isRead = ahead && ahead->coarse == coarse;      // it may have been refined since
  if (isRead && !ahead->task->HasEnded()) TaskQueue::Wait(Key());
  const Sizes sizes = isRead ? std::move(ahead->sizes) : ReadSizes(page, file, coarse);
  ahead = nullptr;
  for (int size = 0, w = coarse ? width / 2 : width, h = coarse ? height / 2 : height; size < SizeCount(); ++size, w /= 2, h /= 2)
    UploadSize(size, 0, 0, w, h, sizes[size].data(), w);
}

Image PageTexture::Pixels() const {
  Image image;
  image.width = width;
  image.height = height;
  image.pixels = ReadPage(page, file);
  return image;
}

// ---- PictureStore ----

PictureStore& PictureStore::Get() {
  static PictureStore& store = *new PictureStore;
  return store;
}

void PictureStore::SetFolder(std::string newFolder) {
  folder = std::move(newFolder);
  read = false;
}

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

const AtlasPicture* PictureStore::Find(std::string_view path) {
  ReadIndex();
  auto found = std::lower_bound(table.pictures.begin(), table.pictures.end(), path,
                                [](const AtlasPicture& picture, std::string_view wanted) { return picture.path < wanted; });
  return found != table.pictures.end() && found->path == path ? &*found : nullptr;
}

std::shared_ptr<const Picture> PictureStore::Load(std::string_view path) {
  const AtlasPicture* baked = Find(path);
  if (!baked) return nullptr;
  const AtlasPage& page = table.pages[baked->page];
  std::shared_ptr<PageTexture> texture = pages[baked->page].lock();
  if (!texture) pages[baked->page] = texture = std::make_shared<PageTexture>(page, Text(folder, "/", page.atlas, ".atlas"));

  auto picture = std::make_shared<Picture>();
  picture->name = path.substr(path.find_last_of("/#") + 1);
  picture->isPart = path.find('#') != path.npos;
  picture->texture = texture;
  const float width = page.width, height = page.height;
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
  for (; at != table.pictures.end() && at->path.starts_with(start); ++at) paths.push_back(at->path);
  return paths;
}

// ---- What others see of it ----

std::shared_ptr<const Picture> Picture::LoadAsset(const std::string& path) {
  if (std::shared_ptr<const Picture> picture = PictureStore::Get().Load(path)) return picture;
  LogError(Text("picture '", path, "' is missing: using the stand-in"));
  return Missing();
}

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
  picture->texture = std::move(texture);
  picture->pixelsPerUnit = pixelsPerUnit;
  return picture;
}

Image Picture::ToImage() const {
  if (!texture || trim.width <= 0 || trim.height <= 0) return {};
  const Image page = static_cast<const CardTexture&>(*texture).Pixels();
  const int left = int(std::lround(uv.x * page.width)), top = int(std::lround(uv.y * page.height));
  const int width = int(std::lround(uv.width * page.width)), height = int(std::lround(uv.height * page.height));
  const float scaleX = float(width) / trim.width, scaleY = float(height) / trim.height;       // baked pixels to a drawing pixel
  const int atX = int(std::lround(trim.x * scaleX)), atY = int(std::lround(trim.y * scaleY));
  Image image(std::max(int(std::lround(size.x * scaleX)), atX + width), std::max(int(std::lround(size.y * scaleY)), atY + height));
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) image.At(atX + x, atY + y) = Straight(page.At(left + x, top + y));
  return image;
}

void Textures::SetFolder(std::string folder) { PictureStore::Get().SetFolder(std::move(folder)); }

bool Textures::Exists(std::string_view path) { return PictureStore::Get().Find(path); }

std::vector<std::string> Textures::List(std::string_view start) { return PictureStore::Get().List(start); }

std::shared_ptr<Textures::Load> Textures::Preload(const std::vector<std::string>& paths) {
  auto load = std::make_shared<Load>();
  for (const std::string& path : paths)
    for (const std::string& one : path.ends_with('/') ? List(path) : std::vector{path})
      load->pictures.push_back(PictureAsset(one).Shared());
  for (const std::shared_ptr<const Picture>& picture : load->pictures)
    if (auto* page = dynamic_cast<PageTexture*>(picture->texture.get()))
      if (std::shared_ptr<Task> task = page->ReadAhead(); task && (load->tasks.empty() || load->tasks.back() != task)) load->tasks.push_back(task);
  return load;
}

bool Textures::Load::IsReady() const {
  return std::all_of(tasks.begin(), tasks.end(), [](const std::shared_ptr<Task>& task) { return task->HasEnded(); });
}
