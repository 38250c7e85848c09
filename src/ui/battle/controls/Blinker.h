#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// Switches the image beside it on and off.
class Blinker : public Component {
public:
    static void Describe(Type<Blinker>& type) { type.Fields<&Blinker::_blinkInterval, &Blinker::isFixedTime>(); }

    /// Off: it stands still with the game.
    void SetUnscaledTime(bool isUnscaled) { isFixedTime = isUnscaled; }

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    float _blinkInterval = 0.15f;
    bool isFixedTime = true;

    Ref<Image> _targetImage;
    bool _defaultState = true;
    float _currentTime = 0;  // since it last switched
};

}  // namespace Corvane::Falvora::UI
