#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/scene/Event.h"

namespace Kite {

/// The game's texts in every language, by term. A translator edits "de.txt" for German, which may be split into
/// "de.menu.txt" and the like: a term, "=" and its text on each line, "\n" for a line break. Lines with "#" are
/// remarks; those with "@" tell about the language itself:
///
///     @name = Deutsch
///     @date = dd.MM.yyyy
///     @direction = right-to-left     (only where it is)
///     # The player is asked before he buys.
///     UiBuyRequest = {0} für {1} kaufen?
///
/// A faulty line is logged with file and line, and left out.
class Localization {
public:
    /// Starts with English, or with the given code if there is such a file.
    explicit Localization(const std::filesystem::path& folder, std::string_view code = {});
    ~Localization();
    Localization(const Localization&) = delete;
    Localization& operator=(const Localization&) = delete;

    /// The one made last; one without any texts if there is none.
    static const Localization& Current();

    /// None if the term has no text. What a translation lacks is taken from English.
    const std::string* Find(std::string_view term) const;
    /// A missing term gives itself, and a warning in the log. `Find` tells it apart.
    std::string Translate(std::string_view term) const;

    /// Every term, each with its English text.
    const auto& EnglishTexts() const { return _languages.front().texts; }

    /// Languages go by their own names ("Deutsch"), as the player chooses them; files by their codes ("de").
    const std::string& CurrentLanguage() const { return Spoken().name; }
    const std::string& CurrentCode() const { return Spoken().code; }
    bool HasLanguage(std::string_view name) const;
    /// Does nothing if there is no such language.
    void SetCurrentLanguage(std::string_view name);
    /// Of the language with this code; no text if there is none.
    std::string LanguageName(std::string_view code) const;
    std::vector<std::string> LanguageCodes() const;

    bool IsRightToLeft() const { return Spoken().isRightToLeft; }
    /// As people there write a day: "26.12.2026".
    std::string ShortDate(const DateTime& date) const { return date.ToLocal().ToText(Spoken().datePattern); }

    Event<> OnLanguageChanged;

private:
    Localization() { LanguageOf("en").name = "English"; }

    struct TermHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    struct Language {
        std::string code, name, datePattern = "yyyy-MM-dd";
        bool isRightToLeft = false;
        std::unordered_map<std::string, std::string, TermHash, std::equal_to<>> texts;
    };

    Language& LanguageOf(std::string_view code);
    void ReadTerms(const std::filesystem::path& path);
    const Language& Spoken() const { return _languages[_current]; }

    std::vector<Language> _languages;  // English first
    size_t _current = 0;
    mutable std::unordered_set<std::string> _reportedTerms;
};

/// In the current language.
inline std::string Translate(std::string_view term) {
    return Localization::Current().Translate(term);
}

}  // namespace Kite
