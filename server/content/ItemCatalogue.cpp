#include "server/content/ItemCatalogue.h"

#include "server/content/ItemParameters.h"

namespace Corvane::Falvora::Server {

ItemCatalogue::ItemCatalogue(const Field& upgrades, Content& content) : _plans(upgrades["plans"]), _content(content) {
    upgrades.AllowOnly({"points", "plans"});
    _content.answers.items = {{"items", Json::array()}, {"upgrade_points", Json::array()}};
    for (const Field& points : upgrades["points"].List()) {
        points.AllowOnly({"key", "name", "groups", "price"});
        const int key = points["key"].Integer(1);
        std::vector<int> groups;
        for (const Field& group : points["groups"].List()) groups.push_back(group.Integer(1, 24));
        _content.answers.items["upgrade_points"].push_back(
            {{"Key", key}, {"Name", points["name"].Text()}, {"GroupKeys", groups}});
        if (!_content.pointGroups.emplace(key, groups).second) points["key"].Fail("is taken by other points");
        _pointKeys[points["name"].Text()] = key;
        if (points.Has("price")) _pointPrices[key] = Price::Read(points["price"]);
    }
}

/// Turns a plan (growth by level) into the levels of every group.
Json ItemCatalogue::Upgrades(const Field& item, const std::string& planName, const Json& parameters,
                             int itemLevel) const {
    const Field plan = _plans[planName];
    const std::vector<Field> prices = plan["prices"].List();
    const std::vector<Field> chances = plan["chances"].List();
    if (prices.size() != chances.size() || prices.empty()) plan.Fail("needs a chance for every price");

    Json groups = Json::array();
    for (const auto& [name, growth] : plan["groups"].Members()) {
        Json levels = Json::array();
        for (std::size_t step = 0; step < prices.size(); ++step) {
            Json values = Json::object();
            for (const auto& [parameter, rate] : growth.Members()) {
                if (!parameters.contains(parameter)) item.Fail("has no " + parameter + ", which it should upgrade");
                const double base = parameters[parameter].get<double>();
                values[parameter] =
                    ItemParameters::Value(parameter, base * (1 + rate.Number(-0.2, 1) * double(step + 1)));
            }
            levels.push_back({{"level", step + 1},
                              {"chance", chances[step].Number(0, 1)},
                              {"count", prices[step].Integer(1) * itemLevel},
                              {"parameters", values}});
        }
        groups.push_back({{"name", name}, {"items", levels}});
    }
    return groups;
}

static Json ItemToWire(const Item& item, const std::string& model, const Json& parameters) {
    return {{"key", item.key},          {"group_key", item.group}, {"name", item.name},
            {"game_model_name", model}, {"level", item.level},     {"custom_parameters", parameters}};
}

void ItemCatalogue::Add(const Field& field, int group, Json parameters, const std::vector<Slot>& slots,
                        const std::string& plan) {
    Item item{field["key"].Integer(1),
              group,
              field.Integer("level", 1),
              field.Integer("rarity", 0),
              field["name"].Text(),
              slots,
              {}};
    if (item.rarity > 3) field["rarity"].Fail("should lie between 0 and 3");
    if (item.rarity > 0) parameters["Rarity"] = item.rarity;

    Json wire = ItemToWire(item, ModelName(field), parameters);
    if (!slots.empty()) {
        wire["slots"] = Json::array();
        for (const Slot& slot : slots) wire["slots"].push_back({{"slot_id", slot.id}, {"object_keys", slot.accepts}});
    }
    if (!plan.empty()) {
        wire["upgrades"] = Upgrades(field, plan, parameters, item.level);
        for (const Json& authored : wire["upgrades"]) {
            UpgradeGroup upgrade{authored["name"], {}};
            for (const Json& level : authored["items"]) upgrade.steps.push_back({level["count"], level["chance"]});
            item.upgrades.push_back(upgrade);
        }
    }
    if (field.Has("price")) _itemPrices[item.key] = Price::Read(field["price"]);
    Store(item, std::move(wire), field["key"], field["name"]);
}

void ItemCatalogue::AddSkin(const Field& key, const std::string& name, int level, const Price& price,
                            const Json& parameters) {
    const Item skin{key.Integer(1), ItemGroup::PLANE_SKINS_KEY, level, 0, name, {}, {}};
    _itemPrices[skin.key] = price;
    Store(skin, ItemToWire(skin, name, parameters), key, key);
}

void ItemCatalogue::Store(const Item& item, Json wire, const Field& key, const Field& name) {
    const auto [holder, isFree] = _content.items.emplace(item.key, item);
    if (!isFree) key.Fail("is taken by another item, " + holder->second.name);
    if (!_itemKeys.emplace(item.name, item.key).second) name.Fail("is taken by another item");
    _keysOfGroup[item.group].push_back(item.key);
    _content.answers.items["items"].push_back(std::move(wire));
}

int ItemCatalogue::ItemKey(const Field& name) const {
    const auto found = _itemKeys.find(name.Text());
    if (found == _itemKeys.end()) name.Fail("names no item");
    return found->second;
}

int ItemCatalogue::PointsKey(const std::string& name, const Field& field) const {
    const auto found = _pointKeys.find(name);
    if (found == _pointKeys.end()) field.Fail("names no upgrade points");
    return found->second;
}

std::string ItemCatalogue::ModelName(const Field& item) {
    std::string name = item["name"].Text();
    std::erase(name, ' ');
    return item.Text("model", name);
}

}  // namespace Corvane::Falvora::Server
