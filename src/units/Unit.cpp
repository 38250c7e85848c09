/*
 * Assembles a unit from its event manager, data and model, and passes on what happens to it. The
 * event manager must be set before SetData, which subscribes to it, and the model before Init,
 * which shows it and raises the event that waiting controllers need. Hits come from the event
 * manager through OnHit into the battle data; when the status reports zero health, the unit calls
 * Die on that same manager. RemoveControllers makes a further Init possible.
 */
#include "units/Unit.h"

#include "battle/spawning/SpawnPoint.h"
#include "core/extensions/SceneExtensions.h"
#include "core/scene/GameLayers.h"
#include "core/scene/SceneUtility.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/dolls/MothershipDollDataHolder.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "units/aircraft/Radar.h"

namespace Corvane::Falvora::Units {

static constexpr const char* PlayerTag = "LocalPlayer";

// ---- coming to life ----

void Unit::SetEventsManager(std::unique_ptr<IUnitEventManager> manager) {
    // The pointer is taken before the move empties `manager`. The unit owns this one, unlike a
    // manager that is a component.
    _eventsManager = manager.get();
    _ownEventsManager = std::move(manager);
}

void Unit::SetData(std::shared_ptr<UnitData> data) {
    _data = std::move(data);
    EventsManager().OnHit.Subscribe(this, &Unit::OnHit);
    if (AircraftUnitData* aircraft = AircraftData())
        aircraft->Profile()->OnUpdated.Subscribe(this, &Unit::OnItemUpdated);
    _data->Status().OnZeroHealth.Subscribe(this, &Unit::OnZeroHealth);
}

void Unit::SetDoll(const Template& model) {
    if (Object().IsDestroyed()) return;
    if (_doll) _doll->Destroy();
    // The cached holder belongs to the old model; DataHolder looks up the new one when next
    // called.
    _dataHolder = nullptr;
    _doll = &GetWorld().Instantiate(model, {.parent = &Object(), .local = Pose()});
    _doll->SetActive(false);
    OnDollLoaded(*this);
}

void Unit::Init() {
    if (_initialized) return;
    _doll->SetActive(true);
    if (!GlobalExtensions::IsMenuScene()) ShowAsPlayersOrEnemys();
    // Set before the event, so a controller added by a listener gets its OnUnitInitialized at once
    // instead of waiting for another Init.
    _initialized = true;
    OnInitialized(*this);
}

void Unit::ShowAsPlayersOrEnemys() {
    if (_data->Status().isLocalPlayer) {
        const int kept[] = {GameLayers::Distortion};
        Utility::SetTagRecurse(Object(), PlayerTag);
        Utility::SetLayerRecursively(&Object(), GameLayers::LocalPlayer, kept);
    } else {
        Utility::SetLayerRecursively(&Object(), GameLayers::Enemy);
    }
}

// ---- controllers ----

void Unit::Attach(UnitController& controller) {
    // Parts come first, so a controller that enters itself is already found there during
    // OnAttachedToUnit.
    controller.EnterParts(_parts);
    controller.OnAttachedToUnit(*this);
}

void Unit::RemoveControllers() {
    while (!_controllers.empty()) {
        Ref<UnitController> last = _controllers.back();
        // Off the list before Clear runs, so FindController no longer returns it by then.
        _controllers.pop_back();
        if (!last) continue;
        last->Clear();
        Object().DestroyComponent(*last);
    }
    _initialized = false;
    // Target and Radar stay known when the unit changes hands; the other entries are emptied, as
    // they may refer to controllers destroyed above.
    const UnitParts former = std::exchange(_parts, {});
    _parts.Target = former.Target;
    _parts.Radar = former.Radar;
}

// ---- what it is ----

int Unit::Id() const {
    if (!_idProvider) throw InvalidOperationError("No id provider. Unit wasnt initialized properly");
    return _idProvider->GetUnitId();
}

DollDataHolder& Unit::DataHolder() const {
    if (!_doll) {
        throw InvalidOperationError("Unit " + Object().Name() +
                                    " doesn't have a doll. Probably, accessing it before unit initialization, or "
                                    "after it's destruction");
    }
    if (!_dataHolder) _dataHolder = _doll->Get<DollDataHolder>();
    return *_dataHolder;
}

// Null means a model of another kind; with no model at all, DataHolder throws before the cast.
Units::AircraftDollDataHolder* Unit::AircraftDataHolder() const {
    return dynamic_cast<Units::AircraftDollDataHolder*>(&DataHolder());
}
Units::StructureDollDataHolder* Unit::StructureDataHolder() const {
    return dynamic_cast<Units::StructureDollDataHolder*>(&DataHolder());
}
Units::MothershipDollDataHolder* Unit::MothershipDollDataHolder() const {
    return dynamic_cast<Units::MothershipDollDataHolder*>(&DataHolder());
}

IAircraftEventsManager* Unit::AircraftEventsManager() const {
    return dynamic_cast<IAircraftEventsManager*>(_eventsManager.Get());
}
IStructureEventManager* Unit::StructureEventsManager() const {
    return dynamic_cast<IStructureEventManager*>(_eventsManager.Get());
}
IMothershipEventsManager* Unit::MothershipEventsManager() const {
    return dynamic_cast<IMothershipEventsManager*>(_eventsManager.Get());
}

// ---- what happens to it ----

void Unit::OnSpawn(Battle::SpawnPoint& spawnPoint) {
    _spawnedAt = &spawnPoint;
    _data->Status().SpawnTimeStamp = Time::Now();
    EventsManager().Spawn(*this);
}

bool Unit::IsVisible() const {
    // A unit without a radar part counts as visible.
    return !_parts.Radar || _parts.Radar->IsVisible;
}

void Unit::OnHit(const HitRef& hit) {
    if (!IsImmortal) _data->Battle().RegisterIncomingHit(hit);
}

void Unit::HitItself(int cause, float damage) {
    EventsManager().Hit(std::make_shared<HitData>(HitData{
        .AttackerId = UserId(), .TargetId = UserId(), .WeaponKey = cause, .Damage = damage, .Timestamp = Time::Now()}));
}

void Unit::Suicide(float damagePercent) {
    // Immortality ends for good here, because OnHit would otherwise ignore the damage. With a full
    // health of 400, a share of 0.5 makes a hit of 200.
    IsImmortal = false;
    HitItself(HitData::COLLISION_DAMAGE_ID, _data->Status().MaxHealth() * damagePercent);
}

}  // namespace Corvane::Falvora::Units
