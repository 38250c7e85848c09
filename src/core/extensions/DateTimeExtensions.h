#pragma once

#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Utilities::Extensions::DateTimeExtensions {

/// Seconds since 1970-01-01 00:00 UTC, shown in local time.
inline Kite::DateTime ToDateTime(double unixTimeStamp) {
    return Kite::DateTime::FromUnixSeconds(unixTimeStamp).ToLocal();
}
inline int64_t ToUnixTimestamp(const Kite::DateTime& dateTime) {
    return dateTime.ToUnixSeconds();
}

}  // namespace Corvane::Falvora::Utilities::Extensions::DateTimeExtensions
