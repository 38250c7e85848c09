#include "engine/graphics/LandColors.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Noise.h"

namespace Kite {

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
    type.Fields<&Patch::color, &Patch::size, &Patch::amount, &Patch::lowest, &Patch::highest, &Patch::hasEdge>();
}
void LandColors::Describe(Type<LandColors>& type) {
    type.Field<&LandColors::bands>("Band");
    type.Field<&LandColors::patches>("Patch");
    type.Fields<&LandColors::cliff, &LandColors::steepFrom, &LandColors::hasSea, &LandColors::variety,
                &LandColors::layers, &LandColors::gullies>();
}

/// Above 0 within the spots.
static float DepthInSpot(const Vector3& place, float size, float amount) {
    constexpr float SeedShift = 91;
    return Noise(place.x / size + amount * SeedShift, place.z / size) - 1 + amount;
}

float SpotAt(const Vector3& place, float size, float amount) {
    constexpr float Edge = 0.12f;
    return Clamp01(DepthInSpot(place, size, amount) / Edge + 0.5f);
}

LandColors::Choice LandColors::At(const Vector3& point) const {
    const float light = 1 + (Noise(point.x * 0.013f, point.z * 0.013f) - 0.5f) * 4 * variety;
    const auto lit = [&](const Color& color) -> Color {
        return {color.r * light, color.g * light, color.b * light, 1};
    };
    const Patch* plants = PlantsAt(point).first;
    const Color ground = lit(GroundAt(point));
    return {ground, plants ? lit(plants->color) : ground, lit(cliff)};
}

float LandColors::SteepnessAt(const Vector3& point, const Vector3& normal) const {
    const float steepness = steepFrom - normal.y;
    if (gullies <= 0 || steepness <= 0) return steepness;
    // Along lines on the map, which run down the walls that they cross.
    constexpr float Apart = 420, Narrowness = 3;
    const float away = std::fabs(Noise(point.x / Apart, point.z / Apart) * 2 - 1);
    return steepness - gullies * std::max(1 - away * Narrowness, 0.0f);
}

float LandColors::GrowthAt(const Vector3& point) const {
    return PlantsAt(point).second;
}

std::pair<const LandColors::Patch*, float> LandColors::PlantsAt(const Vector3& point) const {
    constexpr float PerMetre = 0.01f;  // of height, from where they can't grow any more
    std::pair<const Patch*, float> best(nullptr, -1);
    for (const Patch& patch : patches) {
        if (!patch.hasEdge) continue;
        const float depth = std::min({DepthInSpot(point, patch.size, patch.amount), (point.y - patch.lowest) * PerMetre,
                                      (patch.highest - point.y) * PerMetre});
        if (!best.first || depth > std::min(best.second, 0.0f)) best = {&patch, depth};  // over the earlier ones
    }
    return best;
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
        if (patch.hasEdge || point.y < patch.lowest || point.y > patch.highest) continue;
        color = Lerp(color, patch.color, SpotAt(point, patch.size, patch.amount));
    }
    return color;
}

}  // namespace Kite
