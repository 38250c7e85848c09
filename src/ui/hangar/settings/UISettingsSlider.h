#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora::UI {

/// A setting from 0 to 1, with its value in percent beside it.
class UISettingsSlider : public Component {
public:
    static void Describe(Type<UISettingsSlider>& type);

    void SetValue(float value);
    /// The slider has moved.
    void OnSettingsChanged();

    Event<float> OnSettingsChangedEvent;

private:
    Ref<Slider> _slider;
    Ref<Text> _valueText;
};

}  // namespace Corvane::Falvora::UI
