#pragma once
#include <string>
#include <vector>
#include "engine/base/math.h"

enum class Key { Backspace, Delete, Left, Right, Home, End, Enter, Escape, Tab, Paste, Copy, Other };

/// Typed text and editing keys of this frame. Whoever wants typed text says so; the window's loop then shows the
/// on-screen keyboard.
class Keyboard {
 public:
  struct Entry {
    Key key = Key::Other;
    std::string text;          // typed characters, for Other
  };
  static const std::vector<Entry>& Entries();

  /// `place` is where the text shows, in screen pixels: an on-screen keyboard leaves it in view.
  static void SetWanted(bool wanted, const Rect& place = {}) {
    isWanted = wanted;
    textPlace = place;
  }
  static bool IsWanted() { return isWanted; }
  static const Rect& TextPlace() { return textPlace; }

  // ---- Told by the window's loop and by scripts ----
  static void FeedText(std::string text);
  static void FeedKey(Key key);
  static void StartFrame();

 private:
  static inline bool isWanted = false;
  static inline Rect textPlace;
};
