#pragma once

#include "engine/graphics/Mesh.h"
#include "engine/physics/Collider.h"

namespace Kite {

/// As solid as its mesh looks; without one of its own it takes that of the `MeshRenderer` on its object.
class MeshCollider : public Collider {
public:
    using Base = Collider;
    const std::shared_ptr<const Mesh>& GetMesh() const { return _mesh; }
    void SetMesh(std::shared_ptr<const Mesh> mesh);

    void OnEnable() override;
    static void Describe(Type<MeshCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override;

private:
    std::shared_ptr<const Mesh> _mesh;
    bool _isConvex = false;  // the tight skin around it instead: quicker, and solid inside
};

}  // namespace Kite
