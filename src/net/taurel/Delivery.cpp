#include "net/taurel/Delivery.h"

#include <algorithm>

namespace Corvane::Falvora::Services::Taurel {

void UnacknowledgedMessages::Add(PooledMessage message, double now) {
    message->SentTime = message->ResentTime = now;
    _messages.push_back(std::move(message));
}

void UnacknowledgedMessages::Acknowledge(std::uint32_t order) {
    auto found =
        std::lower_bound(_messages.begin(), _messages.end(), order,
                         [](const PooledMessage& message, std::uint32_t wanted) { return message->Order < wanted; });
    if (found != _messages.end() && (*found)->Order == order) _messages.erase(found);
}

}  // namespace Corvane::Falvora::Services::Taurel
