#include "ui/menu/store/CirclesWidget.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Control.h"

namespace Corvane::Falvora::UI {

void CirclesWidget::Describe(Type<CirclesWidget>& type) {
    using Self = CirclesWidget;
    type.Fields<&Self::_template>();
}

void CirclesWidget::UpdateCircles(int count) {
    auto circles = SceneObjectUtils::SetElementList(count > 1 ? count : 0, &Object(), _template.Get());
    for (std::size_t i = _circles.size(); i < circles.size(); ++i) {
        _circles.emplace_back(circles[i]);
        circles[i]->Get<Button>()->OnClick.Subscribe(this, [this, i] { CircleClick(*_circles[i]); });
    }
}

void CirclesWidget::CircleClick(const UIButtonSelection& circle) {
    auto found = std::ranges::find_if(_circles, [&](auto& each) { return each.Get() == &circle; });
    if (found != _circles.end()) OnCircleClicked(int(found - _circles.begin()));
}

void CirclesWidget::SelectCircle(int index) {
    for (std::size_t i = 0; i < _circles.size(); ++i) _circles[i]->Select(int(i) == index);
}

}  // namespace Corvane::Falvora::UI
