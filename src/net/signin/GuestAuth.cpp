#include "net/signin/GuestAuth.h"

#include "core/settings/PlayerPreferences.h"
#include "data/DisplayTexts.h"
#include "engine/keeping/Preferences.h"
#include "engine/platform/IDevice.h"
#include "engine/scene/World.h"
#include "net/signin/AuthenticationCache.h"

namespace Corvane::Falvora::Services {

static std::string GetOrMakeDeviceId() {
    auto& preferences = World::Need<Preferences>();
    if (!preferences.Has(PlayerPreferences::DEVICE_ID)) {
        DateTime now = DateTime::FromUnixTicks(Time::UnixTicks()).ToLocal();
        std::string id = Utility::GenerateUniqueIdentifier(World::Need<IDevice>().UniqueId(), now);
        preferences.SetString(PlayerPreferences::DEVICE_ID, id);
    }
    return preferences.GetString(PlayerPreferences::DEVICE_ID);
}

void GuestAuth::Authorize() {
    Answer({GetOrMakeDeviceId(), "google", "", "", AuthResultType::Authorized});
}

void GuestAuth::AuthorizeAtOrlant(const std::string& token, const std::string& userId,
                                  OrlantService::SignInHandler callback, OrlantErrorHandler onError,
                                  const std::string& version) {
    _orlant.Authorize(token, userId, std::move(callback), std::move(onError), version);
}

std::string GuestAuth::UserId() const {
    return AuthenticationCache::GUEST_ID;
}

}  // namespace Corvane::Falvora::Services
