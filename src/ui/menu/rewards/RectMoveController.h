#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Curve.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::UI {

/// An element of a RectMoveController's strip. Its pivot is its left edge.
class RectMovable : public Component {
public:
    Rect& GetRect() const { return Rect::Of(Object()); }
    float X() const { return GetRect().AnchoredPosition().x; }
    void Move(Vector2 position) { GetRect().SetAnchoredPosition(position); }
    void MoveToX(float x) { Move({x, GetRect().AnchoredPosition().y}); }
};

enum class RectMoveState { Idle = 0, Moving = 1, Slowing = 2 };

/// Runs its children to the right as an endless strip, and brings one of them to rest in the middle. They stand at
/// equal distances from 0 on; the strip has no holes between the first one's place and the last one's.
class RectMoveController : public Component {
public:
    static void Describe(Type<RectMoveController>& type);

    void BeginMove();
    void StopOnElement(int index);
    float SlowTime() const { return _slowTime; }
    /// The children are others now: it stands still, and measures them at its next start.
    void UpdateMovables();

    Event<> OnRotationFinished;

    void OnFrame() override;
    void OnDisable() override { UpdateMovables(); }

private:
    void Measure();
    void Slow();
    void Advance(float distance);

    float _moveSpeed = 0;  // units a second
    float _slowTime = 1;
    Curve _curve;  // how much of the last stretch is done, both from 0 to 1
    Ref<AudioSource> _audio;
    std::shared_ptr<SoundClip> _moveSound;

    std::vector<Ref<RectMovable>> _movables;
    RectMoveState _state = RectMoveState::Idle;
    float _middlePosX = 0, _endPosX = 0, _elementSizeX = 0, _elementDelta = 0;
    float _curSlowtime = 0;
    float _targetDistance = 0, _slowedDistance = 0;  // of the last stretch: all of it, and what is done
    bool _isInitialized = false;
};

}  // namespace Corvane::Falvora::UI
