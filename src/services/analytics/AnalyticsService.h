#pragma once

#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "core/Namespaces.h"
#include "data/VessikRoomType.h"
#include "engine/base/Log.h"
#include "services/analytics/AnalyticsLoadingStep.h"

namespace Corvane::Falvora {

inline namespace Model {
class BattleProfile;
class ItemModel;
class Reward;
class SpecialOffer;
enum class ChestType;
enum class TableId;
struct AdvertisementTemplate;
struct BaseStaticData;
struct InAppOffer;
struct ShopOffer;
template <class T>
struct Merchandise;
}  // namespace Model

inline namespace Services {

class AttributionAnalyticsPartner;
class EventAnalyticsPartner;
class IAnalyticsParther;
class PlayerProfile;
class SocialAnalyticsPartner;
struct BattlePerformance;
struct FinishedBattle;
struct PlayerDeath;

/// Everybody who has something to report about the game calls one operation here; each partner hears of it and decides
/// what he makes of it. Lines of the log reach the partners, too. A partner that fails spoils that one report for those
/// behind him, but never bothers the caller.
class AnalyticsService {
public:
    using Text = const std::string&;

    /// Called once by the context. Without partners nobody hears anything.
    void CreatePartners(EventAnalyticsPartner& events, SocialAnalyticsPartner& social,
                        AttributionAnalyticsPartner& attribution);
    void Dispose() { _logListening.reset(); }

    // The application, its start and its device. Steps are those of AnalyticsLoadingStep.
    void LogBeginSession();
    void LogEndSession();
    void LoadingStep(Text stepName);
    void LoadingError(Text stepName, Text errorDescription);
    void ReportLoginResult(bool success);
    void ReportProfileCreated(bool success);
    void ReportTechnicalParameters();

    // The player.
    void UpdateGlobalData(const PlayerProfile& profile);
    void LevelUp(int level, int hardBalance, int softBalance);
    void NickNameChanged();
    void SocialConnect(Text socialName, Text action);

    // What he gets, pays and buys. `screen` is where it happened.
    void ReportReward(const Reward& reward);
    void ReportPurchase(const Merchandise<ItemModel>& merch, TableId itemTable, Text screen);
    void HardCurrencyChange(Text action, int value, Text itemType, Text itemName, Text screen);
    void SoftCurrencyChange(Text action, int value, Text itemType, Text itemName, Text screen);
    void UpgradePointsChange(Text action, int value);
    void OtherRewards(const Reward& reward);
    /// `item` is the definition of the item that was in the chest, if it was one.
    void OpenChest(ChestType chestType, const Reward& reward, const BaseStaticData* item);
    void UpgradeResult(bool success, Text item, Text groupName, int targetLevel);
    void EquipSkin(Text skinName, Text weaponName);
    /// The bank was closed again; `result` tells whether something was bought.
    void InappScreenOpened(Text source, bool result);
    void LogOfferAction(const SpecialOffer& offer, const InAppOffer& associatedInapp, double price, Text action);
    void LogAdvertisement(const AdvertisementTemplate& advert, Text action, int ticketsLeft);

    // The tutorial. The events of the first battle count as its steps.
    void TutorialPass(Text tutorialStep);
    void TutorialOver();
    void TutorialSkip();
    void LogFirstBattleEvent(Text message);

    // Battles.
    void LogStartMatchmaking(VessikRoomType roomType, Text location);
    void LogMatchmakingDone(int waitSeconds, VessikRoomType roomType, Text result);
    void LogBattleStarted(Text battleUniqueId, VessikRoomType mode, const BattleProfile& player, Text map,
                          int joinTime);
    void LogFinishBattle(const FinishedBattle& battle);
    void LogDeath(const PlayerDeath& death);
    void LogBattlePerformance(const BattlePerformance& performance);
    void LogUfoDown();

    // Menus and settings.
    void RateAppWindowShow(Text showReason, int rating);
    void LogGyroEnabled(bool gyroEnabled);
    void LogSessionRewardTake(int duration);
    void LogQuestTaskCompleted(int key, Text name, std::int64_t timer, int task);
    void LogQuestPanelOpen();
    void LogRouletteOpen();
    void LogRouletteSpin();
    void LogLobbyPerformance(int averageFps, int lowQuartileFps, int medianFps, float spikes);

private:
    template <class Report>
    void CallEvent(const Report& report);
    void ApplicationOnLogMessageReceived(const LogLine& line);

    std::vector<IAnalyticsParther*> _analyticsParthers;  // in the order in which they hear everything
    std::optional<Log::Listening> _logListening;
    std::thread::id _mainThread;
    bool _isReportingFailure = false;
};

}  // namespace Services
}  // namespace Corvane::Falvora
