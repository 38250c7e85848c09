#pragma once

#include "battle/entities/NetworkEntityController.h"
#include "net/TaurelEntity.h"

namespace Corvane::Falvora::Battle {

/// The replicated entity of a unit. It stays for the unit's whole life, while the controller to which it passes states
/// and commands changes with the client's role.
class TaurelEntityGuarantor : public TaurelEntity {
public:
    using Base = TaurelEntity;
    using InitIsNotInjection = TaurelEntityGuarantor;

    void Init(NetworkEntityController& entityBehaviour) { _entityBehaviour = &entityBehaviour; }

    void HandleCommand(Taurel::MessageBuffer& message, Taurel::TaurelCommand command) override;
    void UpdateState(Taurel::MessageBuffer& message, float sentTime) override;
    void OnSerializeState(Taurel::MessageBuffer& message) override;
    /// A gun on a deck goes with its ship: its own states are shown with a lag of their own, and it would slide about.
    void SetNetPosition(const Vector3& position) override;

private:
    Ref<NetworkEntityController> _entityBehaviour;
};

}  // namespace Corvane::Falvora::Battle
