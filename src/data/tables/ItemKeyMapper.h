#pragma once

#include "data/definitions/ItemKinds.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora::Services {

/// Knows which kind of item a key stands for, once the tables have registered theirs.
class ItemKeyMapper {
public:
    /// Throws ArgumentError for a key that is known already. One that was asked for too early counts as known.
    void RegisterItem(TableId table, int key) { _tableByKey.Add(key, table); }
    TableId GetTableIdForItem(int key) { return _tableByKey[key]; }

private:
    Dictionary<int, TableId> _tableByKey;
};

}  // namespace Corvane::Falvora::Services
