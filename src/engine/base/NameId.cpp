/*
 * Gives each distinct text the next index in one table for the whole process, filled by the
 * constructor and read by `Text`, both under its mutex.
 */
#include "engine/base/NameId.h"

#include <deque>
#include <mutex>
#include <unordered_map>

namespace Kite {

namespace {

struct NameTable {
    std::mutex mutex;
    std::deque<std::string> texts{std::string()};  // a deque never moves its texts
    std::unordered_map<std::string_view, std::uint32_t> ids{{std::string_view(), 0}};
};

NameTable& AllNames() {
    static NameTable* table = new NameTable;  // outlives every static that holds a name
    return *table;
}

}  // namespace

NameId::NameId(std::string_view text) {
    if (text.empty()) return;
    NameTable& table = AllNames();
    std::lock_guard lock(table.mutex);
    auto found = table.ids.find(text);
    if (found != table.ids.end()) {
        _id = found->second;
        return;
    }
    // Ids start at 1, because place 0 holds the empty text.
    _id = std::uint32_t(table.texts.size());
    table.texts.emplace_back(text);
    // The key must view the stored copy, as the characters behind `text` may not outlive the call.
    table.ids.emplace(table.texts.back(), _id);
}

const std::string& NameId::Text() const {
    NameTable& table = AllNames();
    std::lock_guard lock(table.mutex);
    return table.texts[_id];
}

}  // namespace Kite
