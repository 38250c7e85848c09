#include "units/aircraft/AeroplaneCollisionController.h"

#include <algorithm>
#include <array>

#include "core/scene/GameLayers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Time.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Falvora::Units {

static bool IsOfAircraft(const Collider& collider) {
    const Units::Unit* unit = collider.Object().GetAbove<Units::Unit>();
    return unit && unit->AircraftData();
}

void AeroplaneCollisionController::OnContact(const Contact& contact) {
    constexpr float Harm = 0.5f, AircraftHarm = 10000;
    float impulse = Length(contact.impulse);
    if (IsOfAircraft(contact.other)) {
        impulse *= AircraftHarm;
    } else if (!contact.other.Body()) {
        impulse += Rebound(contact);
    }
    Unit()->Data()->Status().TriggerOnCollision(impulse * Harm);
}

/// It leaves as fast as it came, with its nose out of the surface.
float AeroplaneCollisionController::Rebound(const Contact& contact) {
    constexpr float SlowestRebound = 10;  // m/s; with less it would come to rest or slide
    auto* body = Get<RigidBody>();
    if (!body || body->IsKinematic() || body->Mass() <= 0) return 0;
    const Vector3& normal = contact.normal;
    const float speed = std::max(Length(contact.impulse) / body->Mass(), SlowestRebound);
    body->SetVelocity(ProjectOnPlane(body->Velocity(), normal) + normal * speed);
    body->SetAngularVelocity(ZeroVector);
    const Vector3 nose = body->Rotation() * Axis::Forward;
    if (_wayIn == ZeroVector) {
        _wayIn = nose;
        _lastPlace = body->Position();
        _lastTime = Time::Now();
    }
    if (Dot(nose, normal) < 0) body->SetRotation(RotationBetween(nose, glm::reflect(nose, normal)) * body->Rotation());
    return speed * body->Mass();
}

/// Only the first touch of a ship or a building is told. Between its walls an aircraft may come to rest with its nose
/// against one of them, and no pilot gets it away from there: it leaves as it came.
void AeroplaneCollisionController::OnFrame() {
    constexpr float Interval = 2, HardlyMoved = 10;  // seconds, m
    constexpr float FirstLeap = 15, Speed = 40;      // m, m/s; it may be wedged in
    if (_wayIn == ZeroVector || Unit()->Data()->Status().IsDead || Time::Now() < _lastTime + Interval) return;
    const Vector3 place = Object().Position();
    if (!IsNearAnything()) {
        _wayIn = ZeroVector;
    } else if (Distance(place, _lastPlace) < HardlyMoved) {
        Unit()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(place - _wayIn * FirstLeap, -_wayIn, Speed);
    }
    _lastPlace = place;
    _lastTime = Time::Now();
}

bool AeroplaneCollisionController::IsNearAnything() const {
    constexpr float Near = 15;  // m
    std::array<Collider*, 20> near;
    const int count = Physics::OverlapSphere(Object().Position(), Near, near, GameLayers::Solid);
    return std::any_of(near.begin(), near.begin() + count,
                       [this](const Collider* each) { return !each->Object().IsChildOf(Object()); });
}

}  // namespace Corvane::Falvora::Units
