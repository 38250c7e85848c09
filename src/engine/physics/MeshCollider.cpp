#include "engine/physics/MeshCollider.h"

#include "engine/graphics/MeshRenderer.h"

namespace Kite {

void MeshCollider::SetMesh(std::shared_ptr<const Mesh> mesh) {
    _mesh = std::move(mesh);
    ShapeHasChanged();
}

void MeshCollider::OnEnable() {
    auto* renderer = Get<MeshRenderer>();
    if (!_mesh && renderer) _mesh = renderer->mesh;
    Collider::OnEnable();
}

CollisionShape::Shared MeshCollider::MakeShape() const {
    if (!_mesh || _mesh->Indices().empty()) return nullptr;
    std::vector<Vector3> corners;
    for (const MeshVertex& vertex : _mesh->Vertices()) corners.push_back(vertex.position);
    return _isConvex ? CollisionShape::Hull(corners) : CollisionShape::Triangles(std::move(corners), _mesh->Indices());
}

void MeshCollider::Describe(Type<MeshCollider>& type) {
    type.Field<&MeshCollider::_mesh>("mesh");
    type.Field<&MeshCollider::_isConvex>("isConvex");
}

}  // namespace Kite
