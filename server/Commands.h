#pragma once

#include <functional>
#include <string>
#include <unordered_map>

#include "server/battles/Rooms.h"
#include "server/players/Players.h"
#include "server/wire/CommandChannel.h"

namespace Corvane::Falvora::Server {

/// The parameters of one command; whatever doesn't fit refuses it.
class Parameters {
public:
    explicit Parameters(const Json& values) : _values(values) {}

    int Integer(const char* name) const;
    int Integer(const char* name, int otherwise) const;
    bool Flag(const char* name) const;
    std::string Text(const char* name) const;
    std::vector<int> Integers(const char* name) const;

private:
    const Json& _values;
};

/// The list of all that a client can ask for, and who does it.
class Commands : public ICommandHandler {
public:
    Commands(Players& players, Rooms& rooms, CommandChannel& channel);

    /// What only tests of the client may ask for.
    void AddTestCommands();

    void OnSignedIn(int player) override;
    void OnCommand(int player, const std::string& command, const Json& parameters) override;
    void OnGone(int player) override;

private:
    /// Changes the player alone.
    using TurnCommand = std::function<void(Turn&, const Parameters&)>;
    /// Concerns others too.
    using RoomCommand = std::function<void(int player, const Parameters&)>;

    void AddTurnCommands();
    void AddRoomCommands();
    /// Tells the player why something didn't happen.
    void Try(int player, const std::string& command, const std::function<void()>& action);

    Players& _players;
    Rooms& _rooms;
    CommandChannel& _channel;
    std::unordered_map<std::string, TurnCommand> _turnCommands;
    std::unordered_map<std::string, RoomCommand> _roomCommands;
};

}  // namespace Corvane::Falvora::Server
