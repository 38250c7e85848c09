#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// On every client's copy of a mothership. While any of its structures stands, a mothership can be neither aimed at
/// nor hurt; once it is weakened it gets health and becomes a target, and stays one in whichever hand it goes on.
/// Unless the server gives a structure back: then the last one had only fallen for a client that was no longer master.
class MothershipController : public UnitController {
public:
    using Base = UnitController;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void OnMothershipWeakened(Units::Unit&);
    void OnStructureSpawned(Units::Unit&);

    std::vector<Ref<UnitController>> _weaknesses;  // what it has got with its weakening
};

}  // namespace Corvane::Falvora::Units
