/*
 * Computes a weapon's values from its definition and level, and keeps its cosmetics in step with
 * its slots. The constructor and both forms of Update end in the same lookup, which raises
 * OnUpdated if a slot's content has changed.
 */
#include "data/items/Weapon.h"

#include "core/extensions/NumberExtensions.h"
#include "data/items/ItemSlotIds.h"
#include "engine/base/Random.h"

namespace Corvane::Falvora::Model {

/// Smaller hit radii are taken for "not set".
static constexpr float LeastOverrideHitRadius = 0.5f;

// The base comes first: the path and the mass are read from the definition that it stores.
Weapon::Weapon(std::shared_ptr<const Model::WeaponStaticData> staticData, std::shared_ptr<WeaponData> dynamicData,
               ItemSet<Cosmetic> cosmeticsSet)
    : ItemModel(std::move(staticData), std::move(dynamicData)),
      PrefabPath("Dolls/Weapons/" + ResourcesName()),
      TotalMass(Mass() + AmmoMass()),
      _cosmeticsSet(std::move(cosmeticsSet)) {
    DynamicData()->OnUpdated.Subscribe(this, &Weapon::OnDataUpdated);
    Update();
}

void Weapon::Update() {
    bool isChanged = false;
    for (const std::string& slotId : StaticData()->SlotIds) {
        // The |= calls Store for each cosmetic slot, where || would stop storing after the first
        // change.
        if (ItemSlotIds::IsCosmeticSlot(slotId)) isChanged |= Store(Cosmetics, slotId, GetCosmetic(slotId));
    }
    if (isChanged) OnUpdated();
}

void Weapon::Update(std::shared_ptr<WeaponData> dynamicData) {
    DynamicData()->OnUpdated.Unsubscribe(this, &Weapon::OnDataUpdated);
    SetDynamicData(std::move(dynamicData));
    DynamicData()->OnUpdated.Subscribe(this, &Weapon::OnDataUpdated);
    Update();
}

std::shared_ptr<Weapon> Weapon::Clone() const {
    auto definition = std::static_pointer_cast<const Model::WeaponStaticData>(StaticData());
    // The state is cloned, the definition and the cosmetics list are shared; the override fields
    // start at their defaults.
    return std::make_shared<Weapon>(definition, WeaponDynamicData().Clone(), _cosmeticsSet);
}

int Weapon::SmokeId() const {
    return ContentOf(ItemSlotIds::ROCKET_SMOKE);
}
const std::vector<int>& Weapon::AvailableSmokes() const {
    return KeysAllowedIn(ItemSlotIds::ROCKET_SMOKE);
}

float Weapon::RndDamage() const {
    // With damage from 10 to 20, a draw of 0.25 gives 12.5.
    return MinDamage() + Random::Shared().Value() * (MaxDamage() - MinDamage());
}
float Weapon::AvgDamage() const {
    return MinDamage() + (MaxDamage() - MinDamage()) * 0.5f;
}
float Weapon::HitRadius() const {
    // An override of 0.5 wins; 0.4 or the default -1 leaves the definition's value.
    return OverrideHitRadius >= LeastOverrideHitRadius ? OverrideHitRadius : GetValue(WeaponStaticData().HitRadius);
}
float Weapon::LockCone() const {
    return FloatExtensions::Deg2Rad(GetValue(WeaponStaticData().LockCone));
}

std::vector<ParameterId> Weapon::GetParameterIds(const std::string& groupName) const {
    const int* group = StaticData()->ParameterGroupIds.Find(groupName);
    // An unknown group gives an empty list.
    return group ? StaticData()->ParametersPerGroup.At(*group) : std::vector<ParameterId>();
}

}  // namespace Corvane::Falvora::Model
