/*
 * Makes weapon models, groups the definitions by type and collects the highest values for each
 * projectile behaviour. All of this is gathered in one pass, as Initialize hands each definition
 * to OnRegistered.
 */
#include "data/tables/WeaponTable.h"

#include "engine/base/Log.h"

namespace Corvane::Falvora::Services {

static void RaiseMaximum(float& maximum, float value) {
    maximum = std::max(maximum, value);
}

WeaponTable::WeaponTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::Weapons, mapper, TableId::Weapons) {}

void WeaponTable::Initialize() {
    for (auto behaviour : EnumValues<ProjectileBehaviourType>()) {
        // Must come before the base Initialize, which raises these maxima through OnRegistered.
        // Behaviours without a weapon keep 0.
        MaxDps[behaviour] = MaxMass[behaviour] = MaxFireDelay[behaviour] = 0;
    }
    ItemTable::Initialize();
}

void WeaponTable::OnRegistered(const DefinitionRef& definition) {
    const WeaponStaticData& weapon = *definition;
    _weaponsByType[weapon.Type].push_back(definition);

    for (auto& [id, parameter] : weapon.ParameterById) {
        float value = parameter->LastValue();
        if (MaxParameters.Contains(id)) {
            RaiseMaximum(MaxParameters[id][weapon.Behaviour], value);
        } else {
            // The first value of a parameter is stored as it is, with nothing to compare it to.
            MaxParameters[id][weapon.Behaviour] = value;
        }
    }

    float minDamage = weapon.MinDamage.LastValue();
    // The middle of the damage range: 10 to 30 gives 20, and with a delay of 0.5 that makes 40 for
    // MaxDps.
    float damage = minDamage + (weapon.MaxDamage.LastValue() - minDamage) * 0.5f;
    float fireDelay = weapon.FireDelay.LastValue();
    // Keeps the divisions below from dividing by zero.
    if (fireDelay <= 0) fireDelay = 1;
    RaiseMaximum(MaxDps[weapon.Behaviour], damage / fireDelay);
    RaiseMaximum(MaxMass[weapon.Behaviour], weapon.Mass + weapon.AmmoMass);
    // Holds the inverse of the delay, so faster weapons raise it: 0.5 gives 2.
    RaiseMaximum(MaxFireDelay[weapon.Behaviour], 1 / fireDelay);
}

std::shared_ptr<Weapon> WeaponTable::GetWeapon(std::shared_ptr<WeaponData> data) const {
    return MakeItem<Weapon>(std::move(data));
}

std::shared_ptr<Weapon> WeaponTable::GetDefaultWeapon(int key) const {
    return GetWeapon(MakeState<WeaponData>(key));
}

std::shared_ptr<Weapon> WeaponTable::GetDefaultWeapon(const OfferItem& offer) const {
    // Only checks the slots and logs what isn't a cosmetic; their contents don't go into the
    // weapon.
    for (const OfferItem& content : offer.Slots) {
        if (content.ItemKey == 0) continue;
        if (_mapper.GetTableIdForItem(content.ItemKey) != TableId::Cosmetics) Log::Error("Unexpected slot content");
    }
    return GetDefaultWeapon(offer.ItemKey);
}

const std::vector<WeaponTable::DefinitionRef>& WeaponTable::GetWeaponsOfType(WeaponType type) const {
    static const std::vector<DefinitionRef> Nothing;
    auto weapons = _weaponsByType.Find(type);
    return weapons ? *weapons : Nothing;
}

}  // namespace Corvane::Falvora::Services
