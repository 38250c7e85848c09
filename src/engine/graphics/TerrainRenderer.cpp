#include "engine/graphics/TerrainRenderer.h"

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

void TerrainRenderer::Build() {
    if (_colors) {
        _tiles = BuildLand(*_heights, *_colors);
    } else {
        _tiles = BuildLand(*_heights, _climate == Climate::Desert   ? LandColors::Desert()
                                      : _climate == Climate::Arctic ? LandColors::Arctic()
                                                                    : LandColors::Temperate());
    }
}

void TerrainRenderer::Show(Frame& frame) {
    if (!_heights || !Graphics::Of(GetWorld()).GetRenderer()) return;  // nobody would see it
    if (_tiles.empty()) Build();
    const float ends[] = {0, _fullDetail, _fullDetail * 2, std::numeric_limits<float>::max()};
    Matrix4 pose = glm::translate(Matrix4(1), Object().Position());
    for (const LandTile& tile : _tiles) {
        for (int level = 0; level < 3; ++level) {
            frame.meshes.push_back({tile.levels[level].get(), &LandMaterial(), nullptr, pose, Object().Layer(),
                                    ends[level], ends[level + 1]});
        }
    }
}

void TerrainRenderer::Describe(Type<TerrainRenderer>& type) {
    type.Field<&TerrainRenderer::_heights>("heights");
    type.Field<&TerrainRenderer::_climate>("climate");
    type.Field<&TerrainRenderer::_colors>("colors");
    type.Field<&TerrainRenderer::_fullDetail>("fullDetail");
}

}  // namespace Kite
