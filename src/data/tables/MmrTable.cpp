/*
 * Finds the cohort of a rating and the points that a place in the winning or losing team brings
 * there. GetPointReward takes the index that GetCohort returns.
 */
#include "data/tables/MmrTable.h"

#include <algorithm>

namespace Corvane::Falvora::Model {

void MmrCohort::Describe(JsonRecord<MmrCohort>& json) {
    json.Field<&MmrCohort::MmrUpperLimit>("less");
    json.Field<&MmrCohort::LooserTeamRates>("loses");
    json.Field<&MmrCohort::WinnerTeamRates>("wins");
}

void MmrTable::Describe(JsonRecord<MmrTable>& json) {
    json.FromList<MmrCohort>();
}

MmrTable::MmrTable(std::vector<MmrCohort> cohorts) : _mmrCohorts(std::move(cohorts)) {
    if (_mmrCohorts.empty()) throw ArgumentError("cohorts are empty");
    // GetCohort stops at the first limit above the rating, which is right only in ascending order.
    std::ranges::sort(_mmrCohorts, {}, &MmrCohort::MmrUpperLimit);
}

int MmrTable::GetCohort(float mmr) const {
    int last = std::max(0, int(_mmrCohorts.size()) - 1);
    for (int i = 0; i < last; i++) {
        // With limits 1000, 2000 and 3000, a rating of 1000 gives 1, and 2500 gives 2 without a
        // look at the last limit.
        if (float(_mmrCohorts[i].MmrUpperLimit) > mmr) return i;
    }
    return last;
}

int MmrTable::GetPointReward(int cohort, int placement, bool isVictory) const {
    if (cohort < 0 || cohort >= int(_mmrCohorts.size())) return 0;
    auto& rates = isVictory ? _mmrCohorts[cohort].WinnerTeamRates : _mmrCohorts[cohort].LooserTeamRates;
    return placement >= 0 && placement < int(rates.size()) ? rates[placement] : 0;
}

}  // namespace Corvane::Falvora::Model
