#pragma once

namespace Corvane::Falvora::LevelLoadingUtils {

/// Ends all services and scenes and starts from the beginning, for another server or another player.
void ReloadApplication();

}  // namespace Corvane::Falvora::LevelLoadingUtils
