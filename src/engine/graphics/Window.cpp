#include "engine/graphics/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>

#include "engine/base/Log.h"

namespace Kite {

namespace {

constexpr int TitleHeight = 40;  // at most, with the window's frame

bool StartVideo(bool isOffscreen) {
    if (isOffscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

bool HasDisplay() {
#if defined(__linux__) && !defined(__ANDROID__)
    return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
#else
    return true;
#endif
}

}  // namespace

std::unique_ptr<Window> Window::Open(const Options& options) {
    SDL_SetMainReady();
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");

    if (!StartVideo(options.isOffscreen || !HasDisplay())) {
        Log::Warning(std::string("No picture: ") + SDL_GetError());
        return nullptr;
    }
    const bool isOffscreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";  // also without a display

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);

    std::unique_ptr<Window> window(new Window);
    window->_isOffscreen = isOffscreen;
    window->_width = options.width;
    window->_height = options.height;
    int width = isOffscreen ? std::max(options.width, options.mostWidth) : options.width;
    int height = isOffscreen ? std::max(options.height, options.mostHeight) : options.height;
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI;
    if (!isOffscreen) flags |= SDL_WINDOW_RESIZABLE | (options.isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    SDL_Rect room;  // beside the desktop's bars
    if (!isOffscreen && SDL_GetDisplayUsableBounds(0, &room) == 0 &&
        (width > room.w || height + TitleHeight > room.h)) {
        flags |= SDL_WINDOW_MAXIMIZED;
        width = std::min(width, room.w);  // later, when it is neither maximized nor full screen
        height = std::min(height, room.h - 2 * TitleHeight);
    }
    SDL_Window* handle =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    window->_window = handle;
    if (handle) window->_context = SDL_GL_CreateContext(handle);
    if (!window->_context) {
        Log::Warning(std::string("No picture: ") + SDL_GetError());
        return nullptr;
    }
    window->SetVerticalSync(isOffscreen ? 0 : 1);
    return window;
}

Window::~Window() {
    if (_context) SDL_GL_DeleteContext(_context);
    if (_window) SDL_DestroyWindow(static_cast<SDL_Window*>(_window));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::KeepScreenOn(bool isKept) {
    if (isKept != bool(SDL_IsScreenSaverEnabled())) return;
    isKept ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

bool Window::IsVisible() const {
    constexpr Uint32 Unseen = SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED;
    return _isOffscreen || !(SDL_GetWindowFlags(static_cast<SDL_Window*>(_window)) & Unseen);
}

int Window::Width() const {
    if (_isOffscreen) return _width;
    int width = 0;
    SDL_GL_GetDrawableSize(static_cast<SDL_Window*>(_window), &width, nullptr);
    return width;
}

int Window::Height() const {
    if (_isOffscreen) return _height;
    int height = 0;
    SDL_GL_GetDrawableSize(static_cast<SDL_Window*>(_window), nullptr, &height);
    return height;
}

void Window::Resize(int width, int height) {
    _width = width;
    _height = height;
    if (!_isOffscreen) SDL_SetWindowSize(static_cast<SDL_Window*>(_window), width, height);
}

int Window::RefreshRate() const {
    SDL_DisplayMode mode;
    const int screen = _isOffscreen ? -1 : SDL_GetWindowDisplayIndex(static_cast<SDL_Window*>(_window));
    return screen >= 0 && SDL_GetCurrentDisplayMode(screen, &mode) == 0 ? mode.refresh_rate : 0;
}

void Window::SetVerticalSync(int count) {
    SDL_GL_SetSwapInterval(count);
}

void Window::Swap() {
    if (IsOffscreen()) glFinish();  // a screen, too, would wait for the picture
    SDL_GL_SwapWindow(static_cast<SDL_Window*>(_window));
}

std::unique_ptr<Texture> Window::ReadPicture() const {
    auto picture = std::make_unique<Texture>(Width(), Height());
    std::size_t rowSize = std::size_t(picture->Width()) * 4;
    std::vector<std::uint8_t> rows(picture->Pixels().size());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, picture->Width(), picture->Height(), GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    for (int y = 0; y < picture->Height(); ++y) {
        auto from = rows.begin() + std::ptrdiff_t(std::size_t(picture->Height() - 1 - y) * rowSize);
        std::copy(from, from + std::ptrdiff_t(rowSize),
                  picture->Pixels().begin() + std::ptrdiff_t(std::size_t(y) * rowSize));
    }
    return picture;
}

}  // namespace Kite
