#include "data/EventPeriod.h"

#include "engine/base/Errors.h"

namespace Corvane::Falvora::Model {

static DateTime ParseEventDate(const std::string& text) {
    auto date = DateTime::Parse(text);
    if (!date) throw ArgumentError("\"" + text + "\" is no date");
    return *date;
}

void EventPeriod::Describe(JsonRecord<EventPeriod>& json) {
    json.Field<&EventPeriod::StartTime>("start_date");
    json.Field<&EventPeriod::EndTime>("end_date");
    json.Field<&EventPeriod::Name>("name");
}

void EventPeriod::SetupDates() {
    StartDate = ParseEventDate(StartTime);
    EndDate = ParseEventDate(EndTime);
}

}  // namespace Corvane::Falvora::Model
