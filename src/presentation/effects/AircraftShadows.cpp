#include "presentation/effects/AircraftShadows.h"

#include "engine/physics/Physics.h"

namespace Corvane::Falvora::Effects {

/// It leans ahead of the aircraft: where the sun alone would put it, the pilot would hardly ever see it.
static Vector3 WayOfShadow(const SceneObject& aircraft, const Surroundings& around) {
    constexpr float ShareOfSun = 0.35f, ShareOfDown = 0.25f;
    const Vector3 ahead = aircraft.Forward() * Vector3(1, 0, 1);
    return Normalize(ahead + Normalize(around.sunWay) * ShareOfSun - Axis::Up * ShareOfDown);
}

void AircraftShadows::Describe(Type<AircraftShadows>& type) {
    type.Fields<&AircraftShadows::_shape, &AircraftShadows::_darkness, &AircraftShadows::_reach>();
}

void AircraftShadows::OnCreate() {
    _ground = Layers::MaskOf(Layers::Default) | Layers::MaskOf({"Water"});
    for (std::size_t i = 0; i < Shades; ++i) {
        _materials[i].shading = Material::Shading::Shadow;
        _materials[i].color = {0, 0, 0, _darkness * (1 - float(i) / Shades)};
    }
}

void AircraftShadows::Show(Frame& frame) {
    for (const Ref<Unit>& unit : _unitsHolder->GetUnits())
        if (unit && unit->AircraftData() && unit->Doll() && unit->Doll()->IsActive()) AddShadow(unit->Object(), frame);
}

void AircraftShadows::AddShadow(const SceneObject& aircraft, Frame& frame) const {
    constexpr float Lift = 1;             // clear of the ground's creases
    constexpr float WidestSpread = 1.5f;  // of its own size, at the end of its reach
    const RayHit ground =
        Physics::Raycast(aircraft.Position(), WayOfShadow(aircraft, frame.surroundings), _reach, _ground);
    if (!ground) return;
    const Vector3 side = Cross(ground.normal, aircraft.Forward());
    if (LengthSquared(side) < 1e-4f) return;  // it dives straight at it

    const float far = ground.distance / _reach, size = 1 + far * WidestSpread;
    const Vector3 right = Normalize(side);
    const Matrix4 pose(Vector4(right * size, 0), Vector4(ground.normal, 0),
                       Vector4(Cross(right, ground.normal) * size, 0), Vector4(ground.point + ground.normal * Lift, 1));
    frame.meshes.push_back({_shape.get(), &_materials[std::min(std::size_t(far * Shades), Shades - 1)], nullptr, pose});
}

}  // namespace Corvane::Falvora::Effects
