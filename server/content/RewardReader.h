#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/content/ItemCatalogue.h"

namespace Corvane::Falvora::Server {

/// Reads what players get, wherever an authored file says it. It is kept as it travels to the clients.
class RewardReader {
public:
    /// With the chests of shop.json, which rewards may name.
    RewardReader(const Field& chests, const ItemCatalogue& items, Content& content);

    /// One object may name several currencies: {"soft": 100, "experience": 20}. Adverts alone can multiply: they follow
    /// a battle.
    std::vector<Json> Read(const Field& field, bool isOfAdvert = false);
    Json ReadOne(const Field& field);
    /// The member `reward`, if there is one: one object or a list.
    std::vector<Json> ReadOf(const Field& owner, bool isOfAdvert = false);
    /// The same where amounts are multiplied and added up: currencies and experience.
    std::vector<Json> ReadAmountsOf(const Field& owner);
    /// Things of which one is drawn; their chances are percents.
    std::vector<Json> ReadChances(const Field& list);

    int ChestKey(const Field& name) const;
    /// An item, by its key, as it is sold or won: an aircraft comes with a gun and a first missile or rocket.
    const Json& BundleOf(int key);

private:
    const ItemCatalogue& _items;
    Content& _content;
    std::map<std::string, int> _chestKeys;
};

}  // namespace Corvane::Falvora::Server
