/*
 * Turns a card index into a glide of the scroll view. Clicks, swipes and the timer meet in the
 * virtual FocusOn, while Progress and SetProgress leave the axis to the derived class. A drag
 * halts both timer and glide; its end goes through CircleClicked, which starts the timer afresh.
 */
#include "ui/menu/store/OfferPager.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"

namespace Corvane::Falvora::UI {

static constexpr float GlideSeconds = 0.4f, SecondsPerCard = 5;

void OfferPager::Describe(Type<OfferPager>& type) {
    using Self = OfferPager;
    type.Fields<&Self::_offersWidgetsParent, &Self::_scrollRect>();
    type.Operations<&Self::ScrollLeft, &Self::ScrollRight, &Self::CircleClicked>();
}

void OfferPager::FocusOn(int index, bool isAuto) {
    _currentIndex = index;
    int last = _count - 1;
    // With five cards, index 2 gives 2 / 4 = 0.5. An index above 0 and within range means that
    // last is at least 1, so a single card doesn't divide by zero.
    float target = index > 0 && index <= last ? float(index) / float(last) : 0;
    _tweener.Kill();
    _tweener = Tween::Start(Progress(), target, {GlideSeconds, isAuto ? Ease::InOutCubic : Ease::OutCubic},
                            {this, [this](float progress) {
                                 _scrollRect->Stop();
                                 SetProgress(progress);
                             }});
}

void OfferPager::CircleClicked(int index) {
    FocusOn(index, false);
    StartAutoFocus();
}

void OfferPager::ScrollDragBegan(Vector2 point) {
    _dragBeginPoint = point;
    StopAutoFocus();
    _tweener.Kill();
}

void OfferPager::ScrollDragEnded(Vector2 point) {
    int next = _currentIndex + (point.x < _dragBeginPoint.x ? 1 : -1);
    // On the last of five cards a leftward swipe asks for 5 and gets 4.
    CircleClicked(std::clamp(next, 0, std::max(_count - 1, 0)));
}

void OfferPager::StartAutoFocus() {
    StopAutoFocus();
    if (_count > 1 && IsActiveAndEnabled()) _autoFocusCoroutine = StartRoutine(CoAutoFocus());
}

Routine OfferPager::CoAutoFocus() {
    for (;;) {
        co_await RealSeconds(SecondsPerCard);
        FocusOn(_currentIndex + 1 < _count ? _currentIndex + 1 : 0, true);
    }
}

}  // namespace Corvane::Falvora::UI
