#pragma once

#include <unordered_map>

#include "core/Namespaces.h"
#include "engine/graphics/Graphics.h"

namespace Corvane::Falvora::Effects {

/// Lays the sun's shadow of everything below it on level ground at its object's height. The shadow is opaque, so that
/// it is no darker where two meet: give it the colour that the ground has in the shade, and paint what shall show in
/// both on top, transparent.
class GroundShadow : public VisibleComponent {
public:
    using Base = VisibleComponent;
    static void Describe(Type<GroundShadow>& type);

    void OnCreate() override;
    void Show(Frame& frame) override;

private:
    void AddBelow(const SceneObject& object, const Matrix4& flatten, Frame& frame);
    const Mesh& Colorless(const Mesh& mesh);

    Color _color;
    Material _material;
    std::unordered_map<std::uint64_t, Mesh> _colorless;  // by the id of the original
};

}  // namespace Corvane::Falvora::Effects
