#pragma once

#include <memory>
#include <vector>

#include "battle/IBotDifficulty.h"
#include "battle/MapCenter.h"
#include "battle/TargetsManager.h"
#include "battle/bots/BotManager.h"
#include "battle/path/PathFlightManager.h"
#include "units/Unit.h"
#include "units/ai/IAIBehaviour.h"

namespace Corvane::Falvora::Units {

/// The computer pilot. Every two seconds he asks all his behaviours what they promise, and does the best one until the
/// next decision; of equal ones the earlier. He ends with the aircraft's death.
class AircraftAiController : public UnitController {
public:
    using Base = UnitController;
    // seconds
    static constexpr float DECISION_DELAY = 2;
    static constexpr float FIRST_DECISION_DELAY = 0.25f;  // by then his instruments tell height and speed

    /// He also flies where there are no patrol points, checkpoints or border.
    void Init(RoomManager& roomManager, TargetsManager& targetsManager, IBotDifficulty& difficulty,
              BotManager* botManager, PathFlightManager* pathFlightManager, MapCenter* mapCenter);

    /// None if nothing is worth doing.
    IAIBehaviour* MakeDecision() const;
    void SetBehaviour(IAIBehaviour* newBehaviour);
    IAIBehaviour* CurrentBehaviour() const { return _currentBehaviour; }

    // He decides nothing ever again, and flies there.
    void BlockAllAndSetTarget(const Vector3& target, float throttle);
    void BlockAllAndSetTarget(SceneObject* target, float throttle);

    void EnterParts(UnitParts& parts) override { parts.AircraftAiController = this; }
    void OnStart() override;
    void OnStep() override;
    void OnDestroy() override { Block(); }

private:
    template <class Behaviour, class... Arguments>
    void AddBehaviour(Arguments&&... arguments);
    void Block();
    void OnDie(Units::Unit&) { Object().DestroyComponent(*this); }

    RoomManager* _roomManager = nullptr;
    TargetsManager* _targetsManager = nullptr;
    IBotDifficulty* _difficulty = nullptr;
    BotManager* _botManager = nullptr;
    Ref<PathFlightManager> _pathFlightManager;
    Ref<MapCenter> _mapCenter;

    std::vector<std::unique_ptr<IAIBehaviour>> _decisions;
    IAIBehaviour* _currentBehaviour = nullptr;  // one of them
    float _decisionTimer = DECISION_DELAY - FIRST_DECISION_DELAY;
    bool _block = false;
};

}  // namespace Corvane::Falvora::Units
