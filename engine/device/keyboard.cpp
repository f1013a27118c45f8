/*
 * Collects typed text and keys in `fed`; StartFrame moves them to `entries`, where they stay for
 * one frame.
 */
#include "engine/device/keyboard.h"

namespace {
std::vector<Keyboard::Entry> fed, entries;
}

const std::vector<Keyboard::Entry>& Keyboard::Entries() { return entries; }
void Keyboard::FeedText(std::string text) { fed.push_back({Key::Other, std::move(text)}); }
void Keyboard::FeedKey(Key key) { fed.push_back({key, {}}); }
void Keyboard::StartFrame() {
  entries = std::move(fed);
  // A vector that was moved from has no guaranteed content.
  fed.clear();
}
