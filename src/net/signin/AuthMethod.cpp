#include "net/signin/AuthMethod.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Services::AuthPlatformUtils {

std::string GetName(AuthMethod method) {
    switch (method) {
        case AuthMethod::GooglePlay:
            return GOOGLE_PLAY;
        case AuthMethod::Guest:
            return GUEST;
        case AuthMethod::GooglePlayOld:
            return GOOGLE_PLAY_OLD;
    }
    throw ArgumentError("Unknown service: " + EnumToText(method));
}

bool IsNameOf(std::string_view name, AuthMethod method) {
    std::string_view service = TrimBlanks(name);
    return service == GetName(method) || (method == AuthMethod::Guest && service == EDITOR);
}

AuthMethod GetService(std::string_view name) {
    for (AuthMethod method : {AuthMethod::GooglePlay, AuthMethod::GooglePlayOld, AuthMethod::Guest})
        if (IsNameOf(name, method)) return method;
    throw ArgumentError("Unknown name: " + std::string(name));
}

std::string GetAnalyticsSocialName(AuthMethod method) {
    return method == AuthMethod::GooglePlay || method == AuthMethod::GooglePlayOld ? "google" : "other";
}

}  // namespace Corvane::Falvora::Services::AuthPlatformUtils
