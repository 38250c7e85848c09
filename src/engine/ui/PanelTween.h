#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Tween.h"

namespace Kite {

class Text;
class Rect;
class CanvasGroup;

/// Opens and closes an element of a panel: it slides, fades and grows between its
/// closed look and its place in the template. It runs in real time.
///
///     <PanelTween offset="0 -40"/>          comes from below while it fades in
class PanelTween : public Component {
public:
    static void Describe(Type<PanelTween>& type);

    void SetDuration(float seconds) { _time.seconds = seconds; }
    /// Where the element hangs when it is closed, and when it is open.
    void SetPositions(Vector2 closed, Vector2 opened);

    /// Says which state it is in, without showing anything yet.
    void SetOpened(bool isOpened) { _isOpened = isOpened; }
    /// Plays from that state to the other one, in place of what is running. The element is
    /// switched on for it; once closed it is switched off, unless it has been opened again.
    void Play();
    /// Ends what is running.
    void JumpToEnd() { _run.Complete(); }
    bool IsRunning() const { return _run.IsRunning(); }

    void OnDisable() override;

private:
    void Show(float openness);
    void Finish();

    bool _isOpened = false;
    float _openness = 0;  // as it shows now
    TweenTime _time;
    bool _fades = true;
    Vector2 _offset{0};  // of the closed element
    float _scale = 1;    // of the closed element
    Tween _run;
};

// Movements of single values, for everything else. They begin where the value is now.

Tween FadeTo(CanvasGroup& group, float alpha, const TweenTime& time, Callback<> done = {});
Tween FadeTo(class Graphic& graphic, float alpha, const TweenTime& time, Callback<> done = {});
Tween MoveTo(Rect& rect, Vector2 anchoredPosition, const TweenTime& time, Callback<> done = {});
Tween ScaleTo(SceneObject& object, Vector3 scale, const TweenTime& time, Callback<> done = {});
/// Writes the text letter by letter, with its marks whole.
Tween TypeText(Text& text, std::string value, float seconds, Callback<> done = {});

}  // namespace Kite
