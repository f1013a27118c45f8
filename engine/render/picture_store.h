#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>
#include "engine/render/atlas_file.h"
#include "engine/render/card_texture.h"

/// A page of baked pictures. Only the card keeps its pixels: they are read from the file when it is to show them.
class PageTexture : public CardTexture {
 public:
  PageTexture(AtlasPage page, std::string file);
  Image Pixels() const override;
  Image PixelsIn(int x, int y, int width, int height) const override;

 protected:
  bool Send(int size, int most) override;
  void Prepare(int size) override;
  void Forget(int size) override { underWay[size] = nullptr; }

 private:
  struct Reading;                          // of one size, on its way from the file to the card
  bool HasHalf() const { return page.halfLength > 0; }
  AtlasPage page;
  std::string file;
  std::array<std::shared_ptr<Reading>, SIZES> underWay;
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
  std::shared_ptr<CardTexture> PageAt(size_t number);
  std::vector<std::weak_ptr<CardTexture>> pages;
};
