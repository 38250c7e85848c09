#pragma once

namespace Corvane::Falvora::ContextNames {

inline constexpr const char* MAIN = "MAIN";  // the whole run; parent of all others
inline constexpr const char* MENU = "MENU";
inline constexpr const char* BATTLE = "BATTLE";
inline constexpr const char* START = "START";

/// The scene that builds `MAIN`.
inline constexpr const char* RootScene = "Initial";

}  // namespace Corvane::Falvora::ContextNames
