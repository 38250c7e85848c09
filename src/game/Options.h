#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/DesktopPlatform.h"
#include "game/dev/DevBattle.h"

namespace Corvane::Falvora {

/// What the command line asks for.
struct Options {
    std::filesystem::path assets;  // found near the program unless given
    std::filesystem::path data;    // settings and secrets of this player
    std::string scene = "Initial";
    std::optional<DevBattleOrder> battle;  // in place of that scene
    std::string server;                    // host and port of another gateway than this machine's
    std::filesystem::path journey;         // plays this file, then ends
    std::filesystem::path pictures = "build/pictures";
    std::string language;  // the code of one to speak in place of the system's
    StandInMood store = StandInMood::Friendly, adverts = StandInMood::Friendly;
    int width = 1280, height = 720;
    bool isFullScreen = false, isOffscreen = false;
    bool isVerbose = false;  // the terminal shows more than warnings and errors

    /// The exit status if the game should not start, after telling the usage or what is wrong.
    std::optional<int> Read(int count, const char* const* arguments);

private:
    bool ReadBattleOption(std::string_view name, std::string_view value);
};

}  // namespace Corvane::Falvora
