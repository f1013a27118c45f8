#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <string>

struct Image;

/// One corner of a triangle as the card gets it.
struct CardVertex {
  float x, y, w;                   // clip space
  uint16_t u, v;                   // 65536ths of the sheet
  uint32_t light;                  // not premultiplied
  uint32_t darkAndLayer;           // the dark colour, and the layer in the highest byte; its top bit makes it additive
};

/// One draw call.
struct CardCommand {
  enum class Kind : uint8_t {
    Plain,                         // one light colour on each triangle, and no dark one
    Shaded,                        // any colours, which costs some
    Mask                           // writes no colour: marks pixels that are at least half opaque
  };
  /// How the marks of masks are used: `maskValue` says which.
  enum class Mask : uint8_t { Ignore, Inside, Write, Raise, Lower, Remove };

  Kind kind = Kind::Plain;
  Mask mask = Mask::Ignore;
  uint8_t maskValue = 0;
  bool clearMasks = false;         // first
  uint16_t sheet = 0;
  uint32_t firstVertex = 0;        // indices count from here
  uint32_t firstIndex = 0, indexCount = 0;
};

/// The graphics card: the only place that speaks OpenGL.
class Card {
 public:
  /// Prepares what is needed in the current context. False when there is none that fits; logged once.
  static bool Open();
  /// Makes a context current, for a program without a window; asked when something is first drawn.
  static void SetContextMaker(std::function<void()> maker);
  static void Close();
  static void Lost();
  /// Grows with every new context, where nothing of what was brought before is left. 0: none is open.
  static uint32_t Epoch();
  /// What it calls itself, and the version of OpenGL that it speaks.
  static std::string Name();
  static std::string Interface();

  // ---- Sheets: what is drawn from, and into. 0 is the window ----
  /// Takes memory only when something is sent or drawn to it.
  static uint16_t AddSheet(int width, int height);
  /// Loses what it holds.
  static void SetLayers(uint16_t sheet, int layers);
  static void RemoveSheet(uint16_t sheet);
  static void Upload(uint16_t sheet, int layer, int x, int y, int width, int height, const uint32_t* pixels, int pixelsInRow);

  struct Spot {
    uint16_t sheet = 0;
    int layer = 0, x = 0, y = 0;
  };
  static void Copy(const Spot& from, const Spot& to, int width, int height);

  // ---- Drawing, into the window (0) or into another sheet ----
  struct Picture {
    uint16_t target = 0;
    int width = 0, height = 0;
    bool clear = true;
    uint32_t background = 0;       // premultiplied
  };
  static void Draw(const Picture& picture, std::span<const CardVertex> vertices, std::span<const uint16_t> indices,
                   std::span<const CardCommand> commands);
  /// Premultiplied, rows from the top.
  static Image Read(uint16_t target, int width, int height);
};
