#include "ui/menu/MenuTypes.h"

#include "engine/scene/Template.h"
#include "ui/menu/ChestRewardItem.h"
#include "ui/menu/InitializingPanel.h"
#include "ui/menu/ItemViewImage.h"
#include "ui/menu/MainMenuHeaderPanel.h"
#include "ui/menu/MainMenuUi.h"
#include "ui/menu/MainMenuUiStateManager.h"
#include "ui/menu/MenuInitializingPanel.h"
#include "ui/menu/NewsButtons.h"
#include "ui/menu/PageBackdrop.h"
#include "ui/menu/PlainPanels.h"
#include "ui/menu/StartInitializerPanel.h"
#include "ui/menu/UICurrencyWidget.h"
#include "ui/menu/UIRewardItem.h"
#include "ui/menu/hub/BattlePanel.h"
#include "ui/menu/hub/BattleSearchWidget.h"
#include "ui/menu/hub/FreeLookPanel.h"
#include "ui/menu/hub/GameModesPanel.h"
#include "ui/menu/hub/KitListItem.h"
#include "ui/menu/hub/KitsList.h"
#include "ui/menu/hub/MainMenuUiPanel.h"
#include "ui/menu/hub/UIGameModeElement.h"
#include "ui/menu/rewards/AdvertisementChoiceUi.h"
#include "ui/menu/rewards/ChestPanel.h"
#include "ui/menu/rewards/EventTimerItem.h"
#include "ui/menu/rewards/HolidayPictureSwap.h"
#include "ui/menu/rewards/RectMoveController.h"
#include "ui/menu/rewards/RouletteController.h"
#include "ui/menu/rewards/RoulettePanel.h"
#include "ui/menu/rewards/UIChestTypeItem.h"
#include "ui/menu/rewards/UIEventMessage.h"
#include "ui/menu/store/BuyButton.h"
#include "ui/menu/store/StoreTypes.h"

namespace Corvane::Falvora {

void AddMenuTypes() {
    KnownTypes::Add<AdvertisementChoiceUi, AdvertisementRewardOption>();
    KnownTypes::Add<ChestPanel, UIChestItem, UIChestTypeItem>();
    KnownTypes::Add<RectMoveController, RectMovable>();
    KnownTypes::Add<RoulettePanel, RouletteController, RouletteItem>();
    KnownTypes::Add<UIEventMessage, EventTimerItem, HolidayPictureSwap>();
    KnownTypes::Add<ChestRewardItem>();
    KnownTypes::Add<InitializingPanel>();
    KnownTypes::Add<MainMenuHeaderPanel>();
    KnownTypes::Add<MainMenuUi, MainMenuUiPopupExit>();
    KnownTypes::Add<MainMenuUiPanel>();
    KnownTypes::Add<MainMenuUiStateManager>();
    KnownTypes::Add<MenuInitializingPanel>();
    KnownTypes::Add<MainMenuNotificationBoardButton, NotificationBoardWidget>();
    KnownTypes::Add<LootboxesPanel, MinerPanel, StatisticsPanel, RaitingsPanel, CustomGamePanel, AchievementsPanel>();
    KnownTypes::Add<FullPage, PageBackdrop>();
    KnownTypes::Add<ItemViewImage>();
    KnownTypes::Add<BattlePanel>();
    KnownTypes::Add<BattleSearchWidget>();
    KnownTypes::Add<FreeLookPanel>();
    KnownTypes::Add<GameModesPanel>();
    KnownTypes::Add<UIGameModeElement>();
    KnownTypes::Add<KitListItem>();
    KnownTypes::Add<KitsList>();
    KnownTypes::Add<BuyButton>();
    AddStoreTypes();
    KnownTypes::Add<StartInitializerPanel>();
    KnownTypes::Add<UICurrencyWidget>();
    KnownTypes::Add<UIRewardItem>();
}

}  // namespace Corvane::Falvora
