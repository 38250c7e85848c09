#pragma once

#include <filesystem>
#include <memory>

#include "core/Namespaces.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/keeping/ProtectedStorage.h"
#include "engine/platform/DesktopPlatform.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundOutput.h"

namespace Corvane::Falvora {

/// The engine with all its parts, set up for this game: with a window and sound for
/// the player, or without both and with its clock in a test's hands.
class GameWorld : public Tracked {
public:
    struct Setup {
        std::filesystem::path assets, data;
        std::shared_ptr<IClock> clock = std::make_shared<SystemClock>();
        std::unique_ptr<Window> window = nullptr;  // none: nothing is drawn
        bool hasSound = false;
        bool hasDeviceInput = false;
    };
    explicit GameWorld(Setup setup);

    /// One frame; the picture is in the window, but not shown yet.
    void Frame() {
        world.Frame();
        preferences.WriteIfDue();
    }

    Assets assets;
    Preferences preferences;
    ProtectedStorage secrets;
    Localization texts;
    std::unique_ptr<Window> window;
    World world;
    Input& input;
    SoundOutput& sound;
    DesktopPlatform& platform;
    Graphics& graphics;
};

}  // namespace Corvane::Falvora
