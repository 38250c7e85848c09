#include "presentation/hangar/GroundShadow.h"

#include "engine/graphics/MeshRenderer.h"

namespace Corvane::Falvora::Effects {

static bool CastsShadow(const MeshRenderer& renderer) {
    static const NameId Dissolve("_Dissolve");
    const Material* material = renderer.SharedMaterial().get();
    bool isSolid = !material || (material->shading == Material::Shading::Lit && !material->isTransparent);
    return renderer.mesh && renderer.IsEnabled() && isSolid && renderer.properties.GetFloat(Dissolve, 1) > 0.5f;
}

void GroundShadow::Describe(Type<GroundShadow>& type) {
    type.Fields<&GroundShadow::_color>();
}

void GroundShadow::OnCreate() {
    _material.shading = Material::Shading::Unlit;
    _material.color = _color;
}

void GroundShadow::Show(Frame& frame) {
    constexpr float Lift = 0.01f;         // metres over the ground
    constexpr float Thickness = 0.0005f;  // of the height; a pose that is quite flat has no inside and outside
    Vector3 way = Graphics::Of(GetWorld()).surroundings.sunWay;
    if (way.y >= 0) return;
    Vector3 slide(way.x / -way.y, Thickness, way.z / -way.y);  // for each metre of height
    float ground = Object().Position().y;
    Matrix4 flatten(1);
    flatten[1] = Vector4(slide, 0);
    flatten[3] = Vector4(Axis::Up * (ground + Lift) - slide * ground, 1);
    AddBelow(Object(), flatten, frame);
}

void GroundShadow::AddBelow(const SceneObject& object, const Matrix4& flatten, Frame& frame) {
    if (const auto* renderer = object.Get<MeshRenderer>(); renderer && CastsShadow(*renderer))
        frame.meshes.push_back({&Colorless(*renderer->mesh), &_material, nullptr, flatten * object.ToWorld()});
    for (auto& child : object.Children())
        if (child->IsActiveSelf()) AddBelow(*child, flatten, frame);
}

const Mesh& GroundShadow::Colorless(const Mesh& mesh) {
    auto [entry, isNew] = _colorless.try_emplace(mesh.Id());
    if (!isNew) return entry->second;
    std::vector<MeshVertex> vertices = mesh.Vertices();
    for (MeshVertex& vertex : vertices) {
        vertex.rgba = ~0u;
        vertex.surface = 0;
    }
    entry->second.Set(std::move(vertices), mesh.Indices());
    return entry->second;
}

}  // namespace Corvane::Falvora::Effects
