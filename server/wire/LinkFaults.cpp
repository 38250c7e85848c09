#include "server/wire/LinkFaults.h"

#include <algorithm>

namespace Corvane::Falvora::Server {

void LinkFaults::Carry(Lane lane, std::span<const std::uint8_t> datagram, Arrival arrival) {
    constexpr double overtaken = 0.03;  // seconds
    if (Happens(_rates.loss)) return;
    int delay = _rates.delay;
    if (_rates.jitter > 0) delay += _random.Range(0, _rates.jitter + 1);
    const bool isSwapped = Happens(_rates.swaps);
    if (delay == 0 && !isSwapped && !_lastArrivals.contains(lane)) return arrival(datagram);
    double& last = _lastArrivals[lane];
    last = std::max(last, _clock.Seconds() + delay / 1000.0);
    _underWay.emplace(last + (isSwapped ? overtaken : 0),
                      Passenger{Datagram(datagram.begin(), datagram.end()), std::move(arrival)});
}

void LinkFaults::Update() {
    const double now = _clock.Seconds();
    while (!_underWay.empty() && _underWay.begin()->first <= now) {
        const Passenger passenger = std::move(_underWay.begin()->second);
        _underWay.erase(_underWay.begin());
        passenger.arrival(passenger.datagram);
    }
    std::erase_if(_lastArrivals, [now](const auto& lane) { return lane.second <= now; });
}

}  // namespace Corvane::Falvora::Server
