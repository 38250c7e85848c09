#include <fstream>

#include "engine/platform/DesktopPlatform.h"
#include "services/analytics/AttributionAnalyticsPartner.h"
#include "services/analytics/EventAnalyticsPartner.h"
#include "services/analytics/SocialAnalyticsPartner.h"
#include "tests/data/GameServerTest.h"
#include "tutorial/NetworkPlayerData.h"
#include "tutorial/TutorialService.h"
#include "tutorial/steps/FlowSteps.h"

namespace Corvane::Falvora {

namespace {

/// Keeps the progress in memory.
struct PlayerDataStub : ITutorialPlayerData {
    bool IsInitialized() const override { return isInitialized; }
    int LastCompletedTutorialId() const override { return id; }
    int LastCompletedTutorialStep() const override { return step; }
    void SetTutorialCompleted(int sequenceId, int sequenceStep) override { id = sequenceId, step = sequenceStep; }

    bool isInitialized = true;
    int id = 0, step = 0;
};

class TutorialTest : public FolderTest {
protected:
    TutorialTest() {
        world.Provide<IDevice>(platform.device);
        platform.AddTo(context);
        context.AddInstance<ITutorialPlayerData>(player);
        context.Add<AnalyticsService>().Inject<&AnalyticsService::CreatePartners>();
        context.Add<TutorialDependencyResolver>();
        context.Add<PartnerSettings>();
        context.Add<CoreSettings>();
        context.Add<Gateways>();
        context.Add<TutorialInstantiatorProvider>();
        context.Add<TutorialService>();
        context.Resolve<TutorialInstantiatorProvider>();
    }
    ~TutorialTest() override { context.Dispose(); }

    TutorialService& Write(const std::string& sequences) {
        std::filesystem::create_directory(folder / "Tutorial");
        std::ofstream(folder / "Tutorial/TutorialConfig.xml") << "<TutorialData>" << sequences << "</TutorialData>";
        assets = Assets(folder);
        return context.Resolve<TutorialService>();
    }
    bool Tell(TutorialTriggerType type, const std::string& parameter = "") {
        return context.Resolve<TutorialService>().HandleTutorialTrigger(type, parameter);
    }
    /// What has been reported as passed, in order.
    std::string Passed() const {
        std::string steps;
        for (const std::string& call : platform.record.Calls()) {
            if (call.starts_with("SocialNetwork.LogEvent tutorial_passed")) steps += call.substr(call.rfind('=') + 1);
            if (call.starts_with("SocialNetwork.LogEvent fb_tutorial_over")) steps += "!";
        }
        return steps;
    }

