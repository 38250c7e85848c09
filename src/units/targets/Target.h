#pragma once

#include "data/profile/PlayerProfile.h"
#include "data/rooms/RoomManager.h"
#include "units/Unit.h"
#include "units/targets/PointOfInterest.h"

namespace Corvane::Falvora {

inline namespace Battle {
class TargetsManager;
}

inline namespace Units {

/// Makes its unit something that others can see, aim at and pursue. From its start to its end the battle's registry
/// knows it, filed under the team that the unit has at the start.
class Target : public PointOfInterest {
public:
    using Base = PointOfInterest;

    void Init(TargetsManager& battleManager, RoomManager& roomManager, PlayerProfile& player);

    /// Never chosen by a weapon.
    bool Hidden = false;
    bool Alive() const { return _isAlive && !IsDead() && !IsDestroyed(); }
    bool LocalPlayer() const { return Unit() && Unit()->Data()->Status().isLocalPlayer; }
    /// The local player has hit it within the last second.
    bool HasBeenHitRecently() const { return Time::Now() - _lastTimeHitByCurrentPlayer < 1; }
    /// Its own unit is its ally, too.
    bool IsAllyTo(const Units::Unit& unit) const;

    // Of the unit; 0 or nothing without one.
    int UserId() const { return Unit() ? Unit()->UserId() : 0; }
    int TeamId() const { return Unit() ? Unit()->TeamId() : 0; }
    bool IsDead() const { return Unit() && Unit()->Data()->Status().IsDead; }
    std::string Name() const { return _roomManager->GetPlayerName(UserId()); }
    float ForwardSpeed() const { return Unit() ? Unit()->Data()->Flight()->SpeedModulo : 0; }
    Vector3 Velocity() const { return Unit() ? Unit()->Data()->Flight()->Velocity() : ZeroVector; }

    Vector3 Position() const { return Object().Position(); }
    /// Of what can be hit.
    Vector3 GetCenterPosition() const;
    Kite::Collider* Collider() const;

    void EnterParts(UnitParts& parts) override { parts.Target = this; }
    void OnStart() override;
    void OnDestroy() override;
    static void Describe(Kite::Type<Target>& type);

private:
    void OnDie(Units::Unit&) { _isAlive = false; }
    void OnHit(const HitRef& hit);

    bool _isRegistered = true;  // a decoy isn't: only missiles that fall for it know of it
    TargetsManager* _targetsManager = nullptr;
    RoomManager* _roomManager = nullptr;
    PlayerProfile* _player = nullptr;
    bool _isAlive = true;
    float _lastTimeHitByCurrentPlayer = 0;
};

}  // namespace Units
}  // namespace Corvane::Falvora
