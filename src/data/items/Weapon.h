/*
 * Gives typed access to a weapon's definition and state. Plain traits come straight from the
 * definition; numbers that depend on upgrades go through GetValue, which picks the value for the
 * current level at the time of the call. Slots are resolved against a shared list of cosmetics. A
 * change within the state leads through OnDataUpdated to Update and, if a slot's content differs,
 * to OnUpdated.
 */
#pragma once

#include "data/items/Cosmetic.h"

namespace Corvane::Falvora::Model {

/// A cannon, a launcher of missiles or rockets, or a bomb. Values are those at the item's upgrade level.
class Weapon : public ItemModel {
public:
    /// The smoke is found among the cosmetics.
    Weapon(std::shared_ptr<const Model::WeaponStaticData> staticData, std::shared_ptr<WeaponData> dynamicData,
           ItemSet<Cosmetic> cosmeticsSet = nullptr);

    /// Finds out anew what the slots hold.
    void Update();
    // Swaps the state and moves the subscription from the old one to the new one before the slots
    // are read again.
    void Update(std::shared_ptr<WeaponData> dynamicData);
    // None if the weapon was given no list, or if the list has no item with the slot's id.
    std::shared_ptr<Cosmetic> GetCosmetic(const std::string& slotId) const {
        return FindContent(_cosmeticsSet, slotId);
    }

    /// For previews: what is changed there doesn't change this one.
    std::shared_ptr<Weapon> Clone() const;

    // The cast is unchecked; it holds because the constructor takes no other kind of definition.
    const Model::WeaponStaticData& WeaponStaticData() const {
        return static_cast<const Model::WeaponStaticData&>(*StaticData());
    }
    // Likewise, the constructor and Update accept just WeaponData. The state can be changed
    // through this even on a const weapon.
    WeaponData& WeaponDynamicData() const { return static_cast<WeaponData&>(*DynamicData()); }

    WeaponType Type() const { return WeaponStaticData().Type; }
    ProjectileBehaviourType Behaviour() const { return WeaponStaticData().Behaviour; }
    CrosshairId Crosshair() const { return WeaponStaticData().Crosshair; }
    WeaponIconId Icon() const { return WeaponStaticData().Icon; }
    Model::LaunchType LaunchType() const { return WeaponStaticData().LaunchType; }
    Model::GuidanceType GuidanceType() const { return WeaponStaticData().GuidanceType; }
    Model::Rarity Rarity() const { return StaticData()->Rarity; }
    int Tier() const { return StaticData()->Tier; }
    FlagId Flag() const { return WeaponStaticData().Flag; }
    bool LockRequired() const { return WeaponStaticData().LockRequired; }
    bool InfiniteAmmo() const { return WeaponStaticData().InfiniteAmmo; }
    // The override can switch it on but not off.
    bool EnableCCTV() const { return OverrideEnableCCTV || WeaponStaticData().EnableCCTV; }
    float Mass() const { return WeaponStaticData().Mass; }
    float AmmoMass() const { return WeaponStaticData().AmmoMass; }
    float FullDrag() const { return WeaponStaticData().FullDrag; }
    const std::string& DescriptionTags() const { return WeaponStaticData().DescriptionTags; }

    int SmokeId() const;
    const std::vector<int>& AvailableSmokes() const;
    const Dictionary<std::string, std::vector<int>>& AvailableItemsInSlots() const { return StaticData()->Slots; }
    // Reaches into the current state, so fetch it anew after Update has swapped that.
    const Dictionary<std::string, int>& SlotIndexes() const { return DynamicData()->SlotIndexes; }
    const Dictionary<int, std::string>& SlotIds() const { return DynamicData()->SlotIds; }

    // From here on values follow the upgrade level: nothing is cached, so a raised level shows at
    // the next call.
    float Speed() const { return GetValue(WeaponStaticData().Speed); }
    float Range() const { return GetValue(WeaponStaticData().Range); }
    float OptimalRange() const { return GetValue(WeaponStaticData().OptimalRange); }
    float MinDamage() const { return GetValue(WeaponStaticData().MinDamage); }
    float MaxDamage() const { return GetValue(WeaponStaticData().MaxDamage); }
    /// Another one with every call, between the two.
    float RndDamage() const;
    float AvgDamage() const;
    float DamageRadius() const { return GetValue(WeaponStaticData().DamageRadius); }
    float HitRadius() const;
    float Impulse() const { return GetValue(WeaponStaticData().Impulse); }
    float Mobility() const { return GetValue(WeaponStaticData().Mobility); }
    float FireDelay() const { return GetValue(WeaponStaticData().FireDelay); }
    float ReloadPeriod() const { return GetValue(WeaponStaticData().ReloadPeriod); }
    float LockTime() const { return GetValue(WeaponStaticData().LockTime); }
    float LockCone() const;  // radians
    float Overheat() const { return GetValue(WeaponStaticData().Overheat); }
    float Cooling() const { return GetValue(WeaponStaticData().Cooling); }
    float TimeToLive() const { return GetValue(WeaponStaticData().TimeToLive); }
    float Accuracy() const { return float(GetValue(WeaponStaticData().Accuracy)); }
    int ReloadCount() const { return GetValue(WeaponStaticData().ReloadCount); }
    int AmmoCount() const { return GetValue(WeaponStaticData().AmmoCount); }
    int ClipSize() const { return GetValue(WeaponStaticData().ClipSize); }
    int LockCount() const { return GetValue(WeaponStaticData().LockCount); }

    /// What an upgrade group improves.
    std::vector<ParameterId> GetParameterIds(const std::string& groupName) const;

    /// The contents of the slots have changed.
    Event<> OnUpdated;

    // Not const, since a structure puts its own path here.
    std::string PrefabPath;  // of the visual model
    // Worked out once, which is enough: neither of its two parts depends on the level.
    const float TotalMass;
    float OverrideHitRadius = -1;  // counts from 0.5 on
    bool OverrideEnableCCTV = false;
    /// By slot; an entry may be none.
    Dictionary<std::string, std::shared_ptr<Cosmetic>> Cosmetics;

private:
    // Has a name of its own for the event, as Update is overloaded.
    void OnDataUpdated() { Update(); }

    // Passed on to clones, which thus find the same cosmetics.
    ItemSet<Cosmetic> _cosmeticsSet;
};

}  // namespace Corvane::Falvora::Model
