#pragma once

#include <stdlib.h>
#include <time.h>

#include <optional>
#include <string>

namespace Kite {

/// Puts the process into another time zone for a while.
class InTimeZone {
public:
    explicit InTimeZone(const char* zone) {
        if (const char* old = getenv("TZ")) _old = old;
        Use(zone);
    }
    ~InTimeZone() { Use(_old ? _old->c_str() : nullptr); }

private:
    static void Use(const char* zone) {
        zone ? setenv("TZ", zone, 1) : unsetenv("TZ");
        tzset();
    }
    std::optional<std::string> _old;
};

inline constexpr const char* Berlin = "CET-1CEST,M3.5.0,M10.5.0/3";

}  // namespace Kite
