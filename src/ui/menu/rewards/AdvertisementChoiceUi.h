#pragma once

#include "data/rooms/RoomManager.h"
#include "services/adverts/AdvertisementService.h"
#include "ui/menu/rewards/AdvertisementRewardOption.h"

namespace Corvane::Falvora::UI {

/// The player picks the reward for which he will watch an advert. The panel closes when no more can be shown.
class AdvertisementChoiceUi : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<AdvertisementChoiceUi>& type);
    void Init(AdvertisementService& advertisementService, RoomManager& roomManager, AnalyticsService& analytics,
              IAdverts& adverts);

    void ChooseReward(const AdvertisementRewardOption& option);
    void Close();

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnFrame() override;

private:
    void Setup();
    void OnAdsUpdated();
    void OnAdsFinished(AdvertisementResult);
    void OnVideoStarted(const std::string&);

    Ref<AdvertisementRewardOption> _rewardOptionUiTemplate;  // the first in the options' container
    Ref<SceneObject> _videoScreen;  // fills the time of an advert where the platform has none to show

    AdvertisementService* _advertisementService = nullptr;
    RoomManager* _roomManager = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
