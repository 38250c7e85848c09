#include "battle/weapons/WeaponEquipBase.h"

#include "battle/weapons/WeaponController.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::Battle {

// ---- pylon ----

void WeaponPylon::Describe(Type<WeaponPylon>& type) {
    using Self = WeaponPylon;
    type.Fields<&Self::CanReload, &Self::mWeaponParts, &Self::_showPylonsAlways, &Self::_showForcepts,
                &Self::_forceptsWidth>();
}

void WeaponPylon::Setup(WeaponController& controller) {
    _weaponController = &controller;
    _partsReload.assign(mWeaponParts.size(), 0);
    ShowPylon(_showPylonsAlways);
}

void WeaponPylon::Fire() {
    if (mWeaponParts.empty()) return;
    const auto part = std::size_t(_currentPartId);
    mWeaponParts[part]->SetActive(false);
    _partsReload[part] = 0;
    _currentPartId = int((part + 1) % mWeaponParts.size());
}

void WeaponPylon::ShowPylon(bool show) {
    Object().SetActive(show);
}

void WeaponPylon::OnFrame() {
    if (!CanReload || !_weaponController || !_weaponController->WeaponStatus().HaveAmmo()) return;
    const float reloadTime = _weaponController->GetMagnitudeOfReloadSpeed() * float(_partsReload.size());
    for (std::size_t i = 0; i < _partsReload.size(); ++i) {
        if (_partsReload[i] <= reloadTime) {
            _partsReload[i] += Time::Delta();
        } else if (!mWeaponParts[i]->IsActiveSelf()) {
            mWeaponParts[i]->SetActive(true);
        }
    }
}

// ---- muzzle ----

void WeaponMuzzle::Describe(Type<WeaponMuzzle>& type) {
    type.Fields<&WeaponMuzzle::mWeapon, &WeaponMuzzle::mMuzzles>();
}

void WeaponMuzzle::OnValidate() {
    if (!mWeapon) mWeapon = Object().GetAbove<WeaponEquipBase>();
}

void WeaponMuzzle::PlayMuzzle() {
    if (!mWeapon) return;
    for (auto& muzzle : mMuzzles) muzzle->Emit(1);
}

void WeaponMuzzle::PlaySingleMuzzle() {
    for (auto& muzzle : mMuzzles) muzzle->Play();
}

// ---- weapons ----

void WeaponEquipBase::Describe(Type<WeaponEquipBase>& type) {
    using Self = WeaponEquipBase;
    type.Field<&Self::_firePoints>("FirePoints");
    type.Field<&Self::_pylon>("Pylon");
    type.Fields<&Self::mMuzzle, &Self::mFireAudioSource, &Self::mEffectsAudioSource, &Self::mFireSound,
                &Self::mOverheatSound, &Self::mCooledSound>();
}

void WeaponEquipBase::OnValidate() {
    if (!_pylon) _pylon = Object().GetBelow<WeaponPylon>(true);
}

void WeaponEquipBase::Setup(Battle::WeaponController& controller) {
    _weaponController = &controller;
    if (_pylon) _pylon->Setup(controller);
}

void Cannon::Describe(Type<Cannon>& type) {
    type.Field<&Cannon::_tracers>("Tracers");
}

void Cannon::Setup(Battle::WeaponController& controller) {
    WeaponEquipBase::Setup(controller);
    if (_tracers) _tracers->SetStartSpeed(PROJECTILE_SPEED);
    if (!FireAudioSource() || FireSound().empty()) return;
    FireAudioSource()->clip = FireSound().front();  // of a burst without end
    FireAudioSource()->isLooping = true;
}

}  // namespace Corvane::Falvora::Battle
