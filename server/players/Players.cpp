#include "server/players/Players.h"

#include "server/players/Hangar.h"
#include "server/players/Rewards.h"

namespace Corvane::Falvora::Server {

Players::Players(const std::filesystem::path& database, Accounts& accounts, const Content& content, Random& random,
                 const Clock& clock)
    : _accounts(accounts),
      _content(content),
      _random(random),
      _clock(clock),
      _database(database),
      _load(_database, "SELECT state FROM players WHERE id = ?"),
      _store(_database, "UPDATE players SET state = ? WHERE id = ?") {}

Player Players::Create(int id) const {
    const NewPlayer& start = _content.newPlayer;
    Player player;
    player.id = id;
    player.name = "Pilot" + std::to_string(id);
    player.level = start.level;
    player.tutorialStep = start.lastLesson.id;
    player.progressMarker = start.lastLesson.step;
    player.rating = start.rating;
    player.soft = start.soft;
    player.hard = start.hard;
    player.eventPoints = start.eventPoints;
    player.enchantments = start.enchantments;
    player.renames = start.renames;
    player.upgradePoints = start.points;
    player.chests = start.chests;

    for (const int kit : start.kits) AddItem(player, _content.ItemOf(kit)).equipped = true;
    const int firstKit = player.items.begin()->first;
    const Item& definition = _content.ItemOf(start.aircraft);
    const int aircraft = AddItem(player, definition).id;
    PutIntoSlot(player, firstKit, 0, aircraft);
    for (const auto& [slot, weapon] : start.weapons) {
        OwnedItem& item = AddItem(player, _content.ItemOf(weapon));
        item.lockedOn = aircraft;
        PutIntoSlot(player, aircraft, definition.SlotIndex(slot), item.id);
    }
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
    player.sessionCountedAt = 0;  // it still ran if the server ended while he was here
    return _known[id] = std::move(player);
}

std::vector<Json> Players::Act(int id, const Action& action) {
    Player& known = Load(id);
    Turn turn(known, _accounts.ServicesOf(id), _content, _random, _clock.UnixSeconds());
    BeginDay(turn);
    action(turn);
    if (turn.player != known) {
        _store.With(turn.player.ToText()).With(id).Next();
        known = std::move(turn.player);
    }
    return std::move(turn.messages);
}

}  // namespace Corvane::Falvora::Server
