#include "battle/BattleTypes.h"

#include "battle/MapCenter.h"
#include "battle/Marker.h"
#include "battle/areas/AreaOfEffect.h"
#include "battle/modes/GameModeActivation.h"
#include "battle/path/PathFlightManager.h"
#include "battle/projectiles/Projectile.h"
#include "battle/projectiles/RocketTrap.h"
#include "battle/spawning/Preset.h"
#include "battle/spawning/SpawnGroup.h"
#include "battle/spawning/SpawnManager.h"
#include "battle/spawning/SpawnPoint.h"
#include "battle/weapons/WeaponEquipBase.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

void AddBattleTypes() {
    KnownTypes::Add<MapCenter>();
    KnownTypes::Add<Marker>();
    KnownTypes::Add<GameModeActivation>();
    KnownTypes::Add<PathFlightManager, PathFlightRoute, PathFlightPoint>();
    KnownTypes::Add<Preset>();
    KnownTypes::Add<AreaOfEffect>();
    KnownTypes::Add<DamageEffect, HealEffect, ReloadCannon, ReloadSelectedWeapon, RestoreCannonAmmo,
                    RestoreSelectedWeaponAmmo, RestoreAllWeaponsAmmo, RestoreRocketTraps>();
    KnownTypes::Add<Projectile>();
    KnownTypes::Add<RocketTrap>();
    KnownTypes::Add<SpawnGroup>();
    KnownTypes::Add<SpawnManager>();
    KnownTypes::Add<AircraftSpawnPoint, MothershipSpawnPoint, GroundUnitSpawnPoint>();
    KnownTypes::Add<Cannon, Missiles, WeaponPylon, WeaponMuzzle>();
}

}  // namespace Corvane::Falvora
