/*
 * Takes a rewarded video from the player's choice to the report of his reward. ShowAdvertisement
 * stores the advert and the reward and asks the server; its confirmation starts the video, and the
 * provider's events end the course in HandleWatchIsOver or Fail, which tell the listeners, clear
 * the stored pair and load the next video. Ticket count and profiles come from the server and
 * decide what is available. CreatedDependencies must have run before ShowAdvertisement, which uses
 * the pointer set there.
 */
#include "services/adverts/AdvertisementService.h"

#include "data/StaticGameData.h"

namespace Corvane::Falvora::Services {

AdvertisementService::AdvertisementService(IStaticDataAccessor& staticData, AnalyticsService& analytics,
                                           IAdverts& adverts, PartnerSettings& settings)
    : _staticData(staticData), _analytics(analytics), _adverts(adverts), _settings(settings) {
    // Subscribed before Initialize, so that an answer that comes during that call isn't missed.
    // The other provider events are hooked up only in that answer.
    _adverts.OnInitialized.Subscribe(this, &AdvertisementService::OnSdkInitizlied);
    _adverts.SetKey(_settings.AdvertKey);
    _adverts.Initialize();
}

void AdvertisementService::CreatedDependencies(AdvertisementVessik& advertisementVessik) {
    _advertisementVessik = &advertisementVessik;
    advertisementVessik.OnTicketsUpdated.Subscribe(this, &AdvertisementService::OnTicketsUpdated);
    advertisementVessik.OnAdRpofilesUpdated.Subscribe(this, &AdvertisementService::OnAdRpofilesUpdated);
    advertisementVessik.OnAdShowConfirmed.Subscribe(this, &AdvertisementService::OnAdShowConfirmed);
}

// ---- what is available ----

const std::vector<AdvertisementService::Template>& AdvertisementService::AdvertisementsList() const {
    // The method returns a reference, so the empty list has to outlive the call.
    static const std::vector<Template> empty;
    const StaticGameData* data = _staticData.GameData();
    return data ? data->Advertisements : empty;
}

// No profile means no views yet, so then only the tickets count. With 2 tickets, a price of 1 and
// MaxViews 3, a WatchCount of 2 still passes and one of 3 doesn't.
bool AdvertisementService::IsAdvertisementAvaiable(const AdvertisementTemplate& advert) const {
    if (_ticketsLeft < advert.TicketPrice) return false;
    auto* profile = _advertisementProfiles.Find(advert.Id);
    return !profile || (*profile)->WatchCount < advert.MaxViews;
}

AdvertisementService::Template AdvertisementService::TryGetAnyAvailableTemplateFor(AdvertisementTarget target) const {
    auto adverts = GetAllAvailableTemplateFor(target);
    return adverts.empty() ? nullptr : adverts.front();
}

std::vector<AdvertisementService::Template> AdvertisementService::GetAllAvailableTemplateFor(
    AdvertisementTarget target) const {
    std::vector<Template> available;
    for (auto& advert : AdvertisementsList()) {
        if (advert->Target == target && IsAdvertisementAvaiable(*advert)) available.push_back(advert);
    }
    return available;
}

bool AdvertisementService::ProviderIsReady() const {
    return _adverts.IsRewardedReady(_settings.AdvertUnit) && _adverts.IsInitialized();
}

bool AdvertisementService::CanShowAdvertisementAt(AdvertisementTarget target) const {
    return ProviderIsReady() && TryGetAnyAvailableTemplateFor(target);
}

// ---- the course of one advert ----

void AdvertisementService::ShowAdvertisement(Template advert, std::shared_ptr<Reward> chosenReward) {
    if (!ProviderIsReady()) return _analytics.LogAdvertisement(*advert, "not_available", _ticketsLeft);
    _analytics.LogAdvertisement(*advert, "started", _ticketsLeft);
    // The parameter is empty after the move, so it is logged before and the id is read from the
    // member afterwards.
    _currentlyShowingAd = std::move(advert);
    _chosenReward = std::move(chosenReward);
    _advertisementVessik->RequestAdShow(_currentlyShowingAd->Id);
}

void AdvertisementService::ClearShow() {
    _currentlyShowingAd = nullptr;
    _chosenReward = nullptr;
}

void AdvertisementService::OnAdShowConfirmed(int) {
    ShowVideo();
}

void AdvertisementService::ShowVideo() {
    // Asked again, because the server's answer comes later than the check in ShowAdvertisement.
    if (ProviderIsReady()) _adverts.ShowRewarded(_settings.AdvertUnit);
}

/// Comes twice, with the reward and with the end of the video, in either order.
void AdvertisementService::HandleWatchIsOver() {
    // The first of the two calls clears the stored advert at its end, so the second stops here,
    // and the tickets and the reward are counted once.
    if (!_currentlyShowingAd) return;
    _analytics.LogAdvertisement(*_currentlyShowingAd, "watched", _ticketsLeft);
    // Taken off after logging, so the log has the count before the price: 3 tickets at a price of
    // 1 are logged as 3 and then become 2, until the server sends its own count.
    _ticketsLeft -= _currentlyShowingAd->TicketPrice;
    _advertisementVessik->ReportAdHasBeenShown(_currentlyShowingAd->Id, int(_chosenReward->RewardType),
                                               _chosenReward->DataValue1);
    OnAdsFinished(AdvertisementResult::VideoFinished);
    ClearShow();
    LoadRewardedAd();
}

void AdvertisementService::Fail() {
    OnAdsFinished(AdvertisementResult::VideoFailed);
    ClearShow();
    LoadRewardedAd();
}

// ---- what the server says ----

void AdvertisementService::OnTicketsUpdated(int tickets) {
    _ticketsLeft = tickets;
    OnAdsUpdated();
}

void AdvertisementService::OnAdRpofilesUpdated(int tickets, const AdvertisementVessik::ProfileTable& profiles) {
    _ticketsLeft = tickets;
    _advertisementProfiles = profiles;
    OnAdsUpdated();
}

// ---- what the provider says ----

void AdvertisementService::OnSdkInitizlied() {
    _adverts.OnLoadFailed.Subscribe(this, &AdvertisementService::OnRewardedAdLoadFailedEvent);
    _adverts.OnDisplayFailed.Subscribe(this, &AdvertisementService::OnRewardedAdFailedToDisplayEvent);
    _adverts.OnHidden.Subscribe(this, &AdvertisementService::OnRewardedAdHiddenEvent);
    _adverts.OnReward.Subscribe(this, &AdvertisementService::OnRewardedAdReceivedRewardEvent);
    _adverts.OnDisplayed.Subscribe(this, &AdvertisementService::OnRewardedAdDisplayedEvent);
    _adverts.OnLoaded.Subscribe(this, &AdvertisementService::OnRewardedAdLoaded);
    _adverts.SetHasUserConsent(true);
    _adverts.SetIsAgeRestricted(false);
    LoadRewardedAd();
}

void AdvertisementService::LoadRewardedAd() {
    // With MAX_ATTEMPTS at 5, the first five failures each lead to another load and the sixth to
    // none. Only a displayed video sets the count back; a successful load doesn't.
    if (_failedAttempts <= MAX_ATTEMPTS) _adverts.LoadRewarded(_settings.AdvertUnit);
}

void AdvertisementService::OnRewardedAdLoaded(const std::string&) {
    OnAdsUpdated();
}

void AdvertisementService::OnRewardedAdLoadFailedEvent(const std::string&, int) {
    // Counted before Fail, which loads again and so checks the new count.
    _failedAttempts++;
    Fail();
}

void AdvertisementService::OnRewardedAdDisplayedEvent(const std::string&) {
    _failedAttempts = 0;
}

void AdvertisementService::OnRewardedAdFailedToDisplayEvent(const std::string&, int) {
    // Logged first, because Fail forgets the advert.
    if (_currentlyShowingAd) _analytics.LogAdvertisement(*_currentlyShowingAd, "failed", _ticketsLeft);
    Fail();
}

void AdvertisementService::OnRewardedAdReceivedRewardEvent(const std::string&) {
    HandleWatchIsOver();
}

void AdvertisementService::OnRewardedAdHiddenEvent(const std::string&) {
    HandleWatchIsOver();
}

}  // namespace Corvane::Falvora::Services
