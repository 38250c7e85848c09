#include "engine/graphics/Terrain.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "engine/base/Errors.h"
#include "engine/base/Noise.h"
#include "engine/graphics/Colors.h"
#include "engine/graphics/Picture.h"

namespace Kite {

HeightMap::HeightMap(int columns, int rows, const Vector2& size) : _columns(columns), _rows(rows), _size(size) {
    if (columns < 2 || rows < 2 || columns > 4096 || rows > 4096) throw ArgumentOutOfRangeError("size");
    _heights.resize(std::size_t(columns) * std::size_t(rows));
}

std::shared_ptr<HeightMap> HeightMap::FromPicture(const Texture& picture, const Vector2& size, float lowest,
                                                  float highest) {
    auto map = std::make_shared<HeightMap>(picture.Width(), picture.Height(), size);
    std::size_t i = 0;
    for (int row = 0; row < map->_rows; ++row) {
        for (int column = 0; column < map->_columns; ++column) {
            map->_heights[i++] = std::lerp(lowest, highest, picture.Pixel(column, map->_rows - 1 - row).g);
        }
    }
    return map;
}

std::shared_ptr<HeightMap> HeightMap::FromFunction(int columns, int rows, const Vector2& size,
                                                   const std::function<float(float, float)>& height) {
    auto map = std::make_shared<HeightMap>(columns, rows, size);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            Vector3 point = map->Point(column, row);
            map->_heights[std::size_t(row * columns + column)] = height(point.x, point.z);
        }
    }
    return map;
}

float HeightMap::At(int column, int row) const {
    column = std::clamp(column, 0, _columns - 1);
    row = std::clamp(row, 0, _rows - 1);
    return _heights[std::size_t(row) * std::size_t(_columns) + std::size_t(column)];
}

Vector3 HeightMap::Point(int column, int row) const {
    Vector2 cell = CellSize();
    return {float(column) * cell.x - _size.x / 2, At(column, row), float(row) * cell.y - _size.y / 2};
}

float HeightMap::HeightAt(float x, float z) const {
    Vector2 cell = CellSize();
    float column = std::clamp((x + _size.x / 2) / cell.x, 0.0f, float(_columns - 1));
    float row = std::clamp((z + _size.y / 2) / cell.y, 0.0f, float(_rows - 1));
    int left = std::min(int(column), _columns - 2), low = std::min(int(row), _rows - 2);
    float acrossX = column - float(left), acrossZ = row - float(low);
    // as the triangles lie: each cell is cut from its lower left to its upper right
    float here = At(left, low), there = At(left + 1, low + 1);
    if (acrossX > acrossZ) {
        float corner = At(left + 1, low);
        return here + (corner - here) * acrossX + (there - corner) * acrossZ;
    }
    float corner = At(left, low + 1);
    return here + (corner - here) * acrossZ + (there - corner) * acrossX;
}

Vector3 HeightMap::NormalAt(float x, float z) const {
    Vector2 cell = CellSize();
    float alongX = HeightAt(x + cell.x, z) - HeightAt(x - cell.x, z);
    float alongZ = HeightAt(x, z + cell.y) - HeightAt(x, z - cell.y);
    return glm::normalize(Vector3(-alongX / (2 * cell.x), 1, -alongZ / (2 * cell.y)));
}

float HeightMap::ShadeAt(const Vector3& place, const Vector3& toSun) const {
    constexpr int Steps = 13;
    constexpr float Growth = 1.25f;  // of the steps: what is far away is large if it counts
    float far = CellSize().x, shade = -1;
    for (int i = 0; i < Steps; ++i, far *= Growth) {
        const Vector3 ray = place + toSun * far;
        shade = std::max(shade, (HeightAt(ray.x, ray.z) - ray.y) / far);
    }
    return shade;
}

