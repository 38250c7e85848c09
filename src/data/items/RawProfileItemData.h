#pragma once

#include <vector>

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

/// The server's record of one item copy that the player owns. Lists and item models share it
/// (std::shared_ptr<RawProfileItemData>), so a lock that one of them sets is seen by all.
struct RawProfileItemData {
    static void Describe(JsonRecord<RawProfileItemData>& json);

    int Id = 0;   // names this copy in commands
    int Key = 0;  // item key of its definition
    int Count = 0;
    std::vector<int> Slots;     // by slot index: id of the item there, 0 for none
    std::vector<int> Upgrades;  // levels by upgrade group
    bool IsEquipped = false;
    int EquippedAt = 0;
    int BelongsTo = 0;  // id of the item that it is locked to, 0 for none
};

/// An item in the form in which battles exchange it: [id, key, 1], upgrade levels, slot contents.
using RawBattleItem = std::vector<std::vector<int>>;

}  // namespace Corvane::Falvora::Model
