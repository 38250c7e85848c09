#pragma once

#include "game/dev/tools/AxisDetector.h"

namespace Corvane::Falvora {

/// A screen onto which any code may write what it makes of the device's tilt. The newest one listens; without one the
/// calls do nothing.
class GyroInputDebugger : public Component {
public:
    static void Describe(Type<GyroInputDebugger>& type);

    /// A line that shows for one frame.
    static void Log(std::string_view text);
    static void LogX(float x);
    static void LogY(float y);

    void OnCreate() override;
    void OnFrame() override;

private:
    static constexpr std::size_t UsualLength = 512;
    static Ref<GyroInputDebugger>& Instance();

    Ref<AxisDetector> _xAxis, _yAxis;
    Ref<Text> _output;
    std::string _log;
};

}  // namespace Corvane::Falvora
