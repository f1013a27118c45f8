// What a frame leaves out since nobody sees it: all that was drawn before a picture that fills the screen, and what of the large
// pictures is clear or lies behind later ones.
#include "engine/base/extent.h"
#include "engine/render/cut_texture.h"
#include "engine/render/draw_recorder.h"
#include "engine/scene/scene_object.h"

constexpr float HAIR = 0.02f;              // pixels

/// Whether a rectangle hides all that was drawn before; null is a plain colour.
bool DrawRecorder::HidesAll(const CardTexture* texture, std::span<const Vertex> corners) const {
  return FillsScreen(corners) && IsSolid(texture, ShownOf(corners), QUAD);
}

bool DrawRecorder::FillsScreen(std::span<const Vertex> corners) const {
  if (maskUse != CardCommand::Mask::Ignore || writesMask || region.left > -1 || region.right < 1 || region.bottom > -1 || region.top < 1) return false;
  int reached = 0;                           // corners of the screen, each with a corner at or beyond it
  for (const Vertex& corner : corners) {
    if (projection.w.Dot(corner.position) + projection.w0 < NEAREST) return false;
    const Vec2 at = ToPixels(corner.position);
    const bool isRight = at.x > HAIR, isTop = at.y > HAIR;
    if ((isRight && at.x < float(width) - HAIR) || (isTop && at.y < float(height) - HAIR)) return false;
    reached |= 1 << (isRight + 2 * isTop);
  }
  return reached == 15;
}

/// Of a rectangle that fills the screen: what lies there, and what blurs into it, upright in the texture.
std::array<Vertex, 4> DrawRecorder::ShownOf(std::span<const Vertex> corners) const {
  constexpr float BLUR = 2;                // pixels
  const Vec2 start = ToPixels(corners[0].position), across = ToPixels(corners[1].position) - start, up = ToPixels(corners[3].position) - start;
  const Vec2 uv = corners[0].uv, uvAcross = corners[1].uv - uv, uvUp = corners[3].uv - uv;
  const float area = across.x * up.y - across.y * up.x;
  Extent seen;
  for (int i = 0; i < 4; ++i) {
    const Vec2 way = Vec2{i & 1 ? float(width) + BLUR : -BLUR, i & 2 ? float(height) + BLUR : -BLUR} - start;
    const float x = Clamp01((way.x * up.y - way.y * up.x) / area), y = Clamp01((across.x * way.y - across.y * way.x) / area);
    seen.Add(uv + uvAcross * x + uvUp * y);
  }
  std::array<Vertex, 4> shown{corners[0], corners[1], corners[2], corners[3]};
  shown[0].uv = seen.low, shown[1].uv = {seen.high.x, seen.low.y}, shown[2].uv = seen.high, shown[3].uv = {seen.low.x, seen.high.y};
  return shown;
}

/// Whether nothing shines through; null is a plain colour.
bool DrawRecorder::IsSolid(const CardTexture* texture, std::span<const Vertex> corners, std::span<const uint16_t> triangles) {
  for (const Vertex& corner : corners)
    if (corner.light >> 24 != 255 || corner.dark >> 24) return false;
  if (!texture) return true;
  if (!texture->IsCut()) return texture->Cells() && texture->Cells()->Between(corners[0].uv, corners[2].uv).isSolid;
  bool isSolid = true;
  static_cast<const CutTexture*>(texture)->Cut(corners, triangles, [&](const Texture* piece, auto cut, auto rectangle) {
    isSolid = isSolid && IsSolid(static_cast<const CardTexture*>(piece), cut, rectangle);
  });
  return isSolid;
}

/// All that was drawn is hidden.
void DrawRecorder::ForgetAll() {
  vertexCount = indexCount = 0;
  commands.clear();
  large.clear();
  largeTextures.clear();
  if (!owners.empty()) owners = {{owners.back().object, 0}};
  lastMask = 0;
  clearMasks = true;
  shadedRuns = 0;
}

/// The four corners just recorded, if they are those of a large upright rectangle.
void DrawRecorder::NoteLarge(const CardTexture* texture, std::span<const Vertex> points) {
  const CardVertex* v = &vertices[vertexCount];
  const float w = v->w, halfWidth = float(width) / 2, halfHeight = float(height) / 2, least = 3 * float(VisibleParts::TileSize(height));
  const float across = (v[2].x - v[0].x) / w * halfWidth, up = (v[2].y - v[0].y) / w * halfHeight;
  if (std::abs(across) < least || std::abs(up) < least) return;
  auto differ = [&](float a, float b, float half) { return std::abs(a - b) * half > HAIR * w; };
  if (differ(v[0].y, v[1].y, halfHeight) || differ(v[1].x, v[2].x, halfWidth) || differ(v[2].y, v[3].y, halfHeight) ||
      differ(v[3].x, v[0].x, halfWidth) || v[1].w != w || v[2].w != w || v[3].w != w) return;
  const Vec2 from = points[0].uv, to = points[2].uv;
  if (points[1].uv != Vec2{to.x, from.y} || points[3].uv != Vec2{from.x, to.y}) return;
  // A few texels that are drawn very large can't be cut without a shift that is seen.
  auto isCoarse = [](int from, int to, float pixels) { return from != to && float(std::abs(to - from)) < 4 * std::abs(pixels); };
  if (isCoarse(v[0].u, v[2].u, across) || isCoarse(v[0].v, v[2].v, up)) return;

  LargePicture picture;
  picture.area = {(v[0].x / w + 1) * halfWidth, (v[0].y / w + 1) * halfHeight, across, up};
  picture.shown = {from.x, from.y, to.x - from.x, to.y - from.y};
  // A side that goes left or down is told from its other end.
  if (across < 0) picture.area.x += across, picture.area.width = -across, picture.shown.x = to.x, picture.shown.width = from.x - to.x;
  if (up < 0) picture.area.y += up, picture.area.height = -up, picture.shown.y = to.y, picture.shown.height = from.y - to.y;
  picture.isPlain = !texture;
  picture.hides = maskUse == CardCommand::Mask::Ignore;
  for (const Vertex& point : points) picture.hides &= point.light >> 24 == 255 && point.dark >> 24 == 0;
  picture.firstIndex = indexCount;
  large.push_back(std::move(picture));
  largeTextures.push_back(texture);
}

