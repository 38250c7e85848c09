#include "engine/ui/TextField.h"
#include "services/news/NotificationBoardService.h"
#include "tests/server/MenuTest.h"
#include "ui/menu/progress/profile/ProfileAchievements.h"
#include "ui/menu/progress/profile/ProfilePanel.h"
#include "ui/menu/progress/quests/MoveToPosition.h"
#include "ui/menu/progress/quests/QuestItem.h"
#include "ui/menu/progress/quests/QuestsPanel.h"

namespace Corvane::Falvora {

class Progress : public MenuTest {
protected:
    void Open(UiPanel panel) { run->Panels()->ChangeState(panel, UiStateSwitchMode::Instant); }
    /// Its first task, to start the game, is done. Gives that task's row.
    SceneObject& OpenQuests() {
        Open(UiPanel::Quests);
        bool hasList = false;
        Tracked listener;
        Get<QuestService>().OnQuestUpdate.Subscribe({&listener, [&] { hasList = true; }});
        EXPECT_TRUE(run->Frames([&] { return hasList; }));
        run->Wait(0.5f);
        return *run->Panels()->GetPanel<QuestsPanel>(UiPanel::Quests)->GetCompletedQuestButton()->Object().Parent();
    }
    static void Claim(SceneObject& row) { row.FindBelow("Claim")->Get<Button>()->Click(); }
    bool AnythingFlies() { return run->Panels()->Object().FindBelow("Particle") != nullptr; }

    TextField& NameField() { return *Find("NameField").Get<TextField>(); }
    /// Gives what the game says to it.
    std::string Rename(const std::string& name) {
        NameField().SetText(name);
        NameField().OnEndEdit(name);
        run->Wait(0.5f);
        return run->Popups().CurrentPopup() ? run->Popups().CurrentPopup()->Text : "";
    }
    void Agree() { run->Panels()->GetPanel(UiPanel::PopupSelection).Object().FindBelow("Yes")->Get<Button>()->Click(); }
    void Dismiss() {
        run->PressBack();
        run->Wait(0.5f);
    }
};

TEST(QuestBar, EachChestFillsItsOwnPiece) {
    const std::pair<float, std::array<float, 3>> cases[] = {
        {10, {10 / 45.0f, 0, 0}}, {20, {20 / 30.0f, 0, 0}}, {40, {1, 0.5f, 0}}, {100, {1, 1, 0.5f}}};
    for (auto& [points, fills] : cases)
        for (int chest = 0; chest < 3; ++chest)
            EXPECT_FLOAT_EQ(QuestItem::GetChestFill(chest, 3, points), fills[chest]) << points;
}

TEST(BadgeWall, TheMostFrequentComeFirstAndEqualOnesKeepTheirOrder) {
    using enum BattleEvent;
    using Badges = std::vector<std::pair<BattleEvent, int>>;
    BattleStatistics statistics;
    for (auto [event, count] :
         Badges{{Revenge, 2}, {Death, 9}, {KillStreak6, 0}, {Assist, 0}, {Kill, 2}, {FirstBlood, 5}})
        statistics.Add(event, count);
    EXPECT_EQ(ProfileAchievements::SelectBadges(statistics),
              (Badges{{FirstBlood, 5}, {Kill, 2}, {Revenge, 2}, {Assist, 0}}));
}

TEST_F(Progress, AClaimThatIsCutShortCanBeMadeAgainAndEndsEvenIfItsFlightIsKilled) {
    Enter();
    const int before = Profile().Soft();
    Claim(OpenQuests());
    run->Wait(0.3f);
    EXPECT_TRUE(AnythingFlies());
    Open(UiPanel::MainMenu);
    run->Wait(2);
    EXPECT_FALSE(AnythingFlies());

    SceneObject& row = OpenQuests();
    EXPECT_EQ(Profile().Soft(), before);
    Claim(row);
    Claim(row);
    run->Wait(0.3f);
    row.FindBelow("Reward")->GetBelow<MoveToPosition>()->Object().SetActive(false);
    ASSERT_TRUE(run->Frames([&] { return Profile().Soft() == before + 200; }));
    run->Wait(0.5f);
    EXPECT_FALSE(run->Popups().AnyActivePopups()) << "neither the reward once more, nor a refusal of a second claim";
}

TEST_F(Progress, ClosingTheQuestsDuringAClaimSwallowsNoLaterReward) {
    Enter();
    const int before = Profile().Soft();
    Claim(OpenQuests());
    ASSERT_TRUE(run->Frames([&] { return !AnythingFlies(); }));
    run->Frame();             // the request goes out
    Open(UiPanel::MainMenu);  // before the server's answer
    ASSERT_TRUE(run->Frames([&] { return Profile().Soft() > before; }));
    run->Wait(0.5f);
    while (run->Popups().AnyActivePopups()) Dismiss();

    Open(UiPanel::Quests);
    Get<NotificationBoardService>().TakeReward(1);
    EXPECT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
}

TEST_F(Progress, ANameThatIsNotTakenGivesWayToTheOldOne) {
    options.startMoney = 10;
    Enter();
    Open(UiPanel::Profile);
    const std::pair<std::string, const char*> refusals[] = {
        {Profile().Name(), "This is your name already."},
        {"Al", "A name needs at least 3 characters."},
        {"Thirteen long", "A name may have 12 characters at most."}};
    for (auto& [name, reason] : refusals) {
        EXPECT_EQ(Rename(name), reason);
        EXPECT_EQ(NameField().GetText(), Profile().Name());
        Dismiss();
    }
    Rename("Unanswered");
    Dismiss();
    EXPECT_EQ(NameField().GetText(), Profile().Name());

    Rename("Twelve signs");
    Agree();
    ASSERT_TRUE(run->Frames([&] { return Profile().Name() == "Twelve signs"; }));
    run->Wait(0.5f);
    EXPECT_EQ(Rename("Too dear"), "A new name costs 50 gold. Do you want to change it?");
    Agree();
    ASSERT_TRUE(run->Frames(
        [&] { return run->Popups().CurrentPopup() && run->Popups().CurrentPopup()->Type == UiPanel::PopupMessage; }));
    run->Wait(0.2f);
    EXPECT_EQ(NameField().GetText(), "Twelve signs");

    EXPECT_EQ(ProfilePanel::GetPlayTimeText(59 * 60 + 59), "59 min");
    EXPECT_EQ(ProfilePanel::GetPlayTimeText(24 * 3600 + 30 * 60), "24 h 30 min");
}

}  // namespace Corvane::Falvora
