#pragma once

#include "engine/graphics/MeshSource.h"
#include "engine/physics/Collider.h"

namespace Kite {

/// Solid like a mesh: the one that it was given, or else that of the component beside it. Convex, or as part of a
/// rigid body, it is the tight skin around the mesh. Colliders with the same mesh share their form.
class MeshCollider : public Collider {
public:
    using Base = Collider;

    std::shared_ptr<const Mesh> GetMesh() const;
    void SetConvex(bool isConvex);

    static void Describe(Type<MeshCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override;

private:
    std::shared_ptr<const Mesh> _mesh;
    bool _isConvex = false;
};

}  // namespace Kite
