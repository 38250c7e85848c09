#include "net/taurel/Delivery.h"

#include <algorithm>

namespace Corvane::Falvora::Services::Taurel {

void UnacknowledgedMessages::Acknowledge(std::uint32_t order) {
    auto found =
        std::lower_bound(_sent.begin(), _sent.end(), order,
                         [](const PooledMessage& message, std::uint32_t wanted) { return message->Order < wanted; });
    if (found != _sent.end() && (*found)->Order == order) _sent.erase(found);
}

}  // namespace Corvane::Falvora::Services::Taurel
