#include "engine/physics/TerrainCollider.h"

#include "engine/graphics/MeshSource.h"

namespace Kite {

void TerrainCollider::SetHeights(std::shared_ptr<const HeightMap> heights) {
    _heights = std::move(heights);
    ShapeHasChanged();
}

CollisionShape::Shared TerrainCollider::MakeShape() const {
    std::shared_ptr<const HeightMap> land = _heights;
    if (auto* source = land ? nullptr : Get<ILandSource>()) land = source->GetLand();
    return land ? CollisionShape::HeightField(land->Columns(), land->Rows(), land->Heights(), land->Size()) : nullptr;
}

void TerrainCollider::Describe(Type<TerrainCollider>& type) {
    type.Fields<&TerrainCollider::_heights>();
}

}  // namespace Kite
