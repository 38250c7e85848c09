#pragma once

#include "services/roulette/RouletteService.h"
#include "ui/menu/UIRewardItem.h"

namespace Corvane::Falvora::UI {

/// Announces the event with its prizes, and leads to the wheel. However the player leaves it, the hub doesn't open it
/// again for this event.
class UIEventMessage : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<UIEventMessage>& type);
    void Init(RouletteService& rouletteService, TablesManager& tablesManager, ShopViewSettings& shopViewSettings,
              DynamicServer& server);

    void Close();
    void OpenPanel();

    void Show(bool animated) override;
    void Hide(bool animated) override;

private:
    void ShowRewards(const ChestRewardList& rewards);
    void OnRouletteItems(const ChestRewardList& rewards, int) { ShowRewards(rewards); }

    std::vector<Ref<UIRewardItem>> _rewardItems;
    RouletteService* _rouletteService = nullptr;
    TablesManager* _tablesManager = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;
};

}  // namespace Corvane::Falvora::UI
