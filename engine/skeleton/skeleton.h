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
  void SetSkin(std::shared_ptr<Skin> value) { skin = std::move(value); }

  /// An empty name shows nothing. False when there is no such slot.
  bool SetAttachment(std::string_view slot, std::string_view attachment);
  std::string_view GetAttachment(std::string_view slot) const;       // what it shows now
  void SetSlotColor(std::string_view slot, const Color& color);      // multiplied with the picture
  void SetSlotTint(std::string_view slot, const Color& dark);        // lifts its dark places
  /// Attachments, colours and order as authored; the animations apply again with the next pose.
  void SetSlotsToSetup();
  void SetToSetup();                                                 // also the bones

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

  /// All that it shows, in the drawing order, placed by `place`.
  void Draw(Painter& painter, const Mat34& place, const Color& color);
  /// Roomy: holds every pose of its animations.
  const Rect& Bounds() const;

 private:
  friend class AnimationMixer;
  friend class SkeletonDrawing;

  static constexpr int CHANNELS = 6;       // turn, x, y, scale x, scale y, lean

  struct SlotState {
    int attachment = -1;                   // set by code or setup
    int shown = -1;                        // by the current pose
    Color color, shownColor;
    Color dark = Color::BLACK;
  };
  struct Pull {
    int bone = 0;
    Vec2 to;
    float share = 0;
  };

  void BeginPose();                        // back to what lies below all animations
  void EndPose();                          // places the bones

  SkeletonAsset data;
  std::shared_ptr<Skin> skin;
  std::vector<float> channels;             // CHANNELS for each bone, relative to the rest pose
  std::vector<BonePose> world;
  std::vector<SlotState> slots;
  const std::vector<uint16_t>* order = nullptr;   // null: as authored
  std::vector<Pull> pulls;

  // What is drawn for each slot, looked up again when the skin or a name changes.
  struct Shown {
    int name = -2;
    const Attachment* attachment = nullptr;
  };
  mutable std::vector<Shown> found;
  mutable const Skin* foundSkin = nullptr;
  mutable uint32_t foundVersion = 0;
  mutable Rect bounds;
};
