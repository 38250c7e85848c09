#pragma once

#include "battle/projectiles/ProjectileBehaviour.h"

namespace Corvane::Falvora {

inline namespace Units {
class TargetController;
}

inline namespace Battle {

/// An unguided rocket. Its engine burns for the weapon's time, from the launch on or after a short drop; then it falls.
/// It goes off when it passes near any enemy.
class RocketBehaviour : public ProjectileBehaviour {
public:
    using Base = ProjectileBehaviour;

    bool EngineActive() const { return _engineActive; }
    bool FuelDepleted() const { return _fuelDepleted; }
    /// Seconds that it can still burn.
    float CurrentFuel() const;
    /// None if the shooter has none, or is gone.
    TargetController* OwnerTargetControl() const;

    void OnStart() override;
    void OnContact(const Contact& contact) override;

protected:
    void UpdateMovement() override;
    void CheckBehaviour() override;
    /// The proximity fuse: true if the target is within the weapon's hit radius, or was so since the last frame. In
    /// that case the rocket is put back to where it passed.
    bool TripsFuse(const Target& target);

private:
    void StateEngine(bool active);
    void DepleteFuel();

    bool _fuelDepleted = false, _engineActive = false;
    float _fuelDepletionTime = 0;  // by the game's clock
};

}  // namespace Battle
}  // namespace Corvane::Falvora
