/*
 * Turns meshes into clip-space vertices, 16-bit indices and a short list of draw calls. Begin
 * resets the frame, LookThrough or LookAtScreen sets the projection, and End closes whatever clips
 * and masks are still open. Mesh carries the main path: it moves the points, drops what is out of
 * view, finds the texture's place on a sheet and adds to a command that CommandFor picks or
 * starts. Upright clips narrow `region`, while tilted clips and picture masks are themselves drawn
 * through Mesh as numbered marks. Each push saves the state before it in `levels`, so pushes and
 * pops must pair up.
 */
#include "engine/render/draw_recorder.h"
#include <functional>
#include "engine/base/polygon.h"
#include "engine/render/cut_texture.h"
#include "engine/render/texel_size.h"
#include "engine/scene/scene_object.h"

namespace {

// An outermost mask gets at most 240, so 15 more can nest inside it before the 8-bit number runs
// out.
constexpr uint8_t LAST_MASK = 240;         // leaves room for masks within masks
constexpr int MOST_SHADED_RUNS = 3;        // draw calls made only to keep the dearer shader from other pixels

/// Whether the colour changes within a triangle.
bool HasGradients(std::span<const Vertex> points, std::span<const uint16_t> triangles) {
  // Each triangle is judged by itself: two flat triangles of different colours are no gradient.
  // Only `light` counts here, as Mesh looks at `dark` on its own.
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const uint32_t light = points[triangles[i]].light;
    if (points[triangles[i + 1]].light != light || points[triangles[i + 2]].light != light) return true;
  }
  return false;
}

// A share of 1 would be 65536, which 16 bits can't hold, so it ends at 65535.
uint16_t Fixed(float share) { return uint16_t(std::clamp(share + 0.5f, 0.0f, 65535.0f)); }

// Mixes before the division by w, so a corner made by a cut lies on the true edge, in perspective
// too.
CardVertex Between(const CardVertex& a, const CardVertex& b, float t) {
  return {LerpFree(a.x, b.x, t), LerpFree(a.y, b.y, t), LerpFree(a.w, b.w, t),
          uint16_t(LerpFree(a.u, b.u, t) + 0.5f), uint16_t(LerpFree(a.v, b.v, t) + 0.5f),
          BlendPacked(a.light, b.light, t), BlendPacked(a.darkAndLayer, b.darkAndLayer, t)};
}

}  // namespace

// Blends byte by byte, so that no channel carries into the next. Halfway between 0 and 255 is
// 127.5, which rounds to 128.
uint32_t BlendPacked(uint32_t a, uint32_t b, float t) {
  if (a == b) return a;
  uint32_t result = 0;
  for (int shift = 0; shift < 32; shift += 8)
    result |= uint32_t(LerpFree(float(a >> shift & 255), float(b >> shift & 255), t) + 0.5f) << shift;
  return result;
}

DrawRecorder::DrawRecorder() {
  // Meshes without a texture draw with this one, so plain colours take the same path as pictures.
  white = Texture::Create(2, 2);
  const uint32_t pixels[] = {~0u, ~0u, ~0u, ~0u};
  white->Update(0, 0, 2, 2, pixels);
}

DrawRecorder::~DrawRecorder() = default;

void DrawRecorder::Begin(int newWidth, int newHeight) {
  width = newWidth;
  height = newHeight;
  // Only the counts go back to zero; the vectors keep their size for the next frame.
  vertexCount = indexCount = 0;
  commands.clear();
  owners.clear();
  large.clear();
  largeTextures.clear();
  levels.clear();
  region = {};
  maskUse = CardCommand::Mask::Ignore;
  maskValue = lastMask = 0;
  clearMasks = true;
  shadedRuns = 0;
}

// Leaves `region` and `levels` alone. They are in clip space, so an open clip stays where it is on
// the screen when the projection changes.
void DrawRecorder::LookThrough(const Projection& newProjection, const Rect& seen, float unitPixels) {
  projection = newProjection;
  view = seen;
  pixelsPerUnit = unitPixels;
}

