#pragma once

#include "battle/IBotDifficulty.h"
#include "units/Unit.h"
#include "units/ai/FlightAssistant.h"
#include "units/ai/IAIBehaviour.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::Units {

/// A behaviour that flies an aircraft: it tells the flight assistant where to go, and works throttle and triggers in
/// its own name. All that it has set is taken back when another behaviour takes over.
///
/// It belongs to a controller of the unit, so the unit outlives it.
class FlightAiBehaviour : public Tracked, public IAIBehaviour {
public:
    FlightAiBehaviour(Unit& unit, IBotDifficulty& bots) : _unit(unit), _bots(bots) {}

    void OnActivate() override;
    void OnDeactivate() override;
    void Dispose() override { EndCallbacks(); }

protected:
    static constexpr float ENGAGED_TIME = 7;  // seconds after his last hit

    FlightAssistant& Assistant() const { return *_unit.Parts().FlightAssistant; }
    IInputController& Input() const { return *_unit.Parts().InputController; }
    void SetEngine(float throttle, bool forsage = false);

    SceneObject& Transform() const { return _unit.Transform(); }
    StatusData& Status() const { return _unit.Data()->Status(); }
    const FlightParameters& Flight() const { return *_unit.Data()->Flight(); }
    float SqrDistanceTo(const Vector3& point) const { return LengthSquared(point - Transform().Position()); }

    /// 0 is easy, 1 is hard. It changes with the course of the battle.
    float Difficulty() const { return _bots.CalculateDifficultyOfBot(_unit.UserId()); }
    /// A weapon has a target, or he has hit somebody within so many seconds.
    bool IsEngaged(float seconds = ENGAGED_TIME) const;

    Unit& _unit;
    IBotDifficulty& _bots;
};

}  // namespace Corvane::Falvora::Units
