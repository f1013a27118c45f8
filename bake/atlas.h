#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "bake/pack.h"
#include "bake/picture.h"

/// Pictures that are loaded together, laid out on pages.
class AtlasPages {
 public:
  explicit AtlasPages(std::vector<BakedPicture> pictures);

  struct Page {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;   // premultiplied, red in the lowest byte
  };
  const std::vector<BakedPicture>& Pictures() const { return pictures; }
  const Packing::Place& PlaceOf(size_t picture) const { return packing.places[picture]; }
  const std::vector<Page>& Pages() const { return pages; }

  /// The file that the game loads as atlas `name`.
  std::string ToFile(const std::string& name) const;
  /// One picture file for each page, to look at.
  void WritePngs(const std::string& pathWithoutEnding) const;

 private:
  void Draw(const BakedPicture& picture, const Packing::Place& place);

  std::vector<BakedPicture> pictures;
  Packing packing;
  std::vector<Page> pages;
};
