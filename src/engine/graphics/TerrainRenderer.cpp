#include "engine/graphics/TerrainRenderer.h"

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

void TerrainRenderer::CutTiles() {
    for (int row = 0; row < _heights->Rows() - 1; row += TileCells) {
        for (int column = 0; column < _heights->Columns() - 1; column += TileCells) {
            const int right = std::min(column + TileCells, _heights->Columns() - 1),
                      top = std::min(row + TileCells, _heights->Rows() - 1);
            float lowest = std::numeric_limits<float>::max(), highest = -lowest;
            for (int z = row; z <= top; ++z) {
                for (int x = column; x <= right; ++x) {
                    lowest = std::min(lowest, _heights->At(x, z));
                    highest = std::max(highest, _heights->At(x, z));
                }
            }
            Vector3 middle = (_heights->Point(column, row) + _heights->Point(right, top)) * 0.5f;
            middle.y = (lowest + highest) / 2;
            _tiles.push_back({column, row, middle, {}});
        }
    }
}

void TerrainRenderer::Show(Frame& frame) {
    if (!_heights || !Graphics::Of(GetWorld()).GetRenderer()) return;  // nobody would see it
    if (_tiles.empty()) CutTiles();
    constexpr float Ahead = 400, Behind = 800;  // metres beyond its range at which a mesh is built, and let go
    const float ends[] = {0, _fullDetail, _fullDetail * 2, std::numeric_limits<float>::max()};
    const Vector3 origin = Object().Position();
    const Matrix4 pose = glm::translate(Matrix4(1), origin);
    std::optional<LandColors> colors;
    for (Tile& tile : _tiles) {
        for (int level = 0; level < 3; ++level) {
            const auto isWithin = [&](float margin) {
                return std::ranges::any_of(frame.views, [&](const ViewItem& view) {
                    const float far = Distance(view.camera.position, origin + tile.middle);
                    return far >= ends[level] - margin && far < ends[level + 1] + margin;
                });
            };
            std::shared_ptr<Mesh>& mesh = tile.levels[level];
            if (!mesh && isWithin(Ahead)) {
                if (!colors) colors = Colors();
                mesh = BuildLandTile(*_heights, *colors, tile.column, tile.row, TileCells, 1 << level);
            } else if (mesh && !isWithin(Behind)) {
                mesh.reset();
            }
            if (mesh)
                frame.meshes.push_back(
                    {mesh.get(), &LandMaterial(), nullptr, pose, Object().Layer(), ends[level], ends[level + 1]});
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
