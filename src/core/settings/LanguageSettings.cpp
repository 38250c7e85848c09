#include "core/settings/LanguageSettings.h"

#include "core/Namespaces.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::LanguageSettings {

bool Choose(const std::string& language) {
    auto& texts = World::Need<Localization>();
    if (!texts.HasLanguage(language)) return false;
    texts.SetCurrentLanguage(language);
    World::Need<Preferences>().SetString(LANGUAGE, texts.CurrentCode());
    return true;
}

void Restore(const std::vector<std::string>& systemCodes) {
    auto& texts = World::Need<Localization>();
    std::string language = texts.LanguageName(World::Need<Preferences>().GetString(LANGUAGE));
    for (const std::string& code : systemCodes)
        if (language.empty()) language = texts.LanguageName(code);
    texts.SetCurrentLanguage(language);
}

}  // namespace Corvane::Falvora::LanguageSettings
