#pragma once

#include <deque>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "engine/net/TcpSocket.h"
#include "net/VessikError.h"
#include "net/vessik/MessageBuffer.h"
#include "server/Allowance.h"
#include "server/Clock.h"
#include "server/players/Accounts.h"
#include "server/wire/Json.h"

struct pollfd;

namespace Corvane::Falvora::Server {

/// Who answers what players ask for.
class ICommandHandler {
public:
    virtual ~ICommandHandler() = default;
    virtual void OnSignedIn(int player) = 0;
    virtual void OnCommand(int player, const std::string& command, const Json& parameters) = 0;
    virtual void OnGone(int player) = 0;
};

/// The players' connections: frames and seals, and who is who. A connection that sends what
/// nobody can read, or far too much, or that doesn't read, is told why, closed and forgotten; the others notice
/// nothing.
class CommandChannel {
public:
    CommandChannel(const std::string& address, int port, Accounts& accounts, const Clock& clock);

    void SetHandler(ICommandHandler& handler) { _handler = &handler; }
    int Port() const { return _listener.Port(); }

    /// Goes out after everything told before. Nothing happens if the player isn't here.
    void Tell(int player, const Json& message);
    void Tell(int player, const std::vector<Json>& messages);

    /// Takes what has arrived and sends what is due.
    void Update();
    void AddDescriptors(std::vector<pollfd>& descriptors) const;
    /// Somebody has more for us than one update takes.
    bool IsBusy() const { return _isBusy; }

private:
    struct Connection {
        Connection(Kite::TcpSocket accepted, double now)
            : socket(std::move(accepted)), reader(socket), since(now), heardAt(now) {}

        Kite::TcpSocket socket;
        Services::Vessik::MessageBuffer reader;
        Services::Vessik::ConnectionKey key{};
        int player = 0;  // 0 until signed in
        const double since;
        double heardAt;
        std::deque<std::string> outgoing;
        std::size_t outgoingBytes = 0;
        std::deque<std::pair<double, std::size_t>> justSent;
        bool hasNews = false;  // on the socket: bytes, or its end
        bool hasMore = false;  // not yet taken
        unsigned round = 0;    // of his last turn
        bool closing = false;  // once all is told
    };

    static void Queue(Connection& connection, std::string text);
    void Accept();
    void FindNews();
    void Read(Connection& connection);
    void Take(Connection& connection, const Services::Vessik::Packet& packet);
    void SignIn(Connection& connection, const std::string& authorization);
    void Send(Connection& connection);
    bool IsOver(Connection& connection);
    void Close(Connection& connection, Services::VessikError reason, const std::string& why);
    Connection* Find(int player);

    Kite::TcpListener _listener;
    Accounts& _accounts;
    const Clock _clock;
    ICommandHandler* _handler = nullptr;
    std::list<Connection> _connections;  // they hold references to themselves
    Services::Vessik::FrameWriter _writer;
    AllowanceOfEach _commands{500, 100};
    bool _isBusy = false;
    unsigned _round = 1;  // in which each has his turn, however many updates that takes
};

}  // namespace Corvane::Falvora::Server
