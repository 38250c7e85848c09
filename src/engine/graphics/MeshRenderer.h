#pragma once

#include <memory>

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshSource.h"
#include "engine/graphics/Shapes.h"

namespace Kite {

/// Shows a mesh where its object is. The mesh is a file ("mesh") or written down
/// inside the component, see Shapes. Copies of a template share it.
class MeshRenderer : public VisibleComponent, public Shapes, public IMeshSource {
public:
    using Base = VisibleComponent;

    std::shared_ptr<const Mesh> mesh;
    /// Values of this one alone; they come before the material's.
    MaterialValues properties;
    float farthest = std::numeric_limits<float>::max();  // in metres; not drawn from further away

    /// May be shared with others; none: plain, lit by the sun.
    const std::shared_ptr<const Material>& SharedMaterial() const { return _material; }
    void SetMaterial(std::shared_ptr<const Material> material);
    /// A material of its own, copied from the shared one when first asked for.
    Material& OwnMaterial();

    /// The upright box around it in the world.
    Bounds WorldBounds() const;

    std::shared_ptr<const Mesh> GetMesh() const override { return mesh; }
    void Show(Frame& frame) override;
    void OnValidate() override;
    static void Describe(Type<MeshRenderer>& type);

private:
    std::shared_ptr<const Material> _material;
    std::shared_ptr<Material> _ownMaterial;
    bool _isInBatch = false;  // a StaticBatch shows it

    friend class StaticBatch;
};

/// Draws everything below it that has a mesh in a few large pieces. For things
/// that never move: trees, houses, runways. They are joined when the object first starts.
class StaticBatch : public VisibleComponent {
public:
    using Base = VisibleComponent;
    void OnStart() override;
    void OnDestroy() override;
    void Show(Frame& frame) override;
    static void Describe(Type<StaticBatch>& type);

private:
    struct Piece {
        std::shared_ptr<Mesh> mesh;
        std::shared_ptr<const Material> material;
        int layer;
        float farthest;
        int column, row;  // of the square of land that it covers
    };
    std::vector<Piece> _pieces;
    std::vector<Ref<MeshRenderer>> _joined;
    float _squareSize = 600;
};

}  // namespace Kite
