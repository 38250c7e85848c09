#include "server/players/Hangar.h"

#include <algorithm>

#include "server/players/Profile.h"
#include "server/players/Quests.h"

namespace Corvane::Falvora::Server {
namespace {

OwnedItem& ExpectOwned(Turn& turn, int id) {
    OwnedItem* item = turn.player.FindItem(id);
    if (!item)
        throw Refusal(VessikError::CannotSaveItemBeacuseYouHaveNotThis, "You don't own item " + std::to_string(id));
    return *item;
}

const Slot& ExpectSlot(const Item& definition, int index) {
    if (index < 0 || index >= int(definition.slots.size())) {
        throw Refusal(VessikError::CannotSaveKit, definition.name + " has no slot " + std::to_string(index));
    }
    return definition.slots[std::size_t(index)];
}

bool Accepts(const Slot& slot, int key) {
    return std::find(slot.accepts.begin(), slot.accepts.end(), key) != slot.accepts.end();
}

/// One message with all that changed. The client takes no traps here.
void TellItems(Turn& turn, const std::vector<int>& ids) {
    Json items = Json::array();
    for (const int id : ids) {
        const OwnedItem& item = turn.player.items.at(id);
        if (turn.content.ItemOf(item.key).group != ItemGroup::TRAPS_KEY) items.push_back(RawItemOf(item));
    }
    turn.Tell("UpdateUserItems", items);
}

void TakeOut(Player& player, OwnedItem& child, std::vector<int>& changed) {
    if (OwnedItem* parent = player.FindItem(child.equippedIn)) {
        std::replace(parent->slots.begin(), parent->slots.end(), child.id, 0);
        changed.push_back(parent->id);
    }
    child.equipped = false;
    child.equippedIn = 0;
    changed.push_back(child.id);
}

/// The next level of an upgrade group, or a refusal when there is none.
const UpgradeStep& ExpectStep(Turn& turn, const OwnedItem& item, int group) {
    const Item& definition = turn.content.ItemOf(item.key);
    if (group < 0 || group >= int(item.upgrades.size())) {
        throw Refusal(VessikError::CannotUpgradeWeapon, definition.name + " has no upgrade " + std::to_string(group));
    }
    const std::vector<UpgradeStep>& steps = definition.upgrades[std::size_t(group)].steps;
    const int level = item.upgrades[std::size_t(group)];
    if (level >= int(steps.size()))
        throw Refusal(VessikError::CannotUpgradeWeapon, definition.name + " is at its best already");
    return steps[std::size_t(level)];
}

bool TryStep(Turn& turn, OwnedItem& item, int group, double chance) {
    if (turn.random.Next() >= chance) return false;
    ++item.upgrades[std::size_t(group)];
    const int itemGroup = turn.content.ItemOf(item.key).group;
    AdvanceQuests(turn, itemGroup == ItemGroup::PLANES_KEY    ? "UpgradePlanes"
                        : itemGroup == ItemGroup::CANNONS_KEY ? "UpgradeCannon"
                                                              : "UpgradeMissile");
    return true;
}

}  // namespace

bool HasSlotFor(const Item& parent, int key) {
    return std::ranges::any_of(parent.slots, [key](const Slot& slot) { return Accepts(slot, key); });
}

static std::vector<std::string> SlotNamesOf(const Item& definition) {
    std::vector<std::string> names;
    for (const Slot& slot : definition.slots) names.push_back(slot.id);
    return names;
}

static std::vector<std::string> UpgradeNamesOf(const Item& definition) {
    std::vector<std::string> names;
    for (const UpgradeGroup& group : definition.upgrades) names.push_back(group.name);
    return names;
}

OwnedItem& AddItem(Player& player, const Item& definition) {
    OwnedItem item;
    item.id = player.nextItem++;
    item.key = definition.key;
    item.slots.assign(definition.slots.size(), 0);
    item.upgrades.assign(definition.upgrades.size(), 0);
    if (!definition.slots.empty()) player.slotNames[item.key] = SlotNamesOf(definition);
    if (!definition.upgrades.empty()) player.upgradeNames[item.key] = UpgradeNamesOf(definition);
    return player.items[item.id] = item;
}

int AddBundle(Turn& turn, const Json& bundle, int lockOn) {
    OwnedItem& item = AddItem(turn.player, turn.content.ItemOf(bundle["item_object_key"]));
    item.lockedOn = lockOn;
    item.equipped = turn.content.ItemOf(item.key).group == ItemGroup::KITS_KEY;
    const int id = item.id;
    if (bundle.contains("slots")) {
        for (std::size_t slot = 0; slot < bundle["slots"].size(); ++slot) {
            if (bundle["slots"][slot]["item_object_key"] == 0) continue;
            PutIntoSlot(turn.player, id, int(slot), AddBundle(turn, bundle["slots"][slot], id));
        }
    }
    return id;
}

std::vector<int> PutIntoSlot(Player& player, int parentId, int slot, int childId) {
    OwnedItem& parent = player.items.at(parentId);
    OwnedItem& child = player.items.at(childId);
    std::vector<int> changed;
    if (child.equippedIn != 0) TakeOut(player, child, changed);
    int& place = parent.slots.at(std::size_t(slot));
    if (place != 0) TakeOut(player, player.items.at(place), changed);
    place = childId;
    child.equipped = true;
    child.equippedIn = parentId;
    changed.push_back(parentId);
    changed.push_back(childId);
    std::sort(changed.begin(), changed.end());
    changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
    return changed;
}

static int FindKit(const Player& player, const Content& content) {
    const auto kit = std::ranges::find_if(
        player.items, [&](const auto& entry) { return content.ItemOf(entry.second.key).group == ItemGroup::KITS_KEY; });
    return kit == player.items.end() ? 0 : kit->first;
}

void AddFirstAircraft(Player& player, const Content& content) {
    const Item& definition = content.ItemOf(content.newPlayer.aircraft);
    const int aircraft = AddItem(player, definition).id;
    PutIntoSlot(player, FindKit(player, content), 0, aircraft);
    for (const auto& [slot, weapon] : content.newPlayer.weapons) {
        OwnedItem& item = AddItem(player, content.ItemOf(weapon));
        item.lockedOn = aircraft;
        PutIntoSlot(player, aircraft, definition.SlotIndex(slot), item.id);
    }
}

/// Brings an item's slots or upgrades into the order of the content.
static void Sort(std::vector<int>& values, const std::vector<std::string>& formerNames,
                 const std::vector<std::string>& names) {
    std::vector<int> sorted(names.size(), 0);
    for (std::size_t old = 0; old < values.size(); ++old) {
        const auto now =
            old < formerNames.size() ? std::size_t(std::ranges::find(names, formerNames[old]) - names.begin()) : old;
        if (now < sorted.size()) sorted[now] = values[old];
    }
    values = std::move(sorted);
}

void FitToContent(Player& player, const Content& content) {
    std::erase_if(player.items, [&](const auto& entry) { return !content.items.contains(entry.second.key); });
    std::erase_if(player.chests, [&](int key) { return !content.chests.contains(key); });
    player.level = std::min(player.level, int(content.levels.size()));
    player.levelWaiting = std::min(player.levelWaiting, player.level);
    const int days = int(content.daily.size());
    player.dailyDay = std::clamp(player.dailyDay, -days, days);
    player.dailyWaits = player.dailyWaits && days > 0;

    std::map<int, std::vector<std::string>> slotNames, upgradeNames;
    for (auto& [id, item] : player.items) {
        const Item& definition = content.ItemOf(item.key);
        Sort(item.slots, player.slotNames[item.key], SlotNamesOf(definition));
        Sort(item.upgrades, player.upgradeNames[item.key], UpgradeNamesOf(definition));
        for (std::size_t slot = 0; slot < item.slots.size(); ++slot) {
            const OwnedItem* child = player.FindItem(item.slots[slot]);
            if (!child || !Accepts(definition.slots[slot], child->key)) item.slots[slot] = 0;
        }
        if (!definition.slots.empty()) slotNames[item.key] = SlotNamesOf(definition);
        if (!definition.upgrades.empty()) upgradeNames[item.key] = UpgradeNamesOf(definition);
    }
    player.slotNames = std::move(slotNames);
    player.upgradeNames = std::move(upgradeNames);

    // Where something sits is told by both, and one of them may be gone.
    for (auto& [id, item] : player.items) {
        const OwnedItem* owner = player.FindItem(item.lockedOn);
        if (!owner || !HasSlotFor(content.ItemOf(owner->key), item.key)) item.lockedOn = 0;
        const OwnedItem* parent = player.FindItem(item.equippedIn);
        if (item.equippedIn == 0 || (parent && std::ranges::count(parent->slots, id) > 0)) continue;
        item.equippedIn = 0;
        item.equipped = false;
    }

    int aircraft = 0;
    for (const auto& [id, item] : player.items) {
        if (content.ItemOf(item.key).group != ItemGroup::PLANES_KEY) continue;
        if (item.equippedIn != 0) return;
        aircraft = id;
    }
    if (FindKit(player, content) == 0) AddItem(player, content.ItemOf(content.newPlayer.kits.front())).equipped = true;
    if (aircraft == 0) return AddFirstAircraft(player, content);
    PutIntoSlot(player, FindKit(player, content), 0, aircraft);
}

void Hangar::SetSlot(Turn& turn, int parentId, int slotIndex, int childId) {
    OwnedItem& parent = ExpectOwned(turn, parentId);
    const Item& definition = turn.content.ItemOf(parent.key);
    const Slot& slot = ExpectSlot(definition, slotIndex);
    const int present = parent.slots[std::size_t(slotIndex)];

    // Nothing, or what sits there already: both empty the slot.
    if (childId == 0 || childId == present) {
        std::vector<int> changed;
        if (present != 0) TakeOut(turn.player, ExpectOwned(turn, present), changed);
        if (changed.empty()) changed.push_back(parentId);
        return TellItems(turn, changed);
    }

    const OwnedItem& child = ExpectOwned(turn, childId);
    if (!Accepts(slot, child.key)) {
        throw Refusal(VessikError::CannotEquipWeapon,
                      turn.content.ItemOf(child.key).name + " doesn't fit slot " + slot.id + " of " + definition.name);
    }
    if (child.lockedOn != 0 && child.lockedOn != parentId) {
        throw Refusal(VessikError::CannotEquipWeapon,
                      turn.content.ItemOf(child.key).name + " belongs to another aircraft");
    }
    TellItems(turn, PutIntoSlot(turn.player, parentId, slotIndex, childId));
}

void Hangar::Lock(Turn& turn, int aircraftId, int itemId) {
    const OwnedItem& aircraft = ExpectOwned(turn, aircraftId);
    OwnedItem& item = ExpectOwned(turn, itemId);
    const bool fits = HasSlotFor(turn.content.ItemOf(aircraft.key), item.key);
    if (!fits || (item.lockedOn != 0 && item.lockedOn != aircraftId)) {
        throw Refusal(VessikError::CannotEquipWeapon, "The item can't be bound to this aircraft");
    }
    item.lockedOn = aircraftId;
    TellItems(turn, {itemId});
}

void Hangar::SetEquipped(Turn& turn, int itemId, bool equipped) {
    OwnedItem& item = ExpectOwned(turn, itemId);
    std::vector<int> changed{itemId};
    if (equipped && item.equippedIn == 0) throw Refusal(VessikError::CannotSaveKit, "The item sits in no slot");
    if (!equipped && item.equippedIn != 0) {
        changed.clear();
        TakeOut(turn.player, item, changed);
    }
    item.equipped = equipped;
    TellItems(turn, changed);
}

void Hangar::Upgrade(Turn& turn, int points, int itemId, int group) {
    OwnedItem& item = ExpectOwned(turn, itemId);
    const UpgradeStep& step = ExpectStep(turn, item, group);
    const auto groups = turn.content.pointGroups.find(points);
    const int itemGroup = turn.content.ItemOf(item.key).group;
    if (groups == turn.content.pointGroups.end() ||
        std::find(groups->second.begin(), groups->second.end(), itemGroup) == groups->second.end()) {
        throw Refusal(VessikError::CannotUpgradeWeapon, "These points don't upgrade the item");
    }
    int& owned = turn.player.upgradePoints[points];
    if (owned < step.price) throw Refusal(VessikError::CannotUpgradeWeapon, "Not enough upgrade points");

    const bool success = TryStep(turn, item, group, step.chance);
    if (success) owned -= step.price;
    turn.Tell("UpgradeResult", {{"success", success}});
    turn.TellProfile();
}

void Hangar::Enchant(Turn& turn, int itemId, int group) {
    OwnedItem& item = ExpectOwned(turn, itemId);
    const UpgradeStep& step = ExpectStep(turn, item, group);
    if (turn.player.enchantments <= 0) throw Refusal(VessikError::CannotUpgradeWeapon, "No enchantment left");
    --turn.player.enchantments;  // also when it fails
    const bool success = TryStep(turn, item, group, step.chance);
    turn.Tell("EnchantmentResult", {{"success", success}});
    turn.TellProfile();
}

}  // namespace Corvane::Falvora::Server
