#pragma once

#include "ui/framework/widgets/UIButtonSound.h"

namespace Corvane::Falvora::UI {

/// A dot for each page of a carousel. A single page needs none.
class CirclesWidget : public Component {
public:
    static void Describe(Type<CirclesWidget>& type);

    void UpdateCircles(int count);
    /// An index outside the list marks none.
    void SelectCircle(int index);

    void CircleClick(const UIButtonSelection& circle);

    Event<int> OnCircleClicked;

private:
    Ref<UIButtonSelection> _template;
    std::vector<Ref<UIButtonSelection>> _circles;  // all that were ever needed
};

}  // namespace Corvane::Falvora::UI
