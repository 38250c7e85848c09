#pragma once

#include <optional>

#include "battle/weapons/WeaponEquipBase.h"
#include "data/rooms/RoomManager.h"
#include "presentation/dolls/DollsManager.h"
#include "units/IEntitiesCreator.h"
#include "units/ItemSlot.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Battle {

/// Drives one weapon of a unit: hangs its models on the unit, decides in every frame whether it fires, heats and cools
/// it, and tells the unit's event manager of shots and hits. It sits on the unit's object. The kinds differ in what a
/// shot does.
class WeaponController : public Component {
public:
    void Init(DollsManager& dollsManager, IEntitiesCreator* entitiesCreator, RoomManager& roomManager);

    /// An aircraft's: a model on each of the slot's mount points, as soon as it is loaded.
    void Setup(Units::Unit& unit, const ItemSlot& slot, std::shared_ptr<Model::Weapon> weapon);
    /// That of a structure: the model is a part of the unit's own.
    void Setup(Units::Unit& unit, WeaponEquipBase& weaponScript, std::shared_ptr<Model::Weapon> weapon);

    Units::Unit* Unit() const { return _unit.Get(); }
    const std::shared_ptr<Model::Weapon>& Weapon() const { return _weapon; }
    Model::WeaponStatus& WeaponStatus() const { return *_status; }
    /// None for structures.
    const ItemSlot* GetSlot() const { return _currentItemSlot ? &*_currentItemSlot : nullptr; }
    /// The weapon on whose model the last shot was seen, or none.
    WeaponEquipBase* CurrentWeapon() const;
    /// The trigger is held, and nothing speaks against it but the time between two shots.
    bool IsFiring() const;
    float GetMagnitudeOfReloadSpeed() const;  // seconds

    /// Told when it becomes the unit's primary or secondary weapon, or ends to be it.
    virtual void SetSelected(bool selected);
    /// Pylons that had nothing left to show get theirs, too.
    void Restock(int inStorage);
    /// A shot has damaged a unit.
    void WeaponHit() { _unit->EventsManager().WeaponHit(*this); }

    void OnFrame() override;
    void OnDestroy() override;

protected:
    virtual void UpdateTargeting() {}
    virtual void UpdateFiring();
    virtual void UpdateOverheat();
    virtual void OnOverheat();
    virtual void OnCooled();
    virtual void UpdateReloading() {}
    virtual void UpdateAnimation() {}
    /// The kinds call this first and then do what their shots do.
    virtual void Shoot();
    /// Its models have all that a shot needs.
    virtual bool IsMounted() const { return true; }
    /// Another client runs the unit and works out what its shots do, and when it has to cool or reload; here they are
    /// only seen and heard.
    bool IsRemote() const;
    IEntitiesCreator& EntitiesCreator() const;

    /// Need a list that isn't empty.
    SceneObject& CurrentFirePoint() const { return *FirePoints[std::size_t(CurrentFirePointIndex)]; }
    WeaponPylon& CurrentPylon() const { return *Pylons[std::size_t(CurrentPylonIndex)]; }

    // Of all mounted models, in the order in which they came.
    std::vector<Ref<SceneObject>> FirePoints;
    std::vector<Ref<WeaponPylon>> Pylons;
    std::vector<Ref<WeaponEquipBase>> Weapons;
    int CurrentPylonIndex = 0, CurrentFirePointIndex = 0, CurrentWeaponIndex = 0;
    Ref<Kite::Animator> Animator;  // of the unit's model

private:
    void MountModel(SceneObject& mountPoint, const Template& model);
    void ManageWeaponScript(WeaponEquipBase& weaponScript);
    bool IsStillInSlot() const;
    bool IsSelected() const;
    bool IsFireRequested() const;
    void PlayEffect(const std::shared_ptr<SoundClip>& sound);

    Ref<Units::Unit> _unit;
    std::shared_ptr<Model::Weapon> _weapon;
    std::shared_ptr<Model::WeaponStatus> _status;  // the unit's
    std::optional<ItemSlot> _currentItemSlot;
    std::vector<Ref<Dissolver>> _weaponDissolvers;  // of the mounted models, where the unit has one
    DollsManager* _dollsManager = nullptr;
    IEntitiesCreator* _entitiesCreator = nullptr;
    RoomManager* _roomManager = nullptr;
};

}  // namespace Corvane::Falvora::Battle
