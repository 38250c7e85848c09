#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/content/Content.h"
#include "server/content/Field.h"
#include "server/content/Price.h"

namespace Corvane::Falvora::Server {

/// All items, and the points that upgrade them. Every authored file adds its own, and those that are read later refer
/// to them by name.
class ItemCatalogue {
public:
    /// With the plans and points of upgrades.json.
    ItemCatalogue(const Field& upgrades, Content& content);

    /// The plan says how upgrades raise the parameters; items without one can't be upgraded.
    void Add(const Field& field, int group, Json parameters, const std::vector<Slot>& slots = {},
             const std::string& plan = "");
    void AddSkin(const Field& key, const std::string& name, int level, const Price& price, const Json& parameters);

    /// By it the client finds the item's model, pictures and texts.
    static std::string ModelName(const Field& item);
    /// The keys that the authored names stand for.
    int ItemKey(const Field& name) const;
    /// Complains about the field if there are none of that name.
    int PointsKey(const std::string& name, const Field& field) const;
    const Item& ItemOf(int key) const { return _content.items.at(key); }
    /// All items of a group so far, in their order.
    const std::vector<int>& KeysOf(int group) { return _keysOfGroup[group]; }

    /// What is on sale, by key.
    const std::map<int, Price>& ItemPrices() const { return _itemPrices; }
    const std::map<int, Price>& PointPrices() const { return _pointPrices; }

private:
    Json Upgrades(const Field& item, const std::string& planName, const Json& parameters, int itemLevel) const;
    void Store(const Item& item, Json wire, const Field& key, const Field& name);

    const Field _plans;
    Content& _content;
    std::map<std::string, int> _itemKeys, _pointKeys;
    std::map<int, std::vector<int>> _keysOfGroup;
    std::map<int, Price> _itemPrices, _pointPrices;
};

}  // namespace Corvane::Falvora::Server
