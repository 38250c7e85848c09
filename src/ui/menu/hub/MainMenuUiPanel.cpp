#include "ui/menu/hub/MainMenuUiPanel.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/quests/QuestService.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/menu/hub/BattleSearchWidget.h"
#include "ui/menu/progress/rewards/SessionRewardItem.h"
#include "ui/menu/store/BuyButton.h"
#include "ui/menu/store/OffersListWidget.h"

namespace Corvane::Falvora::UI {

void MainMenuUiPanel::Describe(Type<MainMenuUiPanel>& type) {
    using Self = MainMenuUiPanel;
    type.Fields<&Self::_kitsList, &Self::_kitListCanvas, &Self::_buttonNextAircraft, &Self::_buttonPrevAircraft,
                &Self::_currentPlaneName, &Self::_buySlotPopup, &Self::_buySlotButton, &Self::_battleButton,
                &Self::_optionsButton, &Self::_customizeButton, &Self::_battleSearchWidget>();
    type.Fields<&Self::_offerWidget, &Self::_sessionRewardItem, &Self::_chestNotification, &Self::_advertisementsButton,
                &Self::_questAttention, &Self::_eventWidget, &Self::_newMode, &Self::_chestImage, &Self::_questsButton,
                &Self::_disableOnTutorial>();
    type.Operations<&Self::OpenPanel, &Self::OpenHangar, &Self::OpenQuests, &Self::OpenLootboxes, &Self::OpenSettings,
                    &Self::OpenBank, &Self::OpenMiner, &Self::OpenStatistics, &Self::OpenRaitings,
                    &Self::OpenAchievents, &Self::OpenGameModes, &Self::OpenChest, &Self::OpenOffers,
                    &Self::OpenAdvertisementChoise, &Self::OpenSessionRewards, &Self::OpenRoulettePanel,
                    &Self::OpenAircraftsShop, &Self::ChestNotificationClick>();
    type.Operations<&Self::SelectNextAircraft, &Self::SelectPreviousAircraft, &Self::CloseKitPopup, &Self::OpenBattle,
                    &Self::SwitchBattleSearch>();
    type.Inject<&Self::InitNotices>();
}

void MainMenuUiPanel::Init(PlayerProfile& playerProfile, HangarController& hangar, HangarCartSystem& cartSystem,
                           SmoothOrbitCam& camera, BattleSearch& battleSearch, ItemShopManager& itemShop,
                           UIPopupsManager& popups, AnalyticsService& analytics, ITutorialTriggers& tutorialService,
                           ITutorialProgress& tutorialProgress) {
    _playerProfile = &playerProfile;
    _hangar = &hangar;
    _cartSystem = &cartSystem;
    _camera = &camera;
    _battleSearch = &battleSearch;
    _itemShop = &itemShop;
    _popups = &popups;
    _analytics = &analytics;
    _tutorialService = &tutorialService;
    _tutorialProgress = &tutorialProgress;
}

// ---- its life ----

void MainMenuUiPanel::OnEnable() {
    _newMode->SetActive(CheckGameMode(VessikRoomType::DeathMatch));
}

void MainMenuUiPanel::Show(bool animated) {
    Base::Show(animated);
    if (!_hangar->SelectedKit) SelectProfilesKit();
    _kitsList->Setup();
    ShowSelectedKit();
    _buySlotPopup->SetActive(false);
    _cartSystem->SetCartsHidden(true);
    _camera->target = _hangar->DefaultCameraLookPoint();
    SwitchBattleSearch(_battleSearch->IsRunning());
    if (_playerProfile->UserSessionReward()) SetupSessionReward(_playerProfile->UserSessionReward());
    SetupEventEntry();
    SetObjectsStateByTutorial();
    _arrival.Stop();
    _arrival = StartRoutine(Arrive());
}

void MainMenuUiPanel::OnStart() {
    using Self = MainMenuUiPanel;
    SetupChestNotification(_playerProfile->Chests());
    OfferMoreForBattle(UiStateSwitchMode::Instant);  // or the hub would flash up between the loading screen and that
    SetupAdsButton();
    _profileManager->OnUserProfileUpdated.Subscribe(this, &Self::OnProfileUpdated);
    _profileManager->OnSessionRewardReceived.Subscribe(this, &Self::OnSessionRewardReceived);
    _offerService->SpecialOffersReceived.Subscribe(this, &Self::OnSpecialOffersReceived);
    _advertisementService->OnAdsUpdated.Subscribe(this, &Self::SetupAdsButton);
    _kitsList->OnContentSelected.Subscribe(this, &Self::OnKitSelected);
    _profileManager->OnUserItemsUpdated.Subscribe(this, [this](auto&) { FollowKits(); });
    _offerService->SendSpecialOfferRequest();
    ShowForcedNews();

    _battleTaskComplete = _questService->IsBattleTaskComplete();
    _questService->OnQuestUpdate.Subscribe(this, &Self::OnQuestsUpdated);
    _questService->RequestQuests();
    _rouletteService->OnPeriodChanged.Subscribe(this, &Self::SetupEventEntry);
    _rouletteService->RequestItems();
    _roomManager->OnError.Subscribe(this, [this](VessikError, const std::string&) { SwitchBattleSearch(false); });
    GetWorld().StartRoutine(RenewSessionReward());  // of its own it would end as soon as another page is open
}

void MainMenuUiPanel::OnFrame() {
    // The back key closes the offer of a kit like any other popup.
    if (!_buySlotPopup->IsActiveSelf() || _popups->AnyActivePopups() || !IsTutorialCompleted()) return;
    if (Input::Current().TakeBack()) CloseKitPopup();
}

// ---- ways from here ----

void MainMenuUiPanel::OpenPanel(UiPanel panel) {
    _stateManager->ChangeState(panel);
}

void MainMenuUiPanel::OpenAircraftsShop() {
    _stateManager->GetPanel<AircraftsShopPanel>(UiPanel::AircraftShop)->SetOpenFromMenu(true);
    OpenPanel(UiPanel::AircraftShop);
}

void MainMenuUiPanel::OpenBattle() {
    if (!_playerProfile->CheckReadyForBattle(true)) return;
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::BattleLaunchedFromMenu, "");
    _analytics->LogStartMatchmaking(VessikRoomType::All, "main_menu");
    _battleSearch->Start(VessikRoomType::All);
    SwitchBattleSearch(true);
}