void Land::Hill::Describe(Type<Hill>& type) {
    type.Fields<&Hill::at, &Hill::radius, &Hill::height, &Hill::top>();
}
void Land::Cut::Describe(Type<Cut>& type) {
    type.Field<&Cut::points>("points");
    type.Fields<&Cut::width, &Cut::height, &Cut::border>();
}
void Land::Flat::Describe(Type<Flat>& type) {
    type.Fields<&Flat::at, &Flat::size, &Flat::turn, &Flat::height, &Flat::border>();
}
void Land::Describe(Type<Land>& type) {
    using L = Land;
    type.Fields<&L::picture, &L::size, &L::points, &L::seed, &L::height, &L::depth, &L::breadth, &L::sharpness,
                &L::land, &L::bend, &L::steps>();
    type.Field<&L::hills>("Hill");
    type.Field<&L::cuts>("Cut");
    type.Field<&L::flats>("Flat");
}

static float SmoothLandStep(float t) {
    t = Clamp01(t);
    return t * t * (3 - 2 * t);
}

/// From a place to the nearest point of the way.
static float DistanceToWay(const Vector2& place, const std::vector<Vector2>& way) {
    float nearest = way.empty() ? std::numeric_limits<float>::max() : Distance(place, way[0]);
    for (std::size_t i = 1; i < way.size(); ++i) {
        Vector2 along = way[i] - way[i - 1];
        float share = Clamp01(glm::dot(place - way[i - 1], along) / std::max(glm::dot(along, along), 1.0f));
        nearest = std::min(nearest, Distance(place, way[i - 1] + along * share));
    }
    return nearest;
}

std::shared_ptr<HeightMap> Land::Build() const {
    float start = float(seed) * 17.31f;
    return HeightMap::FromFunction(points, points, size, [&](float placeX, float placeZ) {
        Vector2 place(placeX, placeZ);
        float x = placeX, z = placeZ;
        if (bend > 0) {
            float scale = 1 / (bend * 3);
            x += (Noise(placeX * scale + start, placeZ * scale) - 0.5f) * 2 * bend;
            z += (Noise(placeX * scale, placeZ * scale - start) - 0.5f) * 2 * bend;
        }
        float sum = 0, weight = 1, total = 0, scale = 1 / breadth;
        constexpr int Layers = 5;
        for (int i = 0; i < Layers; ++i) {
            float noise = Noise(x * scale + start + float(i) * 5.3f, z * scale - start);
            float ridge = 1 - std::fabs(noise * 2 - 1);
            sum += weight * std::lerp(noise, ridge, i < 2 ? sharpness : 0);
            total += weight;
            weight *= 0.4f;
            scale *= 2.1f;
        }
        float rise = sum / total;
        float outwards = Length(Vector2(x / size.x, z / size.y)) * 2;  // 1 at the middle of each side
        float sea = land >= 1 ? 0 : std::lerp(0.62f, 0.22f, land) + 0.45f * SmoothLandStep((outwards - 0.45f) / 0.6f);
        float above = (rise - sea) / (0.85f - std::min(sea, 0.6f));
        float ground =
            above > 0 ? above * (0.35f + 0.65f * Clamp01(above * 1.6f)) * height : std::max(above * 4, -1.0f) * depth;

        for (const Hill& hill : hills) {
            float slope = std::max(hill.radius * (1 - Clamp01(hill.top)), 1.0f);
            ground += hill.height * SmoothLandStep((hill.radius - Distance(Vector2(x, z), hill.at)) / slope);
        }
        if (steps > 0 && ground > 0) {
            float step = std::floor(ground / steps), within = ground / steps - step;
            ground = (step + SmoothLandStep((within - 0.55f) / 0.45f)) * steps;
        }
        for (const Cut& cut : cuts) {
            float beyond = DistanceToWay(Vector2(x, z), cut.points) - cut.width / 2;
            float floor = std::lerp(cut.height, ground, SmoothLandStep(beyond / std::max(cut.border, 1.0f)));
            ground = std::min(ground, floor);
        }
        for (const Flat& flat : flats) {
            Vector3 local = FromEulerDegrees(0, -flat.turn, 0) * Vector3(place.x - flat.at.x, 0, place.y - flat.at.y);
            Vector2 beyond = glm::max(Vector2(std::fabs(local.x), std::fabs(local.z)) - flat.size * 0.5f, Vector2(0));
            ground = std::lerp(flat.height, ground, SmoothLandStep(Length(beyond) / std::max(flat.border, 1.0f)));
        }
        return ground;
    });
}

