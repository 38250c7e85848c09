#pragma once

#include <string>
#include <vector>

namespace Kite {

/// Textures whose sides are no powers of two.
enum class NPOTSupport { None, Restricted, Full };

/// What a device can do. 0 where nobody knows.
struct SystemInformation {
    int shaderLevel = 0;
    int processorFrequency = 0;  // megahertz
    int processorCount = 0;
    int systemMemory = 0;  // megabytes
    int graphicsMemory = 0;
    int maxTextureSize = 0;
    int maxCubemapSize = 0;
    NPOTSupport npotSupport = NPOTSupport::Full;
};

/// The phone or computer, and what its system does for an application.
class IDevice {
public:
    virtual ~IDevice() = default;
    virtual bool IsMobile() const = 0;
    virtual std::string ApplicationId() const = 0;
    virtual std::string UniqueId() const = 0;  // always the same on this device
    virtual float DotsPerInch() const = 0;     // 0 if unknown
    virtual SystemInformation Information() const = 0;
    /// Codes such as "en" of the languages that its user reads, the favourite first.
    virtual std::vector<std::string> Languages() const = 0;

    virtual void OpenAddress(const std::string& address) = 0;  // a web page, in the system's browser
    virtual void OpenStorePage() = 0;                          // this application's
    virtual void OpenApplicationSettings() = 0;                // the system's page for this application

    /// The console that shows the log within the game.
    virtual void SetLogConsole(bool isShown) = 0;

    /// Permissions are called as on the phone, "android.permission.READ_EXTERNAL_STORAGE". After
    /// a request ask again in later frames: the player may take his time.
    virtual bool HasPermission(const std::string& permission) const = 0;
    virtual void RequestPermission(const std::string& permission) = 0;
};

}  // namespace Kite
