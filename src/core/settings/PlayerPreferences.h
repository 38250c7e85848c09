#pragma once

/// Keys under which the game keeps flags and caches on the device, beside the settings. Their spelling is final:
/// players have stored entries. Texts after which an id follows are marked.
namespace Corvane::Falvora::PlayerPreferences {

inline constexpr const char* DENIED_PERMISSION_RATIONALE = "DENIED_PERMISSION_RATIONALE";
inline constexpr const char* AUTHORIZATION_PLATFORM = "AUTHORIZATION_PLATFORM";
inline constexpr const char* DEVICE_ID = "DEVICE_ID";
inline constexpr const char* GOOGLE_ID = "GOOGLE_ID";
inline constexpr const char* GATEWAY = "GATEWAY";
inline constexpr const char* GATEWAYS_CACHE = "GATEWAYS_CACHE";  // of old versions, only ever deleted
inline constexpr const char* IS_OLD_USER = "IS_OLD_USER";

// The sign-in cache; its token and key lie in the protected storage.
inline constexpr const char* CACHE_AUTH_TOKEN = "CACHE_AUTH_TOKEN";
inline constexpr const char* CACHE_CRYPTO_KEY = "CACHE_CRYPTO_KEY";
inline constexpr const char* CACHE_AUTH_DATE = "CACHE_AUTH_DATE";
inline constexpr const char* CACHE_AUTH_VERSION = "CACHE_AUTH_VERSION";
inline constexpr const char* CACHE_AUTH_SOCIAL_ID = "CACHE_AUTH_SOCIAL_ID";

inline constexpr const char* LEVEL_UPDATED_STORAGE_KEY = "LEVEL_UPDATED_STORAGE_LEY";
inline constexpr const char* LEVEL_UPDATE_TOPMOST_STORAGE_KEY = "LEVEL_UPD_BEGIN_STORAGE_LEY";
inline constexpr const char* LEVEL_UPDATED_PLAYER = "LEVEL_UPDATED_PLAYER";      // his id; old versions didn't write it
inline constexpr const char* IS_SPECIAL_OFFER_SHOWN = "IS_SPECIAL_OFFER_SHOWN";  // + offer id
inline constexpr const char* RATE_US_STAMP = "RATEUS";
inline constexpr const char* RATE_US_TIMESTAMP = "RATEUS_TIME";
inline constexpr const char* DAILY_REWARD_DAY = "REWARD_DAY";
inline constexpr const char* DAILY_REWARD_PLAYER = "REWARD_DAY_PLAYER";        // his id; old versions didn't write it
inline constexpr const char* AIRCRAFT_USAGE_PLAYER = "AIRCRAFT_USAGE_PLAYER";  // who flew here first
inline constexpr const char* SELECTED_KIT = "SELECTED_KIT";
inline constexpr const char* STORAGE_CHANGED_WARNING = "STORAGE_CHANGED_WARNING";
inline constexpr const char* IS_EVENT_SHOWN = "IS_EVENT_SHOWN";    // + event id
inline constexpr const char* NEW_MODE_OPENED = "NEW_MODE_OPENED";  // + room type name

}  // namespace Corvane::Falvora::PlayerPreferences