    Assets assets{folder};
    KeepingWorld world{folder, &assets};
    DesktopPlatform& platform = world.AddPart<DesktopPlatform>();
    PlayerDataStub player;
    Context context{"MAIN"};
};

constexpr const char* StartTrigger = "startTrigger='PanelOpened' breakTrigger='LeaveBattle'";

}  // namespace

using enum TutorialTriggerType;

TEST_F(TutorialTest, SequencesOfAChapterFollowEachOtherAndChaptersWait) {
    auto& tutorial = Write(R"(
        <Sequence id="2" step="3" startTrigger="KitPurchased" breakTrigger="StartGameOverride"><Step analytics="d"/></Sequence>
        <Sequence id="1" step="2" startTrigger="KitPurchased" breakTrigger="StartGameOverride"><Step analytics="c"/></Sequence>
        <Sequence id="1" step="1" startTrigger="PanelOpened" startParameter="Profile" breakTrigger="StartGameOverride">
            <Step analytics="a"/><Step analytics="x" disabled="true"/><Step type="28" analytics="b"/></Sequence>
        <Sequence id="1" step="0" startTrigger="PanelOpened" breakTrigger="StartGameOverride" disabled="true"/>)");
    LogCapture log;
    player.isInitialized = false;
    EXPECT_FALSE(Tell(PanelOpened, "Profile"));
    player.isInitialized = true;
    EXPECT_FALSE(Tell(PanelOpened, "profile"));
    EXPECT_FALSE(Tell(PanelClosed, "Profile"));
    EXPECT_TRUE(Tell(PanelOpened, "Profile"));
    EXPECT_EQ(Passed(), "abc");
    EXPECT_TRUE(log.Has(LogLevel::Error, "TutorialStep 28 is not supported! Fallback to empty step."));
    EXPECT_FALSE(tutorial.IsTutorialCompleted());
    EXPECT_TRUE(Tell(KitPurchased));
    EXPECT_EQ(Passed(), "abcd!");
    EXPECT_TRUE(tutorial.IsTutorialCompleted());
    EXPECT_FALSE(Tell(KitPurchased));
}

TEST_F(TutorialTest, AStepWaitsForItsMomentAndAnotherMomentEndsItAll) {
    Write(std::string("<Sequence id='1' step='1' ") + StartTrigger + R"(>
        <Step type="SetTimeScale"><Parameter key="timescale" value="0.5"/></Step>
        <Step type="WaitTrigger" analytics="a"><Parameter key="trigger_name" value="PanelClosed"/></Step>
        <Step type="WaitTrigger" analytics="b"><Parameter key="trigger_name" value="13"/>
            <Parameter key="trigger_parameter" value="Bank"/></Step>
        <Step type="WaitTime" analytics="c"><Parameter key="wait_time" value="1"/></Step>
        <Step type="WaitTrigger" analytics="d"><Parameter key="trigger_name" value="PanelClosed"/></Step></Sequence>)");
    LogCapture log;
    EXPECT_TRUE(Tell(PanelOpened));
    EXPECT_EQ(Time::Scale(), 0.5f);
    EXPECT_FALSE(Tell(PanelClosed, "Bank"));
    EXPECT_EQ(Passed(), "a") << "one moment lets one step go on";
    Tell(PanelClosed, "Quests");
    Tell(PanelClosed, "Bank");
    EXPECT_EQ(Passed(), "ab");

    Time::SetScale(0);
    world.Frames(20, 0.1f);
    EXPECT_EQ(Passed(), "ab") << "nobody reads while the game stands still";
    Time::SetScale(0.5f);
    world.Frames(12, 0.1f);
    EXPECT_EQ(Passed(), "abc");

    EXPECT_FALSE(Tell(LeaveBattle));
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(player.id, 1) << "it is never played again";
    Tell(PanelClosed);
    world.Frames(3);
    EXPECT_EQ(Passed(), "abc");
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(TutorialTest, AnInterruptedWaitLeadsNowhere) {
    Write(std::string("<Sequence id='1' step='1' ") + StartTrigger + R"(>
        <Step type="WaitTime"><Parameter key="wait_time" value="1"/></Step><Step analytics="a"/></Sequence>)");
    Tell(PanelOpened);
    Tell(LeaveBattle);
    world.Frames(20, 0.1f);
    EXPECT_EQ(Passed(), "");
}

TEST_F(TutorialTest, AScriptsFaultEndsTheSequenceAndIsTold) {
    struct Case {
        const char* step;
        const char* error;
    };
    const Case cases[] = {
        {"type='SetTimeScale'", "KeyNotFoundException:Failed to find parameter timescale on step SetTimeScale!"},
        {"type='SetTimeScale'><Parameter key='timescale' value='slow'/", "timescale should be a number"},
        {"type='WaitTrigger'><Parameter key='trigger_name' value='panelClosed'/",
         "Parameter trigger_name should be a name that the game knows, not \"panelClosed\""},
        {"type='SendAnalyticsLoadingStep'><Parameter key='analytics_loading_step' value=''/",
         "Exception:Null or empty"},
    };
    std::string script;
    int id = 0;
    for (const Case& each : cases) {
        script += FormatText("<Sequence id='{0}' step='1' {1}><Step analytics='{0}'/><Step {2}", ++id, StartTrigger,
                             each.step);
        script += std::string(each.step).find('>') == std::string::npos ? "/>" : "></Step>";
        script += "<Step analytics='x'/></Sequence>";
    }
    auto& tutorial = Write(script);
    std::string passed;
    for (const Case& each : cases) {
        LogCapture log;
        EXPECT_TRUE(Tell(PanelOpened));
        EXPECT_TRUE(log.Has(LogLevel::Error, std::string("Tutorial error: "))) << each.step;
        EXPECT_TRUE(log.Has(LogLevel::Error, each.error)) << each.step;
        EXPECT_TRUE(log.Has(LogLevel::Error, FormatText("({0}, 1), step 2 (", player.id))) << each.step;
        EXPECT_EQ(Passed(), passed += std::to_string(player.id));
    }
    EXPECT_TRUE(tutorial.IsTutorialCompleted());
}

TEST_F(TutorialTest, ParametersAreReadAsWhatTheyStandFor) {
    Write(R"(<Sequence id="1" step="1"><Step>
        <Parameter key="yes" value=" tRue "/><Parameter key="no" value="False"/><Parameter key="word" value="maybe"/>
        <Parameter key="one" value="-20"/><Parameter key="two" value="20x1.5"/><Parameter key="three" value="1x2x3"/>
        <Parameter key="odd" value="1xb"/></Step></Sequence>)");
    StepParameters with(*context.Resolve<TutorialConfig>().GetTutorialSequences()[0]->Steps()[0]);
    LogCapture log;
    EXPECT_TRUE(with.Bool("yes"));
    EXPECT_THROW(with.Bool("word"), ArgumentError);
    EXPECT_FALSE(with.OptionalBool("no", true));
    EXPECT_TRUE(with.OptionalBool("word", true));
    EXPECT_EQ(with.Int("one"), -20);
    EXPECT_THROW(with.Int("two"), ArgumentError);
    EXPECT_EQ(with.OptionalVector("two"), Vector2(20, 1.5f));
    EXPECT_THROW(with.OptionalVector("odd"), ArgumentError);
    for (const char* key : {"absent", "one", "three"}) EXPECT_EQ(with.OptionalVector(key), Vector2(0)) << key;
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Failed to parse 1x2x3 to Vector2!"));
}

TEST_F(TutorialTest, TheFactoryKnowsEveryTypeOfStep) {
    std::string steps;
    for (TutorialStepType type : EnumValues<TutorialStepType>())
        steps += FormatText("<Step type='{0}'/>", EnumToText(type));
    Write("<Sequence>" + steps + "</Sequence>");
    TutorialFactory factory(context.Resolve<TutorialDependencyResolver>());
    for (const TutorialStepData* step : context.Resolve<TutorialConfig>().GetTutorialSequences()[0]->Steps()) {
        LogCapture log;
        try {
            factory.CreateTutorialStep(*step);
        } catch (const std::exception&) {  // it is known, and asks for a parameter or a scene's service
        }
        EXPECT_FALSE(log.Has(LogLevel::Error, "is not supported")) << EnumToText(step->StepType());
    }
}

TEST_F(TutorialTest, ProgressThatTheScriptDoesNotKnowEndsTheTutorial) {
    auto& tutorial = Write(std::string("<Sequence id='1' step='1' ") + StartTrigger + "/><Sequence id='1' step='3' " +
                           StartTrigger + "/><Sequence id='2' step='1' " + StartTrigger + "/>");
    tutorial.ValidateTutorialProgress();
    EXPECT_EQ(player.id, 0) << "a new player";
    player.id = 1, player.step = 1;
    tutorial.ValidateTutorialProgress();
    EXPECT_EQ(player.step, 1);
    EXPECT_FALSE(tutorial.IsTutorialCompleted()) << "the gap leads to the next chapter";
    player.id = 1, player.step = 7;
    tutorial.ValidateTutorialProgress();
    EXPECT_EQ(player.id, 2);
    EXPECT_TRUE(tutorial.IsTutorialCompleted());
}

TEST_F(TutorialTest, StepsGetTheServicesOfTheSceneInWhichTheyRun) {
    struct Service {
        std::string name = "root's";
    };
    struct Step : EmptyTutorialStep {
        explicit Step(Service& service) : name(service.name) {}
        std::string name;
    };
    context.Add<Service>();
    auto& resolver = context.Resolve<TutorialDependencyResolver>();
    EXPECT_EQ(resolver.CreateStep<Step>()->name, "root's");
    {
        Context scene("BATTLE", &context);
        Service own{"scene's"};
        scene.AddInstance(own);
        scene.Add<TutorialInstantiatorProvider>();
        scene.Resolve<TutorialInstantiatorProvider>();
        EXPECT_EQ(resolver.CreateStep<Step>()->name, "scene's");
    }
    EXPECT_EQ(resolver.CreateStep<Step>()->name, "root's");
    context.Resolve<TutorialInstantiatorProvider>().Dispose();
    EXPECT_THROW(resolver.CreateStep<Step>(), IndexOutOfRangeError);
}

using TutorialProgressTest = GameServerTest;

TEST_F(TutorialProgressTest, RisesOnTheServerAndNeverFalls) {
    NetworkPlayerData progress(profile, server);
    EXPECT_FALSE(progress.IsInitialized());
    SignIn();
    EXPECT_TRUE(progress.IsInitialized());
    EXPECT_EQ(progress.LastCompletedTutorialId(), 2);
    EXPECT_EQ(progress.LastCompletedTutorialStep(), 1);
    progress.SetTutorialCompleted(3, 0);
    progress.SetTutorialCompleted(1, 4);
    Say("UpdateProfile", ProfileMessage());
    EXPECT_EQ(progress.LastCompletedTutorialId(), 3);
    EXPECT_EQ(progress.LastCompletedTutorialStep(), 4);
    EXPECT_EQ(Commands(), (std::vector<std::string>{R"({"controller":"Tutorial","params":{"step":3}})",
                                                    R"({"controller":"ProgressMarker","params":{"step":4}})"}));
}

}  // namespace Corvane::Falvora
