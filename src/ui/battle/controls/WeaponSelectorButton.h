#pragma once

#include "battle/BattleUnitsHolder.h"
#include "engine/ui/Control.h"
#include "ui/battle/controls/WeaponSelectorSlot.h"

namespace Corvane::Falvora {
inline namespace UI {
class UiPanelBehaviour;
class UiStateManager;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Chooses the secondary weapon: from a strip that takes the place of the other buttons while it is open, or by keys.
class WeaponSelectorButton : public Component {
public:
    static void Describe(Type<WeaponSelectorButton>& type);
    void Init(BattleUnitsHolder& unitsHolder, ShopViewSettings& shopViewSettings, UiStateManager& stateManager);

    /// Opens or closes the strip.
    void ChangeSelectionState(bool on);
    bool IsSelectorActive() const;
    /// Also if nothing hangs there.
    void SelectWeaponInSlot(const std::string& slotId);
    Event<const std::string&> OnWeaponSlotSelected;

    // For lessons.
    void SetStateChangesLocked(bool isLocked) { _changeStateLocked = isLocked; }
    void SetBlinkerActive(bool isActive) { _tutorialBlinker->SetActive(isActive); }
    const std::vector<Ref<WeaponSelectorSlot>>& SelectorSlots() const { return _slots; }
    Button& CurrentWeaponButton() const { return *_currentWeaponButton; }

    void OnEnable() override { ChangeSelectionState(false); }
    void OnStart() override;
    void OnFrame() override;

private:
    void MoveToTheLeft();
    void OnPlayerUpdated(Unit* previous, Unit& current);
    void ShowSlots(const StatusData& status);
    void ReadKeys();

    Ref<Button> _currentWeaponButton;
    std::vector<Ref<SceneObject>> _onSelectionHideList, _onSelectionShowList;
    Ref<Rect> _selector;
    Ref<SceneObject> _tutorialBlinker;

    std::vector<Ref<WeaponSelectorSlot>> _slots;
    std::vector<Ref<UiPanelBehaviour>> _coveredPanels;  // hidden like those of the list, unless they are anyway
    ShopViewSettings* _shopViewSettings = nullptr;
    UiStateManager* _stateManager = nullptr;
    Input* _input = nullptr;
    Ref<Unit> _unit;
    int _avaliableWeapons = 0;
    bool _changeStateLocked = false;
};

}  // namespace Corvane::Falvora::UI
