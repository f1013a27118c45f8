#pragma once
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>
#include "engine/skeleton/attachment.h"

/// The looks of a skeleton: which attachment stands for a slot and a name. Entries keep the order in which they came.
/// A change shows at once on every skeleton that shows this skin.
class Skin {
 public:
  explicit Skin(std::string name) : name(std::move(name)) {}
  /// A copy under another name; the attachments themselves are shared.
  std::shared_ptr<Skin> Copy(std::string newName) const;

  struct Entry {
    int slot = 0;
    std::string name;
    std::shared_ptr<Attachment> attachment;
  };
  const std::vector<Entry>& Entries() const { return entries; }
  const std::shared_ptr<Attachment>& Find(int slot, std::string_view attachmentName) const;   // null when absent

  /// Adds the entry or replaces the one of the same slot and name.
  void Set(int slot, std::string_view attachmentName, std::shared_ptr<Attachment> attachment);
  /// Every entry of the other one, replacing those of the same slot and name.
  void Add(const Skin& other);
  bool Remove(int slot, std::string_view attachmentName);
  /// Every entry that has the slot and name of one of the other's.
  void Remove(const Skin& other);
  void Clear();

  /// The drawings from which it shows parts. False when there are none.
  bool TryGetAtlasNames(std::set<std::string>& names) const;
  bool TryGetAtlasName(std::string& firstName) const;

  const std::string& Name() const { return name; }
  uint32_t Version() const { return version; }       // grows with every change

 private:
  std::string name;
  std::vector<Entry> entries;
  uint32_t version = 1;
};
