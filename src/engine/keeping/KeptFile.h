#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Kite {

/// Where programs keep what belongs to their user: it outlives every build.
std::filesystem::path UserDataFolder();

/// The whole file; none if it isn't there or can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

enum class Previous { Forget, Keep };

/// Replaces the file at once and for good: whatever happens in the middle, power cuts included, either the old
/// or the new content is there. Only this user can read it. On request the old file stays, as PreviousOf(path).
/// False, with an error in the log, if the disk refuses; the old content then remains.
bool ReplaceFile(const std::filesystem::path& path, std::string_view content, Previous previous = Previous::Forget);

std::filesystem::path PreviousOf(const std::filesystem::path& path);

}  // namespace Kite
