#pragma once
#include "engine/data/table.h"
#include "engine/render/picture.h"
#include "game/frame/scenes/scenes.h"

/// A page of the coloring book.
struct DrawingData {
  int paintingIndex = 0;                       // names its file, and its frame in the rooms
  PictureAsset drawingSprite;                  // whole on its button, its parts and lines on the easel
  RoomID drawingPlace = RoomID::Main;          // where it hangs
};
BOOST_DESCRIBE_STRUCT(DrawingData, (), (paintingIndex, drawingSprite, drawingPlace))

struct PaletteColorData {
  Color color;
};
BOOST_DESCRIBE_STRUCT(PaletteColorData, (), (color))

/// A pattern that repeats, in a colour of its own.
struct PaletteEffectData : PaletteColorData {
  PictureAsset pattern;
};
BOOST_DESCRIBE_STRUCT(PaletteEffectData, (PaletteColorData), (pattern))

/// The whole book, at "ColoringBook".
struct ColoringBook {
  std::vector<DrawingData> drawings;           // by number, those of the second room last
  std::vector<PaletteColorData> drawingColors;
  std::vector<PaletteEffectData> drawingEffects;
};
BOOST_DESCRIBE_STRUCT(ColoringBook, (), (drawings, drawingColors, drawingEffects))