void DrawRecorder::LookAtScreen() {
  Projection screen;
  // Pixel 0 goes to -1 and pixel `width` to 1: at a width of 800, pixel 400 lands on 400 * 2 / 800
  // - 1 = 0.
  screen.x.x = 2.0f / float(width);
  screen.y.y = 2.0f / float(height);
  screen.x0 = screen.y0 = -1;
  LookThrough(screen, {0, 0, float(width), float(height)}, 1);
}

// Closing an inner mask records triangles of its own, so the frame is complete only after this.
void DrawRecorder::End() {
  while (!levels.empty()) Pop();
}

// ---- Triangles ----

void DrawRecorder::StartCommand(CardCommand::Kind kind, uint16_t sheet) {
  CardCommand command;
  command.kind = kind;
  command.sheet = sheet;
  command.mask = maskUse;
  command.maskValue = maskValue;
  // The request to clear stays pending while commands ignore masks; the first one that uses them
  // takes it.
  command.clearMasks = maskUse != CardCommand::Mask::Ignore && std::exchange(clearMasks, false);
  // Keeps the previous base, so indices go on counting from the same vertex until CommandFor moves
  // it.
  command.firstVertex = commands.empty() ? 0 : commands.back().firstVertex;
  command.firstIndex = uint32_t(indexCount);
  commands.push_back(command);
}

// Returns the command that the next triangles belong to. The reference holds only until another
// command is added, since the vector may move.
CardCommand& DrawRecorder::CommandFor(CardCommand::Kind kind, uint16_t sheet, size_t moreVertices) {
  using Kind = CardCommand::Kind;
  const bool fits = !commands.empty() && commands.back().sheet == sheet && commands.back().mask == maskUse &&
                    commands.back().maskValue == maskValue && (commands.back().kind == Kind::Mask) == (kind == Kind::Mask);
  if (!fits) {
    StartCommand(kind, sheet);
  } else if (commands.back().kind != kind) {
    // Here one kind is plain and the other shaded. Each change starts a command until three shaded
    // runs have begun this way; from then on both kinds share one shaded command.
    if (shadedRuns < MOST_SHADED_RUNS) {
      shadedRuns += kind == Kind::Shaded;
      StartCommand(kind, sheet);
    } else {
      commands.back().kind = Kind::Shaded;   // draws the plain ones just as well
    }
  }
  // Indices count from `firstVertex` and reach 65536 vertices. Beyond that the base moves up to
  // the current vertex, in a new command if this one already has triangles that rely on the old
  // base.
  if (vertexCount + moreVertices - commands.back().firstVertex > MOST_VERTICES) {
    if (commands.back().indexCount) StartCommand(commands.back().kind, sheet);
    commands.back().firstVertex = uint32_t(vertexCount);
  }
  return commands.back();
}

