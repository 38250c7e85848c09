#pragma once

#include <memory>
#include <string>

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace Kite {

/// A world with a screen of 800 by 600, one canvas and a finger, stepped by hand.
struct InterfaceWorld {
    InterfaceWorld() {
        input.Resize({800, 600});
        input.BeginFrame(0);
        interface = &world.AddPart<UserInterface>(&input);
        canvas = &world.Create("Canvas").Add<Canvas>();
        Frame();  // the first one has no length yet
    }

    void Frame(float seconds = 0.02f) {
        clock->seconds += seconds;
        input.BeginFrame(seconds);
        world.Frame();
    }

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

    std::shared_ptr<ManualClock> clock = std::make_shared<ManualClock>();
    Input input;
    World world{clock};
    UserInterface* interface;
    Canvas* canvas;
};

}  // namespace Kite
