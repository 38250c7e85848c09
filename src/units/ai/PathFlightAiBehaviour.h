#pragma once

#include "battle/path/PathFlightManager.h"
#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Races from checkpoint to checkpoint, at a speed at which he can still take the turns.
class PathFlightAiBehaviour : public FlightAiBehaviour {
public:
    static constexpr float PREFFERED_SPEED = 150;  // m/s

    /// `race` is none in battles of other modes.
    PathFlightAiBehaviour(Unit& unit, IBotDifficulty& bots, PathFlightManager* race)
        : FlightAiBehaviour(unit, bots), _pathFlightManager(race) {}

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override;

private:
    Ref<PathFlightManager> _pathFlightManager;
};

}  // namespace Corvane::Falvora::Units
