#pragma once

#include "battle/entities/UnitReceiverEntity.h"
#include "battle/entities/UnitSenderEntity.h"

namespace Corvane::Falvora::Battle {

/// What a mothership has in either role: the coming and going of its guns stays on this client.
template <class Role>
class MothershipEntity : public Role, public IMothershipEventsManager {
public:
    using Base = Role;

    void SendOnStructureSpawned(Units::Unit& structure) override {
        Role::Unit()->MothershipData()->State = MothershipState::Default;  // it may just be getting other controllers
        OnStructureSpawned(structure);
    }
    void SendOnStructureDestroyed(Units::Unit& structure) override { OnStructureDestroyed(structure); }

    void TakeSubscribersOf(IUnitEventManager& former) override {
        Role::TakeSubscribersOf(former);
        auto& mothership = dynamic_cast<IMothershipEventsManager&>(former);
        OnStructureSpawned.TakeOver(mothership.OnStructureSpawned);
        OnStructureDestroyed.TakeOver(mothership.OnStructureDestroyed);
        OnMothershipWeakened.TakeOver(mothership.OnMothershipWeakened);
    }
};

class MothershipSenderEntity : public MothershipEntity<UnitSenderEntity> {
public:
    using Base = MothershipEntity<UnitSenderEntity>;

    void SendMothershipWeakened(Units::Unit& mothership) override {
        TaurelEntityGuarantor->SendCommand(Taurel::TaurelCommand::MothershipWeakened);
        OnMothershipWeakened(mothership);
    }
};

class MothershipReceiverEntity : public MothershipEntity<UnitReceiverEntity> {
public:
    using Base = MothershipEntity<UnitReceiverEntity>;

    void SendMothershipWeakened(Units::Unit&) override {}

protected:
    void ApplyMothershipWeakened(Units::Unit& mothership) override {
        mothership.MothershipData()->State = MothershipState::Weak;  // who joins late has no listener yet
        OnMothershipWeakened(mothership);
    }
};

}  // namespace Corvane::Falvora::Battle
