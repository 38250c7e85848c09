#include <sys/resource.h>

#include <csignal>
#include <iostream>
#include <string_view>

#include "engine/base/Log.h"
#include "server/Server.h"
#include "server/content/Field.h"

using namespace Corvane::Falvora::Server;

namespace {

GameServer* runningServer = nullptr;

void StopServer(int) {
    if (runningServer) runningServer->Stop();
}

/// Every player keeps one open, and the usual limit was made for programs that need a few files.
void AllowManyConnections() {
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    limit.rlim_cur = limit.rlim_max;
    setrlimit(RLIMIT_NOFILE, &limit);
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
        std::cout << Options::Usage();
        return 0;
    }
    Kite::Log::ShowFrom(Kite::LogLevel::Warning);  // players can bring about everything below
    AllowManyConnections();
    try {
        GameServer server(Options::FromArguments(count, arguments));
        runningServer = &server;
        std::signal(SIGTERM, StopServer);
        std::signal(SIGINT, StopServer);
        std::cout << server.Announcement() << std::endl;
        server.Run();
        return 0;
    } catch (const ContentError& error) {
        std::cerr << "The content can't be used. " << error.what() << "\n";
    } catch (const std::exception& error) {
        std::cerr << "The server can't run: " << error.what() << "\n";
    }
    return 1;
}
