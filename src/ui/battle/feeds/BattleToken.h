#pragma once

#include "engine/ui/Tween.h"
#include "ui/battle/feeds/BadgeLoggerItem.h"

namespace Corvane::Falvora::UI {

/// Shows a badge for a moment. It steps aside, without its words, when newer ones come.
class BattleToken : public Component {
public:
    static void Describe(Type<BattleToken>& type);

    void Setup(const BadgeLoggerItem& item);
    void Animate();
    bool IsActive() const { return _isActive; }

    /// How many have come since.
    int Index() const { return _index; }
    void SetIndex(int index);

    void OnDisable() override;

private:
    Routine ShowForAWhile();
    void StopTweens();

    Ref<Image> _image;
    Ref<Animator> _animator;
    Ref<Rect> _rectTransform;
    Ref<CanvasGroup> _canvasGroup;
    Ref<Text> _text, _score;

    RoutineHandle _animationCoroutine;
    Tween _posTweener, _scaleTweener, _canvasGroupTweener;
    bool _isActive = false;
    int _index = 0;
};

}  // namespace Corvane::Falvora::UI
