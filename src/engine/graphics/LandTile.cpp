#include "engine/graphics/LandTile.h"

#include <algorithm>
#include <array>
#include <bit>
#include <limits>

#include "engine/base/Errors.h"
#include "engine/graphics/Colors.h"

namespace Kite {

static float SkirtDepth(const HeightMap& map, int level) {
    return std::max(map.CellSize().x, map.CellSize().y) * float(1 << level);
}

namespace {

/// A corner of the land's triangles.
struct LandPoint {
    Vector3 place, normal;
    float height = 0, steepness = 0, shade = 0, growth = 0;  // above 0 it is dry, rock, in the shade, overgrown
    std::uint32_t ground = 0, plants = 0, rock = 0;          // its colour as each of them
    float settling = 0;  // by how much it rises before the next step of detail takes over
};

/// Makes a mesh of land. What lies or grows on it is soft, rock has facets; where one ends, triangles are cut, so that
/// coasts and cliffs have clean edges.
class LandMeshMaker {
public:
    LandMeshMaker(const LandColors& colors, int level) : _colors(colors), _closestCut(0.15f * float(1 + level)) {
        _latest.fill(None);
    }

    LandPoint Painted(LandPoint point) const {
        const LandColors::Choice color = _colors.At(point.place);
        point.ground = PackColor(color.ground);
        point.plants = PackColor(color.plants);
        point.rock = PackColor(color.rock);
        return point;
    }

    void Add(const LandPoint& a, const LandPoint& b, const LandPoint& c) {
        const Vector3 facet = glm::normalize(glm::cross(b.place - a.place, c.place - a.place));
        Divide(Corners{a, b, c}, [&](const Corners& part, const Kind& kind) { Push(part, facet, kind); });
    }

    /// Lets a wall hang down from a row of points, in the colours of the land above it: gaps between squares show it.
    void Hang(const std::vector<LandPoint>& edge, float depth) {
        for (std::size_t i = 1; i < edge.size(); ++i)
            Divide(Edge{edge[i - 1], edge[i]},
                   [&](const Edge& part, const Kind& kind) { PushWall(part, depth, kind); });
    }

    std::shared_ptr<Mesh> Finish() { return std::make_shared<Mesh>(std::move(_vertices), std::move(_indices)); }

private:
    using Corners = std::array<LandPoint, 3>;
    using Edge = std::array<LandPoint, 2>;
    using Value = float LandPoint::*;
    struct Kind {
        bool isRock = false, isOvergrown = false, isShaded = false;
    };
    static constexpr std::uint32_t None = ~0u;

    /// Cuts a triangle or a piece of an edge into parts that are of one kind each.
    template <class Piece, class AddPart>
    void Divide(const Piece& whole, const AddPart& addPart) const {
        Cut(whole, &LandPoint::height, 0, [&](const Piece& part, bool isDry) {
            if (!isDry) return addPart(part, Kind());
            Cut(part, &LandPoint::steepness, _closestCut, [&](const Piece& slope, bool isRock) {
                Cut(slope, &LandPoint::shade, _closestCut, [&](const Piece& side, bool isShaded) {
                    if (isRock) return addPart(side, Kind{true, false, isShaded});
                    Cut(side, &LandPoint::growth, _closestCut, [&](const Piece& spot, bool isOvergrown) {
                        addPart(spot, Kind{false, isOvergrown, isShaded});
                    });
                });
            });
        });
    }

    /// Where a value passes 0 between two points, or one of these if that is close to it: slivers cost as much as large
    /// triangles.
    LandPoint CutBetween(const LandPoint& a, const LandPoint& b, Value value, float closest) const {
        // Always from above to below: a neighbour that is cut there, too, gets the very same point.
        const LandPoint& above = a.*value > 0 ? a : b;
        const LandPoint& below = a.*value > 0 ? b : a;
        const float share = above.*value / (above.*value - below.*value);
        if (share < closest) return above;
        if (share > 1 - closest) return below;
        LandPoint cut{Lerp(above.place, below.place, share), Lerp(above.normal, below.normal, share)};
        for (Value part :
             {&LandPoint::height, &LandPoint::steepness, &LandPoint::shade, &LandPoint::growth, &LandPoint::settling})
            cut.*part = Lerp(above.*part, below.*part, share);
        return Painted(cut);
    }

