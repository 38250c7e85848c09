#include "ui/menu/rewards/AdvertisementChoiceUi.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "engine/input/Input.h"

namespace Corvane::Falvora::UI {

void AdvertisementChoiceUi::Describe(Type<AdvertisementChoiceUi>& type) {
    type.Fields<&AdvertisementChoiceUi::_rewardOptionUiTemplate, &AdvertisementChoiceUi::_videoScreen>();
    type.Operations<&AdvertisementChoiceUi::Close>();
}

void AdvertisementChoiceUi::Init(AdvertisementService& advertisementService, RoomManager& roomManager,
                                 AnalyticsService& analytics, IAdverts& adverts) {
    _advertisementService = &advertisementService;
    _roomManager = &roomManager;
    _analytics = &analytics;
    advertisementService.OnAdsUpdated.Subscribe(this, &AdvertisementChoiceUi::OnAdsUpdated);
    advertisementService.OnAdsFinished.Subscribe(this, &AdvertisementChoiceUi::OnAdsFinished);
    adverts.OnDisplayed.Subscribe(this, &AdvertisementChoiceUi::OnVideoStarted);
}

void AdvertisementChoiceUi::Show(bool animated) {
    Base::Show(animated);
    Setup();
}

void AdvertisementChoiceUi::Hide(bool animated) {
    Base::Hide(animated);
    _roomManager->RewardDuplicationProcessed = true;
}

/// The back key doesn't cut an advert short.
void AdvertisementChoiceUi::OnFrame() {
    if (_videoScreen->IsActiveSelf()) Input::Current().TakeBack();
}

void AdvertisementChoiceUi::Setup() {
    constexpr std::size_t MostOptions = 4;
    std::vector<std::pair<std::shared_ptr<Reward>, AdvertisementService::Template>> choices;
    if (_roomManager->LastBattleReward() && !_roomManager->RewardDuplicationProcessed) {
        auto boost = _advertisementService->TryGetAnyAvailableTemplateFor(AdvertisementTarget::BattleReward);
        if (boost && !boost->Rewards.empty()) choices.emplace_back(boost->Rewards.front(), boost);
    }
    auto adverts = _advertisementService->GetAllAvailableTemplateFor(AdvertisementTarget::MainMenu);
    std::ranges::stable_sort(adverts, {}, [](auto& advert) { return advert->Id; });
    for (auto& advert : adverts)
        for (auto& reward : advert->Rewards) choices.emplace_back(reward, advert);
    choices.resize(std::min(choices.size(), MostOptions));

    SceneObject* container = _rewardOptionUiTemplate->Object().Parent();
    auto options = SceneObjectUtils::SetElementList(int(choices.size()), container, _rewardOptionUiTemplate.Get());
    for (std::size_t i = 0; i < choices.size(); ++i) options[i]->Setup(choices[i].first, choices[i].second);
}

void AdvertisementChoiceUi::ChooseReward(const AdvertisementRewardOption& option) {
    if (!Shown()) return;
    _analytics->LogAdvertisement(*option.AdvertisementTemplate(), "click", _advertisementService->TicketsLeft());
    _advertisementService->ShowAdvertisement(option.AdvertisementTemplate(), option.Reward());
}

void AdvertisementChoiceUi::Close() {
    if (Shown() && !_stateManager->IsSwitching()) _stateManager->GoBack();
}

void AdvertisementChoiceUi::OnVideoStarted(const std::string&) {
    _videoScreen->SetActive(true);
}

void AdvertisementChoiceUi::OnAdsFinished(AdvertisementResult) {
    _videoScreen->SetActive(false);
    OnAdsUpdated();
}

void AdvertisementChoiceUi::OnAdsUpdated() {
    if (!Shown() || _videoScreen->IsActiveSelf()) return;
    Setup();
    if (!_advertisementService->CanShowAdvertisementAt(AdvertisementTarget::MainMenu)) Close();
}

}  // namespace Corvane::Falvora::UI
