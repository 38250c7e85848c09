#include "engine/graphics/Terrain.h"

#include <algorithm>
#include <array>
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

float HeightMap::ShadeAt(const Vector3& point, const Vector3& toSun) const {
    constexpr int Steps = 13;
    constexpr float Growth = 1.25f;  // of the steps: what is far away is large if it counts
    float far = CellSize().x, shade = -1;
    for (int i = 0; i < Steps; ++i, far *= Growth) {
        const Vector3 ray = point + toSun * far;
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
    type.Fields<&LandColors::cliff, &LandColors::steepFrom, &LandColors::variety>();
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

void LandTile::Build(int level, const HeightMap& map, const LandColors& colors, const Vector3& toSun) {
    const int step = 1 << level;
    const int lastColumn = std::min(column + cells, map.Columns() - 1), lastRow = std::min(row + cells, map.Rows() - 1);
    const int across = (lastColumn - column + step - 1) / step, along = (lastRow - row + step - 1) / step;
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
    const auto corners = std::size_t(across * along + (across + along) * 2) * 6;  // of its squares and its skirt's
    vertices.reserve(corners);
    indices.reserve(corners);

    struct Place {
        Vector3 land;
        float sunk;                  // so far below it hangs the skirt
        float steepness;             // above 0 it is rock
        float shade;                 // above 0 the sun doesn't reach it
        std::uint32_t ground, rock;  // its colour as either
    };
    using Corners = std::array<Place, 3>;
    const auto placeAt = [&](const Vector3& land, float sunk, float steepness, float shade) -> Place {
        const LandColors::Choice color = colors.At(land);
        return {land, sunk, steepness, shade, PackColor(color.ground), PackColor(color.rock)};
    };
    const auto placeOn = [&](const Vector3& land) {
        return placeAt(land, 0, colors.steepFrom - map.NormalAt(land.x, land.z).y, map.ShadeAt(land, toSun));
    };
    // Cuts a triangle along the line on which a value passes 0, so that coasts, cliffs and shadows have clean edges.
    const auto cut = [&](Corners corners, const auto& valueOf, const auto& add) {
        auto& [a, b, c] = corners;
        const auto isAbove = [&](const Place& place) { return valueOf(place) > 0; };
        if (isAbove(a) == isAbove(b) && isAbove(b) == isAbove(c)) return add(corners, isAbove(a));
        while (isAbove(b) != isAbove(c)) std::ranges::rotate(corners, corners.begin() + 1);  // `a` is alone on its side
        // Always from above to below: a neighbour that is cut there, too, gets the very same point.
        const auto edgeTowards = [&](const Place& other) {
            const Place& above = isAbove(a) ? a : other;
            const Place& below = isAbove(a) ? other : a;
            const float share = valueOf(above) / (valueOf(above) - valueOf(below));
            return placeAt(Lerp(above.land, below.land, share), std::lerp(above.sunk, below.sunk, share),
                           std::lerp(above.steepness, below.steepness, share),
                           std::lerp(above.shade, below.shade, share));
        };
        const Place left = edgeTowards(b), right = edgeTowards(c);
        add({a, left, right}, isAbove(a));
        add({left, b, c}, isAbove(b));
        add({left, c, right}, isAbove(b));
    };
    const auto heightOf = [](const Place& place) { return place.land.y; };
    const auto steepnessOf = [](const Place& place) { return place.steepness; };
    const auto shadeOf = [](const Place& place) { return place.shade; };
    const auto add = [&](const Corners& whole, const Vector3& normal) {
        cut(whole, heightOf, [&](const Corners& part, bool isDry) {
            const auto push = [&](const Corners& corners, bool isRock, bool isShaded) {
                const std::uint32_t surface = Surface{{}, 0, 0.05f, 0, isShaded}.Pack();
                for (const Place& corner : corners) {
                    indices.push_back(std::uint32_t(vertices.size()));
                    vertices.push_back({corner.land - Vector3(0, corner.sunk, 0), isDry ? normal : Axis::Up, Vector2(0),
                                        isRock ? corner.rock : corner.ground, surface});
                }
            };
            if (!isDry) return push(part, false, false);
            const bool turnsAway = glm::dot(normal, toSun) <= 0;  // dark without any shadow
            cut(part, steepnessOf, [&](const Corners& ground, bool isRock) {
                if (turnsAway) return push(ground, isRock, true);
                cut(ground, shadeOf, [&](const Corners& piece, bool isShaded) { push(piece, isRock, isShaded); });
            });
        });
    };
    const auto addLand = [&](const Place& a, const Place& b, const Place& c) {
        add({a, b, c}, glm::normalize(glm::cross(b.land - a.land, c.land - a.land)));
    };
    std::vector<Place> lower, upper;  // the corners of one row of squares
    const auto follow = [&](int z) {
        lower.swap(upper);
        upper.clear();
        for (int i = 0; i <= across; ++i)
            upper.push_back(placeOn(map.Point(std::min(column + i * step, lastColumn), z)));
    };
    follow(row);
    for (int z = row; z < lastRow; z += step) {
        follow(std::min(z + step, lastRow));
        for (std::size_t i = 0; i < std::size_t(across); ++i) {
            addLand(lower[i], upper[i + 1], lower[i + 1]);
            addLand(lower[i], upper[i], upper[i + 1]);
        }
    }

    // The skirt: each edge's wall hangs down and keeps the light and colour of the land above it.
    const float depth = SkirtDepth(map, level);
    const auto hang = [&](const Vector3& from, const Vector3& to) {
        const Vector3 middle = (from + to) * 0.5f, normal = map.NormalAt(middle.x, middle.z);
        const Place a = placeOn(from), b = placeOn(to);
        Place underA = a, underB = b;
        underA.sunk = underB.sunk = depth;
        add({a, underB, b}, normal);
        add({a, underA, underB}, normal);
    };
    for (int x = column; x < lastColumn; x += step) {
        int next = std::min(x + step, lastColumn);
        hang(map.Point(next, row), map.Point(x, row));
        hang(map.Point(x, lastRow), map.Point(next, lastRow));
    }
    for (int z = row; z < lastRow; z += step) {
        int next = std::min(z + step, lastRow);
        hang(map.Point(column, z), map.Point(column, next));
        hang(map.Point(lastColumn, next), map.Point(lastColumn, z));
    }
    levels[level] = std::make_shared<Mesh>(std::move(vertices), std::move(indices));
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
