/*
 * Keeps a list of attachments, each found by slot number and name together, with at most one entry
 * for a pair as long as Set adds them. Lookups walk the list from the front. Each change raises
 * `version`, from which Skeleton::Find learns that its remembered looks are out of date.
 */
#include "engine/skeleton/skin.h"

std::shared_ptr<Skin> Skin::Copy(std::string newName) const {
  auto copy = std::make_shared<Skin>(std::move(newName));
  // The attachments themselves are shared, so a change inside one shows in both skins.
  copy->entries = entries;
  return copy;
}

const std::shared_ptr<Attachment>& Skin::Find(int slot, std::string_view attachmentName) const {
  // Gives a miss something lasting to refer to. A reference to a found entry, though, lasts only
  // until the list changes.
  static const std::shared_ptr<Attachment> NONE;
  for (const Entry& entry : entries)
    if (entry.slot == slot && entry.name == attachmentName) return entry.attachment;
  return NONE;
}

void Skin::Set(int slot, std::string_view attachmentName, std::shared_ptr<Attachment> attachment) {
  ++version;
  for (Entry& entry : entries)
    if (entry.slot == slot && entry.name == attachmentName) {
      entry.attachment = std::move(attachment);
      return;
    }
  entries.push_back({slot, std::string(attachmentName), std::move(attachment)});
}

void Skin::Add(const Skin& other) {
  if (&other == this) return;
  // Where both skins have an entry, the other's replaces this one's.
  for (const Entry& entry : other.entries) Set(entry.slot, entry.name, entry.attachment);
}

bool Skin::Remove(int slot, std::string_view attachmentName) {
  auto found = std::ranges::find_if(entries, [&](const Entry& entry) { return entry.slot == slot && entry.name == attachmentName; });
  if (found == entries.end()) return false;
  entries.erase(found);
  ++version;
  return true;
}

void Skin::Remove(const Skin& other) {
  // Removing one by one would erase from the very list being walked.
  if (&other == this) return Clear();
  for (const Entry& entry : other.entries) Remove(entry.slot, entry.name);
}

void Skin::Clear() {
  entries.clear();
  ++version;
}

bool Skin::TryGetAtlasNames(std::set<std::string>& names) const {
  names.clear();
  for (const Entry& entry : entries)
    if (entry.attachment && !entry.attachment->page.empty()) names.insert(entry.attachment->page);
  return !names.empty();
}

bool Skin::TryGetAtlasName(std::string& firstName) const {
  for (const Entry& entry : entries)
    if (entry.attachment && !entry.attachment->page.empty()) {
      firstName = entry.attachment->page;
      return true;
    }
  // On failure `firstName` keeps what it held, unlike the set in TryGetAtlasNames, which is
  // emptied.
  return false;
}
