#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

namespace Kite {

/// Makes one thing after the other in a thread of its own, while the game is loading. What is asked for before its turn
/// has come, or was added before the start, is made at once by whoever asks.
class BackgroundWork {
public:
    /// For the whole program.
    static BackgroundWork& Shared();

    BackgroundWork() = default;
    ~BackgroundWork();  // what hasn't begun is never made, unless somebody asks
    BackgroundWork(const BackgroundWork&) = delete;
    BackgroundWork& operator=(const BackgroundWork&) = delete;

    /// Somebody will need what is added from now on.
    void Start();

    template <class Result>
    std::shared_future<Result> Add(std::function<Result()> make) {
        auto result = std::async(std::launch::deferred, std::move(make)).share();
        Enqueue([result] { result.wait(); });
        return result;
    }

private:
    void Enqueue(std::function<void()> work);
    void Run();

    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<std::function<void()>> _waiting;
    bool _isEnding = false;
    std::thread _thread;  // from the start on
};

}  // namespace Kite
