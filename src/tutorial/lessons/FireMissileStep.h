#pragma once

#include "tutorial/lessons/Lesson.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora::Tutorial {

/// Shows the player air defences on the ground, and has him dive at them, change to his rockets and fire a burst.
/// Whatever the rockets hit, the air defences are destroyed.
class FireMissileStep : public Lesson {
public:
    FireMissileStep(ICoroutineRunner& coroutineRunner, UiStateManager& stateManager, IEntitiesCreator& entitiesCreator,
                    BattleUnitsHolder& unitsHolder, TablesManager& tablesManager)
        : Lesson(coroutineRunner, stateManager, unitsHolder),
          _entitiesCreator(entitiesCreator),
          _tablesManager(tablesManager) {}

private:
    Routine Teach() override;
    Routine ShowAirDefences();
    Routine TeachDive(Ref<UITutorial> overlay);
    Routine Aim();
    Routine TeachWeaponChange();
    Routine TeachRockets();

    void PullOut();
    void SpawnAirDefences();
    void PrepareAirDefences();
    void DestroyAirDefences();
    /// With `isOn` no other slot can be pressed, and the selector stays open.
    static void OfferFirstSlotOnly(WeaponSelectorButton& selector, bool isOn);

    IEntitiesCreator& _entitiesCreator;
    TablesManager& _tablesManager;
    std::vector<Ref<Unit>> _airDefences;
    Vector3 _airDefenceShowPoint{0};  // their middle
    std::string _selectedSlot;
};

}  // namespace Corvane::Falvora::Tutorial
