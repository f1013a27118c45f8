#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include "engine/render/picture.h"
#include "engine/scene/component.h"

namespace Subscription {

/// Pictures that the membership's configuration names by their addresses. Each is fetched once and kept as PNG below the
/// player's folder; nothing deletes it there.
class ImageLoader : public Component {
 public:
  using OnPicture = std::function<void(std::shared_ptr<const Picture>)>;     // null when there is none to be had

  /// With `force_update` it is fetched anew, though it be kept.
  static void GetTextureAsync(const std::string& address, OnPicture callback, const std::string& folder, bool force_update = false);
  /// Only has it kept.
  static void PreloadTexture(const std::string& address, const std::string& folder);
  /// At once, from the disk; null when it isn't kept.
  static std::shared_ptr<const Picture> GetCachedImage(const std::string& address, const std::string& folder);
  static std::string GetFileName(const std::string& address);

  void Created() override;

  static inline Ref<ImageLoader> instance;

  BOOST_DESCRIBE_CLASS(ImageLoader, (Component), (), (), ())

 private:
  Routine Fetch(std::string address, std::string path, bool force_update, bool isWanted, OnPicture callback);

  std::set<std::string> loading_images;          // by address, until their callbacks have run
};

}  // namespace Subscription
