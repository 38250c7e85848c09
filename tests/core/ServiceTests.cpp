#include <fstream>

#include "core/CoroutineRunner.h"
#include "core/SkinManager.h"
#include "core/contexts/LevelLoadingUtils.h"
#include "services/application/PermissionManager.h"
#include "tests/TestGame.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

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
    EXPECT_EQ(wearer.skins.size(), 2u) << "whoever asks while a scene comes up is served, too";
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
    auto& permissions = Get<PermissionManager>();  // the start has just asked it
    auto& popups = Get<UIPopupsManager>();
    auto agree = [&](const char* headerTerm) {
        world.Frame();
        ASSERT_TRUE(popups.CurrentPopup());
        EXPECT_EQ(popups.CurrentPopup()->Header, Translate(headerTerm));
        Get<UiStateManager>().GetPanel<UIPopup>(UiPanel::PopupContinue)->OnClickOkay();
    };
    for (int asked = 1; asked <= 3; ++asked) {
        EXPECT_FALSE(preferences.Has("DENIED_PERMISSION_RATIONALE"));
        agree("PermissionRequired");
        EXPECT_EQ(platform.record.Count("RequestPermission"), asked);
        world.Frames(32, 0.1f);
        EXPECT_EQ(platform.record.Count("EventAnalytics.ReportEvent loading_error"), asked);
    }
    EXPECT_TRUE(preferences.Has("DENIED_PERMISSION_RATIONALE"));
    agree("PermissionError");
    EXPECT_TRUE(platform.record.Has("OpenApplicationSettings"));
    world.Frames(11, 0.1f);
    EXPECT_FALSE(permissions.Initialized());
    agree("PermissionError");

    // the next run
    platform.device.permissions["android.permission.READ_EXTERNAL_STORAGE"] = {true};
    permissions.Initialize();
    world.Frames(32, 0.1f);
    EXPECT_TRUE(permissions.Initialized());
    EXPECT_FALSE(preferences.Has("DENIED_PERMISSION_RATIONALE"));
}

TEST_F(RootServices, AGrantedPermissionCostsNoFrame) {
    platform.device.permissions.clear();
    auto& permissions = Get<PermissionManager>();
    int raised = 0;
    struct Listener : Tracked {
    } listener;
    permissions.OnInitialized.Subscribe(&listener, [&] { ++raised; });
    permissions.Initialize();
    EXPECT_TRUE(permissions.Initialized());
    EXPECT_EQ(raised, 1);
}

TEST_F(RootServices, SessionsEndWithPausesAndWithTheGame) {
    auto told = [&] {
        std::string sessions;
        for (const std::string& call : platform.record.Calls()) {
            if (call == "EventAnalytics.ResumeSession") sessions += "begin ";
            if (call == "EventAnalytics.PauseSession") sessions += "end ";
        }
        return sessions;
    };
    world.Frame();
    world.application.OnPause(false);  // follows no pause
    for (bool isPaused : {true, false, true, false}) world.application.OnPause(isPaused);
    EXPECT_EQ(told(), "begin end begin end begin ");
    LevelLoadingUtils::ReloadApplication();
    world.Frames(3);
    EXPECT_EQ(told(), "begin end begin end begin end begin ");
    EXPECT_EQ(platform.record.Count("EventAnalytics.Activate"), 1) << "once in a run";
}

TEST_F(RootServices, TheMenuTellsHowSmoothlyItRan) {
    Open("Scenes/MainMenu");
    world.Frames(100, 0.04f);
    Open("Scenes/MainMenu");
    EXPECT_TRUE(platform.record.Has("lobby_performance avg_fps=25 lq_fps=25 median_fps=25 spikes=0"));
}

}  // namespace
}  // namespace Corvane::Falvora