    /// Cuts a piece of an edge where a value passes 0.
    template <class AddPart>
    void Cut(const Edge& ends, Value value, float closest, const AddPart& addPart) const {
        const auto& [a, b] = ends;
        const bool isAbove = a.*value > 0;
        if (isAbove == b.*value > 0) return addPart(ends, isAbove);
        const LandPoint cut = CutBetween(a, b, value, closest);
        if (cut.place != a.place) addPart(Edge{a, cut}, isAbove);
        if (cut.place != b.place) addPart(Edge{cut, b}, !isAbove);
    }

    /// Cuts a triangle along the line on which a value passes 0.
    template <class AddPart>
    void Cut(Corners corners, Value value, float closest, const AddPart& addPart) const {
        auto& [a, b, c] = corners;
        const auto isAbove = [&](const LandPoint& point) { return point.*value > 0; };
        if (isAbove(a) == isAbove(b) && isAbove(b) == isAbove(c)) return addPart(corners, isAbove(a));
        while (isAbove(b) != isAbove(c)) std::ranges::rotate(corners, corners.begin() + 1);  // `a` is alone on its side

        const LandPoint left = CutBetween(a, b, value, closest), right = CutBetween(a, c, value, closest);
        const auto addUnlessEmpty = [&](const Corners& part, bool isPartAbove) {
            const auto& [first, second, third] = part;
            if (first.place != second.place && second.place != third.place && third.place != first.place)
                addPart(part, isPartAbove);
        };
        addUnlessEmpty({a, left, right}, isAbove(a));
        // The rest has four corners. If the cut goes through `a`, that one lies on the line from `right` to `c`.
        const bool isLeftAtA = left.place == a.place;
        addUnlessEmpty({left, b, isLeftAtA ? right : c}, isAbove(b));
        addUnlessEmpty({isLeftAtA ? b : left, c, right}, isAbove(b));
    }

    void PushWall(const Edge& ends, float depth, const Kind& kind) {
        const auto first = std::uint32_t(_vertices.size());
        for (const LandPoint& point : ends) {
            MeshVertex vertex = VertexAt(point, point.normal, kind);
            _vertices.push_back(vertex);
            vertex.position.y -= depth;
            _vertices.push_back(vertex);
        }
        for (std::uint32_t corner : {0, 3, 2, 0, 1, 3}) _indices.push_back(first + corner);
    }

    /// Rock has the facet's normal.
    MeshVertex VertexAt(const LandPoint& point, const Vector3& facet, const Kind& kind) const {
        const std::uint32_t color = kind.isRock ? point.rock : kind.isOvergrown ? point.plants : point.ground;
        return {point.place, kind.isRock ? facet : point.normal,
                Vector2(point.settling, kind.isRock ? _colors.layers : 0), color,
                Surface{{}, 0, 0.05f, 0, kind.isShaded}.Pack()};
    }

    void Push(const Corners& corners, const Vector3& facet, const Kind& kind) {
        for (const LandPoint& corner : corners) {
            const MeshVertex vertex = VertexAt(corner, facet, kind);
            // Corners that are alike share a vertex. They follow one another soon, so only the latest are remembered.
            std::uint32_t hash = vertex.rgba ^ vertex.surface;
            for (float part : {vertex.position.x, vertex.position.z, vertex.normal.x})
                hash = (hash ^ std::bit_cast<std::uint32_t>(part)) * 0x9E3779B1u;
            std::uint32_t& latest = _latest[hash >> 20];
            if (latest == None || _vertices[latest] != vertex) {
                latest = std::uint32_t(_vertices.size());
                _vertices.push_back(vertex);
            }
            _indices.push_back(latest);
        }
    }

