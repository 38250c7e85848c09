/*
 * Builds a table of an enumeration's values and names by walking the compiler's rendering of a
 * template argument list alongside the values themselves. The constructor leaves the entries
 * sorted by value, which the binary search in ToText relies on, while FromText scans them by name.
 */
#include "engine/base/EnumNames.h"

#include <algorithm>
#include <charconv>

namespace Kite {

EnumTable::EnumTable(std::initializer_list<int64_t> values, std::string_view signature) {
    // "... [Values = <Game::State::Wait, (Game::State)1, Game::State::Reset>]"; types may hold further brackets.
    signature.remove_prefix(signature.find("= <") + 3);
    auto value = values.begin();
    int depth = 0;
    for (size_t start = 0, i = 0; value != values.end(); i++) {
        bool isLast = depth == 0 && signature[i] == '>';
        if (isLast || (depth == 0 && signature[i] == ',')) {
            std::string_view member = signature.substr(start, i - start);
            // A cast such as "(Game::State)1" stands for a value without a member: its last mark
            // is ')', so it gets no entry, while "Game::State::Wait" gives "Wait".
            size_t nameStart = member.find_last_of(":)") + 1;
            if (nameStart == 0 || member[nameStart - 1] == ':') _entries.push_back({*value, member.substr(nameStart)});
            ++value;
            // Skips the comma and the blank behind it.
            start = i + 2;
        } else if (signature[i] == '<') {
            depth++;
        } else if (signature[i] == '>') {
            depth--;
        }
    }
    std::ranges::sort(_entries, {}, &Entry::value);
}

std::string EnumTable::ToText(int64_t value) const {
    auto found = std::ranges::lower_bound(_entries, value, {}, &Entry::value);
    return found != _entries.end() && found->value == value ? std::string(found->name) : std::to_string(value);
}

std::optional<int64_t> EnumTable::FromText(std::string_view text, int64_t lowest, int64_t highest) const {
    auto found = std::ranges::find(_entries, text, &Entry::name);
    if (found != _entries.end()) return found->value;

    int64_t number = 0;
    const char* end = text.data() + text.size();
    auto read = std::from_chars(text.data(), end, number);
    // The number must fill the whole text: "12x" gives none, as does a value outside the limits.
    if (read.ec != std::errc() || read.ptr != end || number < lowest || number > highest) return std::nullopt;
    return number;
}

std::string EnumTable::NameList() const {
    std::string list;
    for (const Entry& entry : _entries) list.append(list.empty() ? "" : ", ").append(entry.name);
    return list;
}

}  // namespace Kite
