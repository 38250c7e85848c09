#pragma once

#include "battle/spawning/SpawnPoint.h"
#include "core/settings/ControlSettings.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/sound/AudioSource.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "tests/battle/BattleTest.h"
#include "units/aircraft/IInputController.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora {

/// Aircraft with all that makes them fly, in an empty sky; see BattleTest.
///
///     Unit& player = Fly(500, UnitControlType::AircraftUser);
class AircraftTest : public BattleTest {
protected:
    explicit AircraftTest(Assets& models = TestModels()) : BattleTest(models) { areFlown = true; }

    Unit& Fly(int userId, UnitControlType controlType = UnitControlType::AircraftBot,
              const Vector3& position = {0, 1000, 0}) {
        Unit& unit = Create(userId, position, controlType);
        Start();
        return unit;
    }
    /// As the battle does it.
    void Spawn(Unit& unit, int speed) {
        auto& point = world.Create("Point").Add<AircraftSpawnPoint>();
        point.initialSpeed = speed;
        unit.OnSpawn(point);
    }
    void Seconds(float seconds) { world.Frames(int(std::lround(seconds / 0.02f))); }

    /// Something solid at that place.
    Collider& Wall(const Vector3& position, const Vector3& size = Vector3(600, 600, 50)) {
        SceneObject& object = world.Create("Wall");
        object.SetPosition(position);
        auto& wall = object.Add<BoxCollider>();
        wall.SetBox(ZeroVector, size);
        return wall;
    }

    static PhysicalAircraft& Model(Unit& unit) { return *unit.Parts().PhysicsController->Aircraft(); }
    static FlightParameters& Flight(Unit& unit) { return *unit.Data()->Flight(); }
    static FlightInputData& Stick(Unit& unit) { return *unit.AircraftData()->FlightInput(); }
    static StatusData& Status(Unit& unit) { return unit.Data()->Status(); }

    SoundOutput& sound = world.AddPart<SoundOutput>(SoundOutput::Device::Silent);
};

}  // namespace Corvane::Falvora
