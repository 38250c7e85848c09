#include <regex>
#include <set>

#include "battle/BattleUnitsHolder.h"
#include "core/settings/ControlSettings.h"
#include "data/DynamicServer.h"
#include "data/profile/PlayerProfile.h"
#include "data/rooms/RoomManager.h"
#include "engine/base/Random.h"
#include "engine/ui/Rect.h"
#include "flight/PhysicalAircraft.h"
#include "net/VessikAccess.h"
#include "services/quests/QuestService.h"
#include "tests/server/GameRun.h"
#include "tutorial/TutorialService.h"
#include "tutorial/TutorialUtils.h"
#include "units/Unit.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora {
namespace {

/// The real script from the first start on, played by a pupil who knows only what the screen tells him.
class TutorialRunTest : public Server::ServerTest, public Tracked {
protected:
    using enum ControlSettingType;

    /// What a player of another account has left on the device. No lesson could be flown with it.
    static constexpr std::pair<ControlSettingType, float> OwnSettings[] = {
        {ControlType, 1}, {Throlette, 0}, {InverseAxisY, 1}, {RightSideControl, 1}, {Sensivity, 0.25f}};

    static constexpr float FrameSeconds = 0.05f;
    static constexpr const char* Farewell = "That's all I can teach you";

    TutorialRunTest() { options.hasTutorial = true; }

    // ---- the game ----

    void Begin() {
        Start();
        std::filesystem::create_directory(folder / "device");
        StartGame();
        for (auto [type, value] : OwnSettings) ControlSettings::SaveSettingValue(type, value);
    }
    void StartGame() {
        run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
        run->Get<TutorialService>().OnTriggerReceived.Subscribe(this, &TutorialRunTest::OnTrigger);
        advice.clear();
    }
    /// The device keeps nothing of what the game would do on its way out.
    void KillAndStartAgain() {
        ExpectNoErrors();
        run->game.preferences.SetString("killed", "soon");  // ends what is still being written
        std::filesystem::copy(folder / "device", folder / "kept", std::filesystem::copy_options::recursive);
        run.reset();
        std::filesystem::remove_all(folder / "device");
        std::filesystem::rename(folder / "kept", folder / "device");
        StartGame();
    }
    void OnTrigger(const TutorialTrigger& trigger) {
        for (int type = 0; type <= int(TutorialTriggerType::BuyButtonPurchaseComplete); ++type)
            if (trigger.IsValidFor(TutorialTriggerType(type), "")) triggers.insert(TutorialTriggerType(type));
    }
    RoomManager& Room() { return run->Get<RoomManager>(); }
    Unit& Player() { return *run->game.world.scenes->Active().context->Resolve<BattleUnitsHolder>().Player(); }

    /// Outside of the battle the server must be given time to answer.
    void Wait(float seconds) {
        int frames = int(seconds / FrameSeconds + 0.5f);
        if (!Room().IsInRoom()) run->Frames([&] { return frames-- <= 0; }, FrameSeconds);
        while (frames-- > 0) run->Frame(FrameSeconds);
    }

    // ---- eyes and hands ----

    bool IsOpen(UiPanel panel) { return run->Panels() && run->Panels()->IsPanelOpenedNow(panel); }
    SceneObject* Seen(UiPanel panel, const char* name) {
        SceneObject* object = IsOpen(panel) ? run->Panels()->GetPanel(panel).Object().FindBelow(name) : nullptr;
        return object && object->IsActive() ? object : nullptr;
    }
    std::string Read() {
        if (SceneObject* praise = Seen(UiPanel::TutorialRewards, "Explanation")) return praise->Get<Text>()->GetText();
        return IsOpen(UiPanel::TutorialMessage) ? run->Read("Advice") : "";
    }
    bool StaysFor(float seconds, const std::string& words) {
        for (; seconds > 0 && Read() == words; seconds -= FrameSeconds) Wait(FrameSeconds);
        return Read() == words;
    }
    bool IsTold(const char* words) const { return advice.find(words) != std::string::npos; }

