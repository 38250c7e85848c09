// The ids by which the script names the buttons of the menu.

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Control.h"
#include "engine/ui/Rect.h"
#include "tutorial/TutorialUtils.h"
#include "ui/framework/popups/UIPopupReward.h"
#include "ui/hangar/aircraft/AircraftStoragePanel.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/hangar/upgrades/AircraftUpgradePanel.h"
#include "ui/hangar/weapons/WeaponShopPanel.h"
#include "ui/menu/MainMenuHeaderPanel.h"
#include "ui/menu/hub/MainMenuUiPanel.h"
#include "ui/menu/progress/profile/ProfilePanel.h"
#include "ui/menu/progress/quests/QuestsPanel.h"
#include "ui/menu/rewards/ChestPanel.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora::Tutorial::TutorialUtils {

namespace {

// Followed by a number.
constexpr std::string_view BUY_PLANE_BUTTON_PREFIX = "buy_plane_";
constexpr std::string_view BUY_WEAPON_BUTTON_PREFIX = "buy_weapon_";
constexpr std::string_view MAIN_MENU_AIRCRAFT_BUTTON_PREFIX = "main_menu_aircraft_position_";

// These sell something.
constexpr std::string_view BUY_SLOT_BUTTON_ID = "buy_slot";
constexpr std::string_view BUY_PLANE_CONFIRM = "confirm_buy_plane";
constexpr std::string_view BUY_WEAPON_CONFIRM = "confirm_buy_weapon";

constexpr std::string_view FIGHT_BUTTON_ID = "main_menu_fight";
constexpr std::string_view MENU_QUESTS_BUTTON_ID = "menu_quests";
constexpr std::string_view NEW_SLOT_BUTTON_ID = "new_slot";
constexpr std::string_view FREE_SLOT_BUTTON_ID = "free_slot";
constexpr std::string_view MAIN_MENU_OPEN_CHEST_BUTTON_ID = "main_menu_open_chest";
constexpr std::string_view HEADER_BACK_BUTTON_ID = "menu_header_back";
constexpr std::string_view GO_TO_PROFILE_BUTTON_ID = "go_to_profile";
constexpr std::string_view UPGRADE_AIRCRAFT_BUTTON_ID = "upgrade_aircraft_button";
constexpr std::string_view EMPTY_WEAPON_SLOT_ID = "empty_weapon_slot";
constexpr std::string_view CONFIRM_UPGRADE_BUTTON_ID = "upgrade_confirm";
constexpr std::string_view EDIT_NICKNAME_BUTTON_ID = "edit_nickname";
constexpr std::string_view COMPLETED_QUEST_BUTTON_ID = "completed_quest";
constexpr std::string_view AVAILABLE_QUEST_CHEST_BUTTON_ID = "available_quest_chest";
constexpr std::string_view CHEST_PANEL_OPEN_BUTTON_ID = "open_chest_button";
constexpr std::string_view POPUP_REWARD_CONFIRM_BUTTON_ID = "popup_reward_confirm";

template <class Panel, UiPanel Id, auto Getter>
Rect* Ask(UiStateManager& panels) {
    return (panels.GetPanel<Panel>(Id)->*Getter)();
}

template <auto Getter>
constexpr auto AskHub = Ask<MainMenuUiPanel, UiPanel::MainMenu, Getter>;
template <auto Getter>
constexpr auto AskHeader = Ask<MainMenuHeaderPanel, UiPanel::MainMenuHeader, Getter>;
template <auto Getter>
constexpr auto AskHangar = Ask<AircraftStoragePanel, UiPanel::AircraftHangar, Getter>;

Rect* RewardConfirmButton(UiStateManager& panels) {
    return panels.GetPanel<UIPopupReward>(UiPanel::PopupReward)->ConfirmButton()->Get<Rect>();
}

constexpr std::pair<std::string_view, Rect* (*)(UiStateManager&)> Buttons[] = {
    {FIGHT_BUTTON_ID, AskHub<&MainMenuUiPanel::GetFightButton>},
    {MENU_QUESTS_BUTTON_ID, AskHub<&MainMenuUiPanel::GetQuestsButton>},
    {NEW_SLOT_BUTTON_ID, AskHub<&MainMenuUiPanel::GetNewSlotItem>},
    {BUY_SLOT_BUTTON_ID, AskHub<&MainMenuUiPanel::GetBuySlotButton>},
    {FREE_SLOT_BUTTON_ID, AskHub<&MainMenuUiPanel::GetFreeSlotItem>},
    {MAIN_MENU_OPEN_CHEST_BUTTON_ID, AskHub<&MainMenuUiPanel::GetOpenChestButton>},
    {HEADER_BACK_BUTTON_ID, AskHeader<&MainMenuHeaderPanel::GetBackButton>},
    {GO_TO_PROFILE_BUTTON_ID, AskHeader<&MainMenuHeaderPanel::GetGoToProfileButton>},
    {UPGRADE_AIRCRAFT_BUTTON_ID, AskHangar<&AircraftStoragePanel::GetUpgradeButton>},
    {EMPTY_WEAPON_SLOT_ID, AskHangar<&AircraftStoragePanel::GetEmptySlotButton>},
    {BUY_PLANE_CONFIRM, Ask<AircraftsShopPanel, UiPanel::AircraftShop, &AircraftsShopPanel::GetConfirmBuyButton>},
    {BUY_WEAPON_CONFIRM, Ask<WeaponShopPanel, UiPanel::WeaponShop, &WeaponShopPanel::GetConfirmBuyButton>},
    {CONFIRM_UPGRADE_BUTTON_ID,
     Ask<AircraftUpgradePanel, UiPanel::AircraftUpgrade, &AircraftUpgradePanel::GetConfirmUpgradeButton>},
    {EDIT_NICKNAME_BUTTON_ID, Ask<ProfilePanel, UiPanel::Profile, &ProfilePanel::GetEditNicknameButton>},
    {COMPLETED_QUEST_BUTTON_ID, Ask<QuestsPanel, UiPanel::Quests, &QuestsPanel::GetCompletedQuestButton>},
    {AVAILABLE_QUEST_CHEST_BUTTON_ID, Ask<QuestsPanel, UiPanel::Quests, &QuestsPanel::GetAvailableChestButton>},
    {CHEST_PANEL_OPEN_BUTTON_ID, Ask<ChestPanel, UiPanel::Chest, &ChestPanel::GetOpenChestButton>},
    {POPUP_REWARD_CONFIRM_BUTTON_ID, RewardConfirmButton},
};

/// What is left of the id without the prefix, which must be a number; none if the prefix isn't in it.
std::optional<int> NumberBeside(std::string_view prefix, const std::string& buttonId) {
    std::string rest = buttonId;
    for (auto at = rest.find(prefix); at != rest.npos; at = rest.find(prefix, at)) rest.erase(at, prefix.size());
    if (rest == buttonId) return std::nullopt;
    auto number = ParseNumber<int>(rest);
    if (!number) throw ArgumentError("Button id " + buttonId + " should end in a number");
    return number;
}

std::nullptr_t NotSupported(const std::string& buttonId) {
    Log::Error("Button id " + buttonId + " not supported!");
    return nullptr;
}

}  // namespace