void DrawRecorder::Mesh(const Texture* texture, std::span<const Vertex> points, std::span<const uint16_t> triangles) {
  if (points.empty() || triangles.empty() || points.size() > MOST_VERTICES / 4) return;
  CardTexture& source = static_cast<CardTexture&>(const_cast<Texture&>(texture ? *texture : *white));
  // Must come before any point is written, since it sets the counts back to zero. A cut texture is
  // judged here as a whole, before its pieces come through Mesh one by one.
  if (points.size() == 4 && triangles.size() == 6 && HidesAll(texture ? &source : nullptr, points)) ForgetAll();
  if (source.IsCut())
    return static_cast<const CutTexture&>(source).Cut(points, triangles, [this](auto* piece, auto cut, auto corners) { Mesh(piece, cut, corners); });
  // Points are written behind `vertexCount`, which moves only at the end, so a mesh given up
  // halfway leaves nothing behind.
  if (vertices.size() < vertexCount + points.size()) vertices.resize((vertexCount + points.size()) * 2);
  if (indices.size() < indexCount + triangles.size()) indices.resize((indexCount + triangles.size()) * 2);

  const Projection p = projection;
  const Region r = region;
  CardVertex* out = &vertices[vertexCount];
  int outsideAll = 15, outsideAny = 0;
  float nearest = 1;
  for (const Vertex& point : points) {
    const Vec3& at = point.position;
    CardVertex& v = *out++;
    v.x = p.x.x * at.x + p.x.y * at.y + p.x.z * at.z + p.x0;
    v.y = p.y.x * at.x + p.y.y * at.y + p.y.z * at.z + p.y0;
    v.w = p.w.x * at.x + p.w.y * at.y + p.w.z * at.z + p.w0;
    nearest = std::min(nearest, v.w);
    // One bit per side: 1 left, 2 right, 4 bottom, 8 top. Comparing with multiples of w saves the
    // division.
    const int outside = (v.x < r.left * v.w) | (v.x > r.right * v.w) << 1 | (v.y < r.bottom * v.w) << 2 | (v.y > r.top * v.w) << 3;
    outsideAll &= outside;
    outsideAny |= outside;
  }
  // Dropped only if all points are beyond the same side: bits 1 and 2 give 0 for all and 3 for
  // any, so that mesh stays. One point nearer than NEAREST drops the whole mesh, which also keeps
  // the divisions by w below sound.
  if (outsideAll || nearest < NEAREST) return;

  auto pixelAt = [at = &vertices[vertexCount], halfWidth = float(width) / 2, halfHeight = float(height) / 2](uint16_t corner) {
    const float shrink = 1 / at[corner].w;
    return Vec2{at[corner].x * shrink * halfWidth, at[corner].y * shrink * halfHeight};
  };
  const Vec2 size{float(source.Width()), float(source.Height())};
  const CardPlace place = source.Place(texture ? TexelsPerPixel(size, points, triangles, pixelAt) : 0);
  // The share of the sheet in 65536ths. Plain colours take the middle of the white texture.
  const float u0 = (place.x + (texture ? 0 : place.width / 2)) * 65536, v0 = (place.y + (texture ? 0 : place.height / 2)) * 65536;
  const float uScale = texture ? place.width * 65536 : 0, vScale = texture ? place.height * 65536 : 0;
  const uint32_t layer = uint32_t(place.layer) << 24;
  uint32_t dark = 0;
  out = &vertices[vertexCount];
  for (const Vertex& point : points) {
    CardVertex& v = *out++;
    // Clamping keeps a point within its own place on the sheet. With a place at 0.25 that is 0.5
    // wide, a uv of 0.5 gives 16384 + 0.5 * 32768 = 32768.
    v.u = Fixed(u0 + std::clamp(point.uv.x, 0.0f, 1.0f) * uScale);
    v.v = Fixed(v0 + std::clamp(point.uv.y, 0.0f, 1.0f) * vScale);
    v.light = point.light;
    // The top bit tells that the dark colour's alpha is 255, so the layer has to stay below 128.
    // Layer 3 with 0xff102030 becomes 0x83102030.
    v.darkAndLayer = (point.dark & 0xffffff) | layer | (point.dark >= 0xff000000 ? 0x80000000 : 0);
    dark |= point.dark & 0xffffff;
  }

  using Kind = CardCommand::Kind;
  const Kind kind = writesMask ? Kind::Mask : dark || HasGradients(points, triangles) ? Kind::Shaded : Kind::Plain;
  CardCommand& command = CommandFor(kind, place.sheet, points.size());
  const bool wholeScreen = r.left <= -1 && r.right >= 1 && r.bottom <= -1 && r.top >= 1;
  if (outsideAny && !wholeScreen) {
    // ClipTriangles writes its corners from `vertexCount` on, over these very points, so it needs
    // a copy to read from. What only leaves the screen is not cut here.
    whole.assign(&vertices[vertexCount], &vertices[vertexCount] + points.size());
    ClipTriangles(triangles, command.kind, command.sheet);
    return;
  }
  // Reads the four points at `vertexCount` and notes `indexCount` as their start, so it must run
  // before the counts move.
  if (kind != Kind::Mask && points.size() == 4 && triangles.size() == 6) NoteLarge(texture ? &source : nullptr, points);
  const uint16_t base = uint16_t(vertexCount - command.firstVertex);
  uint16_t* index = &indices[indexCount];
  for (uint16_t corner : triangles) *index++ = uint16_t(base + corner);
  vertexCount += points.size();
  indexCount += triangles.size();
  command.indexCount += uint32_t(triangles.size());
}

