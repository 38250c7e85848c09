#pragma once

#include "core/Namespaces.h"
#include "engine/base/EnumNames.h"

namespace Corvane::Falvora::UI {

/// Every screen, popup and overlay. The tutorial's script knows them by these names.
enum class UiPanel : int {
    Undefined = 0,

    // main menu
    MainMenu = 1,
    MainMenuHeader = 2,
    AircraftHangar = 3,
    Quests = 4,
    Lootboxes = 5,
    Settings = 6,
    Offers = 7,
    Bank = 8,
    Miner = 9,
    Battle = 10,
    Statistics = 11,
    Raitings = 12,
    Achievements = 13,
    Initializing = 14,
    FreeLook = 15,
    WeaponStorage = 16,
    VisualCustomize = 17,
    GameModes = 18,
    CustomGame = 19,
    Profile = 20,
    Chest = 21,
    AircraftShop = 22,
    WeaponShop = 23,
    AircraftStats = 24,
    WeaponStats = 25,
    AircraftUpgrade = 26,
    WeaponUpgrade = 27,
    Levelup = 28,
    DailyReward = 29,
    UpgradePointsPurchase = 30,
    TutorialLocker = 31,
    Tutorial = 32,
    SpecialOffer = 33,
    OfferInfo = 34,
    SelectSlot = 35,
    MenuAdvertisement = 36,
    SessionRewards = 37,
    Roulette = 38,
    EventPopupMessage = 39,
    NotificationBoard = 40,
    NewsForceNotification = 41,

    // battle
    FreeFlightHud = 51,
    Dogfight = 52,
    DogfighnVictim = 53,
    Crosshair = 54,
    Altitude = 55,
    Speed = 56,
    InertialIndicator = 57,
    Targets = 58,
    Arrow = 59,
    Horizont = 60,
    Status = 61,
    Throlette = 62,
    Messages = 63,
    Dead = 64,
    RoundInfo = 65,
    FullScreenEffects = 66,
    StickControl = 67,
    Menu = 68,
    RespawnMenu = 69,
    EventLog = 70,
    Observer = 71,
    BadgeLogger = 72,
    MissileDetector = 73,
    CCTVCamera = 74,
    Radar = 75,
    Scores = 76,
    RoundResult = 77,
    Markers = 80,
    DamageCounter = 81,
    Health = 82,
    ViewControl = 83,

    // start
    StartInitializer = 150,

    // popups
    PopupSelection = 151,
    PopupInfo = 152,
    PopupLoading = 153,
    PopupMessage = 154,
    PopupRateUs = 155,
    PopupReward = 156,
    PopupContinue = 157,
    PopupHint = 158,
    PopupQuest = 159,
    PopupNoAvailableAds = 160,
    PopupRewardsHint = 161,
    PopupBadgeHint = 162,
    PopupSkipTutorial = 163,

    // developers' tools
    BattleCheats = 1000,

    // tutorial
    TutorialMessage = 2000,
    TutorialControlType = 2001,
    TutorialControlMethod = 2002,
    TutorialUi = 2003,
    TutorialRewards = 2004
};

/// What lies over what: a panel with a higher one is drawn above those with a lower.
enum class UiPanelPriority : int {
    NotSet = -2,  // where one may be given in place of the panel's own: none is
    Lowest = -1,
    Default = 0,
    High = 10,
    Top = 20,
    TutorialLocker = 50,
    Tutorial = 51,
    TutorialTop = 52,
    SystemMessage = 99
};

/// How one screen gives way to the next: at once, through a black one, or with their own movements.
enum class UiStateSwitchMode : int { Instant = 0, Fade = 1, Animation = 2 };

namespace UiPanelMethods {

/// The menu may open it by itself when it comes up. Of two such panels, the second waits for the first.
inline bool IsStartPopup(UiPanel panel) {
    using enum UiPanel;
    return panel == Levelup || panel == DailyReward || panel == OfferInfo || panel == PopupRateUs ||
           panel == PopupReward;
}

}  // namespace UiPanelMethods
}  // namespace Corvane::Falvora::UI

template <>
struct Kite::EnumMembers<Corvane::Falvora::UI::UiPanel> {
    static EnumTable Read();
};
template <>
struct Kite::EnumMembers<Corvane::Falvora::UI::UiPanelPriority>
    : Kite::EnumRange<Corvane::Falvora::UI::UiPanelPriority, -2, 99> {};
