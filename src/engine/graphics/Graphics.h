#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Frame.h"
#include "engine/graphics/PicturePace.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace Kite {

class Camera;
class Graphics;
class Renderer;
class Window;

/// What can be seen, or shapes how things are seen. It is asked once a frame, while it is active.
class VisibleComponent : public Component {
public:
    ~VisibleComponent() override;
    void OnEnable() override;
    void OnDisable() override;

    /// Moves on by that much game time, seen or not.
    virtual void Advance(float) {}
    /// Adds what there is to see.
    virtual void Show(Frame& frame) = 0;
};

/// The picture's part in every frame. Without a window everything still lives and
/// moves, it only isn't drawn.
class Graphics : public FramePart {
public:
    explicit Graphics(Window* window = nullptr);
    ~Graphics() override;

    /// A world without one gets it, without a window.
    static Graphics& Of(World& world);
    static Graphics& Current() { return Of(World::Current()); }

    /// Light, air and sky: a scene's `Sky` sets them, the game may change them.
    Surroundings surroundings;

    /// The interface's pictures, drawn over everything; whoever owns the list keeps it.
    const std::vector<const DrawList2D*>* canvases = nullptr;

    /// Off: all goes on as without a window, and the last picture stays.
    bool isDrawing = true;

    /// In pixels. Without a window it is what was set last.
    Vector2 ScreenSize() const;
    void SetScreenSize(const Vector2& size) { _screenSize = size; }

    /// All active cameras, in the order of drawing.
    const std::vector<Camera*>& Cameras() const { return _cameras; }

    /// What the last frame showed, for tests and measurements.
    const Frame& LastFrame() const { return _frame; }

    /// None without a window.
    const Renderer* GetRenderer() const { return _renderer.get(); }

    /// What has been drawn and isn't shown yet; none without a window.
    std::unique_ptr<Texture> ReadPicture() const;
    /// Brings it to the screen. Where nothing new was drawn, the last picture stays.
    void ShowPicture();
    /// On the screen on which the window lies now.
    PicturePace Pace() const;

    void OnDraw() override;

    /// Makes this folder's components known to scenes and templates.
    static void AddTypes();

private:
    void Add(Camera& camera);
    void KeepSmokeAboveGround();

    Window* _window;
    std::unique_ptr<Renderer> _renderer;
    Vector2 _screenSize{1280, 720};
    int _verticalSync = 1;  // as the window knows it
    bool _hasNewPicture = false;
    std::vector<VisibleComponent*> _visible;
    std::vector<Camera*> _cameras;
    Frame _frame;

    friend class VisibleComponent;
    friend class Camera;
};

}  // namespace Kite
