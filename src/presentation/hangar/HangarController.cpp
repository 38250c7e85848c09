/*
 * Brings one aircraft at a time onto the platform and answers the panels' questions about the
 * player's kits, aircraft and weapons. LoadAircraft unloads the old unit and creates the new one;
 * the unit's own events then lead to PlaceUnit and to OnAircraftInitialized, which announces it
 * through AircraftLoaded. UnloadAircraft announces the end through DestroyingAircraft before it
 * lets the unit go. The view of single items shares the stage: while it is on, the aircraft is
 * hidden. Init must run before OnStart, which uses the services.
 */
#include "presentation/hangar/HangarController.h"

#include <algorithm>

#include "core/ITutorialProgress.h"
#include "data/profile/PlayerProfile.h"
#include "engine/anim/Animator.h"
#include "engine/graphics/ShaderGlobals.h"
#include "presentation/effects/Dissolver.h"
#include "presentation/hangar/ItemControl.h"
#include "services/rewards/RewardsManager.h"
#include "units/IEntitiesCreator.h"
#include "units/aircraft/AeroplaneChassisController.h"

namespace Corvane::Falvora::Effects {

static const NameId CanopyState("CanopyState"), WeaponState("WeaponState");
static const NameId DissolveKeyword("MATERIAL_DISSOLVE"), DitherTexture("_DissolveDitherTexture");

void HangarController::Describe(Type<HangarController>& type) {
    using Self = HangarController;
    type.Fields<&Self::_defaultLookPoint, &Self::_spawnPoint, &Self::_dissoveDitherTexture, &Self::_itemControl>();
}

void HangarController::Init(RewardsManager& rewardsManager, IEntitiesCreator& entitiesCreator,
                            PlayerProfile& playerProfile, TablesManager& tablesManager, DollsManager& dollsManager,
                            SkinManager& skinManager, ITutorialProgress& tutorialService) {
    _rewardsHolder = &rewardsManager;
    _entitiesCreator = &entitiesCreator;
    _playerProfile = &playerProfile;
    _tablesManager = &tablesManager;
    _dollsManager = &dollsManager;
    _skinManager = &skinManager;
    _tutorialService = &tutorialService;
}

void HangarController::OnStart() {
    // The keyword and the texture are global to all shaders and would outlast this object, so
    // OnDestroy takes both back.
    ShaderGlobals::SetKeyword(DissolveKeyword, true);
    ShaderGlobals::SetTexture(DitherTexture, _dissoveDitherTexture.texture);
    // A battle that was found while he tried something on has left no panel to take it off.
    for (auto& aircraft : _playerProfile->Aircrafts()) aircraft->RestoreOriginalWeapons();
    if (_tutorialService->IsTutorialCompleted()) _rewardsHolder->ShowRewards();
    _itemControl->Init(*_dollsManager, *_tablesManager, *_skinManager);
}

void HangarController::OnDestroy() {
    ShaderGlobals::SetKeyword(DissolveKeyword, false);
    ShaderGlobals::SetTexture(DitherTexture, nullptr);
}

// ---- the selection ----

ItemList<Aircraft> HangarController::AircraftsForSelectedKit() const {
    // This is a copy of the list, so erasing from it leaves the profile as it is.
    ItemList<Aircraft> aircrafts = _playerProfile->Aircrafts();
    // EquippedAt is 0 for an aircraft in no kit. Without a selected kit the id is 0 too, so only
    // the free aircraft remain.
    int kitId = SelectedKit ? SelectedKit->Id() : 0;
    std::erase_if(aircrafts, [&](auto& each) { return each->EquippedAt() != 0 && each->EquippedAt() != kitId; });
    return aircrafts;
}

ItemList<Weapon> HangarController::GrabWeaponsForSelectedSlot() const {
    const auto* allowed = SelectedAircraft ? SelectedAircraft->AllowedItemsPerSlots().Find(SelectedSlotId) : nullptr;
    if (!allowed) return {};
    const auto mounted = SelectedAircraft->GetWeapon(SelectedSlotId);
    ItemList<Weapon> weapons;
    std::ranges::copy_if(_playerProfile->Weapons(), std::back_inserter(weapons), [&](auto& weapon) {
        // A weapon that has a parent is taken, unless that is because it hangs in this very slot.
        // Without this exception the list would lack the weapon that the player sees mounted.
        bool isAtHand = weapon == mounted || !_playerProfile->GetWeaponParent(*weapon);
        return std::ranges::count(*allowed, weapon->Key()) && isAtHand && weapon->IsAvailableFor(*SelectedAircraft);
    });
    return weapons;
}

bool HangarController::CanBuyMoreForChosenAircraft(const std::shared_ptr<Weapon>& weapon) const {
    if (!weapon || !_currentUnit) return false;
    // This goes by the aircraft on the platform, not by SelectedAircraft, which panels can change
    // without loading anything.
    const Aircraft& aircraft = *_currentUnit->AircraftData()->Profile();
    int slots = 0;
    // A slot counts once if it allows this weapon's key, however often the key is listed. With
    // three such slots and two copies that belong to the aircraft, one more can be bought; with
    // three copies, none.
    for (auto& [slotId, keys] : aircraft.AllowedItemsPerSlots()) slots += std::ranges::count(keys, weapon->Key()) > 0;
    auto isOwnCopy = [&](auto& owned) { return owned->Key() == weapon->Key() && owned->BelongsTo(aircraft); };
    return std::ranges::count_if(_playerProfile->Weapons(), isOwnCopy) < slots;
}

int HangarController::GetSlotNumber() const {
    const ItemList<Kit>& kits = _playerProfile->Kits();
    if (!SelectedKit || !std::ranges::count(kits, SelectedKit->Id(), &Kit::Id)) return 0;
    // The number is the kit's rank by id, so the order of the list doesn't matter. With the ids 3,
    // 7 and 9, kit 7 gets number 2.
    return int(std::ranges::count_if(kits, [&](auto& kit) { return kit->Id() <= SelectedKit->Id(); }));
}

// ---- the aircraft on the platform ----

Unit* HangarController::CurrentUnit() const {
    return _currentUnit.Get();
}

void HangarController::LoadAircraft(std::shared_ptr<Aircraft> aircraft) {
    SelectedAircraft = aircraft;
    // A negative id marks an aircraft that the player doesn't own. It is built anew each time,
    // even if one with the same id stands there.
    bool isOwned = aircraft && aircraft->Id() >= 0;
    // The selection has changed by now even if the unit stays. Loading the same owned aircraft
    // again therefore causes no fade and no events.
    if (isOwned && _currentUnit && _currentUnit->AircraftData()->Profile()->Id() == aircraft->Id()) return;
    UnloadAircraft();
    if (!aircraft) return;

    _currentUnit = &_entitiesCreator->CreateUnit(_playerProfile->Id(), std::move(aircraft), UnitControlType::Menu,
                                                 ZeroVector, NoRotation);
    // Each of the two handlers unsubscribes itself when it is called, so it serves this unit once.
    _currentUnit->OnDollLoaded.Subscribe(this, &HangarController::OnAircraftLoaded);
    _currentUnit->OnInitialized.Subscribe(this, &HangarController::OnAircraftInitialized);
}

void HangarController::OnAircraftLoaded(Unit& unit) {
    unit.OnDollLoaded.Unsubscribe(this, &HangarController::OnAircraftLoaded);
    PlaceUnit(unit);
}

void HangarController::PlaceUnit(Unit& unit) const {
    const AircraftDollDataHolder& model = *unit.AircraftDataHolder();
    // How far the root lies above the point that has to touch the ground. With the root at 0 and
    // the landing point at -1.8, the unit is set 1.8 above the platform. Both heights are read
    // before the unit moves, and only their difference counts.
    float height = unit.Object().Position().y - model.LandingPoint()->Position().y;
    unit.Object().SetParent(_spawnPoint.Get());
    unit.Object().SetPose(_spawnPoint->Position() + Axis::Up * height,
                          _spawnPoint->Rotation() * model.GetAircraftLandingRotation());
}

void HangarController::OnAircraftInitialized(Unit& unit) {
    unit.OnInitialized.Unsubscribe(this, &HangarController::OnAircraftInitialized);
    // The item view may have been switched on while this unit was loading, so it has to take over
    // that state now.
    ShowOrHideUnit();
    auto& chassis = *unit.FindController<AeroplaneChassisController>();
    chassis.SetBlockGears(true);
    chassis.SetChassingState(AircraftPartAnimationState::On);
    // The handle is kept so that UnloadAircraft can stop the routine if the unit goes before the
    // next frame.
    _customizeCoroutine = StartRoutine(CustomizeNextFrame());
    // This comes last, so that listeners find the unit hidden or shown as it should be and with
    // its gears down. The canopy opens only a frame later.
    AircraftLoaded(unit);
}

/// Behind a single item it would be a second one.
void HangarController::ShowOrHideUnit() const {
    if (_currentUnit && _currentUnit->Parts().Dissolver) _currentUnit->Parts().Dissolver->SetHidden(_isItemViewOn);
}

Routine HangarController::CustomizeNextFrame() {
    co_await NextFrame();
    SetAircraftCustomizeReady();
}

void HangarController::SetAircraftCustomizeReady() {
    SetLook(true);
}

void HangarController::SetAircraftFlyReady() {
    SetLook(false);
}

void HangarController::SetLook(bool isOpen) {
    // Without a model there is nothing to animate. The wish is not remembered, so it must be
    // repeated once the model is there.
    if (!_currentUnit || !_currentUnit->Doll()) return;
    auto state = isOpen ? AircraftPartAnimationState::On : AircraftPartAnimationState::Off;
    Animator& animator = *_currentUnit->DataHolder().Animator();
    animator.SetInteger(CanopyState, int(state));
    animator.SetInteger(WeaponState, int(state));
    // Ready to fly, the engine runs at full throttle, which is 1.
    _currentUnit->AircraftData()->FlightInput()->Throttle = isOpen ? 0 : 1;
}

void HangarController::UnloadAircraft() {
    if (!_currentUnit) return;
    Unit& unit = *_currentUnit;
    _customizeCoroutine.Stop();
    // A unit that is given up while it still loads must not announce itself as loaded afterwards.
    unit.OnInitialized.Unsubscribe(this, &HangarController::OnAircraftInitialized);
    // Listeners are told while the unit is whole and still the current one, so they can
    // unsubscribe from it and clear what they built for it.
    DestroyingAircraft(unit);
    if (Dissolver* dissolver = unit.Parts().Dissolver.Get()) {
        // The destruction is bound to the unit's own object and waits for the end of the fade. The
        // old aircraft can thus fade out while the next one is already being created.
        dissolver->OnHidden.Subscribe(&unit.Object(), &SceneObject::Destroy);
        dissolver->Hide();
    } else {
        unit.Object().Destroy();
    }
    // The unit is forgotten at once, even if it is still fading, so a second call does nothing.
    _currentUnit = nullptr;
}

// ---- single items ----

ItemControl& HangarController::ItemView() const {
    return *_itemControl;
}

void HangarController::LoadItemDoll(const std::shared_ptr<Reward>& reward) {
    // The view goes on before the load starts, so the aircraft on the platform begins to fade
    // without waiting for the item's model.
    SwitchItemView(true);
    _itemControl->LoadItemDoll(*reward);
}

void HangarController::LoadItemDoll(const std::shared_ptr<Aircraft>& aircraft) {
    SwitchItemView(true);
    _itemControl->LoadItemDoll(*aircraft);
}

void HangarController::LoadItemDoll(const std::shared_ptr<Weapon>& weapon) {
    SwitchItemView(true);
    _itemControl->LoadItemDoll(*weapon);
}

void HangarController::SwitchItemView(bool isOn) {
    if (_itemControl) _itemControl->SwitchItemView(isOn);
    // ShowOrHideUnit reads this flag, so it has to be set first.
    _isItemViewOn = isOn;
    ShowOrHideUnit();
}

}  // namespace Corvane::Falvora::Effects
