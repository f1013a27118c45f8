/*
 * Turns a mesh drawn with one large page into meshes that each use one of its pieces. A piece
 * covers up to INNER pixels of the page on a side and has a border, so a position on the page is
 * moved by the piece's corner and BORDER, then divided by the piece's own size. Cut gives plain
 * rectangles to CutRectangle and clips other triangles along the pieces' edges, handing each mesh
 * to `draw`. PixelsIn goes the other way and puts an area of the page together from the pieces.
 */
#include "engine/render/cut_texture.h"
#include "engine/base/polygon.h"
#include "engine/data/picture_file.h"
#include "engine/render/draw_recorder.h"

CutTexture::CutTexture(int width, int height, std::vector<std::shared_ptr<CardTexture>> pieces)
    : CardTexture(width, height, 0), pieces(std::move(pieces)) {
  isCut = true;
}

Image CutTexture::Pixels() const { return PixelsIn(0, 0, width, height); }

Image CutTexture::PixelsIn(int x, int y, int wide, int high) const {
  Image area(wide, high);
  for (size_t i = 0; i < pieces.size(); ++i) {
    const int left = int(i) % AtlasPage::PiecesFor(width) * AtlasPage::INNER, top = int(i) / AtlasPage::PiecesFor(width) * AtlasPage::INNER;
    // The part that the wanted area and this piece share, in pixels of the page. A piece that
    // gives no pixels leaves its part as Image made it.
    const int fromX = std::max(x, left), toX = std::min(x + wide, left + AtlasPage::INNER);
    const int fromY = std::max(y, top), toY = std::min(y + high, top + AtlasPage::INNER);
    if (fromX >= toX || fromY >= toY) continue;
    const Image shared = pieces[i]->PixelsIn(fromX - left + AtlasPage::BORDER, fromY - top + AtlasPage::BORDER, toX - fromX, toY - fromY);
    for (int row = 0; row < shared.height; ++row)
      std::copy_n(&shared.pixels[size_t(row) * shared.width], shared.width, &area.At(fromX - x, fromY - y + row));
  }
  return area;
}

/// Of one colour, and upright in the texture.
static bool IsRectangle(std::span<const Vertex> points, std::span<const uint16_t> triangles) {
  if (points.size() != 4 || triangles.size() != 6) return false;
  // The corners have to go round: 1 shares its y with 0, and 3 its x, so 0 and 2 are opposite. A
  // mirrored picture passes as well.
  const Vec2 from = points[0].uv, to = points[2].uv;
  return points[1].uv == Vec2{to.x, from.y} && points[3].uv == Vec2{from.x, to.y} &&
         std::ranges::all_of(points, [&](const Vertex& v) { return v.light == points[0].light && v.dark == points[0].dark; });
}

/// Into rectangles again: few triangles, of which the recorder can tell what they hide.
void CutTexture::CutRectangle(std::span<const Vertex> points, std::span<const uint16_t> triangles, const Draw& draw) const {
  const Vec2 from = points[0].uv, way = points[2].uv - from;
  const Vec3 across = points[1].position - points[0].position, up = points[3].position - points[0].position;
  const int columns = AtlasPage::PiecesFor(width), rows = AtlasPage::PiecesFor(height);
  // What of a piece is shown, as shares of the way from the first corner.
  auto shares = [](int piece, float size, float start, float length) -> std::pair<float, float> {
    auto share = [&](int line) { return std::clamp((float(line * AtlasPage::INNER) / size - start) / length, 0.0f, 1.0f); };
    // A mirrored rectangle has a negative length: with start 1 and length -1, a piece from 0 to
    // 0.25 gives 1 and 0.75, which minmax puts in order. Clamping makes a piece beside the
    // rectangle empty, and the loop below skips it.
    return std::minmax(share(piece), share(piece + 1));
  };
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const std::pair<float, float> x = shares(column, float(width), from.x, way.x), y = shares(row, float(height), from.y, way.y);
      if (x.first >= x.second || y.first >= y.second) continue;
      const CardTexture& piece = *pieces[size_t(row) * columns + column];
      Vertex corners[4];
      for (int i = 0; i < 4; ++i) {
        // The corners go round as in the input, so its six indices fit each piece as they are.
        const float alongX = i == 1 || i == 2 ? x.second : x.first, alongY = i > 1 ? y.second : y.first;
        const Vec2 pixel = (from + Vec2{alongX, alongY} * way) * Vec2{float(width), float(height)};
        corners[i] = points[0];
        corners[i].position = points[0].position + across * alongX + up * alongY;
        corners[i].uv = {(pixel.x - float(column * AtlasPage::INNER) + AtlasPage::BORDER) / float(piece.Width()),
                         (pixel.y - float(row * AtlasPage::INNER) + AtlasPage::BORDER) / float(piece.Height())};
      }
      draw(&piece, corners, triangles);
    }
}

