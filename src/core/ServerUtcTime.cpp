#include "core/ServerUtcTime.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::ServerUtcTime {

static TimeSpan TheClientTimeDeviation;

TimeSpan ClientTimeDeviation() {
    return TheClientTimeDeviation;
}

void SetClientTimeDeviation(TimeSpan deviation) {
    TheClientTimeDeviation = deviation;
}

DateTime Now() {
    return DateTime::FromUnixTicks(Time::UnixTicks()).ToLocal() - TheClientTimeDeviation;
}

int64_t Seconds() {
    return Now().ToUnixSeconds();
}

}  // namespace Corvane::Falvora::ServerUtcTime
