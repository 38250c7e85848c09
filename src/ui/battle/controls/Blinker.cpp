#include "ui/battle/controls/Blinker.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void Blinker::OnCreate() {
    _targetImage = Get<Image>();
    _defaultState = _targetImage->IsEnabled();
}

void Blinker::OnFrame() {
    _currentTime += isFixedTime ? Time::UnscaledDelta() : Time::Delta();
    if (_currentTime <= _blinkInterval) return;

    _currentTime = 0;
    _targetImage->SetEnabled(!_targetImage->IsEnabled());
    if (isFixedTime) _targetImage->SetAlpha(1);
}

void Blinker::OnDestroy() {
    if (_targetImage && !_targetImage.IsDestroyed()) _targetImage->SetEnabled(_defaultState);
}

}  // namespace Corvane::Falvora::UI