std::shared_ptr<HeightMap> AssetKind<HeightMap>::Read(const AssetFile& file) {
    Land shape;
    ReadRecord(TypeOf<Land>(), &shape, file);
    if (!shape.picture.empty()) {
        auto picture = file.assets.Load<Texture>(shape.picture);
        if (!picture) file.Fail("There is no picture \"" + shape.picture + "\"");
        return HeightMap::FromPicture(*picture, shape.size, -shape.depth, shape.height);
    }
    constexpr int FewestPoints = 5, MostPoints = 1025;
    if (shape.points < FewestPoints || shape.points > MostPoints)
        file.Fail("Land has 5 to 1025 points along each side");
    if (!(shape.size.x > 0 && shape.size.y > 0 && shape.breadth > 0))
        file.Fail("Land needs a size and a breadth above 0");
    return shape.Build();
}

static constexpr Color FromBytes(int r, int g, int b) {
    return {float(r) / 255, float(g) / 255, float(b) / 255, 1};
}

LandColors LandColors::Temperate() {
    LandColors colors;
    colors.bands = {{-60, FromBytes(13, 66, 102)},   {-18, FromBytes(64, 158, 166)}, {-1, FromBytes(196, 190, 150)},
                    {6, FromBytes(222, 204, 156)},   {14, FromBytes(150, 178, 98)},  {120, FromBytes(104, 146, 78)},
                    {320, FromBytes(72, 112, 66)},   {620, FromBytes(118, 116, 92)}, {900, FromBytes(150, 142, 132)},
                    {1100, FromBytes(238, 242, 246)}};
    colors.cliff = FromBytes(126, 116, 106);
    return colors;
}

LandColors LandColors::Desert() {
    LandColors colors;
    colors.bands = {{-60, FromBytes(13, 66, 102)},  {-8, FromBytes(88, 160, 160)},   {0, FromBytes(226, 204, 156)},
                    {60, FromBytes(222, 186, 130)}, {260, FromBytes(204, 156, 104)}, {560, FromBytes(178, 118, 82)},
                    {900, FromBytes(196, 142, 104)}};
    colors.cliff = FromBytes(156, 96, 70);
    return colors;
}

LandColors LandColors::Arctic() {
    LandColors colors;
    colors.bands = {{-60, FromBytes(13, 66, 102)},  {-6, FromBytes(92, 142, 160)},  {1, FromBytes(150, 156, 158)},
                    {10, FromBytes(196, 206, 212)}, {90, FromBytes(228, 236, 242)}, {700, FromBytes(246, 249, 252)}};
    colors.cliff = FromBytes(98, 104, 114);
    return colors;
}

void LandColors::Band::Describe(Type<Band>& type) {
    type.Fields<&Band::height, &Band::color>();
}
void LandColors::Patch::Describe(Type<Patch>& type) {
    type.Fields<&Patch::color, &Patch::size, &Patch::amount, &Patch::lowest, &Patch::highest>();
}
void LandColors::Describe(Type<LandColors>& type) {
    type.Field<&LandColors::bands>("Band");
    type.Field<&LandColors::patches>("Patch");
    type.Fields<&LandColors::cliff, &LandColors::steepFrom, &LandColors::hasSea, &LandColors::variety,
                &LandColors::layers>();
}

float SpotAt(const Vector3& place, float size, float amount) {
    constexpr float Edge = 0.12f, SeedShift = 91;
    float noise = Noise(place.x / size + amount * SeedShift, place.z / size);
    return Clamp01((noise - 1 + amount) / Edge + 0.5f);
}

