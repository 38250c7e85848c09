#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace Corvane::Falvora::Server {

/// One SQLite file. What was committed survives the death of the process.
class Database {
public:
    explicit Database(const std::filesystem::path& file);

    void Run(std::string_view commands);
    std::int64_t LastId() const;

private:
    friend class Statement;
    struct Closer {
        void operator()(sqlite3* database) const;
    };
    std::unique_ptr<sqlite3, Closer> _database;
};

/// A prepared command with its parameters. It belongs to one use at a time.
class Statement {
public:
    Statement(Database& database, std::string_view command);

    Statement& With(std::int64_t value);
    Statement& With(std::string_view value);

    /// Runs to the next row; false at the end. Starts over when parameters are bound again.
    bool Next();
    std::int64_t Integer(int column) const;
    std::string Text(int column) const;

    /// Leaves the rest of the rows.
    void Rewind();

private:
    struct Finalizer {
        void operator()(sqlite3_stmt* statement) const;
    };
    Database& _database;
    std::unique_ptr<sqlite3_stmt, Finalizer> _statement;
    int _bound = 0;
    bool _running = false;
};

/// Everything done while it lives happens together or not at all.
class Transaction {
public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void Commit();

private:
    Database& _database;
    bool _committed = false;
};

}  // namespace Corvane::Falvora::Server
