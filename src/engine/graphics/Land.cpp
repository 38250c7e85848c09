#include "engine/graphics/Land.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Noise.h"
#include "engine/graphics/Picture.h"

namespace Kite {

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

}  // namespace Kite
