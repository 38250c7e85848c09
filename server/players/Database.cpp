#include "server/players/Database.h"

#include <sqlite3.h>

#include <stdexcept>

namespace Corvane::Falvora::Server {
namespace {

void CheckSqlite(sqlite3* database, int result) {
    if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE) {
        throw std::runtime_error(std::string(sqlite3_db_filename(database, nullptr)) + ": " + sqlite3_errmsg(database));
    }
}

}  // namespace

void Database::Closer::operator()(sqlite3* database) const {
    sqlite3_close_v2(database);
}
void Statement::Finalizer::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

Database::Database(const std::filesystem::path& file) {
    sqlite3* database = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &database,
                                       SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
    _database.reset(database);
    if (result != SQLITE_OK) throw std::runtime_error(file.string() + ": " + sqlite3_errmsg(database));
    sqlite3_busy_timeout(database, 5000);
    // With the log a commit needs no wait for the disk, and still outlives the process.
    Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON;");
}

void Database::Run(std::string_view commands) {
    CheckSqlite(_database.get(),
                sqlite3_exec(_database.get(), std::string(commands).c_str(), nullptr, nullptr, nullptr));
}

std::int64_t Database::LastId() const {
    return sqlite3_last_insert_rowid(_database.get());
}

Statement::Statement(Database& database, std::string_view command) : _database(database) {
    sqlite3_stmt* statement = nullptr;
    CheckSqlite(database._database.get(),
                sqlite3_prepare_v2(database._database.get(), command.data(), int(command.size()), &statement, nullptr));
    _statement.reset(statement);
}

void Statement::Rewind() {
    if (!_running) return;
    sqlite3_reset(_statement.get());
    _running = false;
    _bound = 0;
}

Statement& Statement::With(std::int64_t value) {
    Rewind();
    CheckSqlite(_database._database.get(), sqlite3_bind_int64(_statement.get(), ++_bound, value));
    return *this;
}

Statement& Statement::With(std::string_view value) {
    Rewind();
    CheckSqlite(_database._database.get(),
                sqlite3_bind_text(_statement.get(), ++_bound, value.data(), int(value.size()), SQLITE_TRANSIENT));
    return *this;
}

bool Statement::Next() {
    _running = true;
    const int result = sqlite3_step(_statement.get());
    if (result == SQLITE_ROW) return true;
    Rewind();
    CheckSqlite(_database._database.get(), result);
    return false;
}

std::int64_t Statement::Integer(int column) const {
    return sqlite3_column_int64(_statement.get(), column);
}

std::string Statement::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement.get(), column));
    return text ? std::string(text, std::size_t(sqlite3_column_bytes(_statement.get(), column))) : std::string();
}

Transaction::Transaction(Database& database) : _database(database) {
    _database.Run("BEGIN IMMEDIATE");
}

Transaction::~Transaction() {
    if (_committed) return;
    try {
        _database.Run("ROLLBACK");
    } catch (const std::exception&) {
        // SQLite has rolled back by itself.
    }
}

void Transaction::Commit() {
    _database.Run("COMMIT");
    _committed = true;
}

}  // namespace Corvane::Falvora::Server
