#include "engine/ui/PointerSystem.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/scene/Time.h"
#include "engine/ui/UserInterface.h"

namespace Kite {

namespace {

constexpr float DragBeginsAt = 0.014f;  // of the screen's height; less is an unsteady finger

/// The object or the nearest one above it that has a taker.
template <class Taker>
SceneObject* FindTaker(SceneObject* object) {
    for (; object; object = object->Parent()) {
        if (object->Get<Taker>()) return object;
    }
    return nullptr;
}

/// For movements: one that is switched off leaves them to those above it.
template <class Taker>
SceneObject* FindMover(SceneObject* object) {
    for (; object; object = object->Parent()) {
        for (const auto& component : object->Components())
            if (component->IsEnabled() && dynamic_cast<Taker*>(component.get())) return object;
    }
    return nullptr;
}

/// All that glides below a finger. Whether anything did.
bool StopGliding(SceneObject* object) {
    bool hasGlided = false;
    for (; object; object = object->Parent()) {
        for (const auto& component : object->Components())
            if (auto* taker = dynamic_cast<IPointerDrag*>(component.get())) hasGlided |= taker->Stop();
    }
    return hasGlided;
}

/// A taker may destroy or add others, so the list is made first.
template <class Taker, class... Args>
void TellTakers(const Ref<SceneObject>& object, void (Taker::*method)(Args...), std::type_identity_t<Args>... args) {
    if (!object) return;
    std::vector<Ref<Component>> components;
    for (const auto& component : object->Components()) {
        if (dynamic_cast<Taker*>(component.get())) components.push_back(component.get());
    }
    for (const auto& component : components) {
        if (component.IsDestroyed()) continue;
        Component& taker = *component;
        try {
            (dynamic_cast<Taker&>(taker).*method)(args...);
        } catch (...) {
            LogFailedCallback(typeid(taker));
        }
    }
}

}  // namespace

bool PointerSystem::IsOverInterface(int touchId) const {
    return std::ranges::any_of(_fingers, [&](const Finger& finger) { return finger.id == touchId && finger.isOver; });
}

bool PointerSystem::IsOverInterface() const {
    if (std::ranges::any_of(_fingers, &Finger::isOver)) return true;
    Input* input = _interface.GetInput();
    return _fingers.empty() && input && !input->IsCursorLocked() && _interface.HitAt(input->PointerPosition());
}

void PointerSystem::Select(SceneObject* object) {
    if (object == _selected.Get()) return;
    Ref<SceneObject> before = _selected;
    _selected = object;
    TellTakers(before, &ISelectable::OnDeselect);
    if (_selected.Get() == object) TellTakers(_selected, &ISelectable::OnSelect);
}

void PointerSystem::Run() {
    Input* input = _interface.GetInput();
    if (!input) return;
    _lastClick.seenSeconds += std::min(Time::UnscaledDelta(), Time::LongestFrame);
    std::erase_if(_fingers, [&](const Finger& finger) { return !input->FindTouch(finger.id); });
    for (const Touch& touch : input->Touches()) Follow(touch);

    if (_selected && !_selected->IsActive()) _selected = nullptr;  // hidden: silently
    if (input->WheelNotches() != 0) {
        Ref<SceneObject> under = FindMover<IPointerWheel>(_interface.HitAt(input->PointerPosition()));
        TellTakers(under, &IPointerWheel::OnPointerWheel, input->WheelNotches());
    }
}

void PointerSystem::Follow(const Touch& touch) {
    SceneObject* hit = _interface.HitAt(touch.position);
    if (touch.phase == TouchPhase::Began) {
        std::erase_if(_fingers, [&](const Finger& finger) { return finger.id == touch.id; });
        _fingers.push_back({touch.id, false, false, {touch.id, touch.position, touch.position, {}}, {}, {}, {}, {}});
    }
    // By number: while a widget is told, others may be pressed or the list may grow.
    auto find = [&] { return std::ranges::find(_fingers, touch.id, &Finger::id); };
    if (find() == _fingers.end()) return;
    Finger finger = *find();
    finger.isOver = hit != nullptr;
    finger.event.position = touch.position;
    finger.event.movement = touch.movement;

    switch (touch.phase) {
        case TouchPhase::Began:
            Press(finger, hit);
            break;
        case TouchPhase::Moved:
        case TouchPhase::Stationary:
            Move(finger, hit);
            break;
        case TouchPhase::Ended:
            Move(finger, hit);  // it may have come far in its last frame
            Release(finger, hit, false);
            break;
        case TouchPhase::Cancelled:
            Release(finger, hit, true);
            break;
    }
    if (auto place = find(); place != _fingers.end()) *place = finger;
}

bool PointerSystem::IsUnseen(const SceneObject* clicked, Vector2 place) const {
    constexpr float DoubleTapSeconds = 0.3f, DoubleTapReach = 0.05f;  // of the screen's height
    const SceneObject* last = _lastClick.object.Get();
    return _lastClick.seenSeconds < DoubleTapSeconds &&
           glm::distance(place, _lastClick.place) < DoubleTapReach * _interface.ScreenSize().y && clicked != last &&
           FindTaker<IPointerClick>(_interface.HitAt(_lastClick.place)) != last;
}

void PointerSystem::Press(Finger& finger, SceneObject* hit) {
    if (!StopGliding(hit)) {
        finger.pressed = FindTaker<IPointerPress>(hit);
        SceneObject* clicked = FindTaker<IPointerClick>(hit);
        if (IsUnseen(clicked, finger.event.position)) {
            _lastClick.seenSeconds = 0;  // who goes on hammering hasn't looked yet
        } else {
            finger.clicked = clicked;
            if (clicked && clicked == _lastClick.object.Get())
                _lastClick.seenSeconds = 0;  // it may slide from under him
        }
    }
    finger.dragged = FindMover<IPointerDrag>(hit);
    finger.under = FindTaker<IPointerLeave>(hit);
    if (_selected && (!hit || !hit->IsChildOf(*_selected))) Select(nullptr);
    TellTakers(finger.pressed, &IPointerPress::OnPointerDown, finger.event);
}

void PointerSystem::Move(Finger& finger, SceneObject* hit) {
    SceneObject* under = FindTaker<IPointerLeave>(hit);
    if (finger.under.Get() != under) {
        TellTakers(finger.under, &IPointerLeave::OnPointerLeave, finger.event);
        finger.under = finger.dragged ? nullptr : under;  // with a slider in hand it only passes over others
    }

    if (!finger.dragged || finger.dragged.IsDestroyed()) return;
    if (!finger.isDragging) {
        Vector2 way = finger.event.position - finger.event.pressPosition;
        if (glm::length(way) < DragBeginsAt * _interface.ScreenSize().y) return;
        finger.isDragging = true;
        finger.clicked = nullptr;
        TellTakers(finger.dragged, &IPointerDrag::OnDragBegin, finger.event);
    }
    if (finger.event.movement != Vector2(0)) {
        TellTakers(finger.dragged, &IPointerDrag::OnDrag, finger.event);
    }
}

void PointerSystem::Release(Finger& finger, SceneObject* hit, bool isCancelled) {
    TellTakers(finger.pressed, &IPointerPress::OnPointerUp, finger.event);
    bool isSame = finger.clicked && finger.clicked->IsActive() && FindTaker<IPointerClick>(hit) == finger.clicked.Get();
    if (!isCancelled && isSame) {
        _lastClick = {finger.clicked, finger.event.position, 0};
        TellTakers(finger.clicked, &IPointerClick::OnPointerClick, finger.event);
    }
    if (finger.isDragging) {
        TellTakers(finger.dragged, &IPointerDrag::OnDragEnd, finger.event);
    }
    TellTakers(finger.under, &IPointerLeave::OnPointerLeave, finger.event);
    finger.pressed = finger.clicked = finger.dragged = finger.under = nullptr;
    finger.isDragging = false;
}

}  // namespace Kite
