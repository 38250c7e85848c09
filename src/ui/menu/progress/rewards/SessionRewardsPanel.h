#pragma once

#include "data/DynamicServer.h"
#include "data/IStaticDataAccessor.h"
#include "data/profile/PlayerProfile.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/menu/progress/rewards/SessionRewardItem.h"

namespace Corvane::Falvora::UI {

/// Today's rewards for time in the game. The player takes those that are ready.
class SessionRewardsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<SessionRewardsPanel>& type);
    void Init(PlayerProfile& profile, ShopViewSettings& viewSettings, TablesManager& tables,
              IStaticDataAccessor& staticData, DynamicServer& server, IProfileManager& profileManager,
              AnalyticsService& analytics);

    /// One at a time: nothing more is sent until the server has answered.
    void ReceiveItem(int index);
    void GoBack();

    void Show(bool animated) override;
    void OnFrame() override;

private:
    void OnSessionRewardReceived(const std::shared_ptr<UserSessionReward>&) { Renew(); }
    /// A refused claim may be tried again.
    void OnServerError(VessikError, const std::string&) { _waitingForResponse = false; }
    void Renew();
    void InitializeRewards();
    Routine KeepCurrent();

    Ref<SceneObject> _rewardsContainer, _noRewards;
    Ref<SessionRewardItem> _sessionRewardItem;
    Ref<Text> _timer;

    std::vector<std::shared_ptr<SessionReward>> _rewards;
    std::shared_ptr<SessionReward> _sessionReward;  // the first that he hasn't received
    TimeLeftText _timeLeft;
    RoutineHandle _updatePanel;
    bool _waitingForResponse = false;

    PlayerProfile* _profile = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    TablesManager* _tables = nullptr;
    IStaticDataAccessor* _staticData = nullptr;
    DynamicServer* _server = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
