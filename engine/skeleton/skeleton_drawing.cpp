/*
 * Picks the attachment that a slot shows, bends its corners with the posed bones and gathers the
 * result into meshes for the painter. Draw walks the slots in drawing order, asks Find for each
 * look and collects corners in one buffer shared by all skeletons; its closing flush leaves that
 * buffer empty for the next one. Bounds takes the same looks in their rest shape and remembers the
 * area.
 */
#include "engine/skeleton/skeleton.h"
#include "engine/base/extent.h"

// A skeleton is handed over as few meshes as its pictures allow: neighbours in the drawing order that lie on the same
// texture become one. The buffers are kept, so that a frame allocates nothing.

namespace {

struct Buffer {
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  const Texture* texture = nullptr;

  void Flush(Painter& painter) {
    if (!indices.empty()) painter.Mesh(texture, vertices, indices);
    vertices.clear();
    indices.clear();
  }
};
Buffer buffer;

}  // namespace

const Attachment* Skeleton::Find(size_t slot) const {
  uint32_t version = (skin ? skin->Version() : 0) + (fallback ? fallback->Version() : 0);
  if (version != looksVersion) {
    std::fill(looks.begin(), looks.end(), Look());
    looksVersion = version;
  }
  // A slot with `as` takes the name from another slot but looks it up under its own number: slot 3
  // with `as` 1 shows the name of slot 1 as found for slot 3.
  const int as = data->Slots()[slot].as;
  int name = slots[as < 0 ? slot : as].shown;
  if (name < 0) return nullptr;
  Look& look = looks[slot];
  if (look.name != name) {
    const std::string& text = data->AttachmentName(name);
    // A miss in both skins is remembered too, as null beside the name, and isn't searched again
    // until the name or the version changes.
    look = {name, skin ? skin->Find(int(slot), text).get() : nullptr};
    if (!look.attachment && fallback) look.attachment = fallback->Find(int(slot), text).get();
  }
  return look.attachment;
}

void Skeleton::Draw(Painter& painter, const Mat34& place, const Color& color) const {
  constexpr size_t MOST_VERTICES = 60000;            // indices have 16 bits
  const float* slotColors = channels.data() + world.size() * BONE_CHANNELS;

  for (size_t i = 0; i < slots.size(); ++i) {
    size_t slot = order ? (*order)[i] : i;
    const Attachment* attachment = Find(slot);
    const Picture* picture = attachment ? attachment->GetPicture() : nullptr;
    if (!picture) continue;
    const float* animated = slotColors + slot * SLOT_CHANNELS;
    Color light = slots[slot].color * color * Color{animated[0], animated[1], animated[2], animated[3]};
    if (light.a <= 0) continue;

    const Attachment::Geometry& geometry = attachment->GetGeometry(*picture);
    // The limit keeps `first + index` within 16 bits.
    if (buffer.texture != picture->texture.get() || buffer.vertices.size() + geometry.corners.size() > MOST_VERTICES) {
      buffer.Flush(painter);
      buffer.texture = picture->texture.get();
    }

    // Each bone's way from the rest pose to this one.
    const std::vector<SlotShape::Bone>& bones = attachment->shape->bones;
    struct Move { Vec2 x, y, by; };
    Move moves[SlotShape::MOST_BONES];
    for (size_t b = 0; b < bones.size(); ++b) {
      const BonePose& bone = world[bones[b].index];
      Vec2 rest = (bones[b].rest - attachment->shape->origin) * Vec2{0.01f, -0.01f};
      // `by` is chosen so that a corner at the bone's rest lands on the bone's present origin.
      // With the shape's origin at (100, 200), a rest of (150, 120) becomes (0.5, 0.8).
      moves[b] = {bone.x, bone.y, bone.origin - bone.x * rest.x - bone.y * rest.y};
    }

    const size_t first = buffer.vertices.size();
    buffer.vertices.resize(first + geometry.corners.size());
    Vertex* vertex = buffer.vertices.data() + first;
    // Weights lie corner by corner, one for each bone: with two bones, corner 3 has numbers 6 and
    // 7.
    const float* weight = geometry.weights.data();
    const uint32_t packed = light.Packed();
    for (size_t c = 0; c < geometry.corners.size(); ++c, ++vertex, weight += bones.size()) {
      Vec2 corner = geometry.corners[c], at;
      for (size_t b = 0; b < bones.size(); ++b)
        at += (moves[b].x * corner.x + moves[b].y * corner.y + moves[b].by) * weight[b];
      *vertex = {place.x * at.x + place.y * at.y + place.origin, geometry.uv[c], packed};
    }
    for (uint16_t index : geometry.indices) buffer.indices.push_back(uint16_t(first + index));
  }
  buffer.Flush(painter);
}

const Rect& Skeleton::Bounds() const {
  if (bounds.width > 0) return bounds;
  Extent extent;
  extent.Add(Vec2{});
  for (size_t i = 0; i < slots.size(); ++i) {
    const Attachment* attachment = Find(i);
    const Picture* picture = attachment ? attachment->GetPicture() : nullptr;
    if (picture)
      for (Vec2 corner : attachment->GetGeometry(*picture).corners) extent.Add(corner);
  }
  const Vec2 size = extent.Area().Size();
  // An area of 2 by 3 with a reach of 0.5 asks for 0.5 + 0.9 = 1.4 more, as the corners are
  // unposed.
  bounds = extent.Area(data->Reach() + 0.3f * std::max(size.x, size.y));
  return bounds;
}
