#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Tween.h"

namespace Corvane::Falvora::UI {

/// Base of the lists of offers, which glide from one card to another: when told to, after a swipe, or by themselves.
class OfferPager : public Component {
public:
    static void Describe(Type<OfferPager>& type);

    virtual void FocusOn(int index, bool isAuto);
    int CurrentIndex() const { return _currentIndex; }
    void ScrollLeft() { FocusOn(_currentIndex - 1, true); }
    void ScrollRight() { FocusOn(_currentIndex + 1, true); }
    void CircleClicked(int index);
    void ScrollDragBegan(Vector2 point);
    void ScrollDragEnded(Vector2 point);
    /// Goes on to the next card every few seconds, counted from now.
    void StartAutoFocus();
    void StopAutoFocus() { _autoFocusCoroutine.Stop(); }

protected:
    // From 0 at the first card to 1 at the last.
    virtual float Progress() const = 0;
    virtual void SetProgress(float progress) = 0;

    Ref<SceneObject> _offersWidgetsParent;
    Ref<ScrollView> _scrollRect;
    int _count = 0;

private:
    Routine CoAutoFocus();

    Vector2 _dragBeginPoint{0};
    int _currentIndex = 0;
    RoutineHandle _autoFocusCoroutine;
    Tween _tweener;
};

}  // namespace Corvane::Falvora::UI