void MainMenuUiPanel::SwitchBattleSearch(bool search) {
    _battleSearchWidget->Object().SetActive(search);
    for (auto& button : {_battleButton, _optionsButton, _customizeButton}) button->SetActive(!search);
    _kitListCanvas->SetAlpha(search ? 0 : 1);
    _kitListCanvas->isInteractable = !search;
}

// ---- kits ----

void MainMenuUiPanel::SelectProfilesKit() {
    const ItemList<Kit>& kits = _playerProfile->Kits();
    auto selected = std::ranges::find(kits, _playerProfile->SelectedKitId(), &Kit::Id);
    if (!kits.empty()) _hangar->SelectedKit = selected != kits.end() ? *selected : kits.front();
}

void MainMenuUiPanel::OnKitSelected(const std::shared_ptr<Kit>& kit) {
    if (!kit) return OpenKitPopup();
    _hangar->SelectedKit = kit;
    ShowSelectedKit();
}

/// What stands on the hub goes into battle, whoever has selected it.
void MainMenuUiPanel::ShowSelectedKit() {
    const std::shared_ptr<Kit>& kit = _hangar->SelectedKit;
    std::shared_ptr<Aircraft> aircraft = kit ? kit->Aircraft : nullptr;
    if (aircraft) _server->SelectKit(kit->Id());
    _hangar->LoadAircraft(aircraft);
    _currentPlaneName->SetText(aircraft ? aircraft->Name() : "");
    _buttonNextAircraft->SetActive(_kitsList->CheckNextItem());
    _buttonPrevAircraft->SetActive(_kitsList->CheckPrevItem());
}

/// Over a slow line the answer comes only when he has left the hangar.
void MainMenuUiPanel::FollowKits() {
    if (!Shown() || !_kitsList->IsOutOfDate()) return;
    _kitsList->Setup();
    ShowSelectedKit();
}

void MainMenuUiPanel::SelectNextAircraft() {
    _kitsList->ClickNextItem();
}

void MainMenuUiPanel::SelectPreviousAircraft() {
    _kitsList->ClickPrevItem();
}

void MainMenuUiPanel::OpenKitPopup() {
    auto kit = _itemShop->GetActualKitMerchandise();
    if (!kit || _buySlotButton->IsAwaiting() || _itemShop->IsBuying(*kit->Offer)) return;  // he has just bought it
    if (int level = kit->Offer->RequiredLevel; _playerProfile->Level() < level) {
        _popups->ShowPopup(
            {.Header = Translate("UIWarning"), .Text = Translate("UIRequiredLevel") + " " + std::to_string(level)});
        return;
    }
    _buySlotPopup->SetActive(true);
    _buySlotButton->Setup(kit->Item->Key(), false, 0, {}, {this, &MainMenuUiPanel::OnKitPurchased});
    _stateManager->HideAdditionalPanel(UiPanel::MainMenuHeader, true);
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::BuyKitPopupOpened, "");
}

void MainMenuUiPanel::CloseKitPopup() {
    _buySlotPopup->SetActive(false);
    if (Shown()) _stateManager->ShowAdditionalPanel(UiPanel::MainMenuHeader, true);
}

void MainMenuUiPanel::OnKitPurchased(const std::shared_ptr<ShopPurchaseData>&) {
    CloseKitPopup();
    _kitsList->Setup();
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::KitPurchased, "");
}

// ---- for the tutorial ----

template <class Test>
static Rect* FindSlotItem(const KitsList& list, Test isWanted) {
    for (auto& item : list.Items)
        if (isWanted(item->Content.get())) return item->Get<Rect>();
    return nullptr;
}

Rect* MainMenuUiPanel::GetBuySlotButton() const {
    return _buySlotButton->Get<Rect>();
}

Rect* MainMenuUiPanel::GetNewSlotItem() const {
    return FindSlotItem(*_kitsList, [](const Kit* kit) { return !kit; });
}

Rect* MainMenuUiPanel::GetFreeSlotItem() const {
    return FindSlotItem(*_kitsList, [](const Kit* kit) { return kit && !kit->Aircraft; });
}

Rect* MainMenuUiPanel::GetSlotWithAircraft(int position) const {
    int count = 0;
    Rect* found = FindSlotItem(*_kitsList, [&](const Kit* kit) { return kit && kit->Aircraft && ++count == position; });
    return found || count == 0 ? found : _kitsList->Items[count - 1]->Get<Rect>();
}

Rect* MainMenuUiPanel::GetOpenChestButton() const {
    return _chestNotification->IsActiveSelf() ? _chestNotification->Get<Rect>() : nullptr;
}

}  // namespace Corvane::Falvora::UI
