#include "presentation/effects/FpsMeter.h"

#include "core/settings/GraphicSettings.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::Effects {

void FpsMeter::Describe(Type<FpsMeter>& type) {
    using Self = FpsMeter;
    type.Fields<&Self::_textField, &Self::_goodFps, &Self::_averageFps, &Self::_badFps, &Self::_measurePeriod>();
}

Color FpsMeter::GetColorOfFps(float fps) const {
    constexpr float Good = 45, Average = 26;
    return fps > Good ? _goodFps : fps > Average ? _averageFps : _badFps;
}

void FpsMeter::OnStart() {
    Object().SetActive(GraphicSettings::GetSettingValue(GraphicSettingsType::ShowFPS) == 1);
}

void FpsMeter::OnFrame() {
    ++_frames;
    _measuredTime += Time::UnscaledDelta();
    if (_measuredTime < _measurePeriod) return;

    const float fps = float(_frames) / _measuredTime;
    _textField->SetColor(GetColorOfFps(fps));
    _textField->SetText(FormatText("fps {0:0.0}  {1:F2}ms", fps, 1000 / fps));
    _frames = 0;
    _measuredTime = 0;
}

}  // namespace Corvane::Falvora::Effects
