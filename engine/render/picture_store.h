#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>
#include "engine/render/atlas_file.h"
#include "engine/render/card_texture.h"

/// A page of baked pictures. Its pixels are read when it is first drawn, or before by a worker, and only the card keeps them.
class PageTexture : public CardTexture {
 public:
  PageTexture(AtlasPage page, std::string file);
  /// Reads the pixels on a worker, unless they are on the card or on their way.
  std::shared_ptr<class Task> ReadAhead();
  Image Pixels() const override;

 protected:
  void Send(bool all) override;
  void Prepare() override { ReadAhead(); }

 private:
  /// Each half as wide and high as the one before.
  using Sizes = std::array<std::vector<uint32_t>, SIZES>;
  struct Ahead {
    bool coarse = false;
    Sizes sizes;
    std::shared_ptr<Task> task;
  };
  std::string Key() const;         // of its tasks
  static Sizes ReadSizes(const AtlasPage& page, const std::string& file, bool coarse);
  AtlasPage page;
  std::string file;
  std::shared_ptr<Ahead> ahead;
};

/// Finds baked pictures by their path and keeps the pages that are in use.
class PictureStore {
 public:
  static PictureStore& Get();
  void SetFolder(std::string folder);
  const AtlasPicture* Find(std::string_view path);
  std::shared_ptr<const Picture> Load(std::string_view path);        // null when there is none
  std::vector<std::string> List(std::string_view start);

 private:
  void ReadIndex();
  std::string folder;
  bool read = false;
  AtlasTable table;
  std::vector<std::weak_ptr<PageTexture>> pages;
};
