#include "engine/keeping/Localization.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/KeptFile.h"

namespace Kite {

namespace {

/// None if a backslash stands before anything but "n" or another backslash.
std::optional<std::string> ReadTermText(std::string_view written) {
    std::string text;
    for (size_t i = 0; i < written.size(); i++) {
        if (written[i] != '\\') {
            text += written[i];
        } else if (++i < written.size() && (written[i] == 'n' || written[i] == '\\')) {
            text += written[i] == 'n' ? '\n' : '\\';
        } else {
            return std::nullopt;
        }
    }
    return text;
}

std::vector<const Localization*>& LivingLocalizations() {
    static std::vector<const Localization*> living;
    return living;
}

}  // namespace

Localization::~Localization() {
    std::erase(LivingLocalizations(), this);
}

const Localization& Localization::Current() {
    static const Localization none;
    return LivingLocalizations().empty() ? none : *LivingLocalizations().back();
}

Localization::Localization(const std::filesystem::path& folder, std::string_view code) : Localization() {
    LivingLocalizations().push_back(this);
    std::vector<std::filesystem::path> files;
    std::error_code error;
    for (auto& entry : std::filesystem::directory_iterator(folder, error)) {
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    }
    if (error) Log::Error("No texts in " + folder.string() + ": " + error.message());
    std::ranges::sort(files);
    for (auto& file : files) ReadTerms(file);
    SetCurrentLanguage(LanguageName(code));
}

Localization::Language& Localization::LanguageOf(std::string_view code) {
    auto known = std::ranges::find(_languages, code, &Language::code);
    if (known != _languages.end()) return *known;
    Language& added = _languages.emplace_back();
    added.code = added.name = code;
    return added;
}

void Localization::ReadTerms(const std::filesystem::path& path) {
    std::string fileName = path.filename().string();
    Language& language = LanguageOf(std::string_view(fileName).substr(0, fileName.find('.')));
    std::string content = ReadFile(path).value_or("");
    std::string_view rest = content;
    if (rest.starts_with("\xEF\xBB\xBF")) rest.remove_prefix(3);  // some editors mark UTF-8 so

    for (int line = 1; !rest.empty(); line++) {
        size_t end = std::min(rest.find('\n'), rest.size());
        std::string_view written = TrimBlanks(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
        if (written.empty() || written[0] == '#') continue;

        auto refuse = [&](const std::string& reason) {
            Log::Error(path.string() + ", line " + std::to_string(line) + ": " + reason);
        };
        size_t sign = written.find('=');
        std::string_view term = TrimBlanks(written.substr(0, sign));
        if (sign == written.npos || term.empty()) {
            refuse("expected \"term = text\"");
            continue;
        }
        auto text = ReadTermText(TrimBlanks(written.substr(sign + 1)));
        if (!text) {
            refuse("after a backslash comes \"n\" or another backslash");
        } else if (term == "@name") {
            language.name = *text;
        } else if (term == "@date") {
            language.datePattern = *text;
        } else if (term == "@direction" && (*text == "right-to-left" || *text == "left-to-right")) {
            language.isRightToLeft = *text == "right-to-left";
        } else if (term[0] == '@') {
            refuse("expected \"@name\", \"@date\" or \"@direction = right-to-left\"");
        } else if (!language.texts.emplace(term, *text).second) {
            refuse("\"" + std::string(term) + "\" has a text already");
        }
    }
}

const std::string* Localization::Find(std::string_view term) const {
    for (const Language* language : {&Spoken(), &_languages[0]}) {
        auto text = language->texts.find(term);
        if (text != language->texts.end()) return &text->second;
    }
    return nullptr;
}

std::string Localization::Translate(std::string_view term) const {
    if (const std::string* text = Find(term)) return *text;
    if (_reportedTerms.emplace(term).second) Log::Warning("No text for the term \"" + std::string(term) + "\"");
    return std::string(term);
}

bool Localization::HasLanguage(std::string_view name) const {
    return std::ranges::find(_languages, name, &Language::name) != _languages.end();
}

void Localization::SetCurrentLanguage(std::string_view name) {
    size_t wanted = std::ranges::find(_languages, name, &Language::name) - _languages.begin();
    if (wanted == _languages.size() || wanted == _current) return;
    _current = wanted;
    OnLanguageChanged();
}

std::string Localization::LanguageName(std::string_view code) const {
    auto language = std::ranges::find(_languages, code, &Language::code);
    return language != _languages.end() ? language->name : "";
}

std::vector<std::string> Localization::LanguageCodes() const {
    std::vector<std::string> codes;
    for (const Language& language : _languages) codes.push_back(language.code);
    return codes;
}

}  // namespace Kite
