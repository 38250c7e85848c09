#pragma once

#include "data/IStaticDataAccessor.h"
#include "data/rewards/AdvertisementTemplate.h"
#include "engine/platform/IAdverts.h"
#include "services/PartnerSettings.h"
#include "services/adverts/AdvertisementVessik.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

enum class AdvertisementResult { VideoFailed = 0, VideoFinished = 1 };

/// Videos that the player watches for a reward of his choice. He needs tickets for them, which the server gives out.
class AdvertisementService : public Tracked {
public:
    using Template = std::shared_ptr<const AdvertisementTemplate>;

    /// Loads of a video that may fail in a row.
    static constexpr int MAX_ATTEMPTS = 5;

    AdvertisementService(IStaticDataAccessor& staticData, AnalyticsService& analytics, IAdverts& adverts,
                         PartnerSettings& settings);
    /// Called once by the context.
    void CreatedDependencies(AdvertisementVessik& advertisementVessik);

    int TicketsLeft() const { return _ticketsLeft; }
    /// Empty until the game's data has been loaded.
    const std::vector<Template>& AdvertisementsList() const;

    /// The player has the tickets, and hasn't seen it too often.
    bool IsAdvertisementAvaiable(const AdvertisementTemplate& advert) const;
    /// None if there is none.
    Template TryGetAnyAvailableTemplateFor(AdvertisementTarget target) const;
    std::vector<Template> GetAllAvailableTemplateFor(AdvertisementTarget target) const;
    /// A video is loaded.
    bool ProviderIsReady() const;
    bool CanShowAdvertisementAt(AdvertisementTarget target) const;

    /// For one that is available. Ends in `OnAdsFinished`, unless no video is ready or the server refuses.
    void ShowAdvertisement(Template advert, std::shared_ptr<Reward> chosenReward);
    /// Forgets what is being shown; it will bring no reward.
    void ClearShow();

    Event<AdvertisementResult> OnAdsFinished;
    /// Other adverts may be available now.
    Event<> OnAdsUpdated;

private:
    void OnSdkInitizlied();
    void LoadRewardedAd();
    void ShowVideo();
    void HandleWatchIsOver();
    void Fail();

    void OnAdShowConfirmed(int adKey);
    void OnTicketsUpdated(int tickets);
    void OnAdRpofilesUpdated(int tickets, const AdvertisementVessik::ProfileTable& profiles);

    void OnRewardedAdLoaded(const std::string& unit);
    void OnRewardedAdLoadFailedEvent(const std::string& unit, int error);
    void OnRewardedAdDisplayedEvent(const std::string& unit);
    void OnRewardedAdFailedToDisplayEvent(const std::string& unit, int error);
    void OnRewardedAdReceivedRewardEvent(const std::string& unit);
    void OnRewardedAdHiddenEvent(const std::string& unit);

    IStaticDataAccessor& _staticData;
    AnalyticsService& _analytics;
    IAdverts& _adverts;
    PartnerSettings& _settings;
    AdvertisementVessik* _advertisementVessik = nullptr;

    int _failedAttempts = 0;
    int _ticketsLeft = 0;
    AdvertisementVessik::ProfileTable _advertisementProfiles;

    // None while no advert is being shown.
    Template _currentlyShowingAd;
    std::shared_ptr<Reward> _chosenReward;
};

}  // namespace Corvane::Falvora::Services
