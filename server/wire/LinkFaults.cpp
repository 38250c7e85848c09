#include "server/wire/LinkFaults.h"

namespace Corvane::Falvora::Server {

void LinkFaults::Carry(std::span<const std::uint8_t> datagram, Arrival arrival) {
    constexpr int overtaken = 30;  // milliseconds
    if (Happens(_rates.loss)) return;
    int delay = _rates.delay;
    if (_rates.jitter > 0) delay += _random.Range(0, _rates.jitter + 1);
    if (Happens(_rates.swaps)) delay += overtaken;
    if (delay == 0) return arrival(datagram);
    _underWay.emplace(_clock.Seconds() + delay / 1000.0,
                      Passenger{Datagram(datagram.begin(), datagram.end()), std::move(arrival)});
}

void LinkFaults::Update() {
    const double now = _clock.Seconds();
    while (!_underWay.empty() && _underWay.begin()->first <= now) {
        const Passenger passenger = std::move(_underWay.begin()->second);
        _underWay.erase(_underWay.begin());
        passenger.arrival(passenger.datagram);
    }
}

}  // namespace Corvane::Falvora::Server
