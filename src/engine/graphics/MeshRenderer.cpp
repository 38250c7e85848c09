#include "engine/graphics/MeshRenderer.h"

#include <algorithm>
#include <cmath>

namespace Kite {

void MeshRenderer::SetMaterial(std::shared_ptr<const Material> material) {
    _material = std::move(material);
    _ownMaterial = nullptr;
}

Material& MeshRenderer::OwnMaterial() {
    if (!_ownMaterial) {
        _ownMaterial = _material ? std::make_shared<Material>(*_material) : std::make_shared<Material>();
        _material = _ownMaterial;
    }
    return *_ownMaterial;
}

Bounds MeshRenderer::WorldBounds() const {
    return mesh ? mesh->Box().Transformed(Object().ToWorld()) : Bounds{Object().Position(), Vector3(0)};
}

void MeshRenderer::Show(Frame& frame) {
    if (!mesh || _isInBatch) return;
    frame.meshes.push_back({mesh.get(), _material.get(), properties.IsEmpty() ? nullptr : &properties,
                            Object().ToWorld(), Object().Layer(), 0, farthest});
}

void MeshRenderer::OnValidate() {
    auto built = BuildMesh();
    if (!built) return;
    mesh = built;
    static_cast<Shapes&>(*this) = {};  // copies need the mesh alone
}

void MeshRenderer::Describe(Type<MeshRenderer>& type) {
    DescribeParts(type);
    type.Fields<&MeshRenderer::mesh, &MeshRenderer::farthest>();
    type.Fields<&MeshRenderer::_material>();
}

void StaticBatch::OnStart() {
    for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>()) {
        if (!renderer->mesh || !renderer->properties.IsEmpty() || renderer->_isInBatch || !renderer->IsEnabled())
            continue;
        Vector3 place = renderer->Object().Position();
        int column = int(std::floor(place.x / _squareSize)), row = int(std::floor(place.z / _squareSize));
        int layer = renderer->Object().Layer();
        auto piece = std::find_if(_pieces.begin(), _pieces.end(), [&](const Piece& known) {
            return known.material == renderer->_material && known.layer == layer &&
                   known.farthest == renderer->farthest && known.column == column && known.row == row;
        });
        if (piece == _pieces.end()) {
            _pieces.push_back({std::make_shared<Mesh>(), renderer->_material, layer, renderer->farthest, column, row});
            piece = _pieces.end() - 1;
        }
        piece->mesh->Append(*renderer->mesh, renderer->Object().ToWorld());
        renderer->_isInBatch = true;
        _joined.push_back(renderer);
    }
}

void StaticBatch::OnDestroy() {
    for (const Ref<MeshRenderer>& renderer : _joined) {
        if (renderer) renderer->_isInBatch = false;
    }
}

void StaticBatch::Show(Frame& frame) {
    for (const Piece& piece : _pieces) {
        frame.meshes.push_back(
            {piece.mesh.get(), piece.material.get(), nullptr, Matrix4(1), piece.layer, 0, piece.farthest});
    }
}

void StaticBatch::Describe(Type<StaticBatch>& type) {
    type.Fields<&StaticBatch::_squareSize>();
}

}  // namespace Kite
