#include "units/ai/AircraftAiController.h"

#include "engine/base/Log.h"
#include "engine/scene/Time.h"
#include "units/ai/AttackAiBehaviour.h"
#include "units/ai/FleeAiBehaviour.h"
#include "units/ai/FlightAssistant.h"
#include "units/ai/HeightControlAiBehaviour.h"
#include "units/ai/PathFlightAiBehaviour.h"
#include "units/ai/PatrolAiBehaviour.h"
#include "units/ai/ReturnToCircleAiBehaviour.h"
#include "units/ai/SpeedControlAiBehaviour.h"
#include "units/ai/VictimAiBehaviour.h"

namespace Corvane::Falvora::Units {

void AircraftAiController::Init(RoomManager& roomManager, TargetsManager& targetsManager, IBotDifficulty& difficulty,
                                BotManager* botManager, PathFlightManager* pathFlightManager, MapCenter* mapCenter) {
    _roomManager = &roomManager;
    _targetsManager = &targetsManager;
    _difficulty = &difficulty;
    _botManager = botManager;
    _pathFlightManager = pathFlightManager;
    _mapCenter = mapCenter;
}

template <class Behaviour, class... Arguments>
void AircraftAiController::AddBehaviour(Arguments&&... arguments) {
    _decisions.push_back(std::make_unique<Behaviour>(*Unit(), *_difficulty, std::forward<Arguments>(arguments)...));
}

void AircraftAiController::OnStart() {
    Unit()->EventsManager().OnDie.Subscribe(this, &AircraftAiController::OnDie);
    if (_block) return;

    const VessikRoomType mode = _roomManager->GameMode();
    AddBehaviour<PatrolAiBehaviour>(_botManager ? _botManager->PatrolPoints() : PatrolAiBehaviour::Waypoints(), mode);
    AddBehaviour<PursuitAiBehaviour>(*_targetsManager);
    AddBehaviour<AttackAiBehaviour>(*_targetsManager, *_roomManager);
    AddBehaviour<HeightControlAiBehaviour>();
    AddBehaviour<ReturnToCircleAiBehaviour>(_mapCenter.Get());
    AddBehaviour<SpeedControlAiBehaviour>();
    AddBehaviour<VictimAiBehaviour>();
    AddBehaviour<PathFlightAiBehaviour>(mode == VessikRoomType::PathFlight ? _pathFlightManager.Get() : nullptr);
    AddBehaviour<FleeAiBehaviour>(*_targetsManager);
}

// ---- deciding ----

void AircraftAiController::OnStep() {
    if (_block) return;
    _decisionTimer += Time::FixedStep;
    if (_decisionTimer >= DECISION_DELAY) {
        _decisionTimer -= DECISION_DELAY;
        SetBehaviour(MakeDecision());
    }
    if (_currentBehaviour) _currentBehaviour->Update(Time::FixedStep);
}

IAIBehaviour* AircraftAiController::MakeDecision() const {
    IAIBehaviour* chosen = nullptr;
    float best = IAIBehaviour::Never;
    for (const auto& behaviour : _decisions) {
        const float profit = behaviour->GetProfit();
        if (profit > best) {
            best = profit;
            chosen = behaviour.get();
        }
    }
    return chosen;
}

void AircraftAiController::SetBehaviour(IAIBehaviour* newBehaviour) {
    if (newBehaviour == _currentBehaviour) return;
    if (newBehaviour && Unit()->Data()->Status().isLocalPlayer) Log::Information(TypeName(typeid(*newBehaviour)));
    if (IAIBehaviour* previous = std::exchange(_currentBehaviour, newBehaviour)) previous->OnDeactivate();
    if (newBehaviour) newBehaviour->OnActivate();
}

// ---- no longer deciding ----

void AircraftAiController::Block() {
    if (std::exchange(_block, true)) return;
    if (_currentBehaviour) _currentBehaviour->OnDeactivate();
    for (const auto& behaviour : _decisions) behaviour->Dispose();
}

void AircraftAiController::BlockAllAndSetTarget(const Vector3& target, float throttle) {
    Block();
    Unit()->Parts().FlightAssistant->SetTarget(target);
    Unit()->Parts().FlightAssistant->SetThrottle(throttle);
}

void AircraftAiController::BlockAllAndSetTarget(SceneObject* target, float throttle) {
    BlockAllAndSetTarget(ZeroVector, throttle);
    Unit()->Parts().FlightAssistant->SetTarget(target);
}

}  // namespace Corvane::Falvora::Units
