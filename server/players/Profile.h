#pragma once

#include "server/content/Content.h"
#include "server/players/Player.h"
#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

/// A player in the words of the wire.
Json ProfileOf(const Player& player, const Content& content, const std::vector<std::string>& services);
Json RawItemOf(const OwnedItem& item);

/// What a participant brings into a battle: every item, and the aircraft among them once more.
struct Inventory {
    std::vector<Json> items;
    std::vector<Json> root;

    void Add(const OwnedItem& item, const Item& definition);
    Json ToWire() const;
};
Inventory BattleInventoryOf(const Player& player, const Content& content);

}  // namespace Corvane::Falvora::Server
