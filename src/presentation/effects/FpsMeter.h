#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Says how many pictures a second are drawn, if the player has asked for that.
class FpsMeter : public Component {
public:
    Color GetColorOfFps(float fps) const;

    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<FpsMeter>& type);

private:
    Ref<Text> _textField;
    Color _goodFps{0, 1, 0, 1}, _averageFps{1, 0.92f, 0.016f, 1}, _badFps{1, 0, 0, 1};
    float _measurePeriod = 0.5f;
    float _measuredTime = 0;
    int _frames = 0;
};

}  // namespace Corvane::Falvora::Effects
