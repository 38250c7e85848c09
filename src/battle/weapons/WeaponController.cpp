#include "battle/weapons/WeaponController.h"

#include "engine/anim/Animator.h"
#include "engine/sound/AudioSource.h"
#include "presentation/dolls/DollDataHolder.h"
#include "presentation/effects/Dissolver.h"

namespace Corvane::Falvora::Battle {

template <class T>
static int NextWeaponPart(int current, const std::vector<T>& parts) {
    return current + 1 < int(parts.size()) ? current + 1 : 0;
}

void WeaponController::Init(DollsManager& dollsManager, IEntitiesCreator* entitiesCreator, RoomManager& roomManager) {
    _entitiesCreator = entitiesCreator;
    _dollsManager = &dollsManager;
    _roomManager = &roomManager;
}

IEntitiesCreator& WeaponController::EntitiesCreator() const {
    if (!_entitiesCreator) throw InvalidOperationError("Nobody creates projectiles in this scene");
    return *_entitiesCreator;
}

bool WeaponController::IsRemote() const {
    const UnitControlType control = _unit->Data()->Status().controlType;
    return control == UnitControlType::AircraftRemote || control == UnitControlType::StructureRemote ||
           control == UnitControlType::MothershipRemote;
}

// ---- mounting ----

void WeaponController::Setup(Units::Unit& unit, const ItemSlot& slot, std::shared_ptr<Model::Weapon> weapon) {
    _unit = &unit;
    _weapon = std::move(weapon);
    _status = unit.Data()->Status().WeaponStatus.At(_weapon);
    Animator = unit.DataHolder().Animator();
    _currentItemSlot = slot;
    for (const Ref<SceneObject>& mountPoint : slot.MountPoints()) {
        _dollsManager->LoadDoll(*_weapon, {this, [this, mountPoint](const DollsManager::Doll& model) {
                                               if (model && mountPoint && IsStillInSlot())
                                                   MountModel(*mountPoint, *model);
                                           }});
    }
}

void WeaponController::Setup(Units::Unit& unit, WeaponEquipBase& weaponScript, std::shared_ptr<Model::Weapon> weapon) {
    _unit = &unit;
    _weapon = std::move(weapon);
    _status = unit.Data()->Status().WeaponStatus.At(_weapon);
    ManageWeaponScript(weaponScript);
}

/// The player may have fitted another one while the model was loading.
bool WeaponController::IsStillInSlot() const {
    if (_unit->IsDestroyed()) return false;
    const auto* fitted = _unit->AircraftData()->Profile()->Weapons.Find(_currentItemSlot->SlotId());
    return fitted && *fitted == _weapon;
}

void WeaponController::MountModel(SceneObject& mountPoint, const Template& model) {
    for (WeaponEquipBase* present : mountPoint.GetAllBelow<WeaponEquipBase>()) {
        const WeaponController* owner = present->WeaponController();
        if (!owner || owner->IsDestroyed()) present->Object().Destroy();  // the unit has changed hands
    }
    SceneObject& mounted = GetWorld().Instantiate(model, {.parent = &mountPoint, .local = Pose()});
    if (Dissolver* whole = _unit->Parts().Dissolver.Get()) {
        auto& part = mounted.Add<Dissolver>();
        whole->RegisterChild(part);
        part.Show();
        _weaponDissolvers.push_back(&part);
    }
    if (auto* weaponScript = mounted.Get<WeaponEquipBase>()) ManageWeaponScript(*weaponScript);
}

void WeaponController::OnDestroy() {
    for (const Ref<Dissolver>& part : _weaponDissolvers)
        if (part && _unit->Parts().Dissolver) _unit->Parts().Dissolver->UnregisterChild(*part);
}

void WeaponController::ManageWeaponScript(WeaponEquipBase& weaponScript) {
    Weapons.push_back(&weaponScript);
    weaponScript.Setup(*this);
    if (weaponScript.Pylon()) Pylons.push_back(weaponScript.Pylon());
    FirePoints.insert(FirePoints.end(), weaponScript.FirePoints().begin(), weaponScript.FirePoints().end());
}

WeaponEquipBase* WeaponController::CurrentWeapon() const {
    const auto current = std::size_t(CurrentWeaponIndex);
    return current < Weapons.size() ? Weapons[current].Get() : nullptr;
}

float WeaponController::GetMagnitudeOfReloadSpeed() const {
    return _weapon->ReloadPeriod() * float(Pylons.size());
}

// ---- each frame ----

void WeaponController::OnFrame() {
    UpdateReloading();
    if (_weapon->Overheat() > 0 && !IsRemote()) UpdateOverheat();
    if (!IsSelected()) return;
    UpdateTargeting();
    UpdateAnimation();
    UpdateFiring();
}

bool WeaponController::IsSelected() const {
    const StatusData& status = _unit->Data()->Status();
    return _weapon == status.PrimaryWeapon() || _weapon == status.SecondaryWeapon();
}

bool WeaponController::IsFireRequested() const {
    if (_roomManager->Finished()) return false;  // though some still hold their triggers
    UnitData& data = *_unit->Data();
    return (_weapon == data.Status().PrimaryWeapon() && data.BattleInput().FirePrimary) ||
           (_weapon == data.Status().SecondaryWeapon() && data.BattleInput().FireSecondary);
}

bool WeaponController::IsFiring() const {
    return IsFireRequested() && _status->HaveAmmo() && !_status->IsOverheated();
}

void WeaponController::UpdateFiring() {
    _status->FireTimer += Time::Delta();
    if (IsFireRequested() && _status->CanFire() && IsMounted()) {
        _status->FireTimer -= _weapon->FireDelay();
        Shoot();
    } else {
        _status->FireTimer = std::clamp(_status->FireTimer, 0.0f, _weapon->FireDelay());
    }
}

void WeaponController::UpdateOverheat() {
    const bool isCooling = !IsFireRequested() || _status->IsOverheated();
    const float rate = isCooling ? -_weapon->Cooling() : _weapon->Overheat();
    _status->Temperature = Clamp01(_status->Temperature + rate * Time::Delta());
    if (!_status->Overheated && _status->Temperature >= 1) {
        _status->Overheated = true;
        OnOverheat();
    } else if (_status->Overheated && _status->Temperature <= 0) {
        _status->Overheated = false;
        OnCooled();
    }
}

void WeaponController::OnOverheat() {
    if (WeaponEquipBase* weapon = CurrentWeapon()) PlayEffect(weapon->OverheatSound());
}

void WeaponController::OnCooled() {
    if (WeaponEquipBase* weapon = CurrentWeapon()) PlayEffect(weapon->CooledSound());
}

void WeaponController::PlayEffect(const std::shared_ptr<SoundClip>& sound) {
    AudioSource* source = CurrentWeapon()->EffectsAudioSource();
    if (source && sound) source->PlayOnce(sound);
}

void WeaponController::Shoot() {
    CurrentFirePointIndex = NextWeaponPart(CurrentFirePointIndex, FirePoints);
    CurrentPylonIndex = NextWeaponPart(CurrentPylonIndex, Pylons);
    CurrentWeaponIndex = NextWeaponPart(CurrentWeaponIndex, Weapons);
    if (!Pylons.empty()) {
        CurrentPylon().Fire();
        CurrentPylon().CanReload = int(Pylons.size()) < _status->TotalAmmo();
    }
    for (auto& weapon : Weapons)
        if (WeaponMuzzle* muzzle = weapon->Muzzle()) muzzle->PlayMuzzle();
    if (_weapon->ClipSize() > 0 && !IsRemote()) --_status->AmmoInClip;
    if (!_status->HaveAmmo()) _unit->EventsManager().WeaponNoAmmo(*this);
    _unit->EventsManager().WeaponShoot(*this);
}

void WeaponController::Restock(int inStorage) {
    _status->AmmoInStorage = inStorage;
    for (auto& pylon : Pylons) pylon->CanReload = int(Pylons.size()) <= _status->TotalAmmo();
}

// ---- selection ----

void WeaponController::SetSelected(bool selected) {
    if (!_currentItemSlot) return;
    _status->FireTimer -= _weapon->FireDelay();  // the change takes one shot's time
    if (!_currentItemSlot->AnimationName().empty() && Animator)
        Animator->SetBool(_currentItemSlot->AnimationName(), selected);
}

}  // namespace Corvane::Falvora::Battle
