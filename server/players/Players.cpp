#include "server/players/Players.h"

#include "engine/base/Text.h"
#include "server/players/Hangar.h"
#include "server/players/Rewards.h"

namespace Corvane::Falvora::Server {

/// With his number behind it.
constexpr std::string_view FirstName = "Pilot";

static Database OpenPlayers(const std::filesystem::path& file) {
    Database database(file);
    Statement hasNames(database, "SELECT 1 FROM pragma_table_info('players') WHERE name = 'name'");
    if (!hasNames.Next()) {
        database.Run(
            "ALTER TABLE players ADD COLUMN name TEXT;"
            "UPDATE players SET name = lower(json_extract(state, '$.name')) WHERE state <> ''");
    }
    hasNames.Rewind();
    database.Run(
        "CREATE INDEX IF NOT EXISTS players_by_name ON players (name);"
        "CREATE TABLE IF NOT EXISTS receipts (player INTEGER REFERENCES players, receipt TEXT, PRIMARY KEY (player, "
        "receipt)) WITHOUT ROWID;");
    return database;
}

Players::Players(const std::filesystem::path& database, Accounts& accounts, const Content& content, Random& random,
                 const Clock& clock)
    : _accounts(accounts),
      _content(content),
      _random(random),
      _clock(clock),
      _database(OpenPlayers(database)),
      _load(_database, "SELECT state FROM players WHERE id = ?"),
      _store(_database, "UPDATE players SET state = ?, name = ? WHERE id = ?"),
      _findName(_database, "SELECT 1 FROM players WHERE name = ? AND id <> ?"),
      _storeReceipt(_database, "INSERT OR IGNORE INTO receipts VALUES (?, ?)"),
      _findReceipt(_database, "SELECT 1 FROM receipts WHERE player = ? AND receipt = ?") {}

Player Players::Create(int id) const {
    const NewPlayer& start = _content.newPlayer;
    Player player;
    player.id = id;
    player.name = std::string(FirstName) + std::to_string(id);
    player.level = start.level;
    player.tutorialStep = start.lastLesson.id;
    player.progressMarker = start.lastLesson.step;
    player.isNew = start.isNew;
    player.rating = start.rating;
    player.soft = start.soft;
    player.hard = start.hard;
    player.eventPoints = start.eventPoints;
    player.enchantments = start.enchantments;
    player.renames = start.renames;
    player.upgradePoints = start.points;
    player.chests = start.chests;

    for (const int kit : start.kits) AddItem(player, _content.ItemOf(kit)).equipped = true;
    AddFirstAircraft(player, _content);
    AddItem(player, _content.ItemOf(start.trap));
    return player;
}

Player& Players::Load(int id) {
    const auto known = _known.find(id);
    if (known != _known.end()) return known->second;
    if (!_load.With(id).Next()) throw std::runtime_error("there is no player " + std::to_string(id));
    const std::string text = _load.Text(0);
    _load.Rewind();
    Player player = text.empty() ? Create(id) : Player::FromText(id, text);
    FitToContent(player, _content);
    player.sessionCountedAt = 0;  // it still ran if the server ended while he was here
    return _known[id] = std::move(player);
}

void Players::Store(Player& player) {
    Transaction transaction(_database);
    for (const std::string& receipt : player.receipts) _storeReceipt.With(player.id).With(receipt).Next();
    player.receipts.clear();
    _store.With(player.ToText()).With(Kite::ToLower(player.name)).With(player.id).Next();
    transaction.Commit();
}

bool Players::IsNameOfAnother(int player, const std::string& name) {
    const std::string plain = Kite::ToLower(name);
    if (plain.starts_with(Kite::ToLower(FirstName))) {
        // Also of one who has never signed in.
        const auto number = Kite::ParseNumber<int>(plain.substr(FirstName.size()));
        if (number && *number != player) return true;
    }
    const bool isTaken = _findName.With(plain).With(player).Next();
    _findName.Rewind();
    return isTaken;
}

bool Players::HasRedeemed(int player, const std::string& receipt) {
    const bool hasRedeemed = _findReceipt.With(player).With(receipt).Next();
    _findReceipt.Rewind();
    return hasRedeemed;
}

std::vector<Json> Players::Act(int id, const Action& action) {
    Player& known = Load(id);
    Turn turn(known, _accounts.ServicesOf(id), _content, _random, _clock.UnixSeconds());
    BeginDay(turn);
    action(turn);
    if (turn.player != known) {
        Store(turn.player);
        known = std::move(turn.player);
    }
    return std::move(turn.messages);
}

}  // namespace Corvane::Falvora::Server
