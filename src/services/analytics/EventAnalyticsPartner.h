/*
 * Declares the partner that passes on most of what the analytics interface offers, along with the
 * player data it keeps for this. UpdateGlobalData fills that data, the private helpers append it
 * to outgoing events, and the currency reports move its two balances. Until the first update the
 * id is 0, which holds back user attributes and balance changes but not the events themselves.
 */
#pragma once

#include "core/settings/CoreSettings.h"
#include "engine/platform/IAnalytics.h"
#include "net/Gateways.h"
#include "services/PartnerSettings.h"
#include "services/analytics/IAnalyticsParther.h"

namespace Corvane::Falvora::Services {

/// Counts nearly everything: each report becomes a named event, and most events also say who the player is and how far
/// he has come.
class EventAnalyticsPartner : public IAnalyticsParther {
public:
    using MadeOnDemand = EventAnalyticsPartner;

    // Only stores the references. The SDK is activated in Initialize, and the settings are read
    // when they are needed.
    EventAnalyticsPartner(IEventAnalytics& sdk, Gateways& gateways, CoreSettings& coreSettings,
                          PartnerSettings& settings)
        : _sdk(sdk), _gateways(gateways), _coreSettings(coreSettings), _settings(settings) {}

    void Initialize() override;
    // Pausing and resuming leave the kept player data alone, so events after a pause still carry
    // the same profile.
    void LogBeginSession() override { _sdk.ResumeSession(); }
    void LogEndSession() override { _sdk.PauseSession(); }
    void ReportError(Text condition, LogLevel level) override;
    void ReportLoginResult(bool success) override;
    void ReportProfileCreated(bool success) override;
    void LoadingStep(Text stepName, float time) override;
    void LoadingError(Text stepName, Text errorDescription, float time) override;
    void ReportTechnicalParameters(const SystemInformation& device, bool littleEndian) override;

    // Several ints follow one another here, and the compiler won't notice two that are swapped.
    // Keep the order the same as in the interface and the definition.
    void UpdateGlobalData(int id, int level, int battleCount, int premiumMinutesLeft, bool isPayingPlayer,
                          bool isInClan, int hardCurrency, int softCurrency, Text social, int mmr,
                          Text abTests) override;
    void LevelUp(int level, int hardBalance, int softBalance) override;
    void NickNameChanged() override;
    void SocialConnect(Text socialName, Text action) override;

    void AircraftBuy(Text name, int price, Text currency) override;
    void ItemBuy(Text type, Text name, int price, Text currency) override;
    // For both currencies the sign of the value matters: positive for what was got, negative for
    // what was paid.
    void HardCurrencyChange(Text category, int value, Text itemType, Text itemName, Text screen) override;
    void SoftCurrencyChange(Text action, int value, Text itemType, Text itemName, Text screen) override;
    void UpgradePointsChange(Text action, int value) override;
    void OtherRewards(Text source, Text type, int count, int itemKey) override;
    void OpenChest(ChestType chestType, RewardType rewardType, Text rewardName, int rewardCount) override;
    void UpgradeAttempt(bool success, Text item, Text groupName, int targetLevel) override;
    void EquipSkin(Text skinName, Text weaponName) override;
    void InappScreenOpened(Text source, bool result) override;
    void LogOfferAction(Text id, double price, Text content, int timeLeft, Text action) override;
    void AdvertisementWatch(Text placement, Text action, Text adType, int ticketsLeft, int ticketCost) override;

    // TutorialOver is not overridden, so the tutorial's end makes no event of its own here; the
    // steps and the skip do.
    void TutorialPass(Text tutorialStep) override;
    void TutorialSkip() override;

    void LogStartMatchmaking(Text roomType, Text location) override;
    void LogMatchmakingDone(int waitSeconds, Text roomType, Text result) override;
    void LogBattleStarted(Text battleId, Text gameMode, int team, Text map, int joinTime, Text planes) override;
    void LogFinishBattle(const FinishedBattle& battle) override;
    void LogDeath(const PlayerDeath& death) override;
    void LogBattlePerformance(const BattlePerformance& performance) override;
    void LogUfoDown() override;

    void RateAppWindowShow(Text showReason, int rating) override;
    void LogGyroEnabled(bool gyroEnabled) override;
    void LogSessionRewardTake(int duration) override;
    void LogDailyQuestCompleted(int key, Text name, std::int64_t timer, int task) override;
    void LogQuestPanelOpen() override;
    void LogRouletteOpen() override;
    void LogRouletteSpin() override;
    void LogLobbyPerformance(int averageFps, int lowQuartileFps, int medianFps, float spikes) override;

private:
    /// With the player's own parameters behind the event's.
    void ReportPlayerEvent(const char* name, AnalyticsValues values = {});
    // Appends to the caller's list and leaves the kept data unchanged. The list must not hold
    // these keys already, as nothing looks for duplicates.
    void AddGlobalParameters(AnalyticsValues& values) const;
    /// Adds to a balance what the player got or paid.
    void ChangeBalance(int& balance, int value, const char* attribute);

    // None of the four is owned, and all must outlive the partner.
    IEventAnalytics& _sdk;
    Gateways& _gateways;
    CoreSettings& _coreSettings;
    PartnerSettings& _settings;

    // As the last profile said.
    int _playerId = 0;  // 0 before the first
    // Until the first profile, player events go out with these defaults.
    int _level = 0;
    int _battles = 0;
    int _premiumLeft = 0;  // minutes
    int _mmr = 0;
    int _hard = 0;  // the balances also follow what is reported meanwhile
    int _soft = 0;
    bool _isPayingUser = false;
    bool _isInClan = false;
    // Both texts are sent with events only when they aren't empty.
    std::string _abGroup;
    std::string _socialConnects;
};

}  // namespace Corvane::Falvora::Services
