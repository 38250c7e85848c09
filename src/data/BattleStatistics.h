#pragma once

#include "core/json/JsonRecord.h"
#include "data/BattleEvent.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora::Model {

/// How often each battle event has happened.
using BattleStatistics = Dictionary<BattleEvent, int>;

/// Each event 0 times.
BattleStatistics NoBattleStatistics();

/// Reads [{"key": event, "count": number}, ...]. Events that don't occur count 0; unknown ones are kept.
class ProfileStatisticsParser {
public:
    BattleStatistics Deserialize(const Json& node);
};

/// Reads [[event, number], ...]. Events that don't occur count 0; unknown ones are left out.
class BattleStatisticParser {
public:
    BattleStatistics Deserialize(const Json& node);
};

}  // namespace Corvane::Falvora::Model
