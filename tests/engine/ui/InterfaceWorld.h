#pragma once

#include <string>

#include "engine/input/Input.h"
#include "engine/ui/Widgets.h"
#include "tests/TestWorld.h"

namespace Kite {

/// A world with a screen of 800 by 600, one canvas and a finger, stepped by hand.
struct InterfaceWorld {
    InterfaceWorld() {
        input.Resize({800, 600});
        Frame();
        canvas = &world.Create("Canvas").Add<Canvas>();
    }

    void Frame(float seconds = 0.02f) { world.Frame(seconds); }

    /// An image below the canvas or another parent; `place` counts from the parent's lower left corner.
    Image& Add(std::string name, Vector2 place, Vector2 size, SceneObject* parent = nullptr) {
        SceneObject& object = world.Create(std::move(name), parent ? parent : &canvas->Object());
        auto& rect = object.Add<Rect>();
        rect.SetAnchors(Vector2(0), Vector2(0));
        rect.SetPivot(Vector2(0));
        rect.SetAnchoredPosition(place);
        rect.SetSize(size);
        return object.Add<Image>();
    }

    void Down(Vector2 at) { input.FingerDown(1, at), Frame(); }
    void Move(Vector2 to) { input.FingerMove(1, to), Frame(); }
    void Up(Vector2 at) { input.FingerUp(1, at), Frame(); }
    void Tap(Vector2 at) { Down(at), Up(at); }

    TestWorld world;
    Input& input = world.AddPart<Input>();
    UserInterface* interface = &UserInterface::Of(world);
    Canvas* canvas;
};

}  // namespace Kite
