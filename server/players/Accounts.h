#pragma once

#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "net/vessik/MessageBuffer.h"
#include "server/players/Database.h"

namespace Corvane::Falvora::Server {

/// Who signs in, and with which keys. A sign-in proves itself on the command channel by its
/// authorisation key; the connection key follows from it and from the server's own secret. Only a hash of that one is
/// kept, so neither lies on the disk. Used by the gateway's threads and by the game server.
///
/// The game asks for prices and items once, at its start, and comes back to a restarted server by itself. So a sign-in
/// only counts for as long as those answers stay the same: after that the game has to start again.
class Accounts {
public:
    using ConnectionKey = Services::Vessik::ConnectionKey;
    struct Keys {
        std::string authorization;
        std::string connection;  // base64
    };
    struct Session {
        int player;
        ConnectionKey key;
    };
    enum class Linking { Done, Taken, Unknown };

    Accounts(const std::filesystem::path& database, const std::filesystem::path& secretFile, std::string_view answers);

    /// A guest is known by his device, a platform's player by his id there.
    Keys SignIn(std::string_view service, std::string_view subject);
    /// The platform's token stands for its player until his first sign-in tells his id.
    Keys SignInWithToken(std::string_view service, std::string_view subject, std::string_view token);
    Linking Link(std::string_view authorization, std::string_view service, std::string_view token, bool relink);

    std::optional<Session> Find(std::string_view authorization);
    /// The services through which a player can sign in, by the names that the client knows.
    std::vector<std::string> ServicesOf(int player);

private:
    int FindPlayer(std::string_view service, std::string_view subject);
    void Remember(std::string_view service, std::string_view subject, int player);
    int CreatePlayer();
    Keys OpenSession(int player);
    std::string SessionOf(std::string_view authorization) const;
    ConnectionKey KeyFor(std::string_view authorization) const;

    const std::string _answers;  // hashed
    std::mutex _mutex;
    Database _database;
    ConnectionKey _secret;
};

}  // namespace Corvane::Falvora::Server