void DrawRecorder::LeaveOutHidden() {
  for (size_t i = 0; i < large.size(); ++i)
    if (largeTextures[i]) large[i].cells = largeTextures[i]->Cells();
  std::span<const VisibleParts::Part> parts = visible.Find(large, width, height);
  if (parts.empty()) return;
  indicesLeft.clear();
  size_t owner = 0;
  for (CardCommand& command : commands) {
    const size_t first = indicesLeft.size(), end = command.firstIndex + command.indexCount;
    for (size_t i = command.firstIndex; i < end;) {
      const size_t number = parts.empty() ? large.size() : parts.back().picture;
      const size_t until = parts.empty() ? end : std::min(large[number].firstIndex, end);
      for (; owner < owners.size() && owners[owner].firstIndex <= until; ++owner) owners[owner].firstIndex += indicesLeft.size() - i;
      indicesLeft.insert(indicesLeft.end(), &indices[i], &indices[until]);
      i = until;
      if (i == end) break;
      size_t count = 0;
      while (count < parts.size() && parts[parts.size() - 1 - count].picture == number) ++count;
      if (vertexCount + 4 * count - command.firstVertex > MOST_VERTICES) indicesLeft.insert(indicesLeft.end(), &indices[i], &indices[i + 6]);
      else for (const VisibleParts::Part& part : parts.last(count)) AddPart(part, command, &indices[i]);
      parts = parts.first(parts.size() - count);
      i += 6;
    }
    command.firstIndex = uint32_t(first);
    command.indexCount = uint32_t(indicesLeft.size() - first);
  }
  std::erase_if(commands, [](const CardCommand& command) { return !command.indexCount && !command.clearMasks; });
  indexCount = indicesLeft.size();
  if (indices.size() < indexCount) indices.resize(indexCount);
  std::copy(indicesLeft.begin(), indicesLeft.end(), indices.begin());
}

/// Cuts it out of the rectangle that has these indices.
void DrawRecorder::AddPart(const VisibleParts::Part& part, const CardCommand& command, const uint16_t* rectangle) {
  if (part.left == part.right) return;
  if (vertices.size() < vertexCount + 4) vertices.resize(vertices.size() * 2);
  auto corner = [&](int number) { return vertices[command.firstVertex + rectangle[number]]; };
  const CardVertex a = corner(0), b = corner(1), c = corner(2), d = corner(5);
  struct Line {
    float share, at;                       // of the way; in clip space
    uint16_t texel;
  };
  // Where a line between tiles lies, or the next place to it that a texel's position can tell exactly.
  auto lineAt = [&](int number, float size, float from, float to, uint16_t texelFrom, uint16_t texelTo) -> Line {
    const float way = float(texelTo) - float(texelFrom);
    float share = std::clamp(((float(number * VisibleParts::TileSize(height)) / size * 2 - 1) * a.w - from) / (to - from), 0.0f, 1.0f);
    const float texel = std::floor(float(texelFrom) + share * way + 0.5f);
    if (way != 0) share = (texel - float(texelFrom)) / way;
    return {share, LerpFree(from, to, share), uint16_t(texel)};
  };
  const Line x[] = {lineAt(part.left, float(width), a.x, b.x, a.u, b.u), lineAt(part.right, float(width), a.x, b.x, a.u, b.u)};
  const Line y[] = {lineAt(part.bottom, float(height), a.y, d.y, a.v, d.v), lineAt(part.top, float(height), a.y, d.y, a.v, d.v)};
  const size_t base = vertexCount - command.firstVertex;
  for (int i = 0; i < 4; ++i) {
    const Line &across = x[i == 1 || i == 2], &up = y[i / 2];
    auto color = [&](uint32_t CardVertex::*which) {
      return BlendPacked(BlendPacked(a.*which, b.*which, across.share), BlendPacked(d.*which, c.*which, across.share), up.share);
    };
    vertices[vertexCount++] = {across.at, up.at, a.w, across.texel, up.texel, color(&CardVertex::light), color(&CardVertex::darkAndLayer)};
  }
  for (uint16_t index : QUAD) indicesLeft.push_back(uint16_t(base + index));
}
