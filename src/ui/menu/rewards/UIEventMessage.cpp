/*
 * Shows the event's prizes and remembers that the player has seen them. Prizes are drawn on
 * opening from what the roulette service holds, and again whenever the server sends a list. Both
 * ways out go through the state manager's GoBack.
 */
#include "ui/menu/rewards/UIEventMessage.h"

#include "core/settings/PlayerPreferences.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "ui/menu/rewards/EventRewards.h"

namespace Corvane::Falvora::UI {

void UIEventMessage::Describe(Type<UIEventMessage>& type) {
    type.Fields<&UIEventMessage::_rewardItems>();
    type.Operations<&UIEventMessage::Close, &UIEventMessage::OpenPanel>();
}

void UIEventMessage::Init(RouletteService& rouletteService, TablesManager& tablesManager,
                          ShopViewSettings& shopViewSettings, DynamicServer& server) {
    _rouletteService = &rouletteService;
    _tablesManager = &tablesManager;
    _shopViewSettings = &shopViewSettings;
    server.OnRouletteItemsReceived.Subscribe(this, &UIEventMessage::OnRouletteItems);
}

void UIEventMessage::Show(bool animated) {
    Base::Show(animated);
    ShowRewards(_rouletteService->RouletteRewards());
}

void UIEventMessage::Hide(bool animated) {
    Base::Hide(animated);
    // The event's name is part of the key, so an event with another name starts with its own flag
    // unset.
    World::Need<Preferences>().SetInt(PlayerPreferences::IS_EVENT_SHOWN + _rouletteService->Period().Name, 1);
}

void UIEventMessage::ShowRewards(const ChestRewardList& rewards) {
    EventRewards::Fill(_rewardItems, rewards, EventRewards::Order::AircraftFirst, *_shopViewSettings, *_tablesManager);
}

void UIEventMessage::Close() {
    // A press that comes when the panel is no longer shown must not take the player back a further
    // step.
    if (Shown()) _stateManager->GoBack();
}

/// The wheel takes the announcement's place: no way back leads through here.
void UIEventMessage::OpenPanel() {
    if (!Shown()) return;
    // The wheel has to be in the history before GoBack, which then lands on it instead of on the
    // panel before.
    _stateManager->InjectHistory(UiPanel::Roulette, true);
    _stateManager->GoBack();
}

}  // namespace Corvane::Falvora::UI
