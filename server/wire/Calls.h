#pragma once

#include <map>
#include <mutex>

#include "server/Clock.h"

struct ssl_ctx_st;
struct ssl_st;

namespace Corvane::Falvora::Server {

/// Who is connected to the gateway. Its library waits for every single byte anew, so a slow caller could keep a thread
/// for as long as he likes, or fill the memory with a line that never ends; here each call comes to an end.
class Calls {
public:
    explicit Calls(const Clock& clock) : _clock(clock) {}
    Calls(const Calls&) = delete;
    Calls& operator=(const Calls&) = delete;

    /// Knows every connection of this context, from its greeting until it is closed.
    void Watch(ssl_ctx_st* context);

    /// Hangs up on who has been here for too long.
    void EndLongOnes();
    /// Hangs up on everybody, and on whoever still comes.
    void EndAll();

private:
    struct Call {
        int socket;
        double since;
    };

    void Begin(ssl_st* connection);
    void Forget(const ssl_st* connection);

    const Clock _clock;
    std::mutex _lock;
    std::map<const ssl_st*, Call> _calls;
    bool _isEnding = false;
};

}  // namespace Corvane::Falvora::Server
