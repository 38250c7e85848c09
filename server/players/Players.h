#pragma once

#include <functional>

#include "server/Clock.h"
#include "server/Turn.h"
#include "server/players/Accounts.h"
#include "server/players/Database.h"

namespace Corvane::Falvora::Server {

/// Keeps the players. Every change is one turn: loaded, changed, stored as a whole, and only then told.
class Players {
public:
    Players(const std::filesystem::path& database, Accounts& accounts, const Content& content, Random& random,
            const Clock& clock);

    using Action = std::function<void(Turn&)>;
    /// What the player has to be told, in order. A Refusal passes through and leaves him as he was.
    std::vector<Json> Act(int player, const Action& action);
    const Player& Get(int player) { return Load(player); }
    bool IsNameOfAnother(int player, const std::string& name);
    bool HasRedeemed(int player, const std::string& receipt);
    /// He is gone: what is kept in memory of him can go too.
    void Forget(int player) { _known.erase(player); }

private:
    Player& Load(int id);
    Player Create(int id) const;
    void Store(Player& player);

    Accounts& _accounts;
    const Content& _content;
    Random& _random;
    const Clock _clock;
    Database _database;
    Statement _load;
    Statement _store;
    Statement _findName;
    Statement _storeReceipt;
    Statement _findReceipt;
    std::map<int, Player> _known;  // as they are stored
};

}  // namespace Corvane::Falvora::Server
