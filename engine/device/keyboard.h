#pragma once
#include <string>
#include <vector>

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

  static void SetWanted(bool wanted) { isWanted = wanted; }
  static bool IsWanted() { return isWanted; }

  // ---- Told by the window's loop and by scripts ----
  static void FeedText(std::string text);
  static void FeedKey(Key key);
  static void StartFrame();

 private:
  static inline bool isWanted = false;
};
