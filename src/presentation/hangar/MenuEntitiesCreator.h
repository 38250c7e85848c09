#pragma once

#include "data/profile/PlayerProfile.h"
#include "units/LocalEntitiesCreator.h"

namespace Corvane::Falvora::Effects {

/// Makes the units of the menu. Ids are those of the player's items; one that he hasn't is an ArgumentError.
class MenuEntitiesCreator : public LocalEntitiesCreator {
public:
    MenuEntitiesCreator(ICoroutineRunner& coroutineRunner, PlayerProfile& playerProfile, DollsManager& dollsManager)
        : LocalEntitiesCreator(coroutineRunner, dollsManager, "MenuUnit"), _playerProfile(playerProfile) {}

    using LocalEntitiesCreator::CreateUnit;
    Unit& CreateUnit() override;
    Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                     const Quaternion& rotation) override;
    using LocalEntitiesCreator::CreateProjectile;
    Projectile& CreateProjectile(int ownerId, int weaponId, const Vector3& position, const Quaternion& rotation);

private:
    PlayerProfile& _playerProfile;
};

}  // namespace Corvane::Falvora::Effects