LandColors::Choice LandColors::At(const Vector3& point) const {
    const float light = 1 + (Noise(point.x * 0.013f, point.z * 0.013f) - 0.5f) * 4 * variety;
    const auto lit = [&](const Color& color) -> Color {
        return {color.r * light, color.g * light, color.b * light, 1};
    };
    return {lit(GroundAt(point)), lit(cliff)};
}

Color LandColors::GroundAt(const Vector3& point) const {
    if (bands.empty()) return cliff;
    auto above = std::find_if(bands.begin(), bands.end(), [&](const Band& band) { return band.height > point.y; });
    Color color = above == bands.end() ? bands.back().color : above->color;
    if (above != bands.end() && above != bands.begin()) {
        auto below = above - 1;
        color = Lerp(below->color, above->color, (point.y - below->height) / (above->height - below->height));
    }
    for (const Patch& patch : patches) {
        if (point.y < patch.lowest || point.y > patch.highest) continue;
        color = Lerp(color, patch.color, SpotAt(point, patch.size, patch.amount));
    }
    return color;
}

static float SkirtDepth(const HeightMap& map, int level) {
    return std::max(map.CellSize().x, map.CellSize().y) * float(1 << level);
}

namespace {

/// A corner of the land's triangles.
struct LandPoint {
    Vector3 place, normal;
    float shade;                         // above 0 the sun doesn't reach it
    std::uint32_t ground = 0, rock = 0;  // its colour as either
    float settling = 0;                  // by how much it rises before the next step of detail takes over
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
        point.rock = PackColor(color.rock);
        return point;
    }

    void Add(const LandPoint& a, const LandPoint& b, const LandPoint& c) {
        const Vector3 facet = glm::normalize(glm::cross(b.place - a.place, c.place - a.place));
        const auto height = [this](const LandPoint& point) { return HeightOf(point); };
        const auto steepness = [this](const LandPoint& point) { return SteepnessOf(point); };
        Cut({a, b, c}, height, 0, [&](const Corners& part, bool isDry) {
            if (!isDry) return Push(part, nullptr, false);
            Cut(part, steepness, _closestCut, [&](const Corners& piece, bool isRock) {
                const auto shade = [](const LandPoint& point) { return point.shade; };
                Cut(piece, shade, _closestCut,
                    [&](const Corners& corners, bool isShaded) { Push(corners, isRock ? &facet : nullptr, isShaded); });
            });
        });
    }

    /// Lets a wall hang down from a row of points, in the colours of the land above it: gaps between squares show it.
    void Hang(const std::vector<LandPoint>& edge, float depth) {
        for (std::size_t i = 1; i < edge.size(); ++i) {
            const auto steepness = [this](const LandPoint& point) { return SteepnessOf(point); };
            const auto shade = [](const LandPoint& point) { return point.shade; };
            const auto height = [this](const LandPoint& point) { return HeightOf(point); };
            CutEdge(edge[i - 1], edge[i], height, 0, [&](const LandPoint& a, const LandPoint& b, bool isDry) {
                if (!isDry) return AddWall(a, b, depth, false, false);
                CutEdge(a, b, steepness, _closestCut, [&](const LandPoint& a, const LandPoint& b, bool isRock) {
                    CutEdge(a, b, shade, _closestCut, [&](const LandPoint& a, const LandPoint& b, bool isShaded) {
                        AddWall(a, b, depth, isRock, isShaded);
                    });
                });
            });
        }
    }

    std::shared_ptr<Mesh> Finish() { return std::make_shared<Mesh>(std::move(_vertices), std::move(_indices)); }

private:
    using Corners = std::array<LandPoint, 3>;
    static constexpr std::uint32_t None = ~0u;

    float HeightOf(const LandPoint& point) const { return _colors.hasSea ? point.place.y : 1; }     // above 0 it is dry
    float SteepnessOf(const LandPoint& point) const { return _colors.steepFrom - point.normal.y; }  // ... it is rock

