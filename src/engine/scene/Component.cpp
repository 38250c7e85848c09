#include "engine/scene/Component.h"

#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"

namespace Kite {

Component::~Component() = default;

World& Component::GetWorld() const {
    return _object->GetWorld();
}

bool Component::IsActiveAndEnabled() const {
    return _isEnabled && _object->IsActive();
}

void Component::SetEnabled(bool isEnabled) {
    if (_isEnabled == isEnabled) return;
    _isEnabled = isEnabled;
    if (!_object || !_object->IsActive() || IsDestroyed()) return;
    if (isEnabled) {
        GetWorld().ActivateOne(*this);
    } else {
        GetWorld().SwitchOff(*this);
    }
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return GetWorld().routines.Start(std::move(routine), this);
}

void Component::StopRoutines() {
    GetWorld().routines.StopOf(*this);
}

SceneInitiator::~SceneInitiator() = default;

Context& SceneInitiator::BuildContext(std::string name, Context* parent) {
    if (_context) throw InvalidOperationError(Name() + " has built " + _context->Name() + " already");
    _context = std::make_unique<Context>(std::move(name), parent);
    if (parent) {
        Object().GetScene()->context = _context.get();
    } else {
        GetWorld().rootContext = _context.get();
    }
    return *_context;
}

}  // namespace Kite
