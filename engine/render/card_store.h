#pragma once
#include <optional>
#include "engine/render/layer_plan.h"

/// Where textures lie on the card: side by side on shared sheets, and each large one on a sheet of its own.
///
/// A shared sheet is made as large as the frame needs that opens it, and never grows: growing would mean to copy all that it
/// holds. Only the first has some room to spare. What comes later takes a place that is free, or opens another sheet, which
/// costs draw calls until what is seen has moved together. The next scene begins with the same sheet, empty: asking for new
/// memory takes longer than filling it.
class CardStore {
 public:
  struct Place {
    uint16_t sheet = 0;
    bool shared = false;
    LayerPlan::Place at;
    int width = 0, height = 0;
  };
  static bool IsShared(int width, int height);
  /// Takes what is free on the shared sheets, or on one of them; nothing when there is none.
  static std::optional<Place> Find(int width, int height, uint16_t sheet = 0);
  static Place Add(int width, int height, bool shared);
  /// What may be in the frame that is being recorded stays until that is drawn.
  static void Free(const Place& place, bool mayBeInFrame);
  /// Before anything is sent: sheets that were opened get their final size.
  static void CloseSheets();
  static void FrameIsDrawn();
  /// Once all that lay on the shared sheets has left.
  static void Reopen();
  /// The largest shared sheet, where there are several; else 0.
  static uint16_t Home();
  static int LayerCount();
};
