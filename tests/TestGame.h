#pragma once

#include "core/Namespaces.h"
#include "engine/EngineTypes.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/platform/DesktopPlatform.h"
#include "engine/sound/SoundOutput.h"
#include "engine/ui/Widgets.h"
#include "game/KnownGameTypes.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestWorld.h"

namespace Corvane::Falvora {

/// The game without window and sound card: its own assets, new settings for each test, all clocks in the test's hands.
///
///     TEST_F(GameTest, ...) {
///         Open("Initial");
///         world.Frames(10);
class GameTest : public FolderTest {
protected:
    GameTest() {
        world.Provide(preferences);
        world.Provide(texts);
        world.Provide(sound.mixer);
        world.Provide(platform);
        world.Provide<IDevice>(platform.device);
        UserInterface::Of(world).localization = &texts;
        // The game's start waits for the player's permission, so that no test asks a server by accident.
        platform.device.permissions["android.permission.READ_EXTERNAL_STORAGE"] = {false};
    }

    static Assets& GameAssets() {
        static Assets assets = [] {
            AddEngineTypes();
            AddKnownGameTypes();
            return Assets("assets");
        }();
        return assets;
    }

    /// As the only scene; it stands when this returns.
    void Open(std::string_view path) {
        world.scenes->Load(path);
        world.Frame();
    }
    /// A service of the running scene.
    template <class T>
    T& Get() {
        Context* context = world.scenes->Active().context;
        return (context ? context : world.rootContext)->Resolve<T>();
    }

    Preferences preferences{folder};
    Localization texts{"assets/texts"};
    TestWorld world{&GameAssets()};
    DesktopPlatform& platform = world.AddPart<DesktopPlatform>();
    Input& input = world.AddPart<Input>();
    SoundOutput& sound = world.AddPart<SoundOutput>(SoundOutput::Device::Recorder);
};

}  // namespace Corvane::Falvora
