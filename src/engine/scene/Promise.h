#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Event.h"

namespace Kite {

/// Why something was rejected, in the three parts that a log line needs.
struct Failure {
    std::string kind, message, trace;
    bool isThrown = false;  // by a continuation or a step; the log tells of it if nobody else hears
};

/// A result that comes later. Copies stand for the same one. Continuations run
/// at once when it is settled, in the order in which they were attached, or
/// inside the attaching call if it is settled already. Settling twice does
/// nothing. A continuation whose owner is gone stays silent, and so does what
/// hangs on it.
class Promise {
public:
    Promise() : _state(std::make_shared<State>()) {}
    static Promise Resolved();
    static Promise Rejected(Failure failure);

    void Resolve() const;
    void Reject(Failure failure) const;

    bool IsDone() const { return _state->status != Status::Pending; }
    bool IsResolved() const { return _state->status == Status::Resolved; }
    bool IsRejected() const { return _state->status == Status::Rejected; }
    const Failure& GetFailure() const;

    /// Each returns the promise of the continuation itself: an exception in it
    /// rejects that one; a promise that it returns is waited for.
    template <class Owner, class Function>
    Promise Then(Owner* owner, Function next) const {
        return Attach(owner->GetHandle(), true, false, [next](const Failure&) mutable { return Run(next); });
    }
    template <class Owner, class Function>
    Promise Catch(Owner* owner, Function next) const {
        return Attach(owner->GetHandle(), false, true, [next](const Failure& failure) mutable {
            next(failure);
            return Resolved();
        });
    }
    /// Whichever way it ends; the outcome is passed on.
    template <class Owner, class Function>
    Promise Finally(Owner* owner, Function next) const {
        return Attach(owner->GetHandle(), true, true,
                      [next, self = std::weak_ptr(_state)](const Failure& failure) mutable {
                          next();
                          auto state = self.lock();
                          return state && state->status == Status::Rejected ? Rejected(failure) : Resolved();
                      });
    }

    /// One after the other; the next is begun only when the one before is resolved.
    using Steps = std::vector<std::function<Promise()>>;
    static Promise Sequence(Steps steps);

    const Promise* operator->() const { return this; }
    bool operator==(const Promise&) const = default;

private:
    enum class Status { Pending, Resolved, Rejected };
    using Next = std::function<Promise(const Failure&)>;
    struct State {
        ~State();

        Status status = Status::Pending;
        Failure failure;
        bool isHeard = false;
        std::vector<std::function<void()>> continuations;
    };

    template <class Function>
    static Promise Run(Function& next) {
        if constexpr (std::is_same_v<std::invoke_result_t<Function&>, Promise>) {
            return next();
        } else {
            next();
            return Resolved();
        }
    }
    Promise Attach(Handle owner, bool onSuccess, bool onFailure, Next next) const;
    void WhenDone(std::function<void()> continuation) const;
    void Follow(const Promise& other) const;
    void Settle(Status status) const;
    static void RunSteps(const std::shared_ptr<Steps>& steps, std::size_t at, const Promise& result);

    std::shared_ptr<State> _state;
};

}  // namespace Kite
