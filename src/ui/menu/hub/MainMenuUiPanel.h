#pragma once

#include <vector>

#include "core/ITutorialProgress.h"
#include "presentation/hangar/HangarCartSystem.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "services/adverts/AdvertisementService.h"
#include "services/news/NotificationBoardService.h"
#include "services/offers/OfferService.h"
#include "services/roulette/RouletteService.h"
#include "ui/menu/hub/BattleSearch.h"
#include "ui/menu/hub/KitsList.h"

namespace Corvane::Falvora::UI {

class BattleSearchWidget;
class BuyButton;
class SessionRewardItem;
class OffersListWidget;

/// The hub: from here the player goes everywhere, and here he comes back to. It shows the aircraft of his selected kit,
/// starts the search for a battle, and tells him what waits for him (see MainMenuUiPanelNotices.cpp).
class MainMenuUiPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<MainMenuUiPanel>& type);
    void Init(PlayerProfile& playerProfile, HangarController& hangar, HangarCartSystem& cartSystem,
              SmoothOrbitCam& camera, BattleSearch& battleSearch, ItemShopManager& itemShop, UIPopupsManager& popups,
              AnalyticsService& analytics, ITutorialTriggers& tutorialService, ITutorialProgress& tutorialProgress);
    void InitNotices(IProfileManager& profileManager, IStaticDataAccessor& staticData, RoomManager& roomManager,
                     ShopViewSettings& viewSettings, ChestsTable& chests, OfferService& offerService,
                     AdvertisementService& advertisementService, QuestService& questService,
                     RouletteService& rouletteService, NotificationBoardService& notificationService,
                     TablesManager& tables, DynamicServer& server);

    void OpenPanel(UiPanel panel);
    void OpenHangar() { OpenPanel(UiPanel::AircraftHangar); }
    void OpenQuests() { OpenPanel(UiPanel::Quests); }
    void OpenLootboxes() { OpenPanel(UiPanel::Lootboxes); }
    void OpenSettings() { OpenPanel(UiPanel::Settings); }
    void OpenBank() { OpenPanel(UiPanel::Bank); }
    void OpenMiner() { OpenPanel(UiPanel::Miner); }
    void OpenStatistics() { OpenPanel(UiPanel::Statistics); }
    void OpenRaitings() { OpenPanel(UiPanel::Raitings); }
    void OpenAchievents() { OpenPanel(UiPanel::Achievements); }
    void OpenGameModes() { OpenPanel(UiPanel::GameModes); }
    void OpenChest() { OpenPanel(UiPanel::Chest); }
    void OpenOffers() { OpenPanel(UiPanel::SpecialOffer); }
    void OpenAdvertisementChoise() { OpenPanel(UiPanel::MenuAdvertisement); }
    void OpenSessionRewards() { OpenPanel(UiPanel::SessionRewards); }
    void OpenRoulettePanel() { OpenPanel(UiPanel::Roulette); }
    /// What is bought there leads on to the choice of its kit.
    void OpenAircraftsShop();
    void OpenLevelup(int level);
    void ChestNotificationClick();

    void SelectNextAircraft();
    void SelectPreviousAircraft();
    void CloseKitPopup();

    /// Searches for a battle of any mode.
    void OpenBattle();
    /// Only what is shown.
    void SwitchBattleSearch(bool search);

    // For the tutorial, which points at them. Each may be none.
    Rect* GetFightButton() const { return _battleButton->Get<Rect>(); }
    Rect* GetQuestsButton() const { return _questsButton.Get(); }
    Rect* GetBuySlotButton() const;
    Rect* GetNewSlotItem() const;
    Rect* GetFreeSlotItem() const;
    /// Counts from 1.
    Rect* GetSlotWithAircraft(int position) const;
    Rect* GetOpenChestButton() const;

    void Show(bool animated) override;
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void SelectProfilesKit();
    void OnKitSelected(const std::shared_ptr<Kit>& kit);
    void ShowSelectedKit();
    void FollowKits();
    void OpenKitPopup();
    void OnKitPurchased(const std::shared_ptr<ShopPurchaseData>&);

    void OnProfileUpdated(const std::shared_ptr<ProfileUpdatedData>& data);
    void SetupChestNotification(const ChestGroup& chests);
    void OfferMoreForBattle(UiStateSwitchMode mode);
    void SetupAdsButton();
    Routine RenewSessionReward();
    void OnSessionRewardReceived(const std::shared_ptr<UserSessionReward>& progress);
    void SetupSessionReward(const std::shared_ptr<UserSessionReward>& progress);
    void OnSpecialOffersReceived();
    void OnQuestsUpdated();
    void SetupEventEntry();
    bool CheckGameMode(VessikRoomType type) const;
    void SetObjectsStateByTutorial();

    Routine Arrive();
    /// The player is on the hub, past the tutorial and not on his way into a battle, and the menu has that panel.
    bool MayPopUp(UiPanel panel) const;
    void CheckEventMessage();
    void ShowForcedNews();
    void TryShowPopupsOnShow();
    bool TryShowQuests();
    bool TryShowLevelUp();
    bool CheckDailyRewards();
    bool IsTutorialCompleted() const { return _tutorialProgress->IsTutorialCompleted(); }

    Ref<KitsList> _kitsList;
    Ref<CanvasGroup> _kitListCanvas;
    Ref<SceneObject> _buttonNextAircraft, _buttonPrevAircraft;
    Ref<Text> _currentPlaneName;
    Ref<SceneObject> _buySlotPopup;
    Ref<BuyButton> _buySlotButton;
    Ref<SceneObject> _battleButton, _optionsButton, _customizeButton;
    Ref<BattleSearchWidget> _battleSearchWidget;

    Ref<SessionRewardItem> _sessionRewardItem;
    Ref<OffersListWidget> _offerWidget;
    Ref<SceneObject> _chestNotification, _advertisementsButton, _questAttention, _eventWidget, _newMode;
    Ref<Image> _chestImage;
    Ref<Rect> _questsButton;
    std::vector<Ref<SceneObject>> _disableOnTutorial;

    ChestGroup _profileChests;  // as the notice shows them
    std::vector<Ref<SceneObject>> _deactivatedByTutorial;
    bool _awaitsSessionReward = false;
    bool _battleTaskComplete = false;  // in the battle from which he comes
    bool _hasToldNews = false;         // since then
    RoutineHandle _arrival;

    PlayerProfile* _playerProfile = nullptr;
    HangarController* _hangar = nullptr;
    HangarCartSystem* _cartSystem = nullptr;
    SmoothOrbitCam* _camera = nullptr;
    BattleSearch* _battleSearch = nullptr;
    ItemShopManager* _itemShop = nullptr;
    UIPopupsManager* _popups = nullptr;
    AnalyticsService* _analytics = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
    ITutorialProgress* _tutorialProgress = nullptr;
    IProfileManager* _profileManager = nullptr;
    IStaticDataAccessor* _staticData = nullptr;
    RoomManager* _roomManager = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    TablesManager* _tables = nullptr;
    ChestsTable* _chests = nullptr;
    OfferService* _offerService = nullptr;
    AdvertisementService* _advertisementService = nullptr;
    QuestService* _questService = nullptr;
    RouletteService* _rouletteService = nullptr;
    NotificationBoardService* _notificationService = nullptr;
    DynamicServer* _server = nullptr;
};

}  // namespace Corvane::Falvora::UI
