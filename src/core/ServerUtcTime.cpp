#include "core/ServerUtcTime.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora::ServerUtcTime {

namespace {

struct DeviceClock {
    TimeSpan deviation;
};

}  // namespace

TimeSpan ClientTimeDeviation() {
    return World::Own<DeviceClock>().deviation;
}

void SetClientTimeDeviation(TimeSpan deviation) {
    World::Own<DeviceClock>().deviation = deviation;
}

/// Corrected in UTC: the device's wrong date may lie in summer time and the right one not.
static DateTime UtcNow() {
    return DateTime::FromUnixTicks(Time::UnixTicks()) - ClientTimeDeviation();
}

DateTime Now() {
    return UtcNow().ToLocal();
}

int64_t Seconds() {
    return UtcNow().ToUnixSeconds();
}

}  // namespace Corvane::Falvora::ServerUtcTime
