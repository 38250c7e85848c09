#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Time.h"

namespace Corvane::Falvora::Server {

/// The server's time: the machine's, or one that a test turns by hand. Copies tell the same.
class Clock {
public:
    explicit Clock(std::shared_ptr<Kite::IClock> source = std::make_shared<Kite::SystemClock>())
        : _source(std::move(source)) {}
    /// The machine's clock, set to another hour of the same day.
    static Clock AtHour(int hour);

    /// Runs evenly, from any start.
    double Seconds() const { return _source->Seconds(); }
    std::int64_t UnixSeconds() const { return _source->UnixTicks() / 10'000'000; }
    double UnixTime() const { return double(_source->UnixTicks()) / 10'000'000; }

private:
    std::shared_ptr<Kite::IClock> _source;
};

}  // namespace Corvane::Falvora::Server