Rect* GetTargetButtonForTutorial(UiStateManager& uiStateManager, const std::string& buttonId) {
    if (auto key = NumberBeside(BUY_PLANE_BUTTON_PREFIX, buttonId))
        return uiStateManager.GetPanel<AircraftsShopPanel>(UiPanel::AircraftShop)->GetBuyAircraftButton(*key);
    if (auto key = NumberBeside(BUY_WEAPON_BUTTON_PREFIX, buttonId))
        return uiStateManager.GetPanel<WeaponShopPanel>(UiPanel::WeaponShop)->GetButtonByWeaponId(*key);
    if (auto position = NumberBeside(MAIN_MENU_AIRCRAFT_BUTTON_PREFIX, buttonId))
        return uiStateManager.GetPanel<MainMenuUiPanel>(UiPanel::MainMenu)->GetSlotWithAircraft(*position);
    for (auto [id, find] : Buttons)
        if (id == buttonId) return find(uiStateManager);
    return NotSupported(buttonId);
}

BuyButton* GetOfferButtonForTutorial(UiStateManager& uiStateManager, const std::string& buttonId) {
    bool sells = buttonId == BUY_SLOT_BUTTON_ID || buttonId == BUY_PLANE_CONFIRM || buttonId == BUY_WEAPON_CONFIRM;
    return sells ? GetTargetButtonForTutorial(uiStateManager, buttonId)->Get<BuyButton>() : NotSupported(buttonId);
}

}  // namespace Corvane::Falvora::Tutorial::TutorialUtils
