#pragma once

#include "core/Namespaces.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Utilities {
inline namespace Extensions {
namespace DateTimeExtensions {

/// Seconds since 1970-01-01 00:00 UTC, shown in local time.
inline DateTime ToDateTime(double unixTimeStamp) {
    return DateTime::FromUnixSeconds(unixTimeStamp).ToLocal();
}
inline int64_t ToUnixTimestamp(const DateTime& dateTime) {
    return dateTime.ToUnixSeconds();
}

}  // namespace DateTimeExtensions
}  // namespace Extensions
}  // namespace Corvane::Falvora::Utilities
