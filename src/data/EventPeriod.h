#pragma once

#include <string>

#include "core/json/JsonRecord.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Model {

/// When the game's special event takes place.
struct EventPeriod {
    static void Describe(JsonRecord<EventPeriod>& json);

    /// Reads the two texts. Throws ArgumentError if one is no date.
    void SetupDates();

    std::string StartTime;
    std::string EndTime;
    std::string Name;
    DateTime StartDate;
    DateTime EndDate;
};

}  // namespace Corvane::Falvora::Model
