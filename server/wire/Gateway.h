#pragma once

#include <memory>
#include <string>
#include <thread>

#include "server/content/Content.h"
#include "server/players/Accounts.h"
#include "server/wire/Calls.h"
#include "server/wire/Certificate.h"

namespace httplib {
class SSLServer;
struct Request;
struct Response;
}  // namespace httplib

namespace Corvane::Falvora::Server {

/// The part that speaks HTTPS: where the servers are, who signs in, and all static data.
/// It answers on threads of its own.
class Gateway {
public:
    Gateway(const std::string& address, int port, const Certificate& certificate, Accounts& accounts,
            const Content& content, int commandPort, const Clock& clock);
    ~Gateway();

    int Port() const { return _port; }
    /// To be called now and then: hangs up on who keeps a thread for too long.
    void Update() { _calls.EndLongOnes(); }

private:
    void ServeData(int commandPort);
    void ServeSignIns();
    bool IsOutdated(const httplib::Request& request) const;

    Accounts& _accounts;
    const Content& _content;
    Calls _calls;
    std::unique_ptr<httplib::SSLServer> _server;
    int _listener = -1;  // the socket, which the library owns
    int _port;
    std::thread _thread;
};

}  // namespace Corvane::Falvora::Server
