#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Services {

/// Through whom the player signs in. The numbers are kept on the device.
enum class AuthMethod {
    GooglePlay = 0,    // the phone platform's account
    Guest = 2,         // this device
    GooglePlayOld = 4  // only met as a linked service of old players
};

namespace AuthPlatformUtils {

inline constexpr const char* GOOGLE_PLAY = "google-token";
inline constexpr const char* GOOGLE_PLAY_OLD = "google-play-games";
inline constexpr const char* APPLE = "apple";
inline constexpr const char* FACEBOOK = "facebook";
inline constexpr const char* GUEST = "public-google";
inline constexpr const char* EDITOR = "public-editor";
inline constexpr std::array ALL = {GOOGLE_PLAY, GOOGLE_PLAY_OLD, APPLE, FACEBOOK, GUEST, EDITOR};

/// As the servers call it. Throws ArgumentError for an unknown one.
std::string GetName(AuthMethod method);
/// Blanks around the name don't matter. Throws ArgumentError for an unknown one.
AuthMethod GetService(std::string_view name);
bool IsNameOf(std::string_view name, AuthMethod method);
std::string GetAnalyticsSocialName(AuthMethod method);

}  // namespace AuthPlatformUtils
}  // namespace Corvane::Falvora::Services
