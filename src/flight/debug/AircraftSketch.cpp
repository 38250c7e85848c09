/*
 * Draws lines from the centre of mass to the wings and the tail, and at their ends further lines
 * as long as the coefficients there. Engines get a small sphere and a line of fixed length, which
 * says where they point but not how hard they push.
 */
#include "flight/debug/AircraftSketch.h"

#include "flight/debug/DebugLines.h"

namespace Corvane::Aldrix {

void AircraftSketch::Show(Frame& frame) {
    constexpr Color Yellow{1, 0.92f, 0}, Cyan{0, 1, 1}, Magenta{1, 0, 1}, Red{1, 0, 0};
    if (!_aircraft) return;
    const DebugLines lines{frame, Object().Layer()};
    PhysicalSettings& settings = *_aircraft->GetHullPhysicalParameters();
    // Without a mass centre of its own the aircraft is drawn around its object's position.
    const Vector3 center = (_aircraft->MassCenter() ? *_aircraft->MassCenter() : Object()).Position();
    const Quaternion rotation = Object().Rotation();

    for (SurfaceOrientation side : {SurfaceOrientation::Left, SurfaceOrientation::Right}) {
        const Vector3 tip = settings.Wings().GetApplicationPoint(center, rotation, side);
        lines.Line(center, tip - center, Yellow);
        lines.Line(tip, Object().Up() * settings.Wings().GetMaxSurfaceCoefficient(nullptr), Cyan);
    }

    const Stabilizer& stabilizer = settings.Stabilizer();
    const Vector3 tail = stabilizer.GetApplicationPoint(center, rotation);
    lines.Line(center, tail - center, Yellow);
    // The coefficient alone, without the surface that the force is also multiplied by.
    lines.Line(tail, Object().Up() * stabilizer.PitchCoefficient(), Magenta);
    lines.Line(tail, Object().Right() * stabilizer.YawCoefficient(), Cyan);
    for (const ControlSurface* surface : {&settings.Elevator(), &settings.Rudder()})
        lines.Line(tail, surface->GetNormal(rotation, SurfaceOrientation::Right) * surface->Coefficient(), Red);

    for (const Ref<Engine>& engine : _aircraft->Engines()) {
        lines.Sphere(engine->Object().Position(), 0.15f, Red);
        lines.Line(engine->Object().Position(), engine->Object().Forward() * 3.0f, Red);
    }
}

}  // namespace Corvane::Aldrix
