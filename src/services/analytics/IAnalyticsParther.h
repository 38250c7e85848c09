#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Log.h"
#include "engine/platform/IDevice.h"
#include "services/analytics/AnalyticsReports.h"

namespace Corvane::Falvora {

inline namespace Model {
enum class ChestType;
enum class RewardType;
}  // namespace Model

inline namespace Services {

/// Someone who hears through AnalyticsService what happens in the game. A partner overrides what he passes on; the rest
/// is of no interest to him.
class IAnalyticsParther {
public:
    using Text = const std::string&;

    virtual ~IAnalyticsParther() = default;
    virtual void Initialize() = 0;

    // The application, its start and its device.
    virtual void LogBeginSession() {}
    virtual void LogEndSession() {}
    virtual void ReportError(Text /*condition*/, LogLevel) {}
    virtual void ReportLoginResult(bool /*success*/) {}
    virtual void ReportProfileCreated(bool /*success*/) {}
    /// Times are seconds since the game's start.
    virtual void LoadingStep(Text /*stepName*/, float /*time*/) {}
    virtual void LoadingError(Text /*stepName*/, Text /*errorDescription*/, float /*time*/) {}
    virtual void ReportTechnicalParameters(const SystemInformation&, bool /*littleEndian*/) {}

    // The player.
    virtual void UpdateGlobalData(int /*id*/, int /*level*/, int /*battleCount*/, int /*premiumMinutesLeft*/,
                                  bool /*isPayingPlayer*/, bool /*isInClan*/, int /*hardCurrency*/,
                                  int /*softCurrency*/, Text /*social*/, int /*mmr*/, Text /*abTests*/) {}
    virtual void LevelUp(int /*level*/, int /*hardBalance*/, int /*softBalance*/) {}
    virtual void NickNameChanged() {}
    virtual void SocialConnect(Text /*socialName*/, Text /*action*/) {}

    // What he gets, pays and buys. `screen` is where it happened.
    virtual void AircraftBuy(Text /*name*/, int /*price*/, Text /*currency*/) {}
    virtual void ItemBuy(Text /*type*/, Text /*name*/, int /*price*/, Text /*currency*/) {}
    virtual void HardCurrencyChange(Text /*category*/, int /*value*/, Text /*itemType*/, Text /*itemName*/,
                                    Text /*screen*/) {}
    virtual void SoftCurrencyChange(Text /*action*/, int /*value*/, Text /*itemType*/, Text /*itemName*/,
                                    Text /*screen*/) {}
    virtual void UpgradePointsChange(Text /*action*/, int /*value*/) {}
    virtual void OtherRewards(Text /*source*/, Text /*type*/, int /*count*/, int /*itemKey*/) {}
    virtual void OpenChest(ChestType, RewardType, Text /*rewardName*/, int /*rewardCount*/) {}
    virtual void UpgradeAttempt(bool /*success*/, Text /*item*/, Text /*groupName*/, int /*targetLevel*/) {}
    virtual void EquipSkin(Text /*skinName*/, Text /*weaponName*/) {}
    virtual void InappScreenOpened(Text /*source*/, bool /*result*/) {}
    virtual void LogOfferAction(Text /*id*/, double /*price*/, Text /*content*/, int /*timeLeft*/, Text /*action*/) {}
    virtual void AdvertisementWatch(Text /*placement*/, Text /*action*/, Text /*adType*/, int /*ticketsLeft*/,
                                    int /*ticketCost*/) {}

    // The tutorial.
    virtual void TutorialPass(Text /*tutorialStep*/) {}
    virtual void TutorialSkip() {}
    virtual void TutorialOver() {}

    // Battles.
    virtual void LogStartMatchmaking(Text /*roomType*/, Text /*location*/) {}
    virtual void LogMatchmakingDone(int /*waitSeconds*/, Text /*roomType*/, Text /*result*/) {}
    virtual void LogBattleStarted(Text /*battleId*/, Text /*gameMode*/, int /*team*/, Text /*map*/, int /*joinTime*/,
                                  Text /*planes*/) {}
    virtual void LogFinishBattle(const FinishedBattle&) {}
    virtual void LogDeath(const PlayerDeath&) {}
    virtual void LogBattlePerformance(const BattlePerformance&) {}
    virtual void LogUfoDown() {}

    // Menus and settings.
    virtual void RateAppWindowShow(Text /*showReason*/, int /*rating*/) {}
    virtual void LogGyroEnabled(bool /*gyroEnabled*/) {}
    virtual void LogSessionRewardTake(int /*duration*/) {}
    virtual void LogDailyQuestCompleted(int /*key*/, Text /*name*/, std::int64_t /*timer*/, int /*task*/) {}
    virtual void LogQuestPanelOpen() {}
    virtual void LogRouletteOpen() {}
    virtual void LogRouletteSpin() {}
    virtual void LogLobbyPerformance(int /*averageFps*/, int /*lowQuartileFps*/, int /*medianFps*/, float /*spikes*/) {}
};

}  // namespace Services
}  // namespace Corvane::Falvora
