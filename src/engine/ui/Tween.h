#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Event.h"
#include "engine/scene/World.h"
#include "engine/ui/Ease.h"

namespace Kite {

struct TweenTime {
    float seconds = 0.3f;
    Ease ease = Ease::OutCubic;
    bool isScaled = false;  // by default it runs on in real time while the game is paused or slowed

    void ReadFrom(std::string_view text, FieldReader& reader);  // "0.4" or "0.4 OutSine"
};

/// A number on its way from one value to another. Copies mean the same run.
///
///     _slide = Tween::Start(0, 110, {0.2f, Ease::OutSine}, {this, &BattleToken::MoveTo},
///                           {this, &BattleToken::OnArrived});
///
/// The last value handed over is exactly the end; then the completion follows. It
/// ends silently with the owner of the first callback.
class Tween {
public:
    Tween() = default;

    static Tween Start(float from, float to, const TweenTime& time, Callback<float> update, Callback<> done = {});

    bool IsRunning() const;
    /// Stops where it is, without the end value and the completion.
    void Kill() const;
    /// Jumps to the end, with the completion.
    void Complete() const;

private:
    struct Run;
    explicit Tween(std::shared_ptr<Run> run) : _run(std::move(run)) {}

    std::shared_ptr<Run> _run;
    friend class Tweens;
};

/// Moves all tweens of a world, in the order in which they were started. It joins
/// the world by itself with the first tween.
class Tweens : public FramePart {
public:
    void OnAdvance() override;
    int Count() const { return int(_runs.size()); }

private:
    std::vector<std::shared_ptr<Tween::Run>> _runs;
    friend class Tween;
};

}  // namespace Kite
