#include "engine/base/BackgroundWork.h"

#include <utility>

namespace Kite {

BackgroundWork& BackgroundWork::Shared() {
    static BackgroundWork shared;
    return shared;
}

BackgroundWork::~BackgroundWork() {
    {
        const std::lock_guard lock(_lock);
        _isEnding = true;
    }
    _changed.notify_one();
    if (_thread.joinable()) _thread.join();
}

void BackgroundWork::Start() {
    const std::lock_guard lock(_lock);
    if (!_thread.joinable()) _thread = std::thread([this] { Run(); });
}

void BackgroundWork::Enqueue(std::function<void()> work) {
    const std::lock_guard lock(_lock);
    if (!_thread.joinable()) return;
    _waiting.push_back(std::move(work));
    _changed.notify_one();
}

void BackgroundWork::Run() {
    std::unique_lock lock(_lock);
    while (true) {
        _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
        if (_isEnding) return;
        std::function<void()> work = std::move(_waiting.front());
        _waiting.pop_front();
        lock.unlock();
        work();
        work = nullptr;  // its result may be the last one
        lock.lock();
    }
}

}  // namespace Kite
