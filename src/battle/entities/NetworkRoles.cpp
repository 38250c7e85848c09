#include "battle/entities/NetworkRoles.h"

#include "battle/BattleUnitsHolder.h"
#include "battle/entities/AircraftReceiverEntity.h"
#include "battle/entities/AircraftSenderEntity.h"
#include "battle/entities/MothershipEntities.h"
#include "battle/entities/ProjectileEntity.h"
#include "units/aircraft/PhysicsController.h"
#include "units/initializers/UnitInitializer.h"
#include "units/motherships/SplineFollow.h"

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

static TaurelEntityType TypeOf(const Unit& unit) {
    if (unit.AircraftData()) return TaurelEntityType::Aircraft;
    return unit.MothershipData() ? TaurelEntityType::Mothership : TaurelEntityType::Structure;
}

/// Offline there is none.
static void ReplaceNetworkEntity(Unit& unit, bool isSender) {
    auto* guarantor = unit.Get<TaurelEntityGuarantor>();
    if (!guarantor) return;
    UnitEntity& entity = AddUnitEntity(unit, TypeOf(unit), isSender);
    entity.TakeSubscribersOf(unit.EventsManager());  // destroyed, but there until the frame's end
    entity.Link(*guarantor);
    guarantor->SetWrittenHere(isSender);
    if (unit.Data()->Status().IsDead) entity.Destroy(unit);  // the former master has not got round to it
}

void DropProjectiles(const SceneObject& unit) {
    for (ProjectileEntity* projectile : unit.GetAllBelow<ProjectileEntity>(true)) {
        projectile->Object().SetParent(nullptr);
        projectile->Detonate();
    }
}

void ChangeControl(Unit& unit, UnitControlType controlType, bool isHere) {
    const auto* entity = unit.Get<TaurelEntityGuarantor>();
    const std::optional<float> speed = entity ? entity->WrittenSpeed() : std::nullopt;
    DropProjectiles(unit.Object());
    unit.RemoveControllers();
    ReplaceNetworkEntity(unit, isHere);
    unit.Data()->Status().controlType = controlType;
    if (unit.Data()->Status().IsDead) return;  // its end is on the way
    UnitInitializer::InitUnit(unit, controlType);
    if (auto* follower = unit.FindController<SplineFollow>()) follower->IsUnderWay = true;
    unit.Init();
    if (auto* physics = isHere ? unit.Parts().PhysicsController.Get() : nullptr)
        physics->Aircraft()->SetInitialVelocity(speed.value_or(unit.AircraftData()->PhysicalData().MaxSpeed / 2));
}

}  // namespace Corvane::Falvora::Battle
