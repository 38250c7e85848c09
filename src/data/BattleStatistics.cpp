#include "data/BattleStatistics.h"

#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora::Model {

namespace {

struct BattleEventCount {
    static void Describe(JsonRecord<BattleEventCount>& json) {
        json.Field<&BattleEventCount::Event>("key");
        json.Field<&BattleEventCount::Count>("count");
    }

    BattleEvent Event{};
    int Count = 0;
};

}  // namespace

BattleStatistics NoBattleStatistics() {
    BattleStatistics statistics;
    for (BattleEvent event : EnumValues<BattleEvent>()) statistics.Add(event, 0);
    return statistics;
}

BattleStatistics ProfileStatisticsParser::Deserialize(const Json& node) {
    BattleStatistics statistics;
    for (auto& [event, count] : JsonMappingExtension::ToList<BattleEventCount>(node)) {
        if (!statistics.Contains(event)) statistics.Add(event, count);
    }
    for (BattleEvent event : EnumValues<BattleEvent>()) statistics[event];
    return statistics;
}

BattleStatistics BattleStatisticParser::Deserialize(const Json& node) {
    BattleStatistics statistics = NoBattleStatistics();
    auto pairs = JsonMappingExtension::ToList<std::vector<int>>(node);
    // The first of several pairs for one event holds.
    for (auto pair = pairs.rbegin(); pair != pairs.rend(); ++pair) {
        if (pair->size() < 2) continue;
        if (int* count = statistics.Find(static_cast<BattleEvent>((*pair)[0]))) *count = (*pair)[1];
    }
    return statistics;
}

}  // namespace Corvane::Falvora::Model
