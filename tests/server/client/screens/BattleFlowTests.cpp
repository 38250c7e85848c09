#include "battle/spawning/SpawnManager.h"
#include "core/settings/ControlSettings.h"
#include "engine/ui/CanvasGroup.h"
#include "game/dev/ScreenReader.h"
#include "tests/server/client/screens/BattleScreensTest.h"
#include "ui/battle/screens/MenuPanel.h"
#include "ui/battle/screens/ObserverPanel.h"
#include "ui/battle/screens/RespawnUnitItem.h"

namespace Corvane::Falvora {
namespace {

class BattleFlowTest : public BattleScreensTest {
protected:
    /// Beside the aircraft of his kit the player brings five armed ones, 901 to 905, and a bare one.
    void BringMoreAircraft() {
        auto user = Room().RoomData()->Users.at(0);
        const RawBattleItem own = user->RawInventory.RootItems.at(0);
        for (int id : {901, 902, 903, 904, 905, 906}) {
            RawBattleItem copy = own;
            copy.at(0).at(0) = id;
            if (id == 906) std::ranges::fill(copy.at(2), 0);  // its slots
            user->RawInventory.Items.push_back(copy);
            user->RawInventory.RootItems.push_back(copy);
        }
        Room().RegisterFakeUser(user);
    }
    std::vector<RespawnUnitItem*> Offered() { return Find("RespawnMenu/Shelf").GetAllBelow<RespawnUnitItem>(); }
    int FlownId() { return Player()->AircraftData()->Profile()->Id(); }
    void DieAndComeBack() {
        Player()->Suicide(1);
        ASSERT_TRUE(ComesTo(Dead));
        ASSERT_TRUE(ComesTo(FreeFlightHud));
    }
};

TEST_F(BattleFlowTest, TheKitsAircraftStartsUntilThePlayerChoosesAnother) {
    Load([&] { BringMoreAircraft(); });
    ASSERT_TRUE(ComesTo(Dead));
    const int kitAircraft = Get<PlayerProfile>().Kits().at(0)->Aircraft->Id();
    std::vector<int> ids;
    for (RespawnUnitItem* item : Offered()) ids.push_back(item->GetData()->Id());
    EXPECT_EQ(ids, (std::vector{901, 902, 903, 904, 905, kitAircraft}));
    Wait(1.5f);
    EXPECT_EQ(ScreenReader(run->game.world).Flaws(), Lines{}) << "with an aircraft in every slot";
    EXPECT_EQ(Read("RespawnMenu/Seconds"), "3");
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    EXPECT_EQ(FlownId(), kitAircraft);

    Player()->Suicide(1);
    ASSERT_TRUE(ComesTo(Dead));
    EXPECT_TRUE(Sees("RespawnMenu/Hint")) << "that he may choose";
    Offered().at(1)->OnClick();
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    EXPECT_EQ(FlownId(), 902);
    DieAndComeBack();
    EXPECT_EQ(FlownId(), 902);

    Player()->Suicide(1);
    ASSERT_TRUE(ComesTo(Dead));
    run->PressBack();
    ASSERT_TRUE(Screens().IsPanelOpenedNow(UiPanel::PopupSelection));
    run->Press(Key::Digit1);
    run->PressBack();
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    EXPECT_EQ(FlownId(), 902) << "nothing is chosen behind a question";

    Player()->Suicide(1);
    ASSERT_TRUE(ComesTo(Dead));
    run->Press(Key::Digit1);
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    EXPECT_EQ(FlownId(), 901);
}

TEST_F(BattleFlowTest, APlayerWithoutKitsStillTakesOff) {
    Load([&] { const_cast<ItemList<Kit>&>(Get<PlayerProfile>().Kits()).clear(); });
    EXPECT_TRUE(TakeOff());
    ExpectError("Kits list length = 0");
}

TEST_F(BattleFlowTest, WhoDisarmsHisOnlyAircraftDuringTheSearchStillTakesOff) {
    Load([&] {
        auto user = Room().RoomData()->Users.at(0);
        for (auto* items : {&user->RawInventory.Items, &user->RawInventory.RootItems})
            for (RawBattleItem& item : *items) std::ranges::fill(item.at(2), 0);  // its slots
        Room().RegisterFakeUser(user);
    });
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    EXPECT_FALSE(Player()->AircraftData()->Profile()->HasWeapons());
    for (Key key : {Key::Space, Key::F, Key::Digit1}) run->Press(key);
    Wait(2);
    DieAndComeBack();
}

TEST_F(BattleFlowTest, ADeathWhileTheDisplayComesUpIsNotLost) {
    Enter();
    ASSERT_TRUE(FlyUntil([&] { return Screens().IsSwitching(); }, 10));
    Fly(0.1f);
    ASSERT_TRUE(Screens().IsSwitching());
    Player()->Suicide(1);
    Wait(1);
    EXPECT_EQ(Screens().CurrentState(), Dead);
    EXPECT_TRUE(Sees("RespawnMenu/Timer"));
    EXPECT_TRUE(ComesTo(FreeFlightHud));
}

TEST_F(BattleFlowTest, TheNextAircraftHasItsWeaponsButtonsThoughTheLastOneWasToLookAround) {
    Enter();
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    Wait(1);
    const auto& weapons = *Find("Status").Get<CanvasGroup>();
    Press("ViewControl/Button");
    ASSERT_EQ(weapons.Alpha(), 0);
    DieAndComeBack();
    Wait(0.5f);
    EXPECT_EQ(weapons.Alpha(), 1);
}

TEST_F(BattleFlowTest, AFingerThatStaysOnTheGunGoesOnFiring) {
    Enter();
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    Wait(0.5f);
    const auto fires = [&] {
        Wait(0.5f);
        return Player()->Data()->BattleInput().FirePrimary;
    };
    run->game.input.FingerDown(1, Rect::Of(Find("Gun/Trigger")).ScreenCenter());
    ASSERT_TRUE(fires());
    Press("Missiles/ChangeWeapon");
    EXPECT_FALSE(fires()) << "its button is covered";
    Press("Selector/Slot1");
    EXPECT_TRUE(fires()) << "with other missiles";
    DieAndComeBack();
    EXPECT_TRUE(fires()) << "from the next aircraft";
    run->game.input.FingerUp(1, {640, 360});
    EXPECT_FALSE(fires());
}

TEST_F(BattleFlowTest, ForcedPanelsOutlastSwitches) {
    Enter();
    Screens().SetPanelForcedState(EventLog, false);
    Screens().SetPanelForcedState(Messages, true);
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    Player()->Suicide(1);
    ASSERT_TRUE(ComesTo(Dead));
    Screens().ResetForcedStates();
    EXPECT_FALSE(Sees("EventLog"));
    EXPECT_TRUE(Sees("Messages"));
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    EXPECT_TRUE(Sees("EventLog"));

    Screens().HideAll();
    EXPECT_FALSE(Sees("EventLog"));
    Screens().ShowAll();
    EXPECT_TRUE(Sees("EventLog"));
    EXPECT_FALSE(Sees("RespawnMenu"));
    EXPECT_EQ(Screens().GetPanelByName("Throl"), &Find("Throlette"));
    EXPECT_EQ(Screens().GetPanelByName("Galley"), nullptr);
    ExpectError("can not find panel with name Galley");
}

TEST_F(BattleFlowTest, TheTutorialSkipsTheRespawnMenuAndHearsEveryAnswerToItsQuestion) {
    Load([&] { Panel<ObserverPanel>(Observer).SkipNextRespawnMenu(); });
    ASSERT_TRUE(ComesTo(Observer));
    Wait(1);
    EXPECT_EQ(Screens().CurrentState(), Observer);

    std::string heard;
    auto& menu = Panel<MenuPanel>(Menu);
    menu.SetStateOverride({.TitleKey = "Battle_Tutorial/SkipTutorialTitle",
                           .MessageKey = "Battle_Tutorial/SkipTutorialDesc",
                           .ShowTutorialInfo = true,
                           .OnShow = {&menu, [&] { heard += "?"; }},
                           .OnExit = {&menu, [&] { heard += "yes"; }},
                           .OnCancel = {&menu, [&] { heard += "no"; }}});
    EXPECT_FALSE(Sees("MenuButton"));

    // The back key is first for whatever else is open.
    run->Popups().Show(PopupMessage, "News", "Something");
    Wait(0.2f);
    run->PressBack();
    EXPECT_EQ(heard, "");

    run->game.input.GamepadDown(GamepadButton::Back);
    Wait(0.2f);
    EXPECT_EQ(Read("PopupSkipTutorial/Header"), "SKIP THE LESSONS?");
    run->PressBack();
    EXPECT_FALSE(Screens().IsPanelOpenedNow(PopupSkipTutorial));
    Press("SkipTutorial");
    Wait(0.2f);
    Press("PopupSkipTutorial/Skip");
    EXPECT_EQ(heard, "?no?yes");
    EXPECT_FALSE(Room().IsInRoom());
}

}  // namespace
}  // namespace Corvane::Falvora
