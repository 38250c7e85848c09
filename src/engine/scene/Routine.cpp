/*
 * Drives routines, which are coroutines, from one frame to the next. `Start` wraps a routine in a
 * run, and `Resume` executes it until it waits, ends or is stopped; the awaiters leave what it
 * waits for in `_wait`. `ResumeFrame` and `ResumeEndOfFrame` continue the runs whose wait is over,
 * then drop the finished ones. A run owns its coroutine frames as a stack, and a stop asked for
 * from inside takes effect once the coroutine has handed back control.
 */
#include "engine/scene/Routine.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "engine/scene/World.h"

namespace Kite {

void Routine::promise_type::WaitAwaiter::await_suspend(Frame frame) {
    RoutineRun& run = *frame.promise().run;
    FrameTime& time = World::Current().time;
    // A length of time becomes a point in time: `Seconds(2)` awaited when `time.now` is 10 is over
    // at 12.
    if (wait.kind == RoutineWait::Kind::ScaledTime) wait.seconds += time.now;
    if (wait.kind == RoutineWait::Kind::RealTime) wait.seconds += time.unscaledNow;
    run._wait = std::move(wait);
    // `IsDue` wants a later frame than this one, so even `Seconds(0)` waits for one frame.
    run._waitsSinceFrame = time.frameCount;
}

void Routine::promise_type::RoutineAwaiter::await_suspend(Frame frame) {
    self = frame;
    // The inner routine goes on top of the stack instead of being resumed here; `Resume` finds the
    // stack deeper and runs it next.
    frame.promise().run->Push(std::move(inner));
}

void Routine::promise_type::RoutineAwaiter::await_resume() {
    // A failure of the inner routine surfaces at the `co_await`, where the outer one can catch it.
    // It is cleared, so that the next wait does not throw it again.
    if (auto failure = std::exchange(self.promise().innerFailure, nullptr)) std::rethrow_exception(failure);
}

RoutineRun::~RoutineRun() {
    DestroyFrames();
}

void RoutineRun::Push(Routine routine) {
    if (!routine._frame) return;  // an empty routine is over at once
    // Must be set before the first resume, because the awaiters find their run through it.
    routine._frame.promise().run = this;
    _frames.push_back(routine.Release());
}

/// Runs on until something has to be waited for. Keeps its own stack instead of
/// letting frames call each other, so that long chains cannot overflow.
void RoutineRun::Resume() {
    // While this is set, `Stop` only leaves a note: a coroutine that is executing must not be
    // destroyed.
    _isExecuting = true;
    while (!_frames.empty() && !_isStopped) {
        Routine::Frame frame = _frames.back();
        Handle owner = frame.promise().owner;
        // Slot 0 means that no tracked object owns the routine. A lost owner ends the whole stack,
        // outer routines included.
        if (owner.slot && !Handles::Listens(owner)) {
            _isStopped = true;
            break;
        }

        std::size_t depth = _frames.size();
        frame.resume();
        if (!frame.done()) {
            if (_frames.size() > depth) continue;  // an inner routine begins
            break;                                 // waits
        }

        // Copied out first, since the promise goes with the frame.
        std::exception_ptr failure = frame.promise().failure;
        frame.destroy();
        _frames.pop_back();
        if (!failure) continue;
        if (!_frames.empty()) {
            _frames.back().promise().innerFailure = failure;
            continue;
        }
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& error) {
            Log::Exception("Routine of " + _hostName + ": " + KindOf(error) + ": " + error.what());
        } catch (...) {
            Log::Exception("Routine of " + _hostName + ": unknown failure");
        }
    }
    _isExecuting = false;
    if (_isStopped) DestroyFrames();
}

bool RoutineRun::HasLostAnOwner() const {
    return std::any_of(_frames.begin(), _frames.end(), [](const Routine::Frame& frame) {
        Handle owner = frame.promise().owner;
        return owner.slot && !Handles::Listens(owner);
    });
}

