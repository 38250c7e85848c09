#pragma once

#include "engine/keeping/Preferences.h"
#include "engine/physics/RigidBody.h"
#include "flight/AircraftControlModule.h"
#include "flight/FlapsControl.h"
#include "tests/TestWorld.h"

namespace Corvane {

/// An aircraft in the air, built as the game builds it, and flown by hand:
///
///     FlightRig rig(settings);
///     rig.Input().SetArcadeDirection(Axis::Right);
///     rig.Fly(3);
class FlightRig {
public:
    enum class Way {
        Casual,     // steered by a direction, the simple way
        Autopilot,  // steered by a direction, by forces
        Stick       // stick and forces
    };

    /// Engines and centre of mass sit as on `builtLike`, the flight model of a visual model, if there is one.
    explicit FlightRig(std::shared_ptr<PhysicalSettings> settings = nullptr, Way way = Way::Casual, float speed = 150,
                       float altitude = 1000, PhysicalAircraft* builtLike = nullptr)
        : unit(world.Create("Unit")),
          model(world.Create("Model", &unit)),
          body(unit.Add<RigidBody>()),
          aircraft(MakeAircraft(std::move(settings), builtLike)),
          module(model.Add<AircraftControlModule>()),
          pilot(std::make_shared<Falvora::FlightInputData>()) {
        world.Provide(preferences);
        model.Add<FlapsControl>();
        module.SetInpudData(pilot);
        aircraft.SetRigidbody(body);
        unit.SetPosition({0, altitude, 0});
        aircraft.SetInitialVelocity(speed);
        Input().AutopilotOn = way != Way::Stick;
        Input().SuperCasual = way == Way::Casual;
        pilot->Throttle = 1;
        world.Frame(Time::FixedStep);  // it starts, and nobody has steered yet
    }

    FlightInput& Input() { return aircraft.AircraftInput(); }
    const FlightParameters& Now() const { return aircraft.FlightParameters(); }

    /// One physics step.
    void Step() { world.Frame(Time::FixedStep); }

    /// Calls the pilot before each step.
    template <class Pilot>
    void Fly(float seconds, const Pilot& steer) {
        for (int i = 0; i < int(std::lround(seconds / Time::FixedStep)); i++) {
            steer();
            Step();
        }
    }
    void Fly(float seconds) {
        Fly(seconds, [] {});
    }

    TestWorld world;
    Preferences preferences{std::filesystem::path()};  // as nobody has changed them
    SceneObject& unit;
    SceneObject& model;
    RigidBody& body;
    PhysicalAircraft& aircraft;
    AircraftControlModule& module;
    std::shared_ptr<Falvora::FlightInputData> pilot;

private:
    void AddEngine(const Vector3& position, SurfaceOrientation side) {
        SceneObject& nozzle = world.Create("Nozzle", &model);
        nozzle.SetLocalPosition(position);
        nozzle.Add<Engine>().SetOrientation(side);
    }

    PhysicalAircraft& MakeAircraft(std::shared_ptr<PhysicalSettings> settings, PhysicalAircraft* builtLike) {
        if (builtLike) {
            // Without a mark of its own, the rig's model has its centre of mass at its origin.
            const Vector3 center = builtLike->MassCenter()->Position();
            for (const Ref<Engine>& engine : builtLike->Engines())
                AddEngine(engine->Object().Position() - center, engine->Orientation());
        } else {
            AddEngine({0, 0, -5}, SurfaceOrientation::Right);
        }
        auto& made = model.Add<PhysicalAircraft>();
        if (settings) {
            settings = std::make_shared<PhysicalSettings>(*settings);
            settings->Initialize();
            made.SetHullPhysicalParameters(settings);
        }
        return made;
    }
};

}  // namespace Corvane
