/*
 * Splits a member's dotted path into the keys that lead to its value, and files the member under
 * its record.
 */
#include "core/json/JsonRecord.h"

#include <algorithm>

namespace Corvane::Falvora {

void JsonFieldNameAttribute::SetName(std::string_view name) {
    _name = name;
    _hierarchy.clear();
    // "a.b" gives "a" and "b"; an empty name still gives one empty key.
    for (size_t start = 0; start <= name.size();) {
        size_t end = std::min(name.find('.', start), name.size());
        _hierarchy.emplace_back(name.substr(start, end - start));
        start = end + 1;
    }
}

JsonFieldNameAttribute& JsonRecordInfo::Add(std::string_view path, JsonMember member) {
    member.attribute.SetName(path);
    members.push_back(std::move(member));
    // The reference holds until the next Add, which may move the vector's elements.
    return members.back().attribute;
}

}  // namespace Corvane::Falvora
