#include "engine/physics/TerrainCollider.h"

namespace Kite {

void TerrainCollider::SetHeights(std::shared_ptr<const HeightMap> heights) {
    _heights = std::move(heights);
    ShapeHasChanged();
}

CollisionShape::Shared TerrainCollider::MakeShape() const {
    if (!_heights) return nullptr;
    return CollisionShape::HeightField(_heights->Columns(), _heights->Rows(), _heights->Heights(), _heights->Size());
}

void TerrainCollider::Describe(Type<TerrainCollider>& type) { type.Field<&TerrainCollider::_heights>("heights"); }

}  // namespace Kite
