#pragma once

#include "net/taurel/Datagram.h"
#include "units/UnitController.h"

namespace Corvane::Falvora::Battle {

/// The unit's side of its replicated entity: it adds the unit's own fields to each state and acts on commands.
class NetworkEntityController : public UnitController {
public:
    using Base = UnitController;

    // Each comes after the entity has done its own part.
    virtual void HandleCommand(Taurel::MessageBuffer&, Taurel::TaurelCommand) {}
    virtual void UpdateState(Taurel::MessageBuffer&, float /*sentTime*/) {}
    virtual void OnSerializeState(Taurel::MessageBuffer&) {}

    // The entity leaves its own part out.
    bool OverrideHandleCommand = false;
    bool OverrideUpdateState = false;
    bool OverrideSerializeState = false;
};

}  // namespace Corvane::Falvora::Battle
