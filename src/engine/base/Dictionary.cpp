#include "engine/base/Dictionary.h"

namespace Kite {

int DictionaryTable::Find(size_t hash, const void* key, IsKeyOf isKeyOf) const {
    if (_slots.empty()) return -1;
    for (size_t slot = FirstSlot(hash); _slots[slot] != 0; slot = (slot + 1) & (_slots.size() - 1)) {
        size_t position = _slots[slot] - 1;
        if (_hashes[position] == hash && isKeyOf(key, *entries[position])) return int(position);
    }
    return -1;
}

DictionaryTable::Entry& DictionaryTable::Append(size_t hash, std::unique_ptr<Entry> entry) {
    entries.push_back(std::move(entry));
    _hashes.push_back(hash);
    // At least half of the slots stay free, so that searches end soon.
    if (entries.size() * 2 > _slots.size()) {
        FillSlots(_slots.empty() ? 8 : _slots.size() * 2);
    } else {
        size_t slot = FirstSlot(hash);
        while (_slots[slot] != 0) slot = (slot + 1) & (_slots.size() - 1);
        _slots[slot] = uint32_t(entries.size());
    }
    return *entries.back();
}

void DictionaryTable::RemoveAt(int position) {
    auto removed = std::move(entries[position]);  // ends last: its end may look into the dictionary
    entries.erase(entries.begin() + position);
    _hashes.erase(_hashes.begin() + position);
    FillSlots(_slots.size());
}

void DictionaryTable::FillSlots(size_t size) {
    _slots.assign(size, 0);
    for (size_t position = 0; position < entries.size(); position++) {
        size_t slot = FirstSlot(_hashes[position]);
        while (_slots[slot] != 0) slot = (slot + 1) & (size - 1);
        _slots[slot] = uint32_t(position + 1);
    }
}

}  // namespace Kite
