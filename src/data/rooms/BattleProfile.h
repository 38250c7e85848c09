#pragma once

#include "data/items/AirDefence.h"
#include "data/items/Aircraft.h"
#include "data/items/Mothership.h"
#include "data/rooms/BattleRecords.h"
#include "data/rooms/RoomRecords.h"

namespace Corvane::Falvora {

inline namespace Services {
class TablesManager;
}

inline namespace Model {

/// A participant of the battle, with what he brings along and what he has achieved.
class BattleProfile {
public:
    /// Items that can't be understood are logged and left out.
    BattleProfile(std::shared_ptr<RoomUserData> rawUserData, const TablesManager& tables);

    int Id() const { return _rawData->Id; }
    const std::string& Name() const { return _rawData->Name; }
    int Level() const { return _rawData->Level; }
    int Mmr() const { return _rawData->Mmr; }
    int Team() const { return _rawData->Team; }
    int ActiveItem() const { return _rawData->ActiveItem; }  // position in `Aircrafts`
    bool IsBot() const { return _rawData->IsBot; }
    bool IsActive() const { return _rawData->IsActive; }

    const BattleStatistics& AllStats() const { return _rawData->Statistics; }
    int GetEventsCount(BattleEvent eventId) const;
    int PlanesKillCount() const;
    int MothershipKillCount() const { return GetEventsCount(BattleEvent::MothershipKill); }
    int AirDefenceKillCount() const { return GetEventsCount(BattleEvent::AirDefenceKill); }
    int KillCount() const;
    int DeathCount() const { return GetEventsCount(BattleEvent::Death); }
    int AssistCount() const { return GetEventsCount(BattleEvent::Assist); }
    /// None before the battle's result is known.
    const RewardList& Rewards() const;

    /// The event counts once more for him, unless his result is known: that stands, though some still fight.
    void UpdateStatistics(const BattleEventData& eventData);
    void SetResults(std::shared_ptr<UserBattleResult> result);

    const ItemList<Aircraft>& Aircrafts() const { return *_aircrafts; }
    const ItemList<Weapon>& Weapons() const { return *_weapons; }
    const ItemList<Trap>& Traps() const { return *_traps; }  // never empty
    const ItemList<Cosmetic>& Cosmetics() const { return *_cosmetics; }
    const ItemList<Mothership>& Motherships() const { return _motherships; }
    const ItemList<Structure>& Structures() const { return *_structures; }  // guns of the motherships
    const ItemList<AirDefence>& AirDefences() const { return _airDefences; }

private:
    using RawItems = std::vector<const RawBattleItem*>;

    Dictionary<TableId, RawItems> SortItems(const TablesManager& tables);
    void AddTraps(const RawItems& items, const TablesManager& tables);

    std::shared_ptr<ItemList<Aircraft>> _aircrafts = std::make_shared<ItemList<Aircraft>>();
    std::shared_ptr<ItemList<Weapon>> _weapons = std::make_shared<ItemList<Weapon>>();
    std::shared_ptr<ItemList<Trap>> _traps = std::make_shared<ItemList<Trap>>();
    std::shared_ptr<ItemList<Cosmetic>> _cosmetics = std::make_shared<ItemList<Cosmetic>>();
    std::shared_ptr<ItemList<Structure>> _structures = std::make_shared<ItemList<Structure>>();
    ItemList<Mothership> _motherships;
    ItemList<AirDefence> _airDefences;

    std::shared_ptr<RoomUserData> _rawData;  // shared with the room's state, which also sees the statistics grow
    std::shared_ptr<UserBattleResult> _battleResult;
};

namespace BattleEventExtension {
/// The player gets a badge for it.
bool IsViewable(BattleEvent event);
}  // namespace BattleEventExtension

}  // namespace Model
}  // namespace Corvane::Falvora
