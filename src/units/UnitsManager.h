#pragma once

#include "core/ICoroutineRunner.h"
#include "presentation/dolls/DollsManager.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora::Units {

/// The common part of all who create units: battles offline and online, and the hangar. In this order:
///
///     Unit& unit = CreateUnit();
///     unit.SetIdProvider(...); unit.SetEventsManager(...);  and its place
///     InitUnit(unit, item, controlType, userId);
///
/// The unit then waits for its visual model, gets it, gets the controllers of its control type a frame later, and is
/// initialised.
class UnitsManager : public Tracked, public IEntitiesCreator {
public:
    /// The bare unit.
    virtual Unit& CreateUnit();
    using IEntitiesCreator::CreateUnit;

    void InitUnit(Unit& result, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType, int userId);
    void InitUnit(Unit& result, std::shared_ptr<Structure> structure, UnitControlType controlType, int userId);
    void InitUnit(Unit& result, std::shared_ptr<AirDefence> airDefence, UnitControlType controlType, int userId);
    void InitUnit(Unit& result, std::shared_ptr<Mothership> mothership, MothershipModel model,
                  UnitControlType controlType, int userId);

    const Ref<Unit>* FindMadeOf(const std::shared_ptr<const ItemModel>& item) const override {
        return _made.Find(item);
    }

    // Projectiles come to life in the same way, but nobody is told.
    Projectile& CreateProjectile();
    using IEntitiesCreator::CreateProjectile;
    void InitProjectile(Projectile& projectile, std::shared_ptr<Weapon> weapon, UnitControlType projectileControlType);

protected:
    /// `unitTemplate` is the path of a template with a `Unit`.
    UnitsManager(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager, std::string_view unitTemplate);

private:
    DollsManager::DollCallback StartWithDoll(Unit& unit);
    Routine StartUnit(Ref<Unit> unit, DollsManager::Doll model);
    Routine StartProjectile(Ref<Projectile> projectile, UnitControlType controlType, DollsManager::Doll model);

    ICoroutineRunner& _coroutineRunner;
    DollsManager& _dollsManager;
    std::shared_ptr<Template> _unitTemplate, _projectileTemplate;
    Dictionary<std::shared_ptr<const ItemModel>, Ref<Unit>> _made;
};

}  // namespace Corvane::Falvora::Units
