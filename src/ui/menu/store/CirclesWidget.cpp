#include "ui/menu/store/CirclesWidget.h"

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
        circles[i]->Get<Button>()->OnClick.Subscribe(this, [this, i] { OnCircleClicked(int(i)); });
    }
}

void CirclesWidget::SelectCircle(int index) {
    for (std::size_t i = 0; i < _circles.size(); ++i) _circles[i]->Select(int(i) == index);
}

}  // namespace Corvane::Falvora::UI
