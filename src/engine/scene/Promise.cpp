#include "engine/scene/Promise.h"

#include "engine/base/Log.h"

namespace Kite {

Promise::State::~State() {
    if (failure.isThrown && !isHeard) Log::Exception("Promise: " + failure.kind + ": " + failure.message);
}

const Failure& Promise::GetFailure() const {
    _state->isHeard = true;
    return _state->failure;
}

Promise Promise::Resolved() {
    Promise promise;
    promise.Resolve();
    return promise;
}

Promise Promise::Rejected(Failure failure) {
    Promise promise;
    promise.Reject(std::move(failure));
    return promise;
}

void Promise::Resolve() const {
    if (!IsDone()) Settle(Status::Resolved);
}

void Promise::Reject(Failure failure) const {
    if (IsDone()) return;
    _state->failure = std::move(failure);
    Settle(Status::Rejected);
}

void Promise::Settle(Status status) const {
    auto state = _state;  // a continuation may drop the last handle to it
    state->status = status;
    auto continuations = std::move(state->continuations);
    state->continuations.clear();
    for (auto& continuation : continuations) continuation();
}

void Promise::WhenDone(std::function<void()> continuation) const {
    _state->isHeard = true;
    if (IsDone()) {
        continuation();
    } else {
        _state->continuations.push_back(std::move(continuation));
    }
}

void Promise::Follow(const Promise& other) const {
    other.WhenDone([self = *this, state = std::weak_ptr(other._state)] {
        auto outcome = state.lock();
        if (outcome && outcome->status == Status::Rejected) {
            self.Reject(outcome->failure);
        } else {
            self.Resolve();
        }
    });
}

Promise Promise::Attach(Handle owner, bool onSuccess, bool onFailure, Next next) const {
    Promise result;
    std::weak_ptr<State> weak = _state;
    WhenDone([=, next = std::move(next)] {
        auto state = weak.lock();
        if (!state || !Handles::Listens(owner)) return;
        bool isFailed = state->status == Status::Rejected;
        if (isFailed ? !onFailure : !onSuccess) {
            isFailed ? result.Reject(state->failure) : result.Resolve();
            return;
        }
        try {
            result.Follow(next(state->failure));
        } catch (const std::exception& error) {
            result.Reject({KindOf(error), error.what(), "", true});
        }
    });
    return result;
}

void Promise::RunSteps(const std::shared_ptr<Steps>& steps, std::size_t at, const Promise& result) {
    // steps that are done at once are taken in a loop, so that a long script cannot overflow the stack
    for (; at < steps->size(); ++at) {
        Promise step;
        try {
            step = (*steps)[at]();
        } catch (const std::exception& error) {
            return result.Reject({KindOf(error), error.what(), "", true});
        }
        if (step.IsRejected()) return result.Reject(step.GetFailure());
        if (step.IsDone()) continue;
        step.WhenDone([=, state = std::weak_ptr(step._state)] {
            auto outcome = state.lock();
            if (outcome->status == Status::Rejected) return result.Reject(outcome->failure);
            RunSteps(steps, at + 1, result);
        });
        return;
    }
    result.Resolve();
}

Promise Promise::Sequence(Steps steps) {
    Promise result;
    RunSteps(std::make_shared<Steps>(std::move(steps)), 0, result);
    return result;
}

}  // namespace Kite
