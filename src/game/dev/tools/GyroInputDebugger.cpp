#include "game/dev/tools/GyroInputDebugger.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora {

void GyroInputDebugger::Describe(Type<GyroInputDebugger>& type) {
    type.Fields<&GyroInputDebugger::_xAxis, &GyroInputDebugger::_yAxis, &GyroInputDebugger::_output>();
}

Ref<GyroInputDebugger>& GyroInputDebugger::Instance() {
    return World::Own<Ref<GyroInputDebugger>>();
}

void GyroInputDebugger::OnCreate() {
    _log.reserve(UsualLength);
    Instance() = this;
}

void GyroInputDebugger::Log(std::string_view text) {
    if (Instance()) Instance()->_log.append(text).push_back('\n');
}

void GyroInputDebugger::LogX(float x) {
    if (Instance()) Instance()->_xAxis->SetValue(x);
}

void GyroInputDebugger::LogY(float y) {
    if (Instance()) Instance()->_yAxis->SetValue(y);
}

void GyroInputDebugger::OnFrame() {
    _output->SetText(_log);
    _log.clear();
}

}  // namespace Corvane::Falvora