    void Tap(Vector2 point) {
        run->game.input.FingerDown(1, point);
        Wait(0.1f);
        run->game.input.FingerUp(1, point);
        run->Frame();
    }
    bool Tap(UiPanel panel, const char* name) {
        SceneObject* object = Seen(panel, name);
        if (object) Tap(object->Get<Rect>()->ScreenCenter());
        return object;
    }
    void Hold(Key key, float seconds) {
        run->game.input.KeyDown(key);
        Wait(seconds);
        run->game.input.KeyUp(key);
        run->Frame();
    }

    // ---- the pupil ----

    void PressNamedKey() {
        static const std::regex named(R"((?:hold|press) (\w+)\.)");
        static const std::map<std::string, Key> others = {
            {"1", Key::Digit1}, {"Shift", Key::LeftShift}, {"Ctrl", Key::LeftControl}};
        std::smatch name;
        if (!std::regex_search(advice, name, named)) return;
        if (usesGamepad && Room().IsInRoom()) return DoTheSameOnTheGamepad(name[1]);
        Hold(others.contains(name[1]) ? others.at(name[1]) : *EnumFromText<Key>(name.str(1)), 0.3f);
    }
    void DoTheSameOnTheGamepad(const std::string& key) {
        static const std::map<std::string, GamepadButton> buttons = {{"F", GamepadButton::A},
                                                                     {"C", GamepadButton::B},
                                                                     {"1", GamepadButton::PadLeft},
                                                                     {"Shift", GamepadButton::LeftStick},
                                                                     {"Ctrl", GamepadButton::RightStick}};
        Input& input = run->game.input;
        const GamepadAxis axis = key == "A" || key == "D" ? GamepadAxis::LeftX : GamepadAxis::LeftY;
        if (buttons.contains(key)) {
            input.GamepadDown(buttons.at(key));
            Wait(0.3f);
            input.GamepadUp(buttons.at(key));
        } else {
            input.MoveGamepad(axis, key == "A" || key == "W" ? -1 : 1);
            Wait(0.3f);
            input.MoveGamepad(axis, 0);
        }
    }
    /// The back key would say yes to the question whether to quit.
    void ClosePopup() {
        Wait(0.4f);
        if (!run->Popups().ReadyToExit) return run->PressBack();
        Tap(run->Panels()->GetPanel(UiPanel::PopupSelection).Object().FindBelow("No")->Get<Rect>()->ScreenCenter());
    }
    void Obey() {
        constexpr float Boredom = 10;  // seconds after which he leaves a screen of the menu by himself
        using enum UiPanel;
        if (!run->Panels()) return;
        if (run->Popups().AnyActivePopups()) return ClosePopup();
        if (Tap(TutorialMessage, "Pointer")) lastPointer = Time::UnscaledNow();
        Tap(TutorialControlMethod, "ConfirmMethod");
        Tap(TutorialRewards, "TakeEarnings");
        Tap(Scores, "Leave");
        PressNamedKey();
        if (IsInFreeBattle()) Room().SetRemainingTime(0);
        if (!IsOpen(MainMenu) && Time::UnscaledNow() > lastPointer + Boredom) Tap(MainMenuHeader, "Back");
    }
    bool IsInFreeBattle() {
        return Room().IsInRoom() && !Room().Finished() && run->Get<ITutorialPlayerData>().LastCompletedTutorialId() > 0;
    }

