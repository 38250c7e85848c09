#include <fstream>

#include "services/roulette/RouletteService.h"
#include "tests/server/MenuPanelsTest.h"
#include "ui/menu/progress/profile/UIAchievementItem.h"

namespace Corvane::Falvora {
namespace {

/// Against a server that has nothing to give.
class EmptyLists : public MenuPanelsTest {
protected:
    using Json = Server::Json;

    EmptyLists() {
        std::filesystem::copy(std::exchange(options.content, folder / "content"), folder / "content");
        Edit("progress.json",
             [](Json& file) { file["news"] = file["quests"] = file["session"] = file["daily"] = Json::array(); });
        Edit("game.json", [](Json& file) { file["new_player"]["chests"] = Json::array(); });
        Edit("shop.json", [](Json& file) {
            for (Json& chest : file["chests"]) chest.erase("price");
        });
    }
    void Edit(const char* name, void (*change)(Json&)) {
        Json file = Json::parse(std::ifstream(options.content / name));
        change(file);
        std::ofstream(options.content / name) << file;
    }
    /// What the current panel offers to be pressed.
    std::vector<std::string> Buttons() {
        std::vector<std::string> names;
        for (Button* button : Panels().GetPanel(Panels().CurrentState()).Object().GetAllBelow<Button>())
            names.push_back(button->Object().Name());
        return names;
    }
    void GoHome() {
        run->PressBack();
        EXPECT_TRUE(run->ComesTo(UiPanel::MainMenu));
        EXPECT_FALSE(run->log.Has(LogLevel::Error, ""));
    }
};

TEST_F(EmptyLists, EachPanelSaysSoOffersNoButtonAndCanBeLeft) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    for (const char* notice : {"SessionReward", "ChestNotice", "QuestAttention", "Unread"})
        EXPECT_FALSE(Seen(notice)) << notice;

    const std::pair<UiPanel, const char*> panels[] = {{UiPanel::NotificationBoard, "NoNews"},
                                                      {UiPanel::Quests, "NoTasks"},
                                                      {UiPanel::Chest, "NoChests"},
                                                      {UiPanel::SessionRewards, "NoGifts"}};
    for (auto& [panel, notice] : panels) {
        SCOPED_TRACE(notice);
        GoTo(panel);
        EXPECT_TRUE(run->Frames([&] { return Seen(notice); }));
        EXPECT_EQ(Buttons(), std::vector<std::string>());
        EXPECT_FALSE(Seen("Loading"));
        GoHome();
    }
}

TEST_F(EmptyLists, ATaskThatBringsOnlyPointsHidesNoChestsReward) {
    Edit("progress.json", [](Json& file) {
        file["quests"] = Json::parse(R"([{"key": 1, "name": "Daily", "days": 1, "steps": [{"soft": 500}],
                                          "tasks": [{"key": 1, "name": "EnterGame", "goal": 1, "score": 20}]}])");
    });
    ASSERT_NO_FATAL_FAILURE(Enter());
    GoTo(UiPanel::Quests);
    ASSERT_TRUE(run->Frames([&] { return Seen("Claim"); }));
    Tap("Claim");
    ASSERT_TRUE(run->Frames([&] { return Seen("Chest1/Box/Shine"); }));
    run->Wait(5);  // no chest opens in the first seconds of a run
    Tap("Chest1/Box");
    EXPECT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
}

TEST_F(EmptyLists, AWheelWithoutPrizesCannotBeSpunUntilTheyCome) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    ASSERT_TRUE(run->Frames([&] { return !Get<RouletteService>().RouletteRewards().empty(); }));
    Get<DynamicServer>().OnRouletteItemsReceived({}, 0);
    GoTo(UiPanel::EventPopupMessage);
    EXPECT_EQ(Buttons(), (std::vector<std::string>{"CloseEvent", "ToWheel"}));
    Tap("ToWheel");
    ASSERT_TRUE(run->ComesTo(UiPanel::Roulette));
    EXPECT_TRUE(Seen("NoPrizes"));
    EXPECT_EQ(Buttons(), (std::vector<std::string>{"LeaveWheel", "AboutEvent", "MorePoints"}));

    Get<RouletteService>().RequestItems();
    EXPECT_TRUE(run->Frames([&] { return Seen("Spin") && Seen("Slot10/Tile") && !Seen("NoPrizes"); }));
    GoHome();
}

TEST_F(EmptyLists, APlayerWithoutBadgesSeesThoseToBeEarned) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    for (UiPanel panel : {UiPanel::Achievements, UiPanel::Profile}) {
        auto badges = GoTo(panel).Object().GetAllBelow<UIAchievementItem>();
        EXPECT_EQ(badges.size(), 16u) << "all but the secret one";
        for (auto* badge : badges) EXPECT_EQ(badge->Object().FindBelow("Count")->Get<Text>()->GetText(), "");
        GoHome();
    }
}

TEST_F(EmptyLists, PanelsWithoutContentOpenAndClose) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    using enum UiPanel;
    for (UiPanel panel : {Lootboxes, Miner, Statistics, Raitings, CustomGame}) {
        EXPECT_TRUE(GoTo(panel).Object().IsActive());
        GoHome();
    }
}

}  // namespace
}  // namespace Corvane::Falvora
