#pragma once

#include "battle/BattleUnitsHolder.h"
#include "units/IEntitiesCreator.h"
#include "units/motherships/MothershipController.h"

namespace Corvane::Falvora::Units {

/// On the client that controls a mothership: puts its guns and launchers on deck, and weakens it when the last one has
/// fallen. A mothership that was taken over from another client gets no new ones; it keeps those that still stand.
class MothershipMasterController : public MothershipController {
public:
    using Base = MothershipController;

    void Init(IEntitiesCreator& entitiesCreator, BattleUnitsHolder& unitsHolder);

    void Clear() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    static constexpr float ADOPTION_TIME = 2;  // seconds in which structures that are still loading may turn up

    void SpawnStructures();
    void AdoptStructures();
    void Adopt(Units::Unit& structure);
    Routine WeakenIfDisarmed();
    void Mount(Units::Unit& structure, SceneObject& mountPoint);
    void OnStructureDie(Units::Unit& structure);
    SceneObject* FindMountPoint(const std::string& slotId) const;
    SceneObject* FindMountPointFor(const Units::Unit& structure) const;
    MothershipUnitData& Data() const { return *Unit()->MothershipData(); }

    IEntitiesCreator* _entitiesCreator = nullptr;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::Units
