#include "engine/graphics/TerrainRenderer.h"

#include <algorithm>
#include <limits>
#include <optional>

#include <glm/ext/matrix_transform.hpp>

namespace Kite {

/// From near, its grain tells how fast and how high one flies.
static const Material& LandMaterial() {
    static const Material Land = [] {
        Material material;
        material.values.Set("_Grain", 1.0f);
        return material;
    }();
    return Land;
}

void TerrainRenderer::SetHeights(std::shared_ptr<const HeightMap> heights) {
    _heights = std::move(heights);
    _tiles.clear();
}

LandColors TerrainRenderer::Colors() const {
    if (_colors) return *_colors;
    return _climate == Climate::Desert   ? LandColors::Desert()
           : _climate == Climate::Arctic ? LandColors::Arctic()
                                         : LandColors::Temperate();
}

void TerrainRenderer::Show(Frame& frame) {
    if (!_heights) return;
    const Vector3 origin = Object().Position();
    frame.lands.push_back({_heights.get(), origin});
    if (!Graphics::Of(GetWorld()).GetRenderer()) return;  // nobody would see it
    if (_tiles.empty()) _tiles = CutLand(*_heights);
    // Metres beyond its range at which a mesh must be there, is built if there is time, and is let go.
    constexpr float Close = 100, Ahead = 500, Behind = 800;
    // Before its range ends, it takes the shape of the next over so many metres, then its colours.
    constexpr float Settling = 400, Changing = 200;
    const float ends[] = {0, _fullDetail, _fullDetail * 2, std::numeric_limits<float>::max()};
    const Matrix4 pose = glm::translate(Matrix4(1), origin);
    std::optional<LandColors> colors;
    for (LandTile& tile : _tiles) {
        for (int level = 0; level < 3; ++level) {
            const float nearest = ends[level] - Changing, farthest = ends[level + 1];
            const auto isWithin = [&](float margin) {
                return std::ranges::any_of(frame.views, [&](const ViewItem& view) {
                    const float far = Distance(view.camera.position, origin + tile.box.center);
                    return far >= nearest - margin && far < farthest + margin;
                });
            };
            std::shared_ptr<Mesh>& mesh = tile.levels[level];
            if (!mesh && (isWithin(Close) || (isWithin(Ahead) && frame.MayBuildAhead()))) {
                if (!colors) colors = Colors();
                tile.Build(level, *_heights, *colors, -Normalize(frame.surroundings.sunWay));
            } else if (mesh && !isWithin(Behind)) {
                mesh.reset();
            }
            if (!mesh) continue;
            frame.meshes.push_back({.mesh = mesh.get(),
                                    .material = &LandMaterial(),
                                    .pose = pose,
                                    .layer = Object().Layer(),
                                    .nearest = nearest,
                                    .farthest = farthest,
                                    .appearing = Changing,
                                    .settlingFrom = farthest - Changing - Settling,
                                    .settlingTo = farthest - Changing});
        }
    }
}

void TerrainRenderer::Describe(Type<TerrainRenderer>& type) {
    type.Fields<&TerrainRenderer::_heights, &TerrainRenderer::_climate, &TerrainRenderer::_colors,
                &TerrainRenderer::_fullDetail>();
}

}  // namespace Kite
