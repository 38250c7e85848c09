#include "server/Clock.h"

namespace Corvane::Falvora::Server {

namespace {

class SetClock : public Kite::SystemClock {
public:
    explicit SetClock(int hour) : _shift(hour * TicksPerHour - SystemClock::UnixTicks() % (24 * TicksPerHour)) {}
    std::int64_t UnixTicks() override { return SystemClock::UnixTicks() + _shift; }

private:
    static constexpr std::int64_t TicksPerHour = 36'000'000'000;
    std::int64_t _shift;
};

}  // namespace

Clock Clock::AtHour(int hour) {
    return Clock(std::make_shared<SetClock>(hour));
}

}  // namespace Corvane::Falvora::Server
