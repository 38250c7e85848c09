#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/HeightMap.h"
#include "engine/graphics/LandColors.h"
#include "engine/graphics/Mesh.h"

namespace Kite {

/// A square of land, whose mesh exists in three steps of detail: each halves the one before, and reaches a little below
/// its edges, so that no gap shows between neighbours of different detail.
struct LandTile {
    int column, row, cells;           // of the height map
    Bounds box;                       // around all three, so that they change at one distance
    std::shared_ptr<Mesh> levels[3];  // none until they are built

    void Build(int level, const HeightMap& map, const LandColors& colors, const Vector3& toSun);
};

/// Cuts the land into tiles of `cells` x `cells` grid cells (a multiple of 4).
std::vector<LandTile> CutLand(const HeightMap& map, int cells = 32);

}  // namespace Kite
