#include "ui/battle/feeds/BattleToken.h"

#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/PanelTween.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static const NameId Appear("Appear");
static constexpr float ShowTime = 2;                 // seconds
static constexpr float Positions[] = {0, 110, 190};  // by index
static constexpr int LastIndex = std::size(Positions) - 1;
static constexpr float FadePerIndex = 0.2f;
static constexpr TweenTime Slide{0.2f, Ease::OutSine};

void BattleToken::Describe(Type<BattleToken>& type) {
    using Self = BattleToken;
    type.Fields<&Self::_image, &Self::_animator, &Self::_rectTransform, &Self::_canvasGroup, &Self::_text,
                &Self::_score>();
}

void BattleToken::Setup(const BadgeLoggerItem& item) {
    _image->SetSprite(item.Icon);
    _text->SetText(item.Text);
    _score->SetText(item.Score > 0 ? "+" + std::to_string(item.Score) : "");
}

void BattleToken::Animate() {
    _isActive = true;
    Object().SetActive(true);
    _animationCoroutine.Stop();
    _animationCoroutine = StartRoutine(ShowForAWhile());
}

Routine BattleToken::ShowForAWhile() {
    _animator->SetInteger(Appear, 1);
    co_await Seconds(ShowTime);
    Object().SetActive(false);
}

/// Its time is up, or the display has been hidden: either way it is free for the next badge.
void BattleToken::OnDisable() {
    _isActive = false;
    _animator->SetInteger(Appear, 0);
    StopTweens();
    Object().SetActive(false);
}

void BattleToken::StopTweens() {
    for (const Tween* tween : {&_posTweener, &_scaleTweener, &_canvasGroupTweener}) tween->Kill();
}

void BattleToken::SetIndex(int index) {
    _index = index;
    Object().SetSiblingIndex(std::max(LastIndex - index, 0));
    StopTweens();
    if (index > LastIndex) return;

    _text->Object().SetActive(index == 0);
    _score->Object().SetActive(index == 0);
    const Vector2 position{Positions[index], _rectTransform->AnchoredPosition().y};
    if (index == 0) {
        _rectTransform->SetAnchoredPosition(position);
        Object().SetLocalScale(Vector3(1));
        _canvasGroup->SetAlpha(1);
    } else if (_isActive) {
        const float presence = 1 - FadePerIndex * float(index);
        _posTweener = MoveTo(*_rectTransform, position, Slide);
        _scaleTweener = ScaleTo(Object(), Vector3(presence), Slide);
        _canvasGroupTweener = FadeTo(*_canvasGroup, presence, Slide);
    }
}

}  // namespace Corvane::Falvora::UI