void DrawRecorder::SetOwner(const SceneObject& object) {
  // An owner that recorded no triangles is replaced, so no two entries start at the same index.
  if (!owners.empty() && owners.back().firstIndex == indexCount) owners.back().object = &object;
  else owners.push_back({&object, indexCount});
}

/// Cuts each triangle of `whole` along the region's four sides.
void DrawRecorder::ClipTriangles(std::span<const uint16_t> triangles, CardCommand::Kind kind, uint16_t sheet) {
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    Polygon<CardVertex> corners({whole[triangles[i]], whole[triangles[i + 1]], whole[triangles[i + 2]]});
    corners.Cut([&](const CardVertex& v) { return v.x - region.left * v.w; }, Between);
    corners.Cut([&](const CardVertex& v) { return region.right * v.w - v.x; }, Between);
    corners.Cut([&](const CardVertex& v) { return v.y - region.bottom * v.w; }, Between);
    corners.Cut([&](const CardVertex& v) { return region.top * v.w - v.y; }, Between);
    if (corners.size() < 3) continue;
    // Asked anew for each triangle, as the cuts can make more corners than the mesh had points.
    CardCommand& command = CommandFor(kind, sheet, corners.size());
    const size_t pieces = corners.size() - 2;
    if (vertices.size() < vertexCount + corners.size()) vertices.resize(vertices.size() * 2);
    if (indices.size() < indexCount + pieces * 3) indices.resize(indices.size() * 2);
    const uint16_t base = uint16_t(vertexCount - command.firstVertex);
    std::copy(corners.begin(), corners.end(), &vertices[vertexCount]);
    // A triangle cut by straight lines stays convex, so a fan from its first corner fills it: four
    // corners give 0 1 2 and 0 2 3.
    for (size_t piece = 0; piece < pieces; ++piece) {
      indices[indexCount++] = base;
      indices[indexCount++] = uint16_t(base + piece + 1);
      indices[indexCount++] = uint16_t(base + piece + 2);
    }
    vertexCount += corners.size();
    command.indexCount += uint32_t(pieces * 3);
  }
}

// ---- Clips and masks. The card marks the pixels of a mask with its number; what lies within is drawn only there. ----

void DrawRecorder::PushClip(const Rect& area, const Mat34& world) {
  Vec2 corner[4];
  bool inFront = true;
  for (int i = 0; i < 4; ++i) {
    // Bit 0 of `i` is right and bit 1 is top, so 0 and 3 are opposite corners.
    const Vec3 at = world.Point({area.x + (i & 1 ? area.width : 0), area.y + (i & 2 ? area.height : 0)});
    const float w = projection.w.Dot(at) + projection.w0;
    inFront &= w > NEAREST;
    corner[i] = {(projection.x.Dot(at) + projection.x0) / w, (projection.y.Dot(at) + projection.y0) / w};
  }
  const float hairX = 0.02f / float(width), hairY = 0.02f / float(height);        // a hundredth of a pixel
  const bool upright = std::abs(corner[0].x - corner[2].x) < hairX && std::abs(corner[1].x - corner[3].x) < hairX &&
                       std::abs(corner[0].y - corner[1].y) < hairY && std::abs(corner[2].y - corner[3].y) < hairY;
  if (!upright && inFront) {
    const Vertex points[] = {{world.Point({area.x, area.y}), {}}, {world.Point({area.Right(), area.y}), {}},
                             {world.Point({area.Right(), area.Top()}), {}}, {world.Point({area.x, area.Top()}), {}}};
    // A tilted area can't be told by four sides, so its shape is marked like a mask.
    PushMarked(false, [&] { Mesh(nullptr, points, QUAD); });
    return;
  }
  levels.push_back({Level::CLIP, region, maskUse, maskValue});
  // Clips only ever shrink the region. Taking the smaller and larger of opposite corners also
  // suits mirrored areas. If the areas don't meet, left passes right or bottom passes top, and
  // nothing gets drawn.
  region.left = std::max(region.left, std::min(corner[0].x, corner[3].x));
  region.right = std::min(region.right, std::max(corner[0].x, corner[3].x));
  region.bottom = std::max(region.bottom, std::min(corner[0].y, corner[3].y));
  region.top = std::min(region.top, std::max(corner[0].y, corner[3].y));
}

