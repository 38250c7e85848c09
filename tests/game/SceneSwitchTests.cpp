
#include "core/CoroutineRunner.h"
#include "core/SceneLoader.h"
#include "core/SkinManager.h"
#include "core/Updater.h"
#include "core/contexts/LevelLoadingUtils.h"
#include "data/BattleSettings.h"
#include "data/DynamicServer.h"
#include "data/TimeManager.h"
#include "game/contexts/BattleContextInitiator.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

class SceneSwitch : public GameTest {
protected:
    SceneSwitch() { Open("Initial"); }

    std::vector<std::string> SceneNames() {
        std::vector<std::string> names;
        for (auto& scene : world.scenes->All()) names.push_back(scene->Name());
        return names;
    }
    using Names = std::vector<std::string>;
};

TEST_F(SceneSwitch, ScenesChangeBehindTheOverlayWithRisingProgress) {
    auto& loader = Get<SceneLoader>();
    EXPECT_EQ(loader.CurrentSceneName(), "");
    for (int journey = 0; journey < 3; ++journey) {
        loader.LoadMenu();
        EXPECT_EQ(loader.LoadingProgress(), 0);
        world.Frame();
        EXPECT_EQ(SceneNames(), (Names{journey ? "MainMenu" : "Initial", "Loader"}));

        Ref<SceneObject> oldObject = world.scenes->Active().Objects().front().get();
        float last = 0;
        bool wasOverlayAlone = false;
        for (int frame = 0; loader.LoadingProgress() < 1; ++frame) {
            ASSERT_LT(frame, 100);
            world.Frame();
            EXPECT_GE(loader.LoadingProgress(), last);
            last = loader.LoadingProgress();
            wasOverlayAlone |= SceneNames() == Names{"Loader"} && last <= 0.25f;
        }
        EXPECT_TRUE(wasOverlayAlone);
        EXPECT_EQ(loader.CurrentSceneName(), "MainMenu");
        EXPECT_EQ(SceneNames(), Names{"MainMenu"});
        EXPECT_FALSE(oldObject);
        EXPECT_EQ(world.scenes->Active().context->Name(), "MENU");
    }
}

TEST_F(SceneSwitch, TwoLoadsAtOnceEndInOneScene) {
    auto& loader = Get<SceneLoader>();
    for (int framesBetween : {0, 1, 2, 3}) {
        LogCapture log;
        loader.LoadMenu();
        world.Frames(framesBetween);
        loader.LoadMenu();
        world.Frames(60);
        EXPECT_EQ(SceneNames(), Names{"MainMenu"}) << framesBetween;
        EXPECT_EQ(loader.LoadingProgress(), 1);
        EXPECT_EQ(log.Count(LogLevel::Error), 0);
    }
}

TEST_F(SceneSwitch, AMissingSceneLeavesEverythingAsItWas) {
    auto& loader = Get<SceneLoader>();
    for (const char* name : {"NoSuchMap", "../../Initial", ""}) {
        LogCapture log;
        loader.LoadMap(name);
        world.Frames(5);
        EXPECT_TRUE(log.Has(LogLevel::Error, "There is no scene \"Scenes/Maps/" + std::string(name)));
        EXPECT_EQ(SceneNames(), Names{"Initial"});
        EXPECT_EQ(loader.CurrentSceneName(), "");
    }
}

TEST_F(SceneSwitch, AReloadLeavesOneRootAndNothingOfTheOldOne) {
    std::vector<std::string> kept;
    for (auto& object : world.scenes->Keeper().Objects()) kept.push_back(object->Name());
    world.Frame();
    int routines = world.routines.Count();

    for (int reload = 0; reload < 3; ++reload) {
        Get<SceneLoader>().LoadMenu();
        world.Frames(20);
        ASSERT_EQ(SceneNames(), Names{"MainMenu"});
        Ref<TimeManager> oldTime = &Get<TimeManager>();
        Ref<SkinManager> oldSkins = &Get<SkinManager>();

        LogCapture log;
        LevelLoadingUtils::ReloadApplication();
        world.Frames(3);
        EXPECT_TRUE(oldTime.IsDestroyed() && !oldTime);
        EXPECT_TRUE(oldSkins.IsDestroyed() && !oldSkins);
        EXPECT_EQ(SceneNames(), Names{"Initial"});
        EXPECT_EQ(world.routines.Count(), routines);

        std::vector<std::string> now;
        for (auto& object : world.scenes->Keeper().Objects()) now.push_back(object->Name());
        EXPECT_EQ(now, kept);
        EXPECT_EQ(log.Count(LogLevel::Error), 0) << log.Lines()[0].text;
    }
}

TEST_F(SceneSwitch, AReloadOvertakesTheLoadUnderWay) {
    for (int framesBefore = 0; framesBefore < 8; ++framesBefore) {
        Get<SceneLoader>().LoadMenu();
        world.Frames(framesBefore);
        LevelLoadingUtils::ReloadApplication();
        world.Frames(60);
        EXPECT_EQ(SceneNames(), Names{"Initial"}) << framesBefore;
    }
}

TEST_F(SceneSwitch, ASecondRootSceneKeepsTheFirstRoot) {
    Context* main = world.rootContext;
    Open("Initial");
    world.Frame();
    EXPECT_EQ(world.rootContext, main);
    EXPECT_FALSE(world.scenes->Active().Find("MainContext"));
    EXPECT_EQ(world.scenes->Active().context->Parent(), main);
}

TEST_F(GameTest, ScenesOpenedWithoutTheRootSaySoAndDoNoHarm) {
    ExpectExceptions();
    LogCapture log;
    for (const char* scene : {"Scenes/MainMenu", "Loader"}) {
        Open(scene);
        world.Frames(3);
    }
    EXPECT_TRUE(log.Has(LogLevel::Error, "MENU needs the root context"));
    Open("Initial");
    EXPECT_NE(world.rootContext, nullptr);
}

TEST_F(SceneSwitch, EveryRegisteredServiceCanBeMade) {
    world.rootContext->ResolveAll();
    Open("Scenes/MainMenu");
    world.scenes->Active().context->ResolveAll();
}

TEST_F(SceneSwitch, BattleEventsGoThroughTheServerOnlyOnline) {
    auto& server = world.rootContext->Resolve<DynamicServer>();
    for (bool isOnline : {true, false, true}) {
        world.rootContext->Resolve<BattleSettings>().Online = isOnline;
        Open("Scenes/Maps/Fjord");
        Context& battle = *world.scenes->Active().context;
        auto& events = battle.Resolve<IBattleEventsSyncronizer>();
        EXPECT_EQ(&events == &server, isOnline);
        battle.ResolveAll();
    }
}

}  // namespace
}  // namespace Corvane::Falvora