void RoutineRun::Stop() {
    _isStopped = true;
    if (!_isExecuting) DestroyFrames();
}

void RoutineRun::DestroyFrames() {
    while (!_frames.empty()) {
        Routine::Frame frame = _frames.back();
        // Taken off the list first: `destroy` runs the destructors of the routine's locals, and
        // they may call `Stop` again.
        _frames.pop_back();
        frame.destroy();
    }
}

RoutineHandle RoutineRunner::Start(Routine routine, Component* host) {
    auto run = std::make_shared<RoutineRun>();
    run->_hostName = host ? host->Name() : "the world";
    if (host) {
        if (!host->Object().IsActive() || host->IsDestroyed()) {
            Log::Error("A routine cannot start, because " + run->_hostName + " is inactive");
            return {};
        }
        run->_host = host;
        run->_hasHost = true;
    }
    return Begin(run, std::move(routine));
}

RoutineHandle RoutineRunner::Begin(std::shared_ptr<RoutineRun> run, Routine routine) {
    run->Push(std::move(routine));
    // Listed before it first runs, so that `StopOf` reaches it even from its own first stretch.
    _runs.push_back(run);
    run->Resume();
    return RoutineHandle(run);
}

bool RoutineRunner::IsDue(const RoutineRun& run) const {
    const FrameTime& time = World::Current().time;
    if (!run.IsRunning() || run._isExecuting || run._waitsSinceFrame >= time.frameCount) return false;
    switch (run._wait.kind) {
        case RoutineWait::Kind::NextFrame:
            return true;
        case RoutineWait::Kind::EndOfFrame:
            return false;
        case RoutineWait::Kind::ScaledTime:
            // The slack absorbs rounding: a wait until 12 is over at 11.9999995 already.
            return time.now >= run._wait.seconds - 1e-6;
        case RoutineWait::Kind::RealTime:
            return time.unscaledNow >= run._wait.seconds - 1e-6;
        case RoutineWait::Kind::Condition:
            return true;  // asked below, where a failure can be caught
    }
    return false;
}

void RoutineRunner::ResumeFrame() {
    std::size_t count = _runs.size();  // those started meanwhile wait for the next frame
    for (std::size_t i = 0; i < count; ++i) {
        auto run = _runs[i];
        if (!IsDue(*run)) continue;
        if (run->_wait.kind == RoutineWait::Kind::Condition) {
            if (run->HasLostAnOwner()) {  // the condition may ask one that is no longer there
                run->Stop();
                continue;
            }
            try {
                if (!run->_wait.condition()) continue;
            } catch (...) {
                LogFailedCallback(typeid(RoutineWait));
                run->Stop();
                continue;
            }
        }
        run->_wait = {};
        run->Resume();
    }
    Drop();
}

void RoutineRunner::ResumeEndOfFrame() {
    std::size_t count = _runs.size();
    for (std::size_t i = 0; i < count; ++i) {
        auto run = _runs[i];
        // No frame count is compared: a wait begun earlier in this frame ends in it, while a run
        // that waits again inside this loop has had its turn.
        if (!run->IsRunning() || run->_isExecuting || run->_wait.kind != RoutineWait::Kind::EndOfFrame) continue;
        run->_wait = {};
        run->Resume();
    }
    Drop();
}

void RoutineRunner::Drop() {
    std::erase_if(_runs, [](const auto& run) { return !run->IsRunning() && !run->_isExecuting; });
}

void RoutineRunner::StopOf(const Component& host) {
    for (std::size_t i = 0; i < _runs.size(); ++i) {
        auto run = _runs[i];
        // Stopped runs stay listed until `Drop`, so the indexes of a `ResumeFrame` under way still
        // fit.
        if (run->_hasHost && run->_host.GetHandle() == host.GetHandle()) run->Stop();
    }
}

void RoutineRunner::StopAll() {
    auto runs = std::move(_runs);
    for (auto& run : runs) run->Stop();
}

}  // namespace Kite
