#include "ui/battle/BattleUiStateManager.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Corvane::Falvora::UI {

void BattleUiStateManager::OnStart() {
    OnStateChanged.Subscribe(this, &BattleUiStateManager::OnSwitched);
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &BattleUiStateManager::OnPlayerSpawn);
    if (Unit* player = _unitsHolder->Player()) OnPlayerSpawn(nullptr, *player);
    RequestState(UiPanel::Initializing, UiStateSwitchMode::Instant);
}

void BattleUiStateManager::OnPlayerSpawn(Unit*, Unit& unit) {
    if (&unit != _unitsHolder->Player()) return;
    if (_player) _player->EventsManager().OnDie.Unsubscribe(this, &BattleUiStateManager::OnDie);
    _player = &unit;
    unit.EventsManager().OnDie.Subscribe(this, &BattleUiStateManager::OnDie);
    RequestState(UiPanel::FreeFlightHud, UiStateSwitchMode::Animation);
}

void BattleUiStateManager::OnDie(Unit& unit) {
    unit.EventsManager().OnDie.Unsubscribe(this, &BattleUiStateManager::OnDie);
    _player = nullptr;
    RequestState(UiPanel::Dead, UiStateSwitchMode::Animation);
}

void BattleUiStateManager::RequestState(UiPanel state, UiStateSwitchMode mode) {
    if (IsSwitching()) {
        _waitingRequest = {state, mode};
    } else {
        ChangeState(state, mode);
    }
}

void BattleUiStateManager::OnSwitched(UiPanel, UiPanel) {
    if (auto request = std::exchange(_waitingRequest, std::nullopt)) RequestState(request->state, request->mode);
}

// ---- forced companions ----

bool BattleUiStateManager::IsForced(UiPanel panel, bool state) const {
    const bool* forced = _additionalPanelForcedStates.Find(panel);
    return forced && *forced == state;
}

void BattleUiStateManager::ShowAdditionalPanel(UiPanel id, bool animatePanels) {
    if (!IsForced(id, false)) Base::ShowAdditionalPanel(id, animatePanels);
}

void BattleUiStateManager::HideAdditionalPanel(UiPanel id, bool animatePanels) {
    if (!IsForced(id, true)) Base::HideAdditionalPanel(id, animatePanels);
}

void BattleUiStateManager::SetPanelForcedState(UiPanel panel, bool state) {
    _additionalPanelForcedStates[panel] = state;
    if (IsPanelOpenedNow(panel) == state) return;
    if (state) {
        ShowAdditionalPanel(panel, false);
    } else {
        HideAdditionalPanel(panel, false);
    }
}

// ---- all panels ----

SceneObject* BattleUiStateManager::GetPanelByName(std::string_view name) const {
    for (auto& child : Object().Children()) {
        if (child->Get<UiPanelBehaviour>() && child->Name().find(name) != std::string::npos) return child.get();
    }
    Log::Error("can not find panel with name " + std::string(name));
    return nullptr;
}

void BattleUiStateManager::HideAll() {
    for (auto& child : Object().Children()) {
        if (!child->Get<UiPanelBehaviour>()) continue;
        if (child->IsActive()) _listForShow.push_back(child.get());
        child->SetActive(false);
    }
}

void BattleUiStateManager::ShowAll() {
    for (auto& panel : _listForShow) panel->SetActive(true);
}

}  // namespace Corvane::Falvora::UI