    /// He reads each message to its end before he acts. False if he is stuck: a minute has brought nothing new.
    bool PlayUntil(const std::function<bool()>& isThere, const std::function<void()>& onNewAdvice = [] {}) {
        constexpr float Glance = 0.15f, Stuck = 60;
        EXPECT_TRUE(run->Frames([&] { return run->Get<PlayerProfile>().Initialized(); }));
        for (float seconds = 0; seconds < Stuck && !isThere(); seconds += Glance) {
            const std::string before = Read();
            if (!StaysFor(Glance, before) || (before.empty() && IsOpen(UiPanel::TutorialMessage))) continue;
            if (std::exchange(advice, before) == before) {
                Obey();
            } else if (!advice.empty()) {
                seconds = 0;
                onNewAdvice();
            }
        }
        return isThere();
    }
    bool PlayUntilTold(const char* words, const std::function<void()>& onNewAdvice = [] {}) {
        return PlayUntil([=, this] { return IsTold(words); }, onNewAdvice);
    }

    void ExpectNoErrors() {
        for (auto& line : run->log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
    }
    void ExpectAllIsHisOwn() {
        EXPECT_TRUE(run->Get<TutorialService>().IsTutorialCompleted());
        EXPECT_FALSE(IsOpen(UiPanel::TutorialMessage));
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_EQ(ControlSettings::GetSettingValue(Autoshooting), 1);
        for (auto [type, value] : OwnSettings) EXPECT_EQ(ControlSettings::GetSettingValue(type), value) << int(type);
    }

    std::string advice;  // the last that he has read
    float lastPointer = 0;
    bool usesGamepad = false;
    std::set<TutorialTriggerType> triggers;
    std::unique_ptr<Server::GameRun> run;  // it raises triggers to its end
};

TEST_F(TutorialRunTest, AGameKilledInAnySequenceGoesOnAtASensiblePlace) {
    struct Kill {
        const char* when;  // he has been told this
        bool hasObeyed;    // and has pressed, but the server hasn't answered
        const char* then;  // the first thing that he is told afterwards
    };
    const char* Rewards = "You have earned your wings";
    const Kill kills[] = {
        {"Don't let him get away", false, "Welcome aboard"},
        {"Good hunting", true, Rewards},
        {Rewards, false, Rewards},
        {"open it", false, "A chest is waiting"},
        {"open it", true, "second slot"},
        {"next to nothing", true, "fill the empty one"},
        {"special price", false, "fill the empty one"},
        {"special price", true, "more weapons"},
        {"a good word for you", true, "Open its upgrades"},
        {"Spend some now", false, "Open its upgrades"},
        {"Collect your reward", false, "your first quests"},
        {"Type a name", false, "a call sign"},
        {Farewell, false, Farewell},
    };
    Begin();
    usesGamepad = true;
    for (const Kill& kill : kills) {
        SCOPED_TRACE(std::string(kill.when) + (kill.hasObeyed ? ", obeyed" : ""));
        ASSERT_TRUE(PlayUntilTold(kill.when)) << advice;
        if (kill.hasObeyed && Room().IsInRoom()) {
            ASSERT_TRUE(run->Frames([&] { return IsInFreeBattle(); }));
            run->Wait(1);
        } else if (kill.hasObeyed) {
            ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
        }
        KillAndStartAgain();
        ASSERT_TRUE(PlayUntil([&] { return !advice.empty(); }));
        ASSERT_TRUE(IsTold(kill.then)) << advice;
    }
    ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
    ExpectAllIsHisOwn();
    ExpectNoErrors();
    EXPECT_EQ(run->Get<PlayerProfile>().Aircrafts().size(), 2u);
}

TEST_F(TutorialRunTest, WhoDoesTheWrongThingAtEveryStepIsNeverStuck) {
    const auto waitFiveMinutes = [&] {
        int seconds = 300;
        run->Frames([&] { return seconds-- == 0; }, 1);
    };
    const auto misbehave = [&] {
        run->PressBack();
        if (run->Popups().AnyActivePopups()) ClosePopup();
        Wait(0.3f);
        if (IsTold("turn left") || IsTold("Locked!") || IsTold("special price")) waitFiveMinutes();
        if (Seen(UiPanel::TutorialMessage, "Locker")) {
            for (Vector2 corner : {Vector2(60, 690), Vector2(1240, 690), Vector2(1150, 60)}) Tap(corner);
        } else if (Room().IsInRoom()) {
            for (Key key : {Key::Digit2, Key::F, Key::D, Key::LeftControl}) Hold(key, 0.1f);
        }
    };
    Begin();
    ASSERT_TRUE(PlayUntilTold("yellow arrows", misbehave)) << advice;
    Hold(Key::F, 6);
    Hold(Key::A, 6);
    Player().Suicide(1);
    ASSERT_TRUE(run->Frames([&] { return IsOpen(UiPanel::RespawnMenu); }, 0.1f));
    run->Wait(10);

    ASSERT_TRUE(PlayUntilTold("Good hunting", misbehave)) << advice;
    ASSERT_TRUE(run->Frames([&] { return IsInFreeBattle(); }));
    EXPECT_EQ(Time::Scale(), 1);
    run->game.input.KeyDown(Key::W);
    Wait(0.3f);
    EXPECT_EQ(Player().Parts().InputController->Pitch(), 1);
    run->game.input.KeyUp(Key::W);

    Random::Shared().Seed(1);  // how the others fight
    const Ref<Unit> aircraft = &Player();
    Wait(12);
    EXPECT_TRUE(aircraft && !aircraft->Data()->Status().IsDead) << "he met all his enemies alone";

    ASSERT_TRUE(PlayUntilTold(Farewell, misbehave)) << advice;
    ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
    ExpectAllIsHisOwn();
    ExpectNoErrors();
    for (int i = 0; i <= int(TutorialTriggerType::BuyButtonPurchaseComplete); ++i) {
        const auto type = TutorialTriggerType(i);  // no lesson upgrades a weapon
        EXPECT_EQ(triggers.contains(type), type != TutorialTriggerType::WeaponUpgradeComplete) << EnumToText(type);
    }
}

TEST_F(TutorialRunTest, WhoRacesThroughTheLessonsWithHisFingerOnTheTriggerIsStillBriefed) {
    Begin();
    const auto keepsPressing = [&] {
        for (Key key : {Key::RightShift, Key::Enter, Key::Space}) run->game.input.KeyDown(key);
    };
    ASSERT_TRUE(PlayUntilTold("we have company", keepsPressing)) << advice;
    const Vector3 place = Player().Object().Position();  // and from the lowest of the rings he dives straight down
    Player().Doll()->Get<PhysicalAircraft>()->SetForcedPosition({place.x, 330, place.z}, {0, -1, 0.01f}, 250);
    ASSERT_TRUE(PlayUntilTold("Good hunting")) << advice;
    ASSERT_TRUE(run->Frames([&] { return IsInFreeBattle(); }));
    EXPECT_TRUE(IsOpen(UiPanel::RespawnMenu));
    EXPECT_FALSE(IsOpen(UiPanel::ViewControl)) << "it lies over the menu";
    ExpectNoErrors();
}

TEST_F(TutorialRunTest, WhoeverLosesTheServersAnswersGoesOnAllTheSame) {
    options.lastLesson = {2, 4};
    options.startMoney = 2800;  // once he has paid, he couldn't pay again
    Begin();
    options.gatewayPort = Address().gateway;
    options.commandPort = Address().commands;
    options.relayPort = Address().relay;
    const auto isAskedForMore = [this] {
        const auto& popup = run->Popups().CurrentPopup();
        return IsOpen(UiPanel::Bank) || (popup && popup->Type == UiPanel::PopupSelection);
    };
    const struct {
        const char *offer, *then;
        float seconds;  // that the server lives on after his press
    } sales[] = {{"next to nothing", "fill the empty one", 0},
                 {"special price", "more weapons", FrameSeconds},
                 {"a good word for you", "Open its upgrades", 0.3f}};
    for (auto& [offer, then, seconds] : sales) {
        ASSERT_TRUE(PlayUntilTold(offer)) << advice;
        ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
        Wait(seconds);
        Stop();
        for (int press = 0; press < 2; ++press) {
            Wait(3);
            while (run->Popups().AnyActivePopups()) ClosePopup();
            if (press == 1) Start();
            Tap(UiPanel::TutorialMessage, "Pointer");
        }
        ASSERT_TRUE(PlayUntil([&] { return isAskedForMore() || IsTold(then); })) << advice;
        EXPECT_FALSE(isAskedForMore()) << offer;
    }
    const auto press = [this](const char* button) {
        const Rect* target = TutorialUtils::GetTargetButtonForTutorial(*run->Panels(), button);
        if (target) Tap(target->ScreenCenter());  // else the server was quicker than its end
        lastPointer = Time::UnscaledNow();
    };
    for (auto [quest, button] :
         {std::pair{"And the next one", "completed_quest"}, {"That is enough", "available_quest_chest"}}) {
        ASSERT_TRUE(PlayUntilTold(quest)) << advice;
        press(button);
        Stop();
        Wait(6);
        Start();
        ASSERT_TRUE(run->Frames([&] { return run->Get<VessikAccess>().State() == VessikConnectionState::Authorized; },
                                FrameSeconds));
        while (run->Popups().AnyActivePopups()) ClosePopup();
        Wait(0.4f);
        press(button);
    }
    ASSERT_TRUE(PlayUntilTold("Well done")) << advice;
    ASSERT_TRUE(PlayUntilTold(Farewell)) << advice;
    EXPECT_EQ(run->Get<PlayerProfile>().Aircrafts().size(), 2u);
    EXPECT_FALSE(run->log.Has(LogLevel::Error, "Tutorial error"));
}

TEST_F(TutorialRunTest, HeIsLedOnThoughTheLineBreaksAfterTheRewardOfAQuest) {
    options.lastLesson = {2, 5};
    Begin();
    for (auto [reward, then] :
         {std::pair{"Collect your reward", "And the next one"}, {"That is enough", "Well done"}}) {
        ASSERT_TRUE(PlayUntilTold(reward)) << advice;
        ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
        ASSERT_TRUE(run->Frames([&] { return run->Get<QuestService>().IsOutOfDate(); }));
        run->Get<VessikAccess>().Disconnect();
        run->Get<VessikAccess>().SignInAgain();
        lastPointer = Time::UnscaledNow();
        ASSERT_TRUE(PlayUntilTold(then)) << advice;
    }
}

TEST_F(TutorialRunTest, WhoeverGoesToBattleFromHisQuestsIsLedOnAfterIt) {
    options.lastLesson = {2, 8};
    Begin();
    ASSERT_TRUE(PlayUntilTold("your first quests")) << advice;
    ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
    ASSERT_TRUE(run->ComesTo(UiPanel::Quests));
    run->Panels()->ChangeState(UiPanel::GameModes, UiStateSwitchMode::Instant);  // as from any task of a battle
    run->Frame();
    ASSERT_TRUE(Tap(UiPanel::GameModes, "StartMode"));
    ASSERT_TRUE(run->Frames([&] { return Room().Started(); }));
    Room().QuitRoom();
    EXPECT_TRUE(PlayUntilTold("a call sign")) << "nothing tells him to open his profile";
}

TEST_F(TutorialRunTest, WithoutMoneyAndWithoutQuestsHeComesToTheEndAllTheSame) {
    options.lastLesson = {2, 5};
    options.startMoney = 10;
    Begin();
    ASSERT_TRUE(PlayUntilTold(Farewell)) << advice;
    ASSERT_TRUE(Tap(UiPanel::TutorialMessage, "Pointer"));
    ExpectAllIsHisOwn();
    ExpectNoErrors();
}

}  // namespace
}  // namespace Corvane::Falvora
