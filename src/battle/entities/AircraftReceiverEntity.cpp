#include "battle/entities/AircraftReceiverEntity.h"

#include <algorithm>

#include "battle/BattleUnitsHolder.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Battle {

static float ReadControl(Taurel::MessageBuffer& message) {
    constexpr float Farthest = 2;  // several hands may pull at once
    return std::clamp(message.ReadFloat(), -Farthest, Farthest);
}

void AircraftReceiverEntity::UpdateState(Taurel::MessageBuffer& message, float sentTime) {
    Base::UpdateState(message, sentTime);
    const float pitch = ReadControl(message), roll = ReadControl(message), throttle = ReadControl(message);
    const bool isFiring = message.ReadBoolean();
    const int primaryWeapon = message.ReadInt(), secondaryWeapon = message.ReadInt();
    const int primaryTarget = message.ReadInt(), secondaryTarget = message.ReadInt();

    AircraftUnitData& data = *Unit()->AircraftData();
    *data.FlightInput() = {.Roll = roll, .Pitch = pitch, .Throttle = throttle};  // he may have been flown here before
    data.BattleInput().FirePrimary = isFiring;

    StatusData& status = data.Status();
    if (auto weapon = FindWeapon(primaryWeapon); weapon != status.PrimaryWeapon()) status.SetPrimaryWeapon(weapon);
    if (auto weapon = FindWeapon(secondaryWeapon); weapon != status.SecondaryWeapon())
        status.SetSecondaryWeapon(weapon);
    if (auto target = FollowTarget(primaryTarget, _lastPrimaryTarget)) status.SetPrimaryWeaponTarget(*target);
    if (auto target = FollowTarget(secondaryTarget, _lastSecondaryTarget)) status.SetSecondaryWeaponTarget(*target);
}

void AircraftReceiverEntity::OnFrame() {
    if (TaurelEntityGuarantor->IsSilent()) Unit()->Data()->BattleInput().FirePrimary = false;
}

void AircraftReceiverEntity::Clear() {
    Base::Clear();
    Status().SetPrimaryWeaponTarget(nullptr);
    Status().SetSecondaryWeaponTarget(nullptr);
}

StatusData::WeaponRef AircraftReceiverEntity::FindWeapon(int itemId) const {
    const auto found = std::ranges::find(Status().Weapons, itemId, &Weapon::Id);
    return found == Status().Weapons.end() ? nullptr : *found;
}

std::optional<IUnitEventManager::TargetRef> AircraftReceiverEntity::FollowTarget(int userId, int& lastUserId) {
    if (userId == lastUserId) return std::nullopt;
    lastUserId = userId;
    if (userId <= 0) return TargetRef();  // nothing, or what no user id tells apart, such as a gun

    const BattleUnitsHolder::UnitList& units = _unitsHolder->GetUnitsById(userId);
    if (units.empty() || !units.front()) {
        lastUserId = NotApplied;  // it may be here by the next state
        return std::nullopt;
    }
    auto& onDestroyed = units.front()->EventsManager().OnDestroyed;
    onDestroyed.Unsubscribe(this, &AircraftReceiverEntity::OnTargetDestroyed);
    onDestroyed.Subscribe(this, &AircraftReceiverEntity::OnTargetDestroyed);
    return std::make_shared<TargetInfo>(units.front()->Parts().Target.Get());
}

void AircraftReceiverEntity::OnTargetDestroyed(Units::Unit& unit) {
    const auto isIt = [&unit](const TargetRef& target) {
        return target && target->Target() && target->Target()->Unit() == &unit;
    };
    if (isIt(Status().PrimaryWeaponTarget())) Status().SetPrimaryWeaponTarget(nullptr);
    if (isIt(Status().SecondaryWeaponTarget())) Status().SetSecondaryWeaponTarget(nullptr);
}

}  // namespace Corvane::Falvora::Battle
