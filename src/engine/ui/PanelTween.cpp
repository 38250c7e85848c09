#include "engine/ui/PanelTween.h"

#include <cmath>
#include <glm/common.hpp>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Kite {

void PanelTween::Describe(Type<PanelTween>& type) {
    type.Fields<&PanelTween::_fades, &PanelTween::_offset, &PanelTween::_scale, &PanelTween::_time>();
}

void PanelTween::SetPositions(Vector2 closed, Vector2 opened) {
    _offset = closed - opened;
    Rect::Of(Object()).SetAnchoredPosition(opened);
}

void PanelTween::Play() {
    float from = IsRunning() ? _openness : _isOpened ? 1 : 0;
    _run.Kill();
    _isOpened = !_isOpened;
    Object().SetActive(true);
    Show(from);
    _run = Tween::Start(from, _isOpened ? 1 : 0, _time, {this, &PanelTween::Show}, {this, &PanelTween::Finish});
}

void PanelTween::Show(float openness) {
    _openness = openness;
    float closed = 1 - openness;
    Rect::Of(Object()).SetEffect(_offset * closed, _fades ? std::clamp(openness, 0.0f, 1.0f) : 1);
    if (_scale != 1) Object().SetLocalScale(Vector3(glm::mix(_scale, 1.0f, openness)));
}

void PanelTween::Finish() {
    if (!_isOpened) Object().SetActive(false);
}

void PanelTween::OnDisable() {
    if (!IsRunning()) return;
    _run.Kill();  // hidden in the middle: there is nothing more to see
    Show(_isOpened ? 1 : 0);
}

// ---- single values ----

Tween FadeTo(CanvasGroup& group, float alpha, const TweenTime& time, Callback<> done) {
    return Tween::Start(group.Alpha(), alpha, time, {&group, &CanvasGroup::SetAlpha}, std::move(done));
}

Tween FadeTo(Graphic& graphic, float alpha, const TweenTime& time, Callback<> done) {
    return Tween::Start(graphic.Alpha(), alpha, time, {&graphic, &Graphic::SetAlpha}, std::move(done));
}

Tween MoveTo(Rect& rect, Vector2 to, const TweenTime& time, Callback<> done) {
    auto move = [&rect, from = rect.AnchoredPosition(), to](float share) {
        rect.SetAnchoredPosition(share == 1 ? to : glm::mix(from, to, share));
    };
    return Tween::Start(0, 1, time, {&rect, move}, std::move(done));
}

Tween ScaleTo(SceneObject& object, Vector3 to, const TweenTime& time, Callback<> done) {
    auto grow = [&object, from = object.LocalScale(), to](float share) {
        object.SetLocalScale(share == 1 ? to : glm::mix(from, to, share));
    };
    return Tween::Start(0, 1, time, {&object, grow}, std::move(done));
}

Tween TypeText(Text& text, std::string value, float seconds, Callback<> done) {
    auto count = float(CountShownCharacters(value));
    auto type = [&text, value = std::move(value)](float shown) {
        const std::string_view typed = FirstShownCharacters(value, std::size_t(shown));
        text.SetText(typed, std::string_view(value).substr(typed.size()));
    };
    text.SetText("");
    return Tween::Start(0, count, {seconds, Ease::Linear}, {&text, std::move(type)}, std::move(done));
}

}  // namespace Kite
