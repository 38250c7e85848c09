#pragma once

#include <vector>

#include "engine/scene/Ref.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"

namespace Kite {

class UserInterface;
struct Touch;

/// Takes over the keyboard while it is selected.
class ISelectable {
public:
    virtual ~ISelectable() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};

/// Brings the fingers of a frame to the widgets, before any component runs.
class PointerSystem {
public:
    explicit PointerSystem(UserInterface& interface) : _interface(interface) {}

    /// Whether the finger is over something of the interface; without a number: whether any finger, or the mouse, is.
    bool IsOverInterface(int touchId) const;
    bool IsOverInterface() const;

    /// Who has the keyboard. A finger that goes down elsewhere takes it away.
    SceneObject* Selected() const { return _selected.Get(); }
    void Select(SceneObject* object);

    void Run();

private:
    struct Finger {
        int id;
        bool isOver = false;
        bool isDragging = false;
        PointerEvent event;
        // Each an object that has takers for the event in question.
        Ref<SceneObject> pressed, clicked, dragged, under;
    };
    struct Click {
        Ref<SceneObject> object;
        Vector2 place{0};
        float seenSeconds = 1;  // since then; nobody looks while a frame takes long
    };

    void Follow(const Touch& touch);
    void Press(Finger& finger, SceneObject* hit);
    /// It has come up, or was uncovered, where the last click was, and the finger can only mean what was there before.
    bool IsUnseen(const SceneObject* clicked, Vector2 place) const;
    void Move(Finger& finger, SceneObject* hit);
    void Release(Finger& finger, SceneObject* hit, bool isCancelled);

    UserInterface& _interface;
    std::vector<Finger> _fingers;
    Click _lastClick;
    Ref<SceneObject> _selected;
};

}  // namespace Kite