    void AddWall(const LandPoint& a, const LandPoint& b, float depth, bool isRock, bool isShaded) {
        const auto first = std::uint32_t(_vertices.size());
        for (const LandPoint* point : {&a, &b}) {
            MeshVertex vertex = VertexAt(*point, isRock ? &point->normal : nullptr, isShaded);
            _vertices.push_back(vertex);
            vertex.position.y -= depth;
            _vertices.push_back(vertex);
        }
        for (std::uint32_t corner : {0, 3, 2, 0, 1, 3}) _indices.push_back(first + corner);
    }

    /// Where a value passes 0 between two points, or one of these if that is close to it.
    template <class ValueOf>
    LandPoint CutBetween(const LandPoint& a, const LandPoint& b, const ValueOf& valueOf, float closest) const {
        // Always from above to below: a neighbour that is cut there, too, gets the very same point.
        const LandPoint& above = valueOf(a) > 0 ? a : b;
        const LandPoint& below = valueOf(a) > 0 ? b : a;
        const float share = valueOf(above) / (valueOf(above) - valueOf(below));
        if (share < closest) return above;
        if (share > 1 - closest) return below;
        return Painted({Lerp(above.place, below.place, share), Lerp(above.normal, below.normal, share),
                        Lerp(above.shade, below.shade, share), 0, 0, Lerp(above.settling, below.settling, share)});
    }

    template <class ValueOf, class AddPart>
    void CutEdge(const LandPoint& a, const LandPoint& b, const ValueOf& valueOf, float closest,
                 const AddPart& addPart) const {
        if (valueOf(a) > 0 == valueOf(b) > 0) return addPart(a, b, valueOf(a) > 0);
        const LandPoint cut = CutBetween(a, b, valueOf, closest);
        if (cut.place != a.place) addPart(a, cut, valueOf(a) > 0);
        if (cut.place != b.place) addPart(cut, b, valueOf(b) > 0);
    }

    /// Cuts a triangle along the line on which a value passes 0. Where that comes too close to a corner, it goes
    /// through the corner: slivers cost as much as large triangles.
    template <class ValueOf, class AddPart>
    void Cut(Corners corners, const ValueOf& valueOf, float closest, const AddPart& addPart) const {
        auto& [a, b, c] = corners;
        const auto isAbove = [&](const LandPoint& point) { return valueOf(point) > 0; };
        if (isAbove(a) == isAbove(b) && isAbove(b) == isAbove(c)) return addPart(corners, isAbove(a));
        while (isAbove(b) != isAbove(c)) std::ranges::rotate(corners, corners.begin() + 1);  // `a` is alone on its side

        const LandPoint left = CutBetween(a, b, valueOf, closest), right = CutBetween(a, c, valueOf, closest);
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

    /// That of rock with the facet's normal; without one it is ground.
    MeshVertex VertexAt(const LandPoint& point, const Vector3* facet, bool isShaded) const {
        return {point.place, facet ? *facet : point.normal, Vector2(point.settling, facet ? _colors.layers : 0),
                facet ? point.rock : point.ground, Surface{{}, 0, 0.05f, 0, isShaded}.Pack()};
    }

    void Push(const Corners& corners, const Vector3* facet, bool isShaded) {
        for (const LandPoint& corner : corners) {
            const MeshVertex vertex = VertexAt(corner, facet, isShaded);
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

    std::vector<LandPoint> points;
    points.reserve(std::size_t((across + 1) * (along + 1)));
    for (int z = 0; z <= along; ++z) {
        for (int x = 0; x <= across; ++x) {
            const Vector3 place = map.Point(std::min(column + x * step, lastColumn), std::min(row + z * step, lastRow));
            points.push_back(maker.Painted({place, map.NormalAt(place.x, place.z), map.ShadeAt(place, toSun)}));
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
