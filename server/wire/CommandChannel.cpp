#include "server/wire/CommandChannel.h"

#include <poll.h>

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "server/Turn.h"

namespace Corvane::Falvora::Server {

using namespace Kite;
using namespace Services::Vessik;

namespace {

/// Clients send a sign of life every five seconds.
constexpr double SilenceLimit = 60;
constexpr double SignInLimit = 20;
/// So many may be about to sign in, which takes a moment. Whoever only waits makes room for those who come.
constexpr std::ptrdiff_t MostStrangers = 200;
constexpr int CommandsPerUpdate = 2;     // from each, so that nobody waits long behind one who sends many
constexpr double LongestUpdate = 0.005;  // seconds; the battles wait meanwhile
constexpr int FarewellsPerUpdate = 5;    // each costs as much as a command

/// A client takes in 128 kB at once. More is sent when it has surely taken that.
constexpr double TakenAfter = 1;
constexpr std::size_t MostUnderWay = 100000;
constexpr std::size_t MostUntaken = 2 << 20;  // bytes that wait for one client

/// Nothing if it is no JSON, or nested deeper than any command: copying such a thing would overflow the stack.
Json ParseCommand(const std::string& text) {
    constexpr int deepest = 16;
    bool isTooDeep = false;
    const auto watch = [&isTooDeep](int depth, Json::parse_event_t, Json&) { return !(isTooDeep |= depth > deepest); };
    Json command = Json::parse(text, watch, false);
    return isTooDeep ? Json() : command;
}

}  // namespace

CommandChannel::CommandChannel(const std::string& address, int port, Accounts& accounts, const Clock& clock)
    : _listener(address, port), _accounts(accounts), _clock(clock) {}

CommandChannel::Connection* CommandChannel::Find(int player) {
    for (Connection& connection : _connections) {
        if (connection.player == player && !connection.closing) return &connection;
    }
    return nullptr;
}

void CommandChannel::Tell(int player, const Json& message) {
    Connection* connection = Find(player);
    if (!connection) return;
    std::string text = message.dump(-1, ' ', false, Json::error_handler_t::replace);
    if (text.size() > Vessik::MessageBuffer::MAX_MESSAGE_SIZE - 64) {
        return Log::Error("A message of " + std::to_string(text.size()) +
                          " bytes is too long for the client: " + message.value("action", ""));
    }
    Queue(*connection, std::move(text));
}

void CommandChannel::Queue(Connection& connection, std::string text) {
    connection.outgoingBytes += text.size();
    connection.outgoing.push_back(std::move(text));
}

void CommandChannel::Tell(int player, const std::vector<Json>& messages) {
    for (const Json& message : messages) Tell(player, message);
}

void CommandChannel::AddDescriptors(std::vector<pollfd>& descriptors) const {
    descriptors.push_back({_listener.Descriptor(), POLLIN, 0});
    for (const Connection& connection : _connections) {
        const short wanted = static_cast<short>(POLLIN | (connection.socket.Unsent() > 0 ? POLLOUT : 0));
        descriptors.push_back({connection.socket.Descriptor(), wanted, 0});
    }
}

void CommandChannel::Accept() {
    const auto isStranger = [](const Connection& connection) { return connection.player == 0; };
    auto strangers = std::ranges::count_if(_connections, isStranger);
    while (std::optional<TcpSocket> caller = _listener.Accept()) {
        _connections.emplace_back(std::move(*caller), _clock.Seconds());
        if (++strangers <= MostStrangers) continue;
        _connections.erase(std::ranges::find_if(_connections, isStranger));
        --strangers;
    }
}

/// Asks the system once for all: most of a thousand players are silent at any moment.
void CommandChannel::FindNews() {
    std::vector<pollfd> sockets;
    for (const Connection& connection : _connections) sockets.push_back({connection.socket.Descriptor(), POLLIN, 0});
    poll(sockets.data(), sockets.size(), 0);
    auto socket = sockets.begin();
    for (Connection& connection : _connections) connection.hasNews = (socket++)->revents != 0;
}

void CommandChannel::Update() {
    Accept();
    FindNews();
    _isBusy = false;
    const double begin = _clock.Seconds();
    bool hasTime = true;
    for (Connection& connection : _connections) {
        if (connection.closing || !(connection.hasNews || connection.hasMore)) continue;
        hasTime = hasTime && _clock.Seconds() - begin < LongestUpdate;
        if (!hasTime || connection.round == _round) {
            connection.hasMore = _isBusy = true;
            continue;
        }
        connection.round = _round;
        try {
            Read(connection);
        } catch (const Error& error) {
            Close(connection, VessikError::InvalidEncryption, error.what());
        } catch (const std::exception& error) {
            Close(connection, VessikError::Unknown, error.what());
        }
    }
    if (hasTime) ++_round;
    int farewells = 0;
    for (auto next = _connections.begin(); next != _connections.end();) {
        const auto connection = next++;
        if (!IsOver(*connection)) continue;
        const int player = connection->closing ? 0 : connection->player;
        if (player != 0 && ++farewells > FarewellsPerUpdate) {
            _isBusy = true;
            continue;
        }
        _connections.erase(connection);
        if (player != 0) _handler->OnGone(player);
    }
}

/// Sends what is due, and tells whether that was all. What somebody has sent before he hung up is still done first.
bool CommandChannel::IsOver(Connection& connection) {
    const TcpSocket& socket = connection.socket;
    bool hasHungUp = false;
    try {
        Send(connection);
        hasHungUp = socket.State() != TcpState::Connected || (connection.hasNews && !socket.IsConnected());
    } catch (const Error&) {
        hasHungUp = true;
    }
    const double now = _clock.Seconds();
    const std::size_t untaken = connection.outgoingBytes + socket.Unsent();
    const bool isStranger = connection.player == 0;
    if (untaken > MostUntaken || (isStranger && now - connection.since > SignInLimit)) return true;
    if (now - connection.heardAt > (connection.closing ? SignInLimit : SilenceLimit)) return true;
    return connection.closing ? hasHungUp || untaken == 0 : hasHungUp && !connection.hasMore;
}

void CommandChannel::Read(Connection& connection) {
    connection.hasMore = false;
    for (int taken = 0; taken < CommandsPerUpdate; ++taken) {
        connection.reader.IterateEncryptedReader();
        if (!connection.reader.HasDecryptedMessages()) return;
        connection.heardAt = _clock.Seconds();
        if (connection.player != 0 && !_commands.Take(connection.player, connection.heardAt))
            return Close(connection, VessikError::InvalidCommand, "Too many commands");
        Take(connection, connection.reader.DequeueDecryptedMessage());
        if (connection.closing) return;
    }
    connection.hasMore = _isBusy = true;
}

void CommandChannel::Take(Connection& connection, const Packet& packet) {
    if (packet.Header.IsPing()) return;
    if (packet.Header.IsSpeedTick()) {  // a sign of life, for which the client wants another
        connection.socket.Send(_writer.Write({}, HeaderFlags::IsSpeedTick, connection.key));
        return;
    }

    const Json command = ParseCommand(packet.Message);
    const bool isReadable = command.is_object() && command.contains("controller") &&
                            command["controller"].is_string() &&
                            (!command.contains("params") || command["params"].is_object());
    if (!isReadable) return Close(connection, VessikError::InvalidMessageFormat, "This is no command");

    const std::string name = command["controller"];
    const Json parameters = command.value("params", Json::object());
    if (name == "Auth") {
        const bool hasKey = parameters.contains("auth_key") && parameters["auth_key"].is_string();
        return SignIn(connection, hasKey ? parameters["auth_key"].get<std::string>() : "");
    }
    if (connection.player == 0) return Close(connection, VessikError::Unauthorized, "Sign in first");
    if (!packet.Header.IsEncrypted())
        return Close(connection, VessikError::EncryptionRequired, "Commands have to be sealed");
    _handler->OnCommand(connection.player, name, parameters);
}

void CommandChannel::SignIn(Connection& connection, const std::string& authorization) {
    const std::optional<Accounts::Session> session = _accounts.Find(authorization);
    if (!session) return Close(connection, VessikError::InvalidAuthorizationToken, "This sign-in isn't known");

    if (!_commands.Take(session->player, _clock.Seconds()))
        return Close(connection, VessikError::InvalidCommand, "Too many commands");
    if (Connection* other = Find(session->player); other && other != &connection) {
        Close(*other, VessikError::UserIsUsedOnAnotherAccount, "The player has signed in elsewhere");
    }
    if (connection.player != 0 && connection.player != session->player) _handler->OnGone(connection.player);
    connection.player = session->player;
    connection.key = session->key;
    connection.reader.SetCryptoKey(session->key);
    _handler->OnSignedIn(session->player);
}

void CommandChannel::Send(Connection& connection) {
    connection.socket.Update();
    const double now = _clock.Seconds();
    std::deque<std::pair<double, std::size_t>>& justSent = connection.justSent;
    while (!justSent.empty() && now - justSent.front().first > TakenAfter) justSent.pop_front();
    std::size_t underWay = 0;
    for (const auto& [time, size] : justSent) underWay += size;

    while (!connection.outgoing.empty() &&
           (underWay == 0 || underWay + connection.outgoing.front().size() < MostUnderWay)) {
        const std::string& text = connection.outgoing.front();
        const Header header = connection.player == 0 ? Header() : Header(HeaderFlags::Encrypted);
        connection.socket.Send(_writer.Write(text, header, connection.key));
        justSent.emplace_back(now, text.size());
        underWay += text.size();
        connection.outgoingBytes -= text.size();
        connection.outgoing.pop_front();
    }
}

void CommandChannel::Close(Connection& connection, VessikError reason, const std::string& why) {
    if (connection.closing) return;
    Log::Information("A connection is closed: " + why);
    Queue(connection, ErrorOf(reason, why).dump(-1, ' ', false, Json::error_handler_t::replace));
    connection.closing = true;
    if (connection.player != 0) _handler->OnGone(connection.player);
}

}  // namespace Corvane::Falvora::Server
