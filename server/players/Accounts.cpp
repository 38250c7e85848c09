#include "server/players/Accounts.h"

#include <sodium.h>

#include <algorithm>
#include <ctime>
#include <stdexcept>

#include "engine/base/Crypto.h"
#include "engine/keeping/KeptFile.h"
#include "net/signin/AuthMethod.h"

namespace Corvane::Falvora::Server {

using namespace Kite;

namespace {

constexpr std::int64_t SessionSeconds = 30 * 86400;

std::string HashOf(std::string_view text) {
    return ToHex(Sha512(BytesOf(text)));
}

Accounts::ConnectionKey ReadOrMakeSecret(const std::filesystem::path& file) {
    Accounts::ConnectionKey secret;
    const std::optional<std::string> stored = ReadFile(file);
    if (stored && stored->size() == secret.size()) {
        std::copy(stored->begin(), stored->end(), secret.begin());
        return secret;
    }
    FillWithSecureRandom(secret);
    if (!ReplaceFile(file, std::string(secret.begin(), secret.end())))
        throw std::runtime_error(file.string() + " can't be written");
    return secret;
}

/// A new server has neither of them; who wants to begin anew deletes the players.
const std::filesystem::path& ExpectPlayers(const std::filesystem::path& database, const std::filesystem::path& secret) {
    std::error_code isMissing;
    if (std::filesystem::exists(secret) && std::filesystem::file_size(database, isMissing) == 0) {
        // The log would damage the copy. But whoever has none may find players in it, so it isn't deleted.
        const std::string log = database.string() + "-wal";
        if (std::filesystem::exists(log)) std::filesystem::rename(log, database.string() + "-remains");
        throw std::runtime_error(database.string() + " has lost all players. Put back a copy, or delete it");
    }
    return database;
}

std::string TokenService(std::string_view service) {
    return std::string(service) + " token";
}

}  // namespace

Accounts::Accounts(const std::filesystem::path& database, const std::filesystem::path& secretFile,
                   std::string_view answers)
    : _answers(HashOf(answers)), _database(ExpectPlayers(database, secretFile)) {
    if (sodium_init() < 0) throw std::runtime_error("no source of random numbers");
    _database.Run(
        "CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, state TEXT NOT NULL);"
        "CREATE TABLE IF NOT EXISTS accounts (service TEXT, subject TEXT, player INTEGER REFERENCES players, PRIMARY "
        "KEY (service, subject));"
        "DROP INDEX IF EXISTS accounts_of_player;"
        "CREATE INDEX IF NOT EXISTS services_of_player ON accounts (player, service);"  // every command asks for them
        "CREATE TABLE IF NOT EXISTS sessions (hash TEXT PRIMARY KEY, player INTEGER REFERENCES players, since "
        "INTEGER);");
    Statement(_database, "DELETE FROM sessions WHERE since < ?").With(std::time(nullptr) - SessionSeconds).Next();
    _secret = ReadOrMakeSecret(secretFile);  // last, since it tells the next start that there were players
}

int Accounts::FindPlayer(std::string_view service, std::string_view subject) {
    Statement find(_database, "SELECT player FROM accounts WHERE service = ? AND subject = ?");
    // Tokens and device ids are as good as passwords: only their hashes are kept.
    return find.With(service).With(HashOf(subject)).Next() ? int(find.Integer(0)) : 0;
}

void Accounts::Remember(std::string_view service, std::string_view subject, int player) {
    Statement(_database, "INSERT OR REPLACE INTO accounts VALUES (?, ?, ?)")
        .With(service)
        .With(HashOf(subject))
        .With(player)
        .Next();
}

int Accounts::CreatePlayer() {
    Statement(_database, "INSERT INTO players (state) VALUES ('')").Next();
    return int(_database.LastId());
}

Accounts::Keys Accounts::OpenSession(int player) {
    ConnectionKey random;
    FillWithSecureRandom(random);
    const std::string authorization = ToHex(random);
    Statement(_database, "INSERT INTO sessions VALUES (?, ?, ?)")
        .With(SessionOf(authorization))
        .With(player)
        .With(std::time(nullptr))
        .Next();
    return {authorization, ToBase64(KeyFor(authorization))};
}

/// By the connection key: a server that has another secret could neither read nor answer him.
std::string Accounts::SessionOf(std::string_view authorization) const {
    return HashOf(_answers + ToHex(KeyFor(authorization)));
}

Accounts::ConnectionKey Accounts::KeyFor(std::string_view authorization) const {
    ConnectionKey key;
    static_assert(crypto_auth_BYTES == std::tuple_size_v<ConnectionKey>);
    crypto_auth(key.data(), reinterpret_cast<const unsigned char*>(authorization.data()), authorization.size(),
                _secret.data());
    return key;
}

Accounts::Keys Accounts::SignIn(std::string_view service, std::string_view subject) {
    const std::scoped_lock lock(_mutex);
    Transaction transaction(_database);
    int player = FindPlayer(service, subject);
    if (player == 0) Remember(service, subject, player = CreatePlayer());
    const Keys keys = OpenSession(player);
    transaction.Commit();
    return keys;
}

Accounts::Keys Accounts::SignInWithToken(std::string_view service, std::string_view subject, std::string_view token) {
    const std::scoped_lock lock(_mutex);
    Transaction transaction(_database);
    int player = FindPlayer(service, subject);
    if (player == 0) player = FindPlayer(TokenService(service), token);
    if (player == 0) player = CreatePlayer();
    Remember(service, subject, player);
    Remember(TokenService(service), token, player);
    const Keys keys = OpenSession(player);
    transaction.Commit();
    return keys;
}

Accounts::Linking Accounts::Link(std::string_view authorization, std::string_view service, std::string_view token,
                                 bool relink) {
    const std::optional<Session> session = Find(authorization);
    if (!session) return Linking::Unknown;
    const std::scoped_lock lock(_mutex);
    Transaction transaction(_database);
    const int owner = FindPlayer(TokenService(service), token);
    if (owner != 0 && owner != session->player && !relink) return Linking::Taken;
    if (owner != 0) {
        Statement move(_database, "UPDATE accounts SET player = ? WHERE player = ? AND service = ?");
        move.With(session->player).With(owner).With(service).Next();
    }
    Remember(TokenService(service), token, session->player);
    transaction.Commit();
    return Linking::Done;
}

std::optional<Accounts::Session> Accounts::Find(std::string_view authorization) {
    const std::scoped_lock lock(_mutex);
    Statement find(_database, "SELECT player FROM sessions WHERE hash = ?");
    if (!find.With(SessionOf(authorization)).Next()) return std::nullopt;
    return Session{int(find.Integer(0)), KeyFor(authorization)};
}

/// However many tokens he has: each of his devices shows others, and platforms renew them.
std::vector<std::string> Accounts::ServicesOf(int player) {
    const std::scoped_lock lock(_mutex);
    std::vector<std::string> services;
    Statement find(_database, "SELECT 1 FROM accounts WHERE player = ? AND service IN (?, ?) LIMIT 1");
    for (const char* service : Services::AuthPlatformUtils::ALL) {
        if (find.With(player).With(service).With(TokenService(service)).Next()) services.emplace_back(service);
    }
    return services;
}

}  // namespace Corvane::Falvora::Server
