#include "data/rooms/BattleProfile.h"

#include <algorithm>

#include "core/extensions/NumberExtensions.h"
#include "data/tables/TablesManager.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora::Model {

namespace {

/// How many lists of numbers an item of that kind consists of: header, upgrades, slots.
size_t RawItemSize(TableId kind) {
    if (kind == TableId::Cosmetics) return 1;
    return kind == TableId::Traps ? 2 : 3;
}

int RawItemId(const RawBattleItem& item) {
    return item[0][0];
}
int RawItemKey(const RawBattleItem& item) {
    return item[0][1];
}

/// Adds a model of each item. `arguments` follow the definition and the state in the model's constructor.
template <class T, class State, class Table, class... Arguments>
void AddRawItems(ItemList<T>& models, const std::vector<const RawBattleItem*>& items, const Table& table,
                 const Arguments&... arguments) {
    for (const RawBattleItem* item : items) {
        auto definition = table.GetStaticData(RawItemKey(*item));
        auto state = State::DefaultSetup(definition, RawItemId(*item));
        if constexpr (std::is_same_v<State, AircraftData>) {
            if (item->front().size() > 3) state->InventoryId = item->front()[3];
        }
        state->SetUpgrades((*item)[1]);
        state->SetSlots((*item)[2]);
        models.push_back(std::make_shared<T>(definition, state, arguments...));
    }
}

}  // namespace

BattleProfile::BattleProfile(std::shared_ptr<RoomUserData> rawUserData, const TablesManager& tables)
    : _rawData(std::move(rawUserData)) {
    // What sits in others' slots comes before them.
    auto items = SortItems(tables);
    AddTraps(items[TableId::Traps], tables);
    AddRawItems<Weapon, WeaponData>(*_weapons, items[TableId::Weapons], tables.WeaponTable(), _cosmetics);
    AddRawItems<Aircraft, AircraftData>(*_aircrafts, items[TableId::Aircrafts], tables.AirctaftTable(), _weapons,
                                        _traps, _cosmetics);
    AddRawItems<Structure, StructureData>(*_structures, items[TableId::Structures], tables.StructureTable());
    AddRawItems<AirDefence, AirDefenceData>(_airDefences, items[TableId::AirDefence], tables.AirDefenceTable());
    AddRawItems<Mothership, MothershipData>(_motherships, items[TableId::Motherships], tables.MothershipTable(),
                                            _structures);
}

Dictionary<TableId, BattleProfile::RawItems> BattleProfile::SortItems(const TablesManager& tables) {
    Dictionary<TableId, RawItems> sorted;
    for (const RawBattleItem& item : _rawData->RawInventory.Items) {
        if (item.empty() || item[0].size() < 2) {
            Log::Error("An item of user " + std::to_string(Id()) + " has no key");
            continue;
        }
        int key = RawItemKey(item);
        TableId kind = tables.GetTableIdForItem(key);
        if (kind == TableId::Kits) continue;
        if (kind == TableId::None) {
            Log::Error("Unexpected item key: " + std::to_string(key));
        } else if (item.size() < RawItemSize(kind)) {
            Log::Error("Item " + std::to_string(key) + " of user " + std::to_string(Id()) + " is incomplete");
        } else if (kind == TableId::Cosmetics) {
            auto definition = tables.CosmeticTable().GetStaticData(key);
            _cosmetics->push_back(
                std::make_shared<Cosmetic>(definition, DynamicItemData::DefaultSetup(definition, RawItemId(item))));
        } else {
            sorted[kind].push_back(&item);
        }
    }
    return sorted;
}

void BattleProfile::AddTraps(const RawItems& items, const TablesManager& tables) {
    for (const RawBattleItem* item : items) {
        auto definition = tables.TrapTable().GetStaticData(RawItemKey(*item));
        auto state = TrapData::DefaultSetup(definition, RawItemId(*item));
        state->SetUpgrades((*item)[1]);
        _traps->push_back(std::make_shared<Trap>(definition, state));
    }
    if (!_traps->empty()) return;
    if (auto trap = tables.TrapTable().GetDefaultTrap(-1)) _traps->push_back(trap);
}

int BattleProfile::GetEventsCount(BattleEvent eventId) const {
    const int* count = AllStats().Find(eventId);
    return count ? *count : 0;
}

int BattleProfile::PlanesKillCount() const {
    int count = GetEventsCount(BattleEvent::Kill);
    for (const auto& [event, times] : AllStats())
        if (IsKillStreak(event)) count = IntExtensions::SaturatedSum(count, times);
    return count;
}

int BattleProfile::KillCount() const {
    return IntExtensions::SaturatedSum(PlanesKillCount(), int64_t{MothershipKillCount()} + AirDefenceKillCount());
}

const RewardList& BattleProfile::Rewards() const {
    static const RewardList none;
    return _battleResult ? _battleResult->Rewards : none;
}

void BattleProfile::UpdateStatistics(const BattleEventData& eventData) {
    if (_battleResult) return;
    int& count = _rawData->Statistics[eventData.EventId];
    count = IntExtensions::SaturatedSum(count, 1);
}

void BattleProfile::SetResults(std::shared_ptr<UserBattleResult> result) {
    if (!result) return Log::Error("Argument is null");
    for (auto& [event, count] : result->Statistics) _rawData->Statistics[event] = count;
    _battleResult = std::move(result);
}

bool BattleEventExtension::IsViewable(BattleEvent event) {
    if (std::ranges::count(EnumValues<BattleEvent>(), event) == 0) {
        Log::Error("Unsupported battle event: " + EnumToText(event));
        return false;
    }
    switch (event) {
        case BattleEvent::Assist:
        case BattleEvent::MissileAvoided:
        case BattleEvent::Kill:
        case BattleEvent::MothershipKill:
        case BattleEvent::AirDefenceKill:
            return true;
        default:
            return event >= BattleEvent::FirstBlood && event <= BattleEvent::TrapSuccess;
    }
}

}  // namespace Corvane::Falvora::Model
