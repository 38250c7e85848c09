#pragma once

#include "core/Namespaces.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora {

/// The server's time, by which all countdowns and expiries go, whatever the device's clock says.
namespace ServerUtcTime {

/// How far the device's clock is ahead of the server's; zero until the server has told its time.
TimeSpan ClientTimeDeviation();
void SetClientTimeDeviation(TimeSpan deviation);

DateTime Now();     // in the device's time zone
int64_t Seconds();  // since 1970-01-01 00:00 UTC

}  // namespace ServerUtcTime
}  // namespace Corvane::Falvora
