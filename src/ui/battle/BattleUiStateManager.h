#pragma once

#include <optional>

#include "battle/BattleUnitsHolder.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// Leads the player through the screens of a battle: loading, looking on until it starts, then the choice of an
/// aircraft and the flight in turn. Its end is no state: the scores, which accompany them all, become the result
/// screen.
class BattleUiStateManager : public UiStateManager {
public:
    using Base = UiStateManager;
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    /// Like `ChangeState`, but the battle doesn't wait for animations: what is asked for during a switch follows it.
    void RequestState(UiPanel state, UiStateSwitchMode mode);

    void ShowAdditionalPanel(UiPanel id, bool animatePanels) override;
    void HideAdditionalPanel(UiPanel id, bool animatePanels) override;
    /// Keeps a companion shown or hidden from now on, whatever the states say.
    void SetPanelForcedState(UiPanel panel, bool state);
    /// All stays as it is until the next switch.
    void ResetForcedStates() { _additionalPanelForcedStates.Clear(); }

    /// The first that has been made and has this in its name, as they are drawn. None is an error in the log.
    SceneObject* GetPanelByName(std::string_view name) const;
    void HideAll();
    /// Brings back whatever `HideAll` has ever hidden.
    void ShowAll();

    bool CanShowQuestNotification() const override { return true; }

    void OnCreate() override { SetRootState(UiPanel::FreeFlightHud); }
    void OnStart() override;

private:
    struct Request {
        UiPanel state;
        UiStateSwitchMode mode;
    };

    void OnPlayerSpawn(Unit* previous, Unit& unit);
    void OnDie(Unit& unit);
    void OnSwitched(UiPanel, UiPanel);
    bool IsForced(UiPanel panel, bool state) const;

    BattleUnitsHolder* _unitsHolder = nullptr;
    Ref<Unit> _player;
    std::optional<Request> _waitingRequest;
    std::vector<Ref<SceneObject>> _listForShow;
    Dictionary<UiPanel, bool> _additionalPanelForcedStates;
};

}  // namespace Corvane::Falvora::UI
