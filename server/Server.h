#pragma once

#include <atomic>
#include <filesystem>
#include <optional>
#include <string>

#include "server/Commands.h"
#include "server/DataFolder.h"
#include "server/battles/Rooms.h"
#include "server/players/Accounts.h"
#include "server/players/Players.h"
#include "server/wire/CommandChannel.h"
#include "server/wire/Gateway.h"
#include "server/wire/Relay.h"

namespace Corvane::Falvora::Server {

struct Options {
    std::filesystem::path content = "server/data";
    std::filesystem::path data = DefaultData();  ///< players, certificate and secret
    int gatewayPort = 8443;                      ///< 0 takes any free one, here and below
    int commandPort = 8444;
    int relayPort = 9090;
    double searchSeconds = 3;          ///< how long players wait for others
    std::optional<int> battleSeconds;  ///< of every mode, in place of what is authored
    FaultRates faults;
    Clock clock;
    std::optional<unsigned> seed;  ///< of everything drawn by chance
    bool testCommands = false;
    std::optional<int> holiday;  ///< in place of the authored one, by its number

    /// Off: who signs in gets his daily reward without a word, and no news is forced on him.
    bool greets = true;

    // What new players begin with, in place of what is authored.
    bool hasTutorial = true;
    Lesson lastLesson;  ///< with the tutorial, new players begin behind it
    std::optional<int> startLevel, startMoney;

    /// Throws std::invalid_argument with a sentence for the user.
    static Options FromArguments(int count, char** arguments);
    static const char* Usage();

private:
    static std::filesystem::path DefaultData();
};

/// The whole server: one thread serves commands, battles and the relay; the gateway has its own.
class GameServer {
public:
    explicit GameServer(const Options& options);

    /// Ports and certificate in one line of JSON, for whoever has started the server.
    std::string Announcement() const;

    /// Serves until told to stop, from whatever thread.
    void Run();
    /// Does what is due and waits for nothing, for a test that turns the clock itself.
    void Update();
    void Stop() { _isStopping = true; }

private:
    const DataFolder _folder;
    const Content _content;
    Random _random;
    const Certificate _certificate;
    Accounts _accounts;
    Players _players;
    CommandChannel _channel;
    Relay _relay;
    Rooms _rooms;
    Commands _commands;
    Gateway _gateway;
    std::atomic<bool> _isStopping = false;
};

}  // namespace Corvane::Falvora::Server
