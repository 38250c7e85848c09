#pragma once

#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Services {

/// Keeps the last gateway sign-in for a day. A restart then needs no gateway, unless he is a guest or the server's data
/// have another version than the game. Its two keys lie in the protected storage, all else in the preferences.
namespace AuthenticationCache {

inline constexpr int VALID_CACHE_PERIOD_HOURS = 24;
/// The user id under which a guest's sign-in is kept.
inline constexpr const char* GUEST_ID = "guest";

/// It is whole, not too old, and was written by this player and version.
bool HasValidCache(std::string_view apiVersion, std::string_view socialId);

// What is missing reads as a default that never fits.
std::string ReadVersion();
DateTime ReadCacheTime();
std::string ReadAuthToken();
std::string ReadCryptoKey();

void WriteVersion(std::string_view version);
void WriteAuthToken(std::string_view authToken);
void WriteCryptoKey(std::string_view cryptoKey);
void WriteSocialId(std::string_view socialId);
void WriteCurrentTimeAsCacheTimestamp();

/// The preferences have no such entry.
bool IsNoKey(std::string_view key);
void Drop();

}  // namespace AuthenticationCache
}  // namespace Corvane::Falvora::Services
