#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>
#include "engine/render/painter.h"
#include "engine/skeleton/skeleton_data.h"

/// A skeleton in a pose, in units, y up, from its origin. What code sets on a slot stays until code changes it or
/// the slot returns to its setup; an animation that names the slot shows its own meanwhile.
class Skeleton {
 public:
  explicit Skeleton(SkeletonAsset data);

  const SkeletonData& Data() const { return *data; }

  // ---- Looks ----
  const std::shared_ptr<Skin>& GetSkin() const { return skin; }
  void SetSkin(std::shared_ptr<Skin> value);

  /// An empty name shows nothing. False when there is no such slot.
  bool SetAttachment(std::string_view slot, std::string_view attachment);
  std::string_view GetAttachment(std::string_view slot) const;       // what it shows now
  void SetSlotColor(std::string_view slot, const Color& color);      // multiplied with the picture
  /// What code has set on the slots is forgotten: they show what is authored, and what animations say.
  void SetSlotsToSetup();

  // ---- Bones ----
  struct BonePose {
    Vec2 x{1, 0}, y{0, 1};                 // its axes
    Vec2 origin;
    float Angle() const { return std::atan2(x.y, x.x) * RAD_TO_DEG; }
    Vec2 ToSkeleton(Vec2 local) const { return origin + x * local.x + y * local.y; }
  };
  const BonePose& Bone(int index) const { return world[index]; }

  /// Pulls a bone to a point of the skeleton's space, over what animations say: 0 not at all, 1 wholly.
  void PullBone(int bone, Vec2 to, float share);

  // ---- Showing ----
  /// All that it shows, in the drawing order, placed by `place`.
  void Draw(Painter& painter, const Mat34& place, const Color& color) const;
  /// Roomy: holds every pose of its animations.
  const Rect& Bounds() const;

 private:
  friend class AnimatedSkeleton;
  friend class AnimationMixer;
  friend class SkeletonReader;

  // A pose is a row of numbers: for each bone its turn, x, y, scale x, scale y and lean, all from its rest pose; then for
  // each slot red, green, blue and alpha, which multiply its colour.
  static constexpr int BONE_CHANNELS = 6, SLOT_CHANNELS = 4;

  struct SlotState {
    int attachment = -1;                   // set by code or setup
    int shown = -1;                        // in this pose
    Color color;
  };
  struct Pull {
    int bone = 0;
    Vec2 to;
    float share = 0;
  };
  struct Look {                            // what a slot's name stands for in the skin
    int name = -1;
    const Attachment* attachment = nullptr;
  };

  void BeginPose();                        // what lies below all animations
  void EndPose();                          // places the bones
  const Attachment* Find(size_t slot) const;

  SkeletonAsset data;
  std::shared_ptr<Skin> skin, fallback;    // `fallback` has what the skin lacks
  std::vector<float> rest, channels;
  std::vector<BonePose> world;
  std::vector<SlotState> slots;
  const std::vector<uint16_t>* order = nullptr;    // null: as authored
  std::vector<Pull> pulls;
  bool stale = true;                       // the animations must pose it anew

  mutable std::vector<Look> looks;
  mutable uint32_t looksVersion = 0;       // of the skin
  mutable Rect bounds;
};
