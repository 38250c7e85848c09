#pragma once

#include <string>
#include <vector>

/// The language that the game speaks, kept on the device.

namespace Corvane::Falvora::LanguageSettings {

inline constexpr const char* LANGUAGE = "LANGUAGE";  // the key of its code

/// By its own name. False, and nothing changes, if the game has no such language.
bool Choose(const std::string& language);
/// At the start: the player's choice, or else the first of these codes that the game speaks.
void Restore(const std::vector<std::string>& systemCodes);

}  // namespace Corvane::Falvora::LanguageSettings
