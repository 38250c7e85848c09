#pragma once

#include <vector>

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

/// Players of similar rating, and how many rating points each place in a team brings them.
struct MmrCohort {
    static void Describe(JsonRecord<MmrCohort>& json);

    int MmrUpperLimit = 0;  // the first rating that is too high for it
    std::vector<int> LooserTeamRates;
    std::vector<int> WinnerTeamRates;
};

class MmrTable {
public:
    MmrTable() = default;
    /// In any order. Throws if there are none.
    explicit MmrTable(std::vector<MmrCohort> cohorts);
    static void Describe(JsonRecord<MmrTable>& json);

    /// Counted from 0. Whoever is too good for all belongs to the last.
    int GetCohort(float mmr) const;
    /// 0 for a place that the table doesn't know.
    int GetPointReward(int cohort, int placement, bool isVictory) const;

private:
    std::vector<MmrCohort> _mmrCohorts;
};

}  // namespace Corvane::Falvora::Model