    const LandColors& _colors;
    const float _closestCut;  // to a corner, in lengths of the edge
    std::vector<MeshVertex> _vertices;
    std::vector<std::uint32_t> _indices;
    std::array<std::uint32_t, 1 << 12> _latest;  // by the upper bits of their hash
};

}  // namespace

void LandTile::Build(int level, const HeightMap& map, const LandColors& colors, const Vector3& toSun) {
    const int step = 1 << level;
    const int lastColumn = std::min(column + cells, map.Columns() - 1), lastRow = std::min(row + cells, map.Rows() - 1);
    const int across = (lastColumn - column + step - 1) / step, along = (lastRow - row + step - 1) / step;
    LandMeshMaker maker(colors, level);

    // Rock that hardly shows anywhere around a point would be specks and dashes in the snow.
    const Vector2 apart = map.CellSize() * float(step);
    const auto steepnessAt = [&](const Vector3& place) {
        constexpr float Hardly = 0.07f;
        const float steepness = colors.SteepnessAt(place, map.NormalAt(place.x, place.z));
        if (steepness <= 0 || steepness > Hardly) return steepness;
        for (int z = -1; z <= 1; ++z) {
            for (int x = -1; x <= 1; ++x) {
                const Vector3 beside = place + Vector3(float(x) * apart.x, 0, float(z) * apart.y);
                if (colors.SteepnessAt(beside, map.NormalAt(beside.x, beside.z)) > Hardly) return steepness;
            }
        }
        return 0.0f;
    };

    std::vector<LandPoint> points;
    points.reserve(std::size_t((across + 1) * (along + 1)));
    for (int z = 0; z <= along; ++z) {
        for (int x = 0; x <= across; ++x) {
            const Vector3 place = map.Point(std::min(column + x * step, lastColumn), std::min(row + z * step, lastRow));
            points.push_back(maker.Painted({place, map.NormalAt(place.x, place.z), colors.hasSea ? place.y : 1,
                                            steepnessAt(place), map.ShadeAt(place, toSun), colors.GrowthAt(place)}));
        }
    }
    const auto at = [&](int x, int z) -> LandPoint& { return points[std::size_t(z * (across + 1) + x)]; };
    // The next step of detail has every other point; the rest settles on the lines between those.
    for (int z = 0; z <= along && level < 2; ++z) {
        for (int x = 0; x <= across; ++x) {
            const LandPoint& before = at(x - x % 2, z - z % 2);
            const LandPoint& behind = at(std::min(x + x % 2, across), std::min(z + z % 2, along));
            at(x, z).settling = (before.place.y + behind.place.y) / 2 - at(x, z).place.y;
        }
    }
    for (int z = 0; z < along; ++z) {
        for (int x = 0; x < across; ++x) {
            maker.Add(at(x, z), at(x + 1, z + 1), at(x + 1, z));
            maker.Add(at(x, z), at(x, z + 1), at(x + 1, z + 1));
        }
    }
    const auto hangSkirt = [&](int x, int z, int wayX, int wayZ, int count) {
        std::vector<LandPoint> edge;
        for (int i = 0; i <= count; ++i) edge.push_back(at(x + wayX * i, z + wayZ * i));
        maker.Hang(edge, SkirtDepth(map, level));
    };
    hangSkirt(across, 0, -1, 0, across);
    hangSkirt(0, along, 1, 0, across);
    hangSkirt(0, 0, 0, 1, along);
    hangSkirt(across, along, 0, -1, along);
    levels[level] = maker.Finish();
    levels[level]->SetBox(box);
}

std::vector<LandTile> CutLand(const HeightMap& map, int cells) {
    if (cells < 4 || cells % 4 != 0) throw ArgumentOutOfRangeError("cells");
    std::vector<LandTile> tiles;
    for (int row = 0; row < map.Rows() - 1; row += cells) {
        for (int column = 0; column < map.Columns() - 1; column += cells) {
            const int right = std::min(column + cells, map.Columns() - 1), top = std::min(row + cells, map.Rows() - 1);
            float lowest = std::numeric_limits<float>::max(), highest = -lowest;
            for (int z = row; z <= top; ++z) {
                for (int x = column; x <= right; ++x) {
                    lowest = std::min(lowest, map.At(x, z));
                    highest = std::max(highest, map.At(x, z));
                }
            }
            Vector3 from = map.Point(column, row), to = map.Point(right, top);
            from.y = lowest - SkirtDepth(map, 2);
            to.y = highest;
            tiles.push_back({column, row, cells, Bounds::Between(glm::min(from, to), glm::max(from, to)), {}});
        }
    }
    return tiles;
}

}  // namespace Kite
