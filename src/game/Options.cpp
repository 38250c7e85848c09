#include "game/Options.h"

#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "engine/base/Text.h"
#include "engine/keeping/KeptFile.h"

namespace Corvane::Falvora {

namespace {

constexpr const char* UsageText =
    "game-client [--server HOST:PORT] [--scene PATH] [--journey FILE] [--size WIDTHxHEIGHT] [--fullscreen] "
    "[--offscreen]\n"
    "            [--data FOLDER] [--assets FOLDER] [--pictures FOLDER] [--language CODE] [--verbose]\n"
    "\n"
    "How the stand-ins answer: Friendly, Cancels, Fails or Silent.\n"
    "  --store MOOD\n"
    "  --adverts MOOD\n"
    "\n"
    "An offline battle, for developers; each of these leads into one:\n"
    "  --battle MODE       TeamDeathMatch, BeginnerTdm, DeathMatch, Mothership, PathFlight or WeaponTesting\n"
    "  --map NAME          one of assets/Scenes/Maps, such as Fjord\n"
    "  --duration SECONDS\n"
    "  --bots COUNT        computer pilots, 0 to 19\n"
    "  --team 0|1\n"
    "  --flight forces     the player's aircraft flies by forces alone\n";

std::filesystem::path FindAssets() {
    std::error_code error;
    std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    for (; !folder.empty(); folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "assets" / "Initial.xml", error)) return folder / "assets";
        if (folder == folder.root_path()) break;
    }
    return "assets";
}

}  // namespace

bool Options::ReadBattleOption(std::string_view name, std::string_view value) {
    constexpr int MostBots = 19;
    DevBattleOrder& order = battle ? *battle : battle.emplace();
    const auto mode = EnumFromText<VessikRoomType>(value);
    const int number = ParseNumber<int>(value).value_or(-1);
    if (name == "--battle" && mode) {
        order.mode = *mode;
    } else if (name == "--map") {
        order.map = value;
    } else if (name == "--duration" && number > 0) {
        order.duration = number;
    } else if (name == "--bots" && number >= 0 && number <= MostBots) {
        order.bots = number;
    } else if (name == "--team" && (number == 0 || number == 1)) {
        order.team = number;
    } else if (name == "--flight" && value == "forces") {
        order.isFlownByForces = true;
    } else {
        return false;
    }
    return true;
}

std::optional<int> Options::Read(int count, const char* const* arguments) {
    assets = FindAssets();
    data = UserDataFolder() / "falvora";
    for (int i = 1; i < count; ++i) {
        std::string_view name = arguments[i];
        if (name == "--help") {
            std::fputs(UsageText, stdout);
            return EXIT_SUCCESS;
        }
        if (name == "--fullscreen") {
            isFullScreen = true;
            continue;
        }
        if (name == "--verbose") {
            isVerbose = true;
            continue;
        }
        if (name == "--offscreen") {
            isOffscreen = true;
            continue;
        }
        const bool hasValue = i + 1 < count && !std::string_view(arguments[i + 1]).starts_with("--");
        const std::string_view value = hasValue ? arguments[i + 1] : "";
        bool isKnown = !value.empty();
        if (name == "--scene") {
            scene = value;
        } else if (name == "--server") {
            server = value;
        } else if (name == "--journey") {
            journey = value;
        } else if (name == "--data") {
            data = value;
        } else if (name == "--assets") {
            assets = value;
        } else if (name == "--pictures") {
            pictures = value;
        } else if (name == "--language") {
            language = value;
        } else if (name == "--store" || name == "--adverts") {
            const auto mood = EnumFromText<StandInMood>(value);
            isKnown = mood.has_value();
            if (mood) (name == "--store" ? store : adverts) = *mood;
        } else if (name == "--size") {
            isKnown = std::sscanf(value.data(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0;
        } else {
            isKnown = isKnown && ReadBattleOption(name, value);
        }
        if (!isKnown) {
            std::fprintf(stderr, "%s\nCan't use %s %s\n", UsageText, name.data(), value.data());
            return 2;
        }
        ++i;
    }
    return std::nullopt;
}

}  // namespace Corvane::Falvora
