#include "net/signin/AuthenticationCache.h"

#include "core/settings/PlayerPreferences.h"
#include "engine/keeping/Preferences.h"
#include "engine/keeping/ProtectedStorage.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services::AuthenticationCache {

using namespace PlayerPreferences;

static Preferences& CachePreferences() {
    return World::Need<Preferences>();
}
static ProtectedStorage& CacheSecrets() {
    return World::Need<ProtectedStorage>();
}

bool HasValidCache(std::string_view apiVersion, std::string_view socialId) {
    if (IsNoKey(CACHE_AUTH_DATE) || IsNoKey(CACHE_AUTH_SOCIAL_ID)) return false;
    // The protected storage may have been lost while the preferences remained.
    if (!CacheSecrets().Has(CACHE_AUTH_TOKEN) || !CacheSecrets().Has(CACHE_CRYPTO_KEY)) return false;
    if (CachePreferences().GetString(CACHE_AUTH_SOCIAL_ID) != socialId || ReadVersion() != apiVersion) return false;
    TimeSpan age = DateTime::FromUnixTicks(Time::UnixTicks()) - ReadCacheTime();
    return age < TimeSpan::FromHours(VALID_CACHE_PERIOD_HOURS);
}

std::string ReadVersion() {
    return CachePreferences().GetString(CACHE_AUTH_VERSION, "no_version_cached");
}

DateTime ReadCacheTime() {
    if (IsNoKey(CACHE_AUTH_DATE)) return {};
    return DateTime::FromUnixSeconds(CachePreferences().GetInt(CACHE_AUTH_DATE)).ToLocal();
}

std::string ReadAuthToken() {
    return CacheSecrets().Read(CACHE_AUTH_TOKEN).value_or("no_token_cached");
}

std::string ReadCryptoKey() {
    return CacheSecrets().Read(CACHE_CRYPTO_KEY).value_or("no_cryptokey_cached");
}

void WriteVersion(std::string_view version) {
    CachePreferences().SetString(CACHE_AUTH_VERSION, version);
}

void WriteAuthToken(std::string_view authToken) {
    CacheSecrets().Store(CACHE_AUTH_TOKEN, authToken);
}

void WriteCryptoKey(std::string_view cryptoKey) {
    CacheSecrets().Store(CACHE_CRYPTO_KEY, cryptoKey);
}

void WriteSocialId(std::string_view socialId) {
    CachePreferences().SetString(CACHE_AUTH_SOCIAL_ID, socialId);
}

void WriteCurrentTimeAsCacheTimestamp() {
    CachePreferences().SetInt(CACHE_AUTH_DATE, int(Time::UnixTicks() / TimeSpan::TicksPerSecond));
}

bool IsNoKey(std::string_view key) {
    return !CachePreferences().Has(key);
}

void Drop() {
    for (const char* key : {CACHE_AUTH_DATE, CACHE_AUTH_VERSION, CACHE_AUTH_SOCIAL_ID}) CachePreferences().Delete(key);
    for (const char* key : {CACHE_AUTH_TOKEN, CACHE_CRYPTO_KEY}) CacheSecrets().Delete(key);
}

}  // namespace Corvane::Falvora::Services::AuthenticationCache
