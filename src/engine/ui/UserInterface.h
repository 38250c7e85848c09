#pragma once

#include <vector>

#include "engine/graphics/DrawList2D.h"
#include "engine/scene/World.h"
#include "engine/ui/PointerSystem.h"

namespace Kite {

class Canvas;
class Input;
class Localization;

/// The interface's part in every frame: fingers first, layouts and pictures last.
/// It joins a world by itself with the first canvas. Fingers, keys and the size of
/// the screen come from the world's `Input`, if it has one.
class UserInterface : public FramePart {
public:
    explicit UserInterface(World& world) : pointers(*this), _world(world) {}
    static UserInterface& Of(World& world);

    const Localization* localization = nullptr;  // none: terms show as they are
    PointerSystem pointers;

    Input* GetInput() const;

    /// In pixels.
    Vector2 ScreenSize() const;

    /// What to draw, lowest first.
    const std::vector<const DrawList2D*>& Pictures() const { return _pictures; }
    /// By order, then by age; the lowest first.
    const std::vector<Canvas*>& Canvases() const { return _canvases; }
    /// The topmost object that a finger meets there.
    SceneObject* HitAt(Vector2 screenPoint) const;

    void OnPointers() override;
    void OnLayout() override;

private:
    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);

    World& _world;
    mutable Input* _input = nullptr;
    std::vector<Canvas*> _canvases;
    std::vector<const DrawList2D*> _pictures;
    friend class Canvas;
};

}  // namespace Kite
