#pragma once

/// The steps from the game's start to its first screen, as the partners know them. Each is reported once it is done.
namespace Corvane::Falvora::AnalyticsLoadingStep {

inline constexpr const char* BASE_CONTEXT_INITIALIZED = "00_base_context_initialized";
inline constexpr const char* START_PRELOADING = "01_start_preloading_sequence";
inline constexpr const char* PERMISSIONS_GRANTED = "02_permissions_granted";
inline constexpr const char* GATEWAYS_RESOLVED = "03_gateways_resolved";
inline constexpr const char* STATIC_DATA_LOADED = "04_static_data_loaded";
inline constexpr const char* CHOSEN_AUTH_PLATFORM = "05_chosen_auth_platform";
inline constexpr const char* PLATFORM_AUTH_SUCCESS = "06_platform_auth_success";
inline constexpr const char* ORLANT_AUTH_SUCCESS = "07_orlant_auth_success";
inline constexpr const char* PROFILE_ACQUIRED = "08_profile_acquired";

// Then either the tutorial or the menu.
inline constexpr const char* START_LOADING_TUTORIAL = "13a_start_loading_tutorial";
inline constexpr const char* START_LOADING_MENU = "13b_start_loading_menu";
inline constexpr const char* TUTORIAL_LOADED = "14a_tutorial_loaded";
inline constexpr const char* TUTORIAL_FIRST_STEP = "15a_tutorial_first_step_initialized";

}  // namespace Corvane::Falvora::AnalyticsLoadingStep
