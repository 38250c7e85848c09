#pragma once

#include "data/items/Cosmetic.h"
#include "data/items/Trap.h"
#include "data/items/Weapon.h"

namespace Corvane::Falvora::Model {

/// An aircraft with all that it carries. Values are those at the item's upgrade level.
class Aircraft : public ItemModel {
public:
    /// What the slots name is found in the sets.
    Aircraft(std::shared_ptr<const Model::AircraftStaticData> staticData, std::shared_ptr<AircraftData> dynamicData,
             ItemSet<Weapon> weaponsSet = nullptr, ItemSet<Model::Trap> trapsSet = nullptr,
             ItemSet<Cosmetic> cosmeticsSet = nullptr);

    /// Finds out anew what the slots hold.
    void Update();
    void Update(std::shared_ptr<AircraftData> dynamicData);
    std::shared_ptr<Weapon> GetWeapon(const std::string& slotId) const { return FindContent(_weaponsSet, slotId); }
    std::shared_ptr<Cosmetic> GetCosmetic(const std::string& slotId) const {
        return FindContent(_cosmeticsSet, slotId);
    }
    /// The owner's first trap, whatever the slot says.
    std::shared_ptr<Model::Trap> GetTrap() const;

    /// For previews, until the slots change or are looked at again; the server isn't told.
    void SetTemporaryWeapon(std::shared_ptr<Weapon> weapon, const std::string& slotId);
    void SetTemporaryCosmetic(std::shared_ptr<Cosmetic> cosmetic, const std::string& slotId);
    void SetTemporaryTrap(std::shared_ptr<Model::Trap> trap);
    void RestoreOriginalWeapons() { Update(); }

    /// For previews: what is changed there doesn't change this one.
    std::shared_ptr<Aircraft> Clone() const;

    const Model::AircraftStaticData& AircraftStaticData() const {
        return static_cast<const Model::AircraftStaticData&>(*StaticData());
    }
    AircraftData& AircraftDynamicData() const { return static_cast<AircraftData&>(*DynamicData()); }
    /// Tells apart the aircraft of everybody in a battle.
    int GetAircraftIdentifier() const;

    const std::string& ShortName() const { return AircraftStaticData().ShortName; }
    const std::string& RoleKey() const { return AircraftStaticData().RoleKey; }
    std::string Role() const;
    std::string LongDescription() const;
    int Tier() const { return StaticData()->Tier; }
    FlagId Flag() const { return AircraftStaticData().Flag; }
    Model::Rarity Rarity() const { return StaticData()->Rarity; }
    int RespawnCount() const { return AircraftStaticData().RespawnCount; }

    int SkinId() const;
    int LabelId() const;
    int EngineFireId() const;
    const std::vector<int>& AvailableSkins() const;
    const std::vector<int>& AvailableLabels() const;
    const std::vector<int>& AvailableEngineFires() const;
    const Dictionary<std::string, std::vector<int>>& AllowedItemsPerSlots() const { return StaticData()->Slots; }
    const Dictionary<std::string, int>& SlotIndexes() const { return DynamicData()->SlotIndexes; }
    const Dictionary<int, std::string>& SlotIds() const { return DynamicData()->SlotIds; }
    bool HasWeapons() const;

    float Hitpoints() const { return GetValue(AircraftStaticData().Hitpoints); }
    float Fuel() const { return GetValue(AircraftStaticData().Fuel); }
    float FuelRegen() const { return GetValue(AircraftStaticData().FuelRegen); }
    float FuelSpend() const { return GetValue(AircraftStaticData().FuelSpend); }
    int RadarRange() const { return GetValue(AircraftStaticData().RadarRange); }
    float RadarPower() const { return GetValue(AircraftStaticData().RadarPower); }
    float Visibility() const { return GetValue(AircraftStaticData().Visibility); }
    float EngineThrustForce() const { return GetValue(AircraftStaticData().EngineThrustForce); }
    float Speed() const { return GetValue(AircraftStaticData().Speed); }
    float Mass() const { return AircraftStaticData().Mass; }
    float AfterburnerCoef() const { return AircraftStaticData().AfterburnerCoef; }
    float LiftFullCoef() const { return AircraftStaticData().LiftFullCoef; }
    float SoundBarrier() const { return AircraftStaticData().SoundBarrier; }
    float HalvingAltitude() const { return AircraftStaticData().HalvingAltitude; }

    /// The contents of the slots have changed.
    Event<> OnUpdated;

    const std::string PrefabPath;  // of the visual model
    std::shared_ptr<Model::Trap> Trap;
    /// By slot; an entry may be none.
    Dictionary<std::string, std::shared_ptr<Cosmetic>> Cosmetics;
    Dictionary<std::string, std::shared_ptr<Weapon>> Weapons;

private:
    void OnDataUpdated() { Update(); }

    ItemSet<Weapon> _weaponsSet;
    ItemSet<Cosmetic> _cosmeticsSet;
    ItemSet<Model::Trap> _trapsSet;
    bool _triesOn = false;  // something that isn't in its slots
};

}  // namespace Corvane::Falvora::Model
