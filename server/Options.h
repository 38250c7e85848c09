#pragma once

#include <filesystem>
#include <optional>

#include "engine/keeping/KeptFile.h"
#include "server/Clock.h"
#include "server/content/Lesson.h"
#include "server/wire/LinkFaults.h"

namespace Corvane::Falvora::Server {

struct Options {
    std::filesystem::path content = "server/data";
    std::filesystem::path data = Kite::UserDataFolder() / "falvora-server";  // players, certificate and secret
    int gatewayPort = 8443;                                                  // 0 takes any free one, here and below
    int commandPort = 8444;
    int relayPort = 9090;
    double searchSeconds = 3;          // how long players wait for others
    std::optional<int> battleSeconds;  // of every mode, in place of what is authored
    FaultRates faults;
    Clock clock;
    std::optional<unsigned> seed;  // of everything drawn by chance
    bool testCommands = false;
    std::optional<int> holiday;  // in place of the authored one, by its number

    /// Off: who signs in gets his daily reward without a word, and no news is forced on him.
    bool greets = true;

    // What new players begin with, in place of what is authored.
    bool hasTutorial = true;
    Lesson lastLesson;  // with the tutorial, new players begin behind it
    std::optional<int> startLevel, startMoney;

    /// Throws std::invalid_argument with a sentence for the user.
    static Options FromArguments(int count, char** arguments);
    static const char* Usage();
};

}  // namespace Corvane::Falvora::Server
