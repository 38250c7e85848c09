#include "units/aircraft/AeroplaneCollisionController.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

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
    if (Dot(nose, normal) < 0) body->SetRotation(RotationBetween(nose, glm::reflect(nose, normal)) * body->Rotation());
    return speed * body->Mass();
}

}  // namespace Corvane::Falvora::Units
