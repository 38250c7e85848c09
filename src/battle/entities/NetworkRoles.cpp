#include "battle/entities/NetworkRoles.h"

#include "battle/BattleUnitsHolder.h"
#include "battle/entities/AircraftReceiverEntity.h"
#include "battle/entities/AircraftSenderEntity.h"
#include "battle/entities/MothershipEntities.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Battle {

template <class Sender, class Receiver>
static UnitEntity& AddEither(Unit& unit, bool isSender) {
    if (isSender) return unit.AddController<Sender>();
    return unit.AddController<Receiver>();
}

UnitEntity& AddUnitEntity(Unit& unit, TaurelEntityType type, bool isSender) {
    if (type == TaurelEntityType::Aircraft)
        return AddEither<AircraftSenderEntity, AircraftReceiverEntity>(unit, isSender);
    if (type == TaurelEntityType::Mothership)
        return AddEither<MothershipSenderEntity, MothershipReceiverEntity>(unit, isSender);
    return AddEither<StructureSenderEntity, StructureReceiverEntity>(unit, isSender);
}

void ReplaceNetworkEntity(Unit& unit, bool isMaster) {
    auto* guarantor = unit.Get<TaurelEntityGuarantor>();
    if (!guarantor) return;
    const auto type = unit.MothershipData() ? TaurelEntityType::Mothership : TaurelEntityType::Structure;
    UnitEntity& entity = AddUnitEntity(unit, type, isMaster);
    entity.TakeSubscribersOf(unit.EventsManager());  // destroyed, but there until the frame's end
    entity.Link(*guarantor);
    guarantor->SetWrittenHere(isMaster);
    if (unit.Data()->Status().IsDead) entity.Destroy(unit);  // the former master has not got round to it
}

}  // namespace Corvane::Falvora::Battle
