/*
 * Advances a float clock once per frame from the world's time and fires the triggers and delayed
 * calls that have come due by it. Deadlines are kept as absolute values of that clock, so
 * everything asked for within one frame is measured from the same moment. `Init` has to come
 * before `OnCreate`, since only `OnCreate` subscribes to the server's time.
 */
#include "data/TimeManager.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace Corvane::Falvora {

void TimeManager::Init(ICommonNetworkManager* dynamicServer) {
    _dynamicServer = dynamicServer;
}

void TimeManager::OnCreate() {
    _awakeTime = GetWorld().time.now;
    GetWorld().scenes->OnUnloaded.Subscribe(this, &TimeManager::OnSceneUnloaded);
    StartTimer(TimerId::AwakeTimer);
    if (_dynamicServer) _dynamicServer->OnServerTimeUpdated.Subscribe(this, &TimeManager::OnServerTimeUpdated);
}

void TimeManager::OnServerTimeUpdated(int64_t timestamp) {
    DateTime deviceTime = DateTime::FromUnixTicks(Time::UnixTicks());
    // Device minus server: with the device at 1005 s and the server at 1000 s the deviation is 5
    // s, positive for a device that runs ahead.
    SetClientTimeDeviation(deviceTime - DateTime::FromUnixSeconds(double(timestamp)));
}

void TimeManager::StartTimer(TimerId id) {
    _timers.Add(id, _currentTime);
}

void TimeManager::StopTimer(TimerId id) {
    _timers.Remove(id);
    _triggers.Remove(id);
}

float TimeManager::GetTimer(TimerId id) const {
    return _currentTime - _timers.At(id);
}

void TimeManager::SetTriggerAt(float timeStamp, TimerId id, TriggerCallback callback) {
    // The time is one of the manager's clock, not of the named timer, which only has to be running
    // when the trigger is checked.
    _triggers.Add(id, {timeStamp, std::move(callback)});
}

void TimeManager::SetTriggerFor(float duration, TimerId id, TriggerCallback callback) {
    SetTriggerAt(_currentTime + duration, id, std::move(callback));
}

void TimeManager::SetAnonymFor(float duration, Callback<> callback) {
    for (const Anonym& anonym : _anonyms)
        if (anonym.callback == callback) throw ArgumentError("This callback is waiting already.");
    _anonyms.push_back({std::move(callback), _currentTime + duration});
}

void TimeManager::OnFrame() {
    _currentTime = float(GetWorld().time.now - _awakeTime);
    CallTriggers();
    CallAnonyms();
}

/// First all that are due are found, then they are called: what a callback adds waits for the next frame.
void TimeManager::CallTriggers() {
    std::vector<TimerId> due;
    for (auto& [id, trigger] : _triggers)
        if (_timers.Contains(id) && trigger.time <= _currentTime) due.push_back(id);
    for (TimerId id : due) {
        Trigger* trigger = _triggers.Find(id);
        if (!trigger) continue;  // removed by a callback before
        // Copied and removed before the call, so that the callback can set a new trigger for the
        // same timer without being refused.
        TriggerCallback callback = trigger->callback;
        _triggers.Remove(id);
        callback.Guarded(id, _currentTime);
    }
}

void TimeManager::CallAnonyms() {
    auto isDue = [&](const Anonym& anonym) { return anonym.time <= _currentTime; };
    if (std::ranges::none_of(_anonyms, isDue)) return;  // sorting takes memory
    auto firstLater = std::stable_partition(_anonyms.begin(), _anonyms.end(), isDue);
    // The due ones leave the list before the first is called, as a callback may add to it, even
    // itself again.
    std::vector<Anonym> due(std::make_move_iterator(_anonyms.begin()), std::make_move_iterator(firstLater));
    _anonyms.erase(_anonyms.begin(), firstLater);
    for (const Anonym& anonym : due) anonym.callback.Guarded();
}

}  // namespace Corvane::Falvora
