#include "tutorial/battle/TutorialAircraft.h"

#include "data/items/Aircraft.h"
#include "data/items/Cosmetic.h"

namespace Corvane::Falvora::Tutorial::TutorialUtils {

namespace {

/// Keys of the items.
struct Loadout {
    int aircraft, firstWeapon, secondWeapon, cannon, trap;
};

std::shared_ptr<Aircraft> Equip(const Loadout& keys, TablesManager& tables) {
    auto aircraft = tables.AirctaftTable().GetDefaultAircraft(keys.aircraft);
    const WeaponTable& weapons = tables.WeaponTable();
    aircraft->SetTemporaryWeapon(weapons.GetDefaultWeapon(keys.firstWeapon), "1");
    aircraft->SetTemporaryWeapon(weapons.GetDefaultWeapon(keys.secondWeapon), "2");
    aircraft->SetTemporaryWeapon(nullptr, "3");
    aircraft->SetTemporaryWeapon(nullptr, "4");
    aircraft->SetTemporaryWeapon(weapons.GetDefaultWeapon(keys.cannon), "Cannon");
    aircraft->SetTemporaryTrap(tables.TrapTable().GetDefaultTrap(keys.trap));
    return aircraft;
}

}  // namespace

std::shared_ptr<Aircraft> GetPlayerAircraft(TablesManager& tablesManager) {
    return Equip({.aircraft = 346, .firstWeapon = 349, .secondWeapon = 348, .cannon = 347, .trap = 29}, tablesManager);
}

std::shared_ptr<Aircraft> GetEnemyAircraft(TablesManager& tablesManager) {
    constexpr int EnemySkin = 108;
    auto enemy =
        Equip({.aircraft = 21, .firstWeapon = 12, .secondWeapon = 279, .cannon = 276, .trap = 29}, tablesManager);
    PaintAircraft(*enemy, EnemySkin, tablesManager);
    return enemy;
}

void PaintAircraft(Aircraft& aircraft, int skinKey, TablesManager& tablesManager) {
    aircraft.SetTemporaryCosmetic(tablesManager.CosmeticTable().GetDefaultCosmetics(skinKey),
                                  CosmeticsTypeMethods::GetSlotId(CosmeticsType::PlaneSkin));
}

}  // namespace Corvane::Falvora::Tutorial::TutorialUtils
