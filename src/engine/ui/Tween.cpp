#include "engine/ui/Tween.h"

#include <algorithm>

#include "engine/scene/Time.h"

namespace Kite {

void TweenTime::ReadFrom(std::string_view text, FieldReader& reader) {
    std::size_t blank = text.find(' ');
    ReadNumbers(&seconds, 1, text.substr(0, blank), reader);
    if (blank != std::string_view::npos) ReadText(ease, text.substr(blank + 1), reader);
}

struct Tween::Run {
    float from, to;
    TweenTime time;
    Callback<float> update;
    Callback<> done;
    int startFrame;
    float passed = 0;
    bool isRunning = true;

    void Finish() {
        isRunning = false;
        update.Guarded(to);
        done.Guarded();
    }
};

Tween Tween::Start(float from, float to, const TweenTime& time, Callback<float> update, Callback<> done) {
    World& world = World::Current();
    auto* tweens = world.Part<Tweens>();
    if (!tweens) tweens = &world.AddPart<Tweens>();
    auto run = std::make_shared<Run>(Run{from, to, time, std::move(update), std::move(done), Time::FrameCount()});
    tweens->_runs.push_back(run);
    return Tween(run);
}

bool Tween::IsRunning() const {
    return _run && _run->isRunning && _run->update;
}

void Tween::Kill() const {
    if (_run) _run->isRunning = false;
}

void Tween::Complete() const {
    if (IsRunning()) _run->Finish();
}

void Tweens::OnAdvance() {
    for (std::size_t i = 0, count = _runs.size(); i < count; ++i) {
        auto run = _runs[i];  // callbacks may start others
        if (!run->isRunning || run->startFrame == Time::FrameCount()) continue;
        if (!run->update) {
            run->isRunning = false;
            continue;
        }
        run->passed += run->time.isScaled ? Time::Delta() : Time::UnscaledDelta();
        if (run->passed >= run->time.seconds) {
            run->Finish();
        } else {
            float share = Eased(run->time.ease, run->passed / run->time.seconds);
            run->update.Guarded(run->from + (run->to - run->from) * share);
        }
    }
    std::erase_if(_runs, [](const auto& run) { return !run->isRunning; });
}

}  // namespace Kite
