#include "engine/ui/UserInterface.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"

namespace Kite {

UserInterface& UserInterface::Of(World& world) {
    auto* part = world.Part<UserInterface>();
    return part ? *part : world.AddPart<UserInterface>(world);
}

Input* UserInterface::GetInput() const {
    if (!_input) _input = _world.Part<Input>();
    return _input;
}

Vector2 UserInterface::ScreenSize() const {
    Input* input = GetInput();
    return input ? input->ScreenSize() : Vector2(1280, 720);
}

void UserInterface::Add(Canvas& canvas) {
    _canvases.push_back(&canvas);
}
void UserInterface::Remove(Canvas& canvas) {
    std::erase(_canvases, &canvas);
    std::erase(_pictures, &canvas.Picture());
}

SceneObject* UserInterface::HitAt(Vector2 screenPoint) const {
    for (std::size_t i = _canvases.size(); i-- > 0;) {
        if (SceneObject* hit = _canvases[i]->HitAt(screenPoint)) return hit;
    }
    return nullptr;
}

void UserInterface::OnPointers() {
    pointers.Run();
}

void UserInterface::OnLayout() {
    for (std::size_t i = 1; i < _canvases.size(); ++i) {  // few, and nearly always sorted
        for (std::size_t k = i; k > 0 && _canvases[k]->order < _canvases[k - 1]->order; --k) {
            std::swap(_canvases[k], _canvases[k - 1]);
        }
    }
    _pictures.clear();
    for (Canvas* canvas : _canvases) {
        canvas->Refresh(ScreenSize());
        _pictures.push_back(&canvas->Picture());
    }
}

}  // namespace Kite
