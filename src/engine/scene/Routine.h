#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/Ref.h"

namespace Kite {

class Component;
class RoutineRun;

/// A procedure that runs over frames:
///
///     Routine ScreenFade::FadeOut(float speed) {
///         for (float alpha = 0; alpha < 1; alpha += speed * Time::UnscaledDelta()) {
///             SetAlpha(alpha);
///             co_await NextFrame();
///         }
///         SetAlpha(1);
///     }
///
/// Start it on a component with `StartRoutine`, or on the world. Its first
/// stretch runs inside that call. It ends silently with its host, and with the
/// object whose method it is. Take parameters by value and objects as `Ref<T>`: references,
/// views and pointers do not survive a wait.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_frame, other._frame);
        return *this;
    }
    ~Routine() {
        if (_frame) _frame.destroy();
    }

private:
    explicit Routine(Frame frame) : _frame(frame) {}
    Frame Release() { return std::exchange(_frame, {}); }

    Frame _frame;
    friend class RoutineRun;
};

/// What a routine waits for.
struct RoutineWait {
    enum class Kind { NextFrame, EndOfFrame, ScaledTime, RealTime, Condition };
    Kind kind = Kind::NextFrame;
    double seconds = 0;
    std::function<bool()> condition;
};

inline RoutineWait NextFrame() {
    return {};
}
/// After every `OnLateFrame` and the layout of this frame.
inline RoutineWait EndOfFrame() {
    return {RoutineWait::Kind::EndOfFrame, 0, {}};
}
inline RoutineWait Seconds(float seconds) {
    return {RoutineWait::Kind::ScaledTime, seconds, {}};
}
inline RoutineWait RealSeconds(float seconds) {
    return {RoutineWait::Kind::RealTime, seconds, {}};
}
/// Tested once a frame, from the next one on.
inline RoutineWait Until(std::function<bool()> condition) {
    return {RoutineWait::Kind::Condition, 0, std::move(condition)};
}
/// Anything with `IsDone()`, such as a scene load; it is kept for the wait.
template <class Operation>
RoutineWait Done(Operation operation) {
    return Until([operation = std::move(operation)] { return operation->IsDone(); });
}

struct Routine::promise_type {
    promise_type() = default;
    /// A method's routine remembers its object, and is not resumed once that is gone.
    template <class Self, class... Args>
    explicit promise_type(Self& self, Args&...) {
        if constexpr (std::is_base_of_v<Tracked, Self>) owner = self.GetHandle();
    }

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    struct WaitAwaiter {
        RoutineWait wait;
        bool await_ready() noexcept { return false; }
        void await_suspend(Frame frame);
        void await_resume() noexcept {}
    };
    struct RoutineAwaiter {
        Routine inner;
        Frame self;
        bool await_ready() noexcept { return false; }
        void await_suspend(Frame frame);
        void await_resume();
    };
    WaitAwaiter await_transform(RoutineWait wait) { return {std::move(wait)}; }
    RoutineAwaiter await_transform(Routine routine) { return {std::move(routine), {}}; }

    Handle owner;
    RoutineRun* run = nullptr;
    std::exception_ptr failure;       // of this frame
    std::exception_ptr innerFailure;  // of the routine that it waited for
};

/// One started routine with the routines that it waits for, innermost last.
class RoutineRun {
public:
    ~RoutineRun();

    bool IsRunning() const { return !_frames.empty() && !_isStopped; }
    void Stop();

private:
    void Push(Routine routine);
    void Resume();
    bool HasLostAnOwner() const;
    void DestroyFrames();

    std::vector<Routine::Frame> _frames;
    RoutineWait _wait;
    int _waitsSinceFrame = 0;
    bool _isExecuting = false, _isStopped = false;
    Ref<Component> _host;
    bool _hasHost = false;
    std::string _hostName;

    friend class RoutineRunner;
    friend struct Routine::promise_type;
};

/// Tells whether a routine still runs, and stops it. Stopping one that has ended does nothing.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : _run(std::move(run)) {}

    bool IsRunning() const { return _run && _run->IsRunning(); }
    bool IsDone() const { return !IsRunning(); }
    void Stop() const {
        if (_run) _run->Stop();
    }
    const RoutineHandle* operator->() const { return this; }
    bool operator==(const RoutineHandle&) const = default;

private:
    std::shared_ptr<RoutineRun> _run;
};

/// All running routines of one world, in the order in which they were started.
class RoutineRunner {
public:
    /// Without a host the routine belongs to the whole run.
    RoutineHandle Start(Routine routine, Component* host = nullptr);

    void ResumeFrame();
    void ResumeEndOfFrame();
    void StopOf(const Component& host);
    void StopAll();
    int Count() const { return int(_runs.size()); }

private:
    RoutineHandle Begin(std::shared_ptr<RoutineRun> run, Routine routine);
    bool IsDue(const RoutineRun& run) const;
    void Drop();

    std::vector<std::shared_ptr<RoutineRun>> _runs;
};

/// Stands for something that it neither keeps alive nor can check.
template <class T>
inline constexpr bool IsBorrowed = std::is_reference_v<T>;
template <class T>
inline constexpr bool IsBorrowed<T*> = true;
template <class Character>
inline constexpr bool IsBorrowed<std::basic_string_view<Character>> = true;
template <class T, std::size_t Size>
inline constexpr bool IsBorrowed<std::span<T, Size>> = true;

/// The first parameter may be the object of a method, or a lambda that captures nothing.
template <class First = int, class... Rest>
constexpr bool OutliveWaits() {
    using Self = std::remove_cvref_t<First>;
    if constexpr (std::is_reference_v<First>) {
        return (std::is_empty_v<Self> || std::is_base_of_v<Tracked, Self>) && (!IsBorrowed<Rest> && ...);
    } else {
        return !IsBorrowed<First> && (!IsBorrowed<Rest> && ...);
    }
}

}  // namespace Kite

/// Refuses at compile time what would dangle after the first wait.
template <class... Args>
struct std::coroutine_traits<Kite::Routine, Args...> {
    using promise_type = Kite::Routine::promise_type;
    static_assert(Kite::OutliveWaits<Args...>(),
                  "A routine takes values or Refs, is a method of a Tracked class, and as a lambda captures nothing");
};
