#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Battle {

class WeaponController;
class WeaponEquipBase;

/// Shows what ammunition hangs on a weapon's mount.
class WeaponPylon : public Component {
public:
    void Setup(WeaponController& controller);
    /// The next part is gone.
    void Fire();
    void ShowPylon(bool show);

    /// There is ammunition left for this pylon: what was fired appears again after a while.
    bool CanReload = false;
    // How the weapon lies on a cart in the hangar.
    bool ShowForcepts() const { return _showForcepts; }
    float ForceptsWidth() const { return _forceptsWidth; }

    void OnFrame() override;
    static void Describe(Type<WeaponPylon>& type);

private:
    std::vector<Ref<SceneObject>> mWeaponParts;
    bool _showPylonsAlways = true;
    bool _showForcepts = true;
    float _forceptsWidth = 0.1f;

    Ref<WeaponController> _weaponController;
    std::vector<float> _partsReload;  // seconds since each part was fired
    int _currentPartId = 0;
};

/// The flash at a weapon's muzzles.
class WeaponMuzzle : public Component {
public:
    void PlayMuzzle();
    void PlaySingleMuzzle();

    void OnValidate() override;
    static void Describe(Type<WeaponMuzzle>& type);

private:
    Ref<WeaponEquipBase> mWeapon;
    std::vector<Ref<ParticleSystem>> mMuzzles;
};

/// One model of a weapon as it hangs on a unit: what its controller aims, shows and plays.
class WeaponEquipBase : public Component {
public:
    using ClipList = std::vector<std::shared_ptr<SoundClip>>;

    virtual void Setup(WeaponController& controller);
    /// None before it is mounted.
    Battle::WeaponController* WeaponController() const { return _weaponController.Get(); }

    /// Where projectiles leave it.
    const std::vector<Ref<SceneObject>>& FirePoints() const { return _firePoints; }
    // Each may be none.
    WeaponPylon* Pylon() const { return _pylon.Get(); }
    WeaponMuzzle* Muzzle() const { return mMuzzle.Get(); }
    AudioSource* FireAudioSource() const { return mFireAudioSource.Get(); }
    AudioSource* EffectsAudioSource() const { return mEffectsAudioSource.Get(); }
    const ClipList& FireSound() const { return mFireSound; }  // any of them
    const std::shared_ptr<SoundClip>& OverheatSound() const { return mOverheatSound; }
    const std::shared_ptr<SoundClip>& CooledSound() const { return mCooledSound; }

    void OnValidate() override;
    static void Describe(Type<WeaponEquipBase>& type);

private:
    std::vector<Ref<SceneObject>> _firePoints;
    Ref<WeaponPylon> _pylon;
    Ref<WeaponMuzzle> mMuzzle;
    Ref<AudioSource> mFireAudioSource, mEffectsAudioSource;
    ClipList mFireSound;
    std::shared_ptr<SoundClip> mOverheatSound, mCooledSound;
    Ref<Battle::WeaponController> _weaponController;
};

class Cannon : public WeaponEquipBase {
public:
    using Base = WeaponEquipBase;
    static constexpr float PROJECTILE_SPEED = 1000;  // m/s, of the tracers and for the lead

    void Setup(Battle::WeaponController& controller) override;
    static void Describe(Type<Cannon>& type);

private:
    Ref<ParticleSystem> _tracers;
};

class Missiles : public WeaponEquipBase {
public:
    using Base = WeaponEquipBase;
};

}  // namespace Corvane::Falvora::Battle
