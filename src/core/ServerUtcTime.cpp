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

/// Corrected in UTC: the device's wrong date may lie in summer time and the right one not.
static DateTime UtcNow() {
    return DateTime::FromUnixTicks(Time::UnixTicks()) - TheClientTimeDeviation;
}

DateTime Now() {
    return UtcNow().ToLocal();
}

int64_t Seconds() {
    return UtcNow().ToUnixSeconds();
}

}  // namespace Corvane::Falvora::ServerUtcTime
