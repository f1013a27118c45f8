#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/data/asset.h"
#include "engine/skeleton/animation.h"
#include "engine/skeleton/skin.h"

class Json;
class JsonReader;
template <class T> struct JsonForm;

/// The authored skeleton that many skeletons share: bones, slots, skins, animations. Its path is that of the file below
/// content/skeletons, without ".json"; docs/skeletons.md describes the format.
class SkeletonData {
 public:
  /// A missing or damaged file is logged, and the chequer of missing pictures stands in.
  static std::shared_ptr<const SkeletonData> LoadAsset(const std::string& path);
  static bool Exists(const std::string& path);
  /// From the parsed text; `folder` is where included files lie. Null when it can't be used; the log says why.
  static std::shared_ptr<const SkeletonData> Read(const Json& json, const std::string& folder, const std::string& name);

  struct Bone {
    std::string name;
    int parent = -1;                       // stands before it
    Vec2 offset;                           // from the parent's joint at rest, units, y up
  };
  struct Slot {
    std::string name;
    int bone = 0;
    int attachment = -1;                   // what it shows at rest, by `AttachmentNumber`; -1: nothing
    Color color;
    int with = -1;                         // the slot with which it changes its place in the drawing order
    int as = -1;                           // the slot whose attachment's name it shows, in its own looks
    std::shared_ptr<const SlotShape> shape;
  };

  const std::string& Name() const { return name; }                   // its path
  const std::vector<Bone>& Bones() const { return bones; }
  const std::vector<Slot>& Slots() const { return slots; }           // from back to front
  const std::vector<Animation>& Animations() const { return animations; }
  const std::vector<std::shared_ptr<Skin>>& Skins() const { return skins; }
  float Reach() const { return reach; }                              // the farthest that an animation moves a bone, units
  int FindBone(std::string_view name) const;                         // -1 when absent
  int FindSlot(std::string_view name) const;
  const Animation* FindAnimation(std::string_view name) const;       // null when absent
  std::shared_ptr<Skin> FindSkin(std::string_view name) const;
  /// Attachment names have numbers here, so that playing compares no texts. Unknown names get a new one.
  int AttachmentNumber(std::string_view name) const;                 // -1 stands for nothing, everywhere
  const std::string& AttachmentName(int number) const { return attachmentNames[number]; }

  // ---- Pictures of single skins. Each load counts, and needs its unload; what is drawn without one loads itself ----

  /// Brings in the drawings that the skin shows. False when it shows none or one is missing.
  bool LoadSkin(const Skin* skin) const;
  void UnloadSkin(const Skin* skin) const;
  /// Keeps the drawings that the other one shows too.
  void UnloadSkinExcept(const Skin* skin, const Skin* kept) const;
  const std::map<std::string, int>& LoadedPages() const { return loadedPages; }   // how often each is in use

 private:
  friend class SkeletonReader;
  static std::shared_ptr<const SkeletonData> StandIn(const std::string& name);
  bool LoadPage(const std::string& page) const;
  void UnloadPage(const std::string& page) const;

  std::string name;
  std::vector<Bone> bones;
  std::vector<Slot> slots;
  std::vector<Animation> animations;       // by name
  std::vector<std::shared_ptr<Skin>> skins;
  float reach = 0;
  mutable std::deque<std::string> attachmentNames;          // they stay in place as more come
  mutable std::map<std::string, int> loadedPages;
};
using SkeletonAsset = Asset<SkeletonData>;

/// One animation as an authored value: "creature:walk", or "walk" for whatever skeleton plays it.
struct AnimationReference {
  SkeletonAsset skeleton;                  // may be empty
  std::string name;

  const Animation* Find() const { return skeleton ? skeleton->FindAnimation(name) : nullptr; }
  int Track() const { return Find() ? Find()->track : 0; }           // for which it was written
  float Duration() const { return Find() ? Find()->duration : 0; }
  explicit operator bool() const { return !name.empty(); }
  bool operator==(const AnimationReference& other) const { return name == other.name && skeleton == other.skeleton; }
};

template <>
struct JsonForm<AnimationReference> {
  static Json Write(const AnimationReference& value);
  static bool Read(const Json& json, AnimationReference& value, JsonReader& reader);
};
