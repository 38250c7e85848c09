/*
 * Turns a mesh into the form of a collider: MakeShape asks GetMesh which mesh counts, then takes
 * the form from a cache keyed by mesh id, version and convexity, where it is built only if nothing
 * holds it any more.
 */
#include "engine/physics/MeshCollider.h"

#include <map>
#include <tuple>

#include "engine/graphics/Shapes.h"

namespace Kite {

namespace {

CollisionShape::Shared BuildMeshForm(const Mesh& mesh, bool isConvex) {
    std::vector<Vector3> corners;
    corners.reserve(mesh.Vertices().size());
    for (const MeshVertex& vertex : mesh.Vertices()) corners.push_back(vertex.position);
    return isConvex ? CollisionShape::Hull(corners) : CollisionShape::Triangles(std::move(corners), mesh.Indices());
}

/// The same for all colliders of one mesh, as long as any of them uses it.
CollisionShape::Shared FindMeshForm(const Mesh& mesh, bool isConvex) {
    using Key = std::tuple<std::uint64_t, std::uint32_t, bool>;
    static std::map<Key, std::weak_ptr<const CollisionShape>> forms;
    // A new version of the mesh gives a new key, so colliders that still hold the old form keep it
    // unchanged.
    std::weak_ptr<const CollisionShape>& kept = forms[{mesh.Id(), mesh.Version(), isConvex}];
    CollisionShape::Shared form = kept.lock();
    if (form) return form;
    form = BuildMeshForm(mesh, isConvex);
    kept = form;
    // Runs only after a form was built; `form` keeps the fresh entry from counting as expired.
    std::erase_if(forms, [](const auto& entry) { return entry.second.expired(); });
    return form;
}

}  // namespace

std::shared_ptr<const Mesh> MeshCollider::GetMesh() const {
    if (_mesh) return _mesh;
    const auto* source = Get<IMeshSource>();
    return source ? source->GetMesh() : nullptr;
}

void MeshCollider::SetConvex(bool isConvex) {
    _isConvex = isConvex;
    ShapeHasChanged();
}

void MeshCollider::Describe(Type<MeshCollider>& type) {
    type.Fields<&MeshCollider::_mesh, &MeshCollider::_isConvex>();
}

CollisionShape::Shared MeshCollider::MakeShape() const {
    const std::shared_ptr<const Mesh> mesh = GetMesh();
    // A mesh without triangles gives no form, just like a missing mesh.
    return mesh && mesh->TriangleCount() > 0 ? FindMeshForm(*mesh, _isConvex) : nullptr;
}

}  // namespace Kite