static Vertex Between(const Vertex& a, const Vertex& b, float t) {
  return {a.position + (b.position - a.position) * t, a.uv + (b.uv - a.uv) * t, BlendPacked(a.light, b.light, t), BlendPacked(a.dark, b.dark, t)};
}

/// The triangles keep their order, as those of one mesh may cover each other.
void CutTexture::Cut(std::span<const Vertex> points, std::span<const uint16_t> triangles, const Draw& draw) const {
  // These buffers are shared by all calls, so `draw` has to use its spans before it returns and
  // must not call Cut.
  static std::vector<Vertex> meshPoints;
  static std::vector<uint16_t> meshTriangles;
  const CardTexture* current = nullptr;
  auto finish = [&] {
    if (!meshTriangles.empty()) draw(current, meshPoints, meshTriangles);
    meshPoints.clear();
    meshTriangles.clear();
  };
  meshPoints.clear();
  meshTriangles.clear();
  if (IsRectangle(points, triangles)) return CutRectangle(points, triangles, draw);

  const Vec2 sides{float(width), float(height)};
  const int columns = AtlasPage::PiecesFor(width), rows = AtlasPage::PiecesFor(height);
  // Coordinates outside 0 to 1 count for the piece at that edge.
  auto pieceAt = [](float pixel, int count) { return std::clamp(int(pixel) / AtlasPage::INNER, 0, count - 1); };
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const Vertex* const triangle[] = {&points[triangles[i]], &points[triangles[i + 1]], &points[triangles[i + 2]]};
    const auto [left, right] = std::minmax({triangle[0]->uv.x, triangle[1]->uv.x, triangle[2]->uv.x});
    const auto [top, bottom] = std::minmax({triangle[0]->uv.y, triangle[1]->uv.y, triangle[2]->uv.y});
    const int lastRow = pieceAt(bottom * sides.y, rows), lastColumn = pieceAt(right * sides.x, columns);
    for (int row = pieceAt(top * sides.y, rows); row <= lastRow; ++row)
      for (int column = pieceAt(left * sides.x, columns); column <= lastColumn; ++column) {
        const Vec2 corner{float(column * AtlasPage::INNER), float(row * AtlasPage::INNER)};
        const Vec2 from{corner.x / sides.x, corner.y / sides.y};
        const Vec2 to{(corner.x + AtlasPage::INNER) / sides.x, (corner.y + AtlasPage::INNER) / sides.y};
        Polygon<Vertex> corners({*triangle[0], *triangle[1], *triangle[2]});
        // The outer edges of the page aren't cut, so what reaches beyond them stays with the piece
        // there. Each function is positive on the piece's side of its edge.
        if (column) corners.Cut([&](const Vertex& v) { return v.uv.x - from.x; }, Between);
        if (column + 1 < columns) corners.Cut([&](const Vertex& v) { return to.x - v.uv.x; }, Between);
        if (row) corners.Cut([&](const Vertex& v) { return v.uv.y - from.y; }, Between);
        if (row + 1 < rows) corners.Cut([&](const Vertex& v) { return to.y - v.uv.y; }, Between);
        // The pieces come from the triangle's bounds, so it may miss some, as in the corner beyond
        // a slanted side.
        if (corners.size() < 3) continue;
        const CardTexture* piece = pieces[size_t(row) * columns + column].get();
        // Has to come before `current` changes, as it draws with the old piece. Triangles that
        // follow each other in one piece share a mesh; a piece that comes up again later gets a
        // new one, which keeps the order.
        if (piece != current) finish();
        current = piece;
        const uint16_t base = uint16_t(meshPoints.size());
        for (Vertex v : corners) {
          v.uv = {(v.uv.x * sides.x - corner.x + AtlasPage::BORDER) / float(piece->Width()),
                  (v.uv.y * sides.y - corner.y + AtlasPage::BORDER) / float(piece->Height())};
          meshPoints.push_back(v);
        }
        // A fan around the first corner: five corners give 0 1 2, 0 2 3 and 0 3 4.
        for (size_t c = 2; c < corners.size(); ++c)
          for (size_t index : {size_t(0), c - 1, c}) meshTriangles.push_back(uint16_t(base + index));
      }
  }
  finish();
}
