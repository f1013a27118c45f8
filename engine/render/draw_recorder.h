#pragma once
#include <functional>
#include <memory>
#include <vector>
#include "engine/render/card.h"
#include "engine/render/painter.h"
#include "engine/render/visible_parts.h"
#include "engine/scene/entity.h"

class CardTexture;
class SceneObject;

/// Between two packed colours.
uint32_t BlendPacked(uint32_t a, uint32_t b, float t);

/// From the world to clip space, for a camera or for an overlay.
struct Projection {
  Vec3 x, y, w;                            // factors of a point
  float x0 = 0, y0 = 0, w0 = 1;
  Vec2 ToPixels(const Vec3& world, int width, int height) const {
    const float depth = w.Dot(world) + w0;
    return {((x.Dot(world) + x0) / depth + 1) * 0.5f * float(width), ((y.Dot(world) + y0) / depth + 1) * 0.5f * float(height)};
  }
};

/// Writes down everything that is drawn in a frame, as triangles and a few draw calls. The points are moved to clip space
/// here, so that cameras, overlays and rectangular clips share a draw call.
class DrawRecorder final : public Painter {
 public:
  DrawRecorder();
  ~DrawRecorder() override;

  void Begin(int width, int height);
  /// What follows is seen so.
  void LookThrough(const Projection& projection, const Rect& view, float pixelsPerUnit);
  void LookAtScreen();                     // in pixels from the bottom left
  void SetView(const Rect& seen, float unitPixels) { view = seen; pixelsPerUnit = unitPixels; }
  void End();
  /// Once all is recorded: cuts off what nobody sees of large pictures.
  void LeaveOutHidden();

  void Mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) override;
  void PushClip(const Rect& area, const Mat34& world) override;
  void PushMask(const Picture& mask, const Mat34& world, bool outside) override;
  void Pop() override;
  Rect View() const override { return view; }
  float PixelsPerUnit() const override { return pixelsPerUnit; }
  Vec2 ToPixels(const Vec3& world) const override { return projection.ToPixels(world, width, height); }

  std::span<const CardVertex> Vertices() const { return {vertices.data(), vertexCount}; }
  std::span<const uint16_t> Indices() const { return {indices.data(), indexCount}; }
  std::span<const CardCommand> Commands() const { return commands; }

  /// Whose the triangles are from this index on.
  struct Owner {
    Ref<const SceneObject> object;
    size_t firstIndex = 0;
  };
  void SetOwner(const SceneObject& object);
  std::span<const Owner> Owners() const { return owners; }

 private:
  static constexpr size_t MOST_VERTICES = 65536;           // that 16-bit indices reach
  static constexpr float NEAREST = 0.01f;

  struct Region {                          // in clip space, as shares of w
    float left = -1, right = 1, bottom = -1, top = 1;
  };
  struct Level {
    enum Kind { CLIP, MASK, INNER_MASK } kind;
    Region region;                         // what held before
    CardCommand::Mask maskUse;
    uint8_t maskValue;
  };

  CardCommand& CommandFor(CardCommand::Kind kind, uint16_t sheet, size_t moreVertices);
  void StartCommand(CardCommand::Kind kind, uint16_t sheet);
  bool HidesAll(const CardTexture* texture, std::span<const Vertex> corners) const;
  bool FillsScreen(std::span<const Vertex> corners) const;
  std::array<Vertex, 4> ShownOf(std::span<const Vertex> corners) const;
  static bool IsSolid(const CardTexture* texture, std::span<const Vertex> corners, std::span<const uint16_t> triangles);
  void ForgetAll();
  void NoteLarge(const CardTexture* texture, std::span<const Vertex> points);
  void AddPart(const VisibleParts::Part& part, const CardCommand& command, const uint16_t* rectangle);
  void ClipTriangles(std::span<const uint16_t> triangles, CardCommand::Kind kind, uint16_t sheet);
  void PushMarked(bool outside, const std::function<void()>& drawShape);
  void Mark(CardCommand::Mask use, uint8_t value, const std::function<void()>& draw);
  void FillRegion();

  Projection projection;
  Rect view;
  float pixelsPerUnit = 1;
  int width = 1, height = 1;

  std::vector<CardVertex> vertices;        // grows and keeps its size; the counts tell what is used
  std::vector<uint16_t> indices;
  size_t vertexCount = 0, indexCount = 0;
  std::vector<CardCommand> commands;
  std::vector<Owner> owners;
  std::vector<LargePicture> large;         // in the order of their indices
  std::vector<const CardTexture*> largeTextures;           // theirs: what a new one shows is known only once it was sent
  VisibleParts visible;
  std::vector<uint16_t> indicesLeft;       // while cutting

  Region region;
  std::vector<Level> levels;
  CardCommand::Mask maskUse = CardCommand::Mask::Ignore;
  uint8_t maskValue = 0, lastMask = 0;
  bool clearMasks = false;                 // with the next command
  bool writesMask = false;
  int shadedRuns = 0;
  std::shared_ptr<Texture> white;
  std::vector<CardVertex> whole;           // while clipping
};
