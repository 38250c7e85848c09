#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Kite {
namespace {

/// The numbers of the placeholders in each term's text.
std::map<std::string, std::set<char>> TermsOf(const std::string& language) {
    std::map<std::string, std::set<char>> terms;
    for (const auto& entry : std::filesystem::directory_iterator("assets/texts")) {
        if (!entry.path().filename().string().starts_with(language + ".")) continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            const std::size_t sign = line.find('=');
            if (sign == std::string::npos || line[0] == '#' || line[0] == '@') continue;
            std::set<char>& placeholders = terms[std::string(TrimBlanks(std::string_view(line).substr(0, sign)))];
            for (std::size_t at = line.find('{'); at != std::string::npos; at = line.find('{', at + 1))
                placeholders.insert(line[at + 1]);
        }
    }
    return terms;
}

TEST(Languages, HaveEveryEnglishTermWithTheSamePlaceholders) {
    const auto english = TermsOf("en");
    ASSERT_FALSE(english.empty());
    const auto languages = Localization("assets/texts").LanguageCodes();
    ASSERT_GE(languages.size(), 3u);
    for (const std::string& language : languages) {
        auto terms = TermsOf(language);
        for (const auto& [term, placeholders] : english) {
            EXPECT_TRUE(terms.contains(term)) << language << " lacks " << term;
            EXPECT_EQ(terms[term], placeholders) << language << ": " << term;
        }
    }
}

}  // namespace
}  // namespace Kite
