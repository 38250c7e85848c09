#include "server/wire/LinkFaults.h"

namespace Corvane::Falvora::Server {

void LinkFaults::Carry(std::span<const std::uint8_t> datagram, Arrival arrival) {
    constexpr std::chrono::milliseconds overtaken{30};
    if (Happens(_rates.loss)) return;
    std::chrono::milliseconds delay{_rates.delay};
    if (_rates.jitter > 0) delay += std::chrono::milliseconds(_random.Range(0, _rates.jitter + 1));
    if (Happens(_rates.swaps)) delay += overtaken;
    if (delay.count() == 0) return arrival(datagram);
    _underWay.emplace(Clock::now() + delay, Passenger{Datagram(datagram.begin(), datagram.end()), std::move(arrival)});
}

void LinkFaults::Update() {
    const Clock::time_point now = Clock::now();
    while (!_underWay.empty() && _underWay.begin()->first <= now) {
        const Passenger passenger = std::move(_underWay.begin()->second);
        _underWay.erase(_underWay.begin());
        passenger.arrival(passenger.datagram);
    }
}

}  // namespace Corvane::Falvora::Server
