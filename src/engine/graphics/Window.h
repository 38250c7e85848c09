#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Texture.h"

namespace Kite {

/// The game's window with its drawing context; where there is no display, a
/// picture in memory that behaves like one. One at a time, on the main thread.
class Window {
public:
    struct Options {
        std::string title;
        int width = 1280;
        int height = 720;
        bool isFullScreen = false;
        bool isOffscreen = false;           // in memory, even where there is a display
        int mostWidth = 0, mostHeight = 0;  // in memory: room to grow into
    };

    /// None where nothing can be drawn; the reason is logged.
    static std::unique_ptr<Window> Open(const Options& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// In pixels; they follow the player's resizing.
    int Width() const;
    int Height() const;
    /// As the player would by dragging its edge.
    void Resize(int width, int height);
    bool IsOffscreen() const { return _isOffscreen; }
    /// Of the screen on which it lies, a second; 0 if nobody knows.
    int RefreshRate() const;

    /// How many screen refreshes a picture stays at least; 0 doesn't wait.
    void SetVerticalSync(int count);
    /// Off: it is minimized or hidden, and nobody sees what is drawn.
    bool IsVisible() const;
    void KeepScreenOn(bool isKept);

    /// Shows what was drawn.
    void Swap();

    /// What was drawn and isn't shown yet.
    std::unique_ptr<Texture> ReadPicture() const;

private:
    Window() = default;

    void* _window = nullptr;
    void* _context = nullptr;
    bool _isOffscreen = false;
    int _width = 0, _height = 0;  // of the part that is used of a picture in memory
};

}  // namespace Kite