void DrawRecorder::PushMask(const Picture& mask, const Mat34& world, bool outside) {
  const std::array<Vertex, 4> corners = Corners(mask, world);
  if (!outside && HidesAll(static_cast<const CardTexture*>(mask.texture.get()), corners))
    return levels.push_back({Level::CLIP, region, maskUse, maskValue});        // it cuts nothing off
  const auto drawShape = [&] { Mesh(mask.texture.get(), corners, QUAD); };
  PushMarked(outside, std::ref(drawShape));    // a copy of it would take memory in every frame
}

void DrawRecorder::PushMarked(bool outside, const std::function<void()>& drawShape) {
  using Mask = CardCommand::Mask;
  const bool inner = maskUse == Mask::Inside;
  // Numbers may start again only while no mask is open, as the marks of an open one are still
  // needed.
  if (!inner && lastMask >= LAST_MASK) {
    lastMask = 0;
    clearMasks = true;
  }
  levels.push_back({inner ? Level::INNER_MASK : Level::MASK, region, maskUse, maskValue});
  const uint8_t value = ++lastMask;
  const Mask first = inner ? Mask::Raise : Mask::Write;
  // Within a mask numbered 5, an inner one raises pixels from 5 to 6, so it can't reach beyond the
  // outer one.
  const uint8_t firstValue = inner ? uint8_t(value - 1) : value;
  if (outside) {
    // Marks the whole region first, then takes the shape back out of it.
    Mark(first, firstValue, [&] { FillRegion(); });
    Mark(inner ? Mask::Lower : Mask::Remove, value, drawShape);
  } else {
    Mark(first, firstValue, drawShape);
  }
  maskUse = Mask::Inside;
  maskValue = value;
}

void DrawRecorder::Pop() {
  if (levels.empty()) return;
  const Level level = levels.back();
  levels.pop_back();
  // An outermost mask needs no such step: its marks may stay, since the next one gets another
  // number.
  if (level.kind == Level::INNER_MASK) {             // the outer one gets its pixels back
    // Has to run before the state is restored, while `maskValue` is still the inner mask's.
    Mark(CardCommand::Mask::Lower, maskValue, [&] { FillRegion(); });
    --lastMask;
  }
  region = level.region;
  maskUse = level.maskUse;
  maskValue = level.maskValue;
}

void DrawRecorder::Mark(CardCommand::Mask use, uint8_t value, const std::function<void()>& draw) {
  // Both stay changed afterwards; PushMarked and Pop set them right after their last mark.
  maskUse = use;
  maskValue = value;
  // Makes Mesh record the shape as a mask, and keeps a shape that fills the screen from wiping out
  // what was drawn before.
  writesMask = true;
  draw();
  writesMask = false;
}

void DrawRecorder::FillRegion() {
  // The region is in clip space already, so a projection that changes nothing carries its corners
  // through Mesh. They lie exactly on the sides, which counts as inside, so they aren't cut.
  const Projection before = std::exchange(projection, Projection{{1, 0, 0}, {0, 1, 0}, {}});
  const Vertex points[] = {{{region.left, region.bottom}, {}}, {{region.right, region.bottom}, {}},
                           {{region.right, region.top}, {}}, {{region.left, region.top}, {}}};
  Mesh(nullptr, points, QUAD);
  projection = before;
}
