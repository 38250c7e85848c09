#pragma once

#include <atomic>
#include <string>

#include "server/Commands.h"
#include "server/DataFolder.h"
#include "server/Options.h"
#include "server/battles/Rooms.h"
#include "server/players/Accounts.h"
#include "server/players/Players.h"
#include "server/wire/CommandChannel.h"
#include "server/wire/Gateway.h"
#include "server/wire/Relay.h"

namespace Corvane::Falvora::Server {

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
