#pragma once

#include "engine/graphics/Terrain.h"
#include "engine/physics/Collider.h"

namespace Kite {

/// The ground itself: the same height map as the `TerrainRenderer` shows.
class TerrainCollider : public Collider {
public:
    using Base = Collider;
    void SetHeights(std::shared_ptr<const HeightMap> heights);
    static void Describe(Type<TerrainCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override;

private:
    std::shared_ptr<const HeightMap> _heights;
};

}  // namespace Kite
