#pragma once

#include <vector>

#include "engine/graphics/DrawList2D.h"
#include "engine/scene/World.h"
#include "engine/ui/PointerSystem.h"

namespace Kite {

class Canvas;
class Localization;

/// The interface's part in every frame: fingers first, layouts and pictures last.
/// A world without one gets it, untouchable and untranslated, with its first canvas.
class UserInterface : public FramePart {
public:
    explicit UserInterface(Input* input = nullptr, const Localization* localization = nullptr);
    static UserInterface& Of(World& world);

    const Localization* localization;
    PointerSystem pointers;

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

    Input* _input;
    std::vector<Canvas*> _canvases;
    std::vector<const DrawList2D*> _pictures;
    friend class Canvas;
};

}  // namespace Kite
