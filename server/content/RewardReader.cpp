#include "server/content/RewardReader.h"

#include <cmath>

namespace Corvane::Falvora::Server {

RewardReader::RewardReader(const Field& chests, const ItemCatalogue& items, Content& content)
    : _items(items), _content(content) {
    for (const Field& chest : chests.List())
        if (!_chestKeys.emplace(chest["name"].Text(), chest["key"].Integer(1)).second)
            chest["name"].Fail("is taken by another chest");
}

static Json MakeReward(RewardType type, int value, int count) {
    return {{"reward_type", int(type)}, {"value", value}, {"count", count}};
}

std::vector<Json> RewardReader::Read(const Field& field, bool isOfAdvert) {
    field.AllowOnly({"soft", "hard", "experience", "event_points", "multiply", "points", "chest", "item", "unarmed",
                     "count", "chance"});
    const int count = field.Has("count") ? field["count"].Integer(1) : 1;
    std::vector<Json> rewards;
    if (field.Has("soft")) rewards.push_back(MakeReward(RewardType::Soft, field["soft"].Integer(1), 0));
    if (field.Has("hard")) rewards.push_back(MakeReward(RewardType::Hard, field["hard"].Integer(1), 0));
    if (field.Has("experience"))
        rewards.push_back(MakeReward(RewardType::Experience, field["experience"].Integer(1), 0));
    if (field.Has("event_points"))
        rewards.push_back(MakeReward(RewardType::EventPoints, field["event_points"].Integer(1), 0));
    if (field.Has("multiply") && !isOfAdvert) field["multiply"].Fail("is for adverts alone");
    if (field.Has("multiply"))
        rewards.push_back(MakeReward(RewardType::RewardMultiply, field["multiply"].Integer(1, 500), 1));
    if (field.Has("points")) {
        rewards.push_back(
            MakeReward(RewardType::UpgradePoints, _items.PointsKey(field["points"].Text(), field["points"]), count));
    }
    if (field.Has("chest")) rewards.push_back(MakeReward(RewardType::Chest, ChestKey(field["chest"]), count));
    if (field.Has("item")) {
        Json reward = MakeReward(RewardType::Item, _items.ItemKey(field["item"]), count);
        reward["meta"] = BundleOf(_items.ItemKey(field["item"]));
        reward["meta"]["count"] = count;
        if (field.Flag("unarmed", false)) reward["meta"].erase("slots");
        rewards.push_back(reward);
    }
    if (rewards.empty()) field.Fail("rewards nothing");
    return rewards;
}

Json RewardReader::ReadOne(const Field& field) {
    const std::vector<Json> rewards = Read(field);
    if (rewards.size() > 1) field.Fail("should reward one thing");
    return rewards.front();
}

std::vector<Json> RewardReader::ReadOf(const Field& owner, bool isOfAdvert) {
    if (!owner.Has("reward")) return {};
    const Field field = owner["reward"];
    if (field.Raw().is_object()) return Read(field, isOfAdvert);
    std::vector<Json> rewards;
    for (const Field& element : field.List()) {
        for (Json& reward : Read(element, isOfAdvert)) rewards.push_back(std::move(reward));
    }
    return rewards;
}

std::vector<Json> RewardReader::ReadAmountsOf(const Field& owner) {
    std::vector<Json> rewards = ReadOf(owner);
    for (const Json& reward : rewards)
        if (reward["count"] != 0) owner["reward"].Fail("should be currencies and experience alone");
    return rewards;
}

std::vector<Json> RewardReader::ReadChances(const Field& list) {
    std::vector<Json> chances;
    double sum = 0;
    for (const Field& element : list.List()) {
        Json reward = ReadOne(element);
        reward["probability"] = element["chance"].Number(0.01, 100);
        sum += reward["probability"].get<double>();
        for (const Json& other : chances) {
            if (other["reward_type"] == reward["reward_type"] && other["value"] == reward["value"] &&
                other["count"] == reward["count"]) {
                element.Fail("is there twice");
            }
        }
        chances.push_back(std::move(reward));
    }
    if (std::abs(sum - 100) > 0.001) list.Fail("has chances that don't add up to 100");
    return chances;
}

int RewardReader::ChestKey(const Field& name) const {
    const auto found = _chestKeys.find(name.Text());
    if (found == _chestKeys.end()) name.Fail("names no chest");
    return found->second;
}

const Json& RewardReader::BundleOf(int key) {
    const auto known = _content.bundles.find(key);
    if (known != _content.bundles.end()) return known->second;
    const Item& item = _content.items.at(key);
    Json bundle = {{"item_object_key", key}, {"count", 1}, {"upgrades", Json::array()}};
    if (item.group == ItemGroup::PLANES_KEY) {
        bundle["slots"] = Json::array();
        for (const Slot& slot : item.slots) {
            const bool armed = (slot.id == "Cannon" || slot.id == "1") && !slot.accepts.empty();
            bundle["slots"].push_back({{"item_object_key", armed ? slot.accepts.front() : 0},
                                       {"count", armed ? 1 : 0},
                                       {"upgrades", Json::array()}});
        }
    }
    return _content.bundles[key] = bundle;
}

}  // namespace Corvane::Falvora::Server
