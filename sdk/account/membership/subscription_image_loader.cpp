// Reading, decoding and writing are the workers' part: a picture of a few megapixels would hold up a frame.
#include "sdk/account/membership/subscription_image_loader.h"
#include <cstring>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/crypto.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "sdk/util/single_instance.h"

namespace Subscription {

namespace {

// 8 << 20 is 8,388,608, handed to the request as the limit for its body.
constexpr size_t LARGEST_PICTURE = 8 << 20;              // bytes

std::string PathOf(const std::string& address, const std::string& folder) { return Files::DataPath(folder + "/" + ImageLoader::GetFileName(address)); }

std::shared_ptr<const Picture> MakePicture(const Image& image) { return Picture::FromTexture(Texture::FromImage(image)); }

/// A damaged file counts as none.
std::optional<Image> ReadKept(const std::string& path) {
  if (!Files::Exists(path)) return std::nullopt;
  std::optional<std::string> bytes = Files::Read(path);
  return bytes ? DecodePicture(*bytes, path) : std::nullopt;
}

// Stores nothing that can't be decoded. Whatever format came in, PNG is written, which fits the
// ending that GetFileName gives; the picture is returned even if writing fails.
std::optional<Image> DecodeAndKeep(const std::string& bytes, const std::string& address, const std::string& path) {
  std::optional<Image> image = DecodePicture(bytes, address);
  if (image) Files::Write(path, EncodePng(*image));
  return image;
}

}  // namespace

void ImageLoader::Created() { KeepSingle(this, instance); }

// The name depends on the address alone, so it is the same at each start. Changing any step here
// would leave the files already kept unfound.
std::string ImageLoader::GetFileName(const std::string& address) {
  // An empty address skips the hashing and yields "0.png".
  int64_t value = 0;
  if (!address.empty()) {
    std::string units;
    for (char16_t unit : ToUtf16(address)) {
      // Low byte first: the letter A, 0x0041, becomes the bytes 41 00.
      units += char(unit & 0xFF);
      units += char(unit >> 8);
    }
    const std::string digest = Crypto::Sha256(units);
    // Three 8-byte words of the 32-byte digest are combined by XOR; bytes 16 to 23 take no part.
    // The result is signed, so a name may begin with a minus.
    for (size_t at : {0, 8, 24}) {
      int64_t word;
      std::memcpy(&word, digest.data() + at, sizeof word);
      value ^= word;
    }
  }
  return Text(value, ".png");
}

void ImageLoader::GetTextureAsync(const std::string& address, OnPicture callback, const std::string& folder, bool force_update) {
  if (!callback) return;
  // Here the callback runs before the function returns; otherwise it comes from the routine.
  if (address.empty() || !instance) return callback(nullptr);
  instance->StartRoutine(instance->Fetch(address, PathOf(address, folder), force_update, true, std::move(callback)));
}

void ImageLoader::PreloadTexture(const std::string& address, const std::string& folder) {
  // Looks only for the file and doesn't decode it.
  if (address.empty() || !instance || Files::Exists(PathOf(address, folder))) return;
  instance->StartRoutine(instance->Fetch(address, PathOf(address, folder), false, false, {}));
}

std::shared_ptr<const Picture> ImageLoader::GetCachedImage(const std::string& address, const std::string& folder) {
  std::optional<Image> image = ReadKept(PathOf(address, folder));
  return image ? MakePicture(*image) : nullptr;
}

// The texts are taken by value because the routine outlives its caller's arguments. A second
// request for an address waits for the first and then, unless forced, finds the kept file.
Routine ImageLoader::Fetch(std::string address, std::string path, bool force_update, bool isWanted, OnPicture callback) {
  while (loading_images.contains(address)) co_await NextFrame();
  loading_images.insert(address);
  // Shared with the workers' tasks, which hold copies of the pointer, so the result has a place to
  // go even if the routine is gone by then.
  auto image = std::make_shared<std::optional<Image>>();
  if (!force_update) {
    std::shared_ptr<Task> reading = TaskQueue::Run(path, [=] { *image = ReadKept(path); });
    co_await Until([&] { return reading->HasEnded(); });
  }
  // Also reached with `force_update`, which skipped the reading. If that download fails, the
  // receiver gets null though an older file may still be kept.
  if (!*image) {
    std::shared_ptr<HttpRequest> request = Http::Get(address, {.largestBody = LARGEST_PICTURE});
    co_await Until([&] { return request->HasEnded(); });
    if (request->HasSucceeded()) {
      std::shared_ptr<Task> keeping = TaskQueue::Run(path, [=] { *image = DecodeAndKeep(request->Body(), address, path); });
      co_await Until([&] { return keeping->HasEnded(); });
    } else {
      LogWarning(Text("can't fetch the picture '", address, "': ", request->ConnectionError(), " ", request->Status()));
    }
  }
  if (isWanted) Guarded("a picture's receiver", [&] { callback(*image ? MakePicture(**image) : nullptr); });
  // Has to be reached on every path: an address left in the set would keep later requests for it
  // waiting forever.
  loading_images.erase(address);
}

REGISTER_COMPONENT(ImageLoader)

}  // namespace Subscription
