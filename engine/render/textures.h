#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/render/picture.h"

class Task;

/// The baked pictures. A page of them comes into memory when something on it is first drawn, and leaves when nobody holds
/// a picture of it any more.
class Textures {
 public:
  /// Where the baker's output lies; by default "atlas" in the content folder. Forgets what it knew.
  static void SetFolder(std::string folder);

  /// Reads the pages of these pictures on a worker, so that their first drawing doesn't wait. The result holds them until
  /// they are drawn or it is dropped. A path that ends with "/" stands for all that begins with it.
  struct Load {
    std::vector<std::shared_ptr<const Picture>> pictures;
    std::vector<std::shared_ptr<Task>> tasks;
    bool IsReady() const;
  };
  static std::shared_ptr<Load> Preload(const std::vector<std::string>& paths);

  static bool Exists(std::string_view path);
  /// The paths of all pictures that begin so, sorted: "toys/", "toys/door#".
  static std::vector<std::string> List(std::string_view start);
};
