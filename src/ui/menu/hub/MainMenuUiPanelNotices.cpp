// What the hub tells the player by itself: the notices that stand on it, and the panels that open when he arrives.

#include <algorithm>

#include "core/ITutorialTriggers.h"
#include "core/ServerUtcTime.h"
#include "core/settings/PlayerPreferences.h"
#include "data/rewards/UserSessionReward.h"
#include "engine/keeping/Preferences.h"
#include "engine/ui/Image.h"
#include "services/application/RateUsUtility.h"
#include "services/quests/QuestService.h"
#include "ui/framework/UiConstants.h"
#include "ui/menu/hub/GameModesPanel.h"
#include "ui/menu/hub/MainMenuUiPanel.h"
#include "ui/menu/progress/news/ForcedNotificationPopup.h"
#include "ui/menu/progress/rewards/LevelupPanel.h"
#include "ui/menu/progress/rewards/SessionRewardItem.h"
#include "ui/menu/rewards/ChestPanel.h"
#include "ui/menu/store/OffersListWidget.h"

namespace Corvane::Falvora::UI {

void MainMenuUiPanel::InitNotices(IProfileManager& profileManager, IStaticDataAccessor& staticData,
                                  RoomManager& roomManager, ShopViewSettings& viewSettings, ChestsTable& chests,
                                  OfferService& offerService, AdvertisementService& advertisementService,
                                  QuestService& questService, RouletteService& rouletteService,
                                  NotificationBoardService& notificationService, TablesManager& tables,
                                  DynamicServer& server) {
    _server = &server;
    _tables = &tables;
    _profileManager = &profileManager;
    _staticData = &staticData;
    _roomManager = &roomManager;
    _viewSettings = &viewSettings;
    _chests = &chests;
    _offerService = &offerService;
    _advertisementService = &advertisementService;
    _questService = &questService;
    _rouletteService = &rouletteService;
    _notificationService = &notificationService;
}

// ---- notices ----

void MainMenuUiPanel::OnProfileUpdated(const std::shared_ptr<ProfileUpdatedData>& data) {
    FollowKits();
    _hasToldNews |= TryShowLevelUp();
    SetupChestNotification(data->Chests);
    SetupAdsButton();
}

void MainMenuUiPanel::SetupChestNotification(const ChestGroup& chests) {
    _profileChests = chests;
    _chestNotification->SetActive(chests.CountNotOpenned() > 0);
    if (auto first = chests.FirstNotOpenned())
        _chestImage->SetSprite(_viewSettings->GetChestsIcon(_chests->GetChest(first->Id).Name()));
}

void MainMenuUiPanel::ChestNotificationClick() {
    OpenChest();
    auto first = _playerProfile->Chests().FirstNotOpenned();
    for (auto& kind : _chests->ChestsList()) {
        if (first && kind->Key == first->Id)
            return _stateManager->GetPanel<ChestPanel>(UiPanel::Chest)->SetChestData(kind, ChestLimitedType::Unlimited);
    }
}

/// Whoever is elsewhere when it becomes possible is asked when he comes back, and nobody during a search, whose
/// end would cut it off.
void MainMenuUiPanel::OfferMoreForBattle(UiStateSwitchMode mode) {
    bool mayDoubleReward = _roomManager->LastBattleReward() && !_roomManager->RewardDuplicationProcessed &&
                           _advertisementService->CanShowAdvertisementAt(AdvertisementTarget::BattleReward);
    const bool isFree = Shown() && !_battleSearch->IsRunning() && !_stateManager->IsSwitching();
    if (isFree && mayDoubleReward && _stateManager->HasPanel(UiPanel::MenuAdvertisement))
        _stateManager->ChangeState(UiPanel::MenuAdvertisement, mode);
}

void MainMenuUiPanel::SetupAdsButton() {
    OfferMoreForBattle(UiStateSwitchMode::Animation);
    _advertisementsButton->SetActive(IsTutorialCompleted() &&
                                     _advertisementService->CanShowAdvertisementAt(AdvertisementTarget::MainMenu));
}

/// Seconds by which the device's calendar is ahead of the clock that runs evenly.
static double CalendarLead() {
    return double(Time::UnixTicks()) / double(TimeSpan::TicksPerSecond) - World::Current().time.unscaledNow;
}

/// With the server's day end its offers and the gifts that it has promised, and others begin, whichever page is open.
/// After a sleep, or when the device's clock has been set, only the server knows how late it is.
Routine MainMenuUiPanel::RenewSessionReward() {
    constexpr double Unnoticed = 2;  // seconds
    double knownLead = CalendarLead();
    for (bool isInDoubt = false;; co_await NextFrame()) {
        const double lead = CalendarLead();
        isInDoubt |= std::abs(lead - std::exchange(knownLead, lead)) > Unnoticed;
        const auto& progress = _playerProfile->UserSessionReward();
        if (_awaitsSessionReward || !progress) continue;
        if (!isInDoubt && ServerUtcTime::Seconds() <= progress->FinishedIn) continue;
        isInDoubt = false;
        _awaitsSessionReward = true;
        _server->RefreshProfile();
    }
}

/// Every new connection and day begins with it. What the hub knows of offers and tasks may be over, or the answer that
/// would have brought it lost.
void MainMenuUiPanel::OnSessionRewardReceived(const std::shared_ptr<UserSessionReward>& progress) {
    _awaitsSessionReward = false;
    SetupSessionReward(progress);
    _offerService->SendSpecialOfferRequest();
    // A lesson waits for the list that follows on a claim, and takes any for it.
    if (IsTutorialCompleted() || _questService->IsOutOfDate()) _questService->RequestQuests();
}

void MainMenuUiPanel::SetupSessionReward(const std::shared_ptr<UserSessionReward>& progress) {
    auto reward = IsTutorialCompleted() ? progress->GetCurrentSessionReward(*_staticData->GameData()) : nullptr;
    _sessionRewardItem->Object().SetActive(reward != nullptr);
    if (reward) _sessionRewardItem->Initialize(progress, reward, *_viewSettings, *_tables);
}

void MainMenuUiPanel::OnSpecialOffersReceived() {
    std::vector<OfferService::OfferRef> offers = _offerService->GetCurrentPersonalOffers();
    std::erase_if(offers, [](auto& offer) { return offer->ExpirationDateSeconds <= ServerUtcTime::Seconds(); });
    _offerWidget->Object().SetActive(IsTutorialCompleted() && !offers.empty());
    _offerWidget->UpdateOffers(offers, true);
}

void MainMenuUiPanel::OnQuestsUpdated() {
    _questAttention->SetActive(_questService->CheckRewards());
}

/// The server may tell of the event only after the hub has been made.
void MainMenuUiPanel::SetupEventEntry() {
    _eventWidget->SetActive(IsTutorialCompleted() && _rouletteService->Active());
}

bool MainMenuUiPanel::CheckGameMode(VessikRoomType type) const {
    return GameModesPanel::IsNewMode(_staticData->GameData()->FindGameMode(type), *_playerProfile);
}

void MainMenuUiPanel::SetObjectsStateByTutorial() {
    if (IsTutorialCompleted()) {
        for (auto& object : std::exchange(_deactivatedByTutorial, {})) object->SetActive(true);
        return;
    }
    for (auto& object : _disableOnTutorial) {
        if (!object->IsActiveSelf()) continue;
        object->SetActive(false);
        _deactivatedByTutorial.push_back(object);
    }
}

// ---- what opens by itself ----

Routine MainMenuUiPanel::Arrive() {
    do co_await NextFrame();  // no other panel can come before the switch to the hub is complete
    while (_stateManager->IsSwitching() && Shown());
    OfferMoreForBattle(UiStateSwitchMode::Animation);
    CheckEventMessage();

    co_await Seconds(UiConstants::AnimationDuration());
    if (auto chest = _profileChests.FirstNotOpenned())
        _tutorialService->HandleTutorialTrigger(TutorialTriggerType::HasUnopenedChest, std::to_string(chest->Id));
    TryShowPopupsOnShow();
}

bool MainMenuUiPanel::MayPopUp(UiPanel panel) const {
    return Shown() && !_battleSearch->IsRunning() && IsTutorialCompleted() && _stateManager->HasPanel(panel);
}

void MainMenuUiPanel::CheckEventMessage() {
    if (!MayPopUp(UiPanel::EventPopupMessage) || !_rouletteService->Active()) return;
    const std::string& name = _rouletteService->Period().Name;  // an event without one isn't announced
    if (name.empty() || World::Need<Preferences>().Has(PlayerPreferences::IS_EVENT_SHOWN + name)) return;
    OpenPanel(UiPanel::EventPopupMessage);
    _hasToldNews = true;
}

void MainMenuUiPanel::ShowForcedNews() {
    if (!IsTutorialCompleted() || !_notificationService->HasForcedNotification()) return;
    _stateManager->GetPanel<ForcedNotificationPopup>(UiPanel::NewsForceNotification)
        ->SetupNews(_notificationService->ForcedNotification());
    _stateManager->InjectFirst(UiPanel::NewsForceNotification);
    _hasToldNews = true;
}

/// The first that is due; the others wait for his next arrival. Only who has had no news at all is asked how he likes
/// the game.
void MainMenuUiPanel::TryShowPopupsOnShow() {
    _hasToldNews |= TryShowQuests() || TryShowLevelUp() || CheckDailyRewards();
    if (MayPopUp(UiPanel::PopupRateUs) && !std::exchange(_hasToldNews, true))
        RateUsUtility::TryShowRateUs(*_popups, *_playerProfile, {}, {}, false);
}

bool MainMenuUiPanel::TryShowQuests() {
    if (!MayPopUp(UiPanel::Quests) || !std::exchange(_battleTaskComplete, false)) return false;
    OpenQuests();
    return true;
}

bool MainMenuUiPanel::TryShowLevelUp() {
    if (!MayPopUp(UiPanel::Levelup)) return false;
    const auto level = _playerProfile->NewLevel();
    if (level) OpenLevelup(*level);
    return level.has_value();
}

void MainMenuUiPanel::OpenLevelup(int level) {
    _stateManager->ChangeState(UiPanel::Levelup, UiStateSwitchMode::Instant);
    _stateManager->GetPanel<LevelupPanel>(UiPanel::Levelup)->UpdatePanel(level);
}

bool MainMenuUiPanel::CheckDailyRewards() {
    if (!MayPopUp(UiPanel::DailyReward) || !_playerProfile->CheckDaily()) return false;
    OpenPanel(UiPanel::DailyReward);
    return true;
}

}  // namespace Corvane::Falvora::UI
