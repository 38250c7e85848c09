#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Random.h"
#include "engine/net/UdpSocket.h"
#include "server/Clock.h"

namespace Corvane::Falvora::Server {

/// What goes wrong on the way between a client and the battle relay, in each direction.
struct FaultRates {
    int delay = 0;     // milliseconds
    int jitter = 0;    // up to so many more; as in a queue, those behind a late one wait, too
    double loss = 0;   // share of datagrams that never arrive
    double swaps = 0;  // share that is overtaken by later ones
};

/// A line on which datagrams come late, in another order or not at all.
class LinkFaults {
public:
    using Datagram = std::vector<std::uint8_t>;
    using Arrival = std::function<void(std::span<const std::uint8_t>)>;

    LinkFaults(const FaultRates& rates, std::optional<unsigned> seed, const Clock& clock)
        : _rates(rates), _random(seed ? Kite::Random(*seed) : Kite::Random()), _clock(clock) {}

    /// One peer's datagrams in one direction.
    struct Lane {
        Kite::UdpAddress peer;
        bool isIncoming;
        auto operator<=>(const Lane&) const = default;
    };

    void Carry(Lane lane, std::span<const std::uint8_t> datagram, Arrival arrival);
    /// Lets arrive what has been on its way for long enough.
    void Update();
    bool IsEmpty() const { return _underWay.empty(); }

private:
    struct Passenger {
        Datagram datagram;
        Arrival arrival;
    };

    bool Happens(double share) { return _random.Next() < share; }

    FaultRates _rates;
    Kite::Random _random;
    Clock _clock;
    std::map<Lane, double> _lastArrivals;        // of the lanes on which something is under way
    std::multimap<double, Passenger> _underWay;  // by time of arrival
};

}  // namespace Corvane::Falvora::Server
