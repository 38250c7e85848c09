#pragma once

#include "engine/graphics/HeightMap.h"
#include "engine/physics/Collider.h"

namespace Kite {

/// Solid land: the height map that it was given, or else that of the component beside it. It can be moved, but not
/// scaled.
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
