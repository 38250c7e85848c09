#include <fstream>

#include "core/CoroutineRunner.h"
#include "core/MenuPerformance.h"
#include "core/PermissionManager.h"
#include "core/SessionMeter.h"
#include "core/SkinManager.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

class RootServices : public GameTest {
protected:
    RootServices() { Open("Initial"); }
};

struct SkinWearer : Tracked {
    void Wear(const SkinManager::Skin& skin) { skins.push_back(skin), frames.push_back(Time::FrameCount()); }
    std::vector<SkinManager::Skin> skins;
    std::vector<int> frames;
};

TEST_F(FolderTest, SkinsComeInOrderAndOnlyOnceFromTheDisk) {
    std::filesystem::create_directory(folder / "Skins");
    std::ofstream(folder / "Skins/Sand.xml") << "<Material paint1='#ff0000'/>";
    Assets assets(folder);
    TestWorld world(&assets);
    SkinManager skins(world.Create("routines").Add<CoroutineRunner>());
    SkinWearer wearer;
    for (const char* id : {"Sand", "Sand", "NoSuchSkin", "../Skins/Sand", "Sand"})
        skins.LoadSkin(id, {&wearer, &SkinWearer::Wear});
    EXPECT_TRUE(wearer.skins.empty());
    world.Frames(10);
    ASSERT_EQ(wearer.skins.size(), 5u);
    ASSERT_TRUE(wearer.skins[0]);
    EXPECT_EQ(wearer.skins[0]->paint1, (Color{1, 0, 0, 1}));
    EXPECT_EQ(wearer.skins,
              (std::vector<SkinManager::Skin>{wearer.skins[0], wearer.skins[0], {}, {}, wearer.skins[0]}));
    EXPECT_EQ(wearer.frames[1], wearer.frames[0] + 1);
}

TEST_F(RootServices, SkinsGoOnAfterAnySceneChange) {
    auto& skins = Get<SkinManager>();
    SkinWearer wearer;
    auto ask = [&](const char* id) { skins.LoadSkin(id, {&wearer, &SkinWearer::Wear}); };
    ask("a"), ask("a");
    world.scenes->Load("Loader", Scenes::Mode::Additive);  // ends the second load under way, though no scene goes
    world.Frames(10);
    EXPECT_EQ(wearer.skins.size(), 1u);
    ask("b");
    world.Frames(10);
    EXPECT_EQ(wearer.skins.size(), 3u);

    ask("c"), ask("c");
    Open("Scenes/MainMenu");
    world.Frames(10);
    EXPECT_EQ(wearer.skins.size(), 4u) << "who still waits goes with the scene";
    ask("c");
    world.Frames(10);
    EXPECT_EQ(wearer.skins.size(), 5u);
}

TEST_F(RootServices, TheStoragePermissionIsAskedForThreeTimes) {
    const std::string permission = "android.permission.READ_EXTERNAL_STORAGE";
    auto& permissions = Get<PermissionManager>();
    platform.device.permissions[permission] = {false};
    permissions.Initialize();
    LogCapture log;
    for (int asked = 1; asked <= 3; ++asked) {
        EXPECT_EQ(platform.record.Count("RequestPermission"), asked);
        EXPECT_FALSE(preferences.Has("DENIED_PERMISSION_RATIONALE"));
        world.Frames(32, 0.1f);
    }
    EXPECT_EQ(platform.record.Count("RequestPermission"), 3);
    EXPECT_TRUE(preferences.Has("DENIED_PERMISSION_RATIONALE"));
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);

    permissions.LockingMessageComplete();
    EXPECT_TRUE(platform.record.Has("OpenApplicationSettings"));
    world.Frames(11, 0.1f);
    EXPECT_FALSE(permissions.Initialized());
    EXPECT_EQ(log.Count(LogLevel::Warning), 2);

    // the next run
    platform.device.permissions[permission] = {true};
    permissions.Initialize();
    world.Frames(32, 0.1f);
    EXPECT_TRUE(permissions.Initialized());
    EXPECT_FALSE(preferences.Has("DENIED_PERMISSION_RATIONALE"));
}

TEST_F(RootServices, AGrantedPermissionCostsNoFrame) {
    auto& permissions = Get<PermissionManager>();
    int raised = 0;
    struct Listener : Tracked {
    } listener;
    permissions.OnInitialized.Subscribe(&listener, [&] { ++raised; });
    permissions.Initialize();
    EXPECT_TRUE(permissions.Initialized());
    EXPECT_EQ(raised, 1);
}

TEST(SessionMeter, SessionsEndWithPausesAndWithTheGame) {
    std::string told;
    struct Listener : Tracked {
    } listener;
    {
        TestWorld world;
        auto& meter = world.Create("root").Add<SessionMeter>();
        meter.OnSessionBegan.Subscribe(&listener, [&] { told += "begin "; });
        meter.OnSessionEnded.Subscribe(&listener, [&] { told += "end "; });
        world.application.OnPause(false);  // follows no pause
        world.Frame();
        for (bool isPaused : {true, false, true, false}) world.application.OnPause(isPaused);
        EXPECT_EQ(told, "begin end begin end begin ");
    }
    EXPECT_EQ(told, "begin end begin end begin end ");
}

TEST_F(RootServices, TheMenuTellsHowSmoothlyItRan) {
    Open("Scenes/MainMenu");
    struct Listener : Tracked {
    } listener;
    std::vector<int> told;
    auto* performance = world.scenes->Active().Find("Performance")->Get<MenuPerformance>();
    ASSERT_TRUE(performance);
    performance->OnMeasured.Subscribe(&listener, [&](int average, int lowQuartile, int median, float) {
        told.insert(told.end(), {average, lowQuartile, median});
    });
    world.Frames(100, 0.04f);
    Open("Scenes/MainMenu");
    EXPECT_EQ(told, (std::vector{25, 25, 25}));
}

}  // namespace
}  // namespace Corvane::Falvora
