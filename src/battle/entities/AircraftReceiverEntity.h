#pragma once

#include <optional>

#include "battle/entities/UnitReceiverEntity.h"

namespace Corvane::Falvora::Battle {

class BattleUnitsHolder;

/// Lets the surfaces, engines and guns of another client's aircraft show what its pilot does.
class AircraftReceiverEntity : public UnitReceiverEntity, public IAircraftEventsManager {
public:
    using Base = UnitReceiverEntity;

    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void UpdateState(Taurel::MessageBuffer& message, float sentTime) override;
    /// A pilot who has fallen silent lets go of the trigger.
    void OnFrame() override;
    /// Whoever flies it next aims for himself.
    void Clear() override;

private:
    static constexpr int NotApplied = -1;

    StatusData::WeaponRef FindWeapon(int itemId) const;
    /// What the weapon aims at from now on; nothing if that stays as it is.
    std::optional<TargetRef> FollowTarget(int userId, int& lastUserId);
    void OnTargetDestroyed(Units::Unit& unit);

    BattleUnitsHolder* _unitsHolder = nullptr;
    int _lastPrimaryTarget = NotApplied, _lastSecondaryTarget = NotApplied;  // user ids
};

}  // namespace Corvane::Falvora::Battle
