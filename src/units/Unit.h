#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Template.h"
#include "units/IUnitEventManager.h"
#include "units/UnitController.h"
#include "units/UnitData.h"
#include "units/UnitIdProvider.h"

namespace Corvane::Falvora {

inline namespace Battle {
class SpawnPoint;
class UnitEntity;
}  // namespace Battle

inline namespace Effects {
class Dissolver;
}

inline namespace Units {

class AircraftAiController;
class AircraftDollDataHolder;
class BattleBorderController;
class ConsumablesController;
class DollDataHolder;
class FlightAssistant;
class IInputController;
class MothershipDollDataHolder;
class PhysicsController;
class Radar;
class RayCaster;
class StructureAiControl;
class StructureDollDataHolder;
class Target;
class TargetController;
class UnitInventory;

/// The controllers by which a unit is known to others. Each is none if the unit hasn't one.
struct UnitParts {
    Ref<Effects::Dissolver> Dissolver;
    Ref<Units::TargetController> TargetController;
    Ref<Units::Target> Target;
    Ref<Units::ConsumablesController> ConsumablesController;
    Ref<UnitInventory> Inventory;
    Ref<Units::RayCaster> RayCaster;
    Ref<IInputController> InputController;
    Ref<Units::FlightAssistant> FlightAssistant;
    Ref<UnitEntity> NetworkEntityBehaviour;
    Ref<Units::PhysicsController> PhysicsController;
    Ref<Units::BattleBorderController> BattleBorderController;
    Ref<Units::AircraftAiController> AircraftAiController;
    Ref<Units::StructureAiControl> StructureAiControl;
    Ref<Units::Radar> Radar;
};

/// An aircraft, a structure, air defence or a mothership in a battle, or the aircraft in the hangar. By itself it holds
/// its data, its visual model (the "doll", a child object) and its event manager; what it can do is up to the
/// controllers that its control type brings.
class Unit : public Component {
public:
    using InitIsNotInjection = Unit;

    // Coming to life, in this order; see UnitsManager.
    void SetIdProvider(std::unique_ptr<UnitIdProvider> provider) { _idProvider = std::move(provider); }
    void SetEventsManager(std::unique_ptr<IUnitEventManager> manager);
    /// For a manager that is a component of this unit.
    void SetEventsManager(IUnitEventManager& manager) { _eventsManager = &manager; }
    void SetData(std::shared_ptr<UnitData> data);
    /// Stays hidden until `Init`. Takes the place of an earlier model.
    void SetDoll(const Template& model);
    void Init();
    bool Initialized() const { return _initialized; }

    /// Adds a new one, last in order.
    template <std::derived_from<UnitController> T>
    T& AddController() {
        T& controller = Object().Add<T>();
        _controllers.push_back(&controller);
        Attach(controller);
        return controller;
    }
    /// One by which others know the unit: it stays in whichever hand the unit goes on, and who has it keeps it.
    template <std::derived_from<UnitController> T>
    T& KeepController() {
        if (T* kept = Object().Get<T>()) return *kept;
        T& controller = Object().Add<T>();
        Attach(controller);
        return controller;
    }
    /// The first that `AddController` has given it, or none.
    template <class T>
    T* FindController() const {
        for (auto& controller : _controllers)
            if (T* found = dynamic_cast<T*>(controller.Get())) return found;
        return nullptr;
    }
    /// All that `AddController` has given it, last to first. With others and a further `Init` it goes on in another
    /// hand.
    void RemoveControllers();
    const UnitParts& Parts() const { return _parts; }

    /// Throws InvalidOperationError if nobody has given it an id.
    int Id() const;
    int UserId() const { return _data->Status().userId; }
    int TeamId() const { return _data->Status().TeamId; }
    SceneObject& Transform() const { return Object(); }

    const std::shared_ptr<UnitData>& Data() const { return _data; }
    IUnitEventManager& EventsManager() const { return *_eventsManager; }
    /// The model's root, or none.
    SceneObject* Doll() const { return _doll.Get(); }
    /// The model's table of contents. Throws InvalidOperationError while there is no model.
    DollDataHolder& DataHolder() const;

    // The same as what the unit is; none if it is something else.
    AircraftUnitData* AircraftData() const { return dynamic_cast<AircraftUnitData*>(_data.get()); }
    StructureUnitData* StructureData() const { return dynamic_cast<StructureUnitData*>(_data.get()); }
    AirDefenceUnitData* AirDefenceData() const { return dynamic_cast<AirDefenceUnitData*>(_data.get()); }
    MothershipUnitData* MothershipData() const { return dynamic_cast<MothershipUnitData*>(_data.get()); }
    Units::AircraftDollDataHolder* AircraftDataHolder() const;
    Units::StructureDollDataHolder* StructureDataHolder() const;
    Units::MothershipDollDataHolder* MothershipDollDataHolder() const;
    IAircraftEventsManager* AircraftEventsManager() const;
    IStructureEventManager* StructureEventsManager() const;
    IMothershipEventsManager* MothershipEventsManager() const;

    void OnSpawn(Battle::SpawnPoint& spawnPoint);
    /// Where it came into the battle.
    Battle::SpawnPoint* SpawnedAt() const { return _spawnedAt.Get(); }
    /// Damage without an attacker; `cause` is one of the negative keys of `HitData`.
    void HitItself(int cause, float damage);
    /// Damages itself by this share of its full health, even if it is immortal.
    void Suicide(float damagePercent);
    /// The player's radar shows it.
    bool IsVisible() const;

    /// Hits do nothing, though everybody hears of them.
    bool IsImmortal = false;

    Event<Unit&> OnInitialized;  // again whenever it has got other controllers
    Event<Unit&> OnDollLoaded;

private:
    void Attach(UnitController& controller);
    void ShowAsPlayersOrEnemys();
    void OnHit(const HitRef& hit);
    void OnItemUpdated() { EventsManager().ModelUpdated(); }
    void OnZeroHealth() { EventsManager().Die(*this); }

    std::shared_ptr<UnitData> _data;
    bool _initialized = false;
    std::vector<Ref<UnitController>> _controllers;
    Ref<SceneObject> _doll;
    mutable Ref<DollDataHolder> _dataHolder;  // found when first needed
    std::unique_ptr<UnitIdProvider> _idProvider;
    UnitParts _parts;
    std::unique_ptr<IUnitEventManager> _ownEventsManager;
    Ref<IUnitEventManager> _eventsManager;
    Ref<Battle::SpawnPoint> _spawnedAt;
};

}  // namespace Units
}  // namespace Corvane::Falvora
