#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Errors.h"

namespace Kite {

/// The part of a dictionary that doesn't depend on its types, so that each new kind of dictionary compiles quickly.
class DictionaryTable {
public:
    struct Entry {
        virtual ~Entry() = default;
    };
    using IsKeyOf = bool (*)(const void* key, const Entry& entry);

    int Find(size_t hash, const void* key, IsKeyOf isKeyOf) const;
    Entry& Append(size_t hash, std::unique_ptr<Entry> entry);
    void RemoveAt(int position);

    std::vector<std::unique_ptr<Entry>> entries;

private:
    size_t FirstSlot(size_t hash) const { return hash * 0x9E3779B97F4A7C15u >> 32 & (_slots.size() - 1); }
    void FillSlots(size_t size);

    std::vector<size_t> _hashes;   // of the entries
    std::vector<uint32_t> _slots;  // positions + 1; 0 is free
};

/// Values by key; a loop over them meets the keys in the order in which they were added. A value stays where it is
/// until it is removed, so references to it last.
///
///     for (auto& [key, value] : prices) ...
template <class Key, class Value>
class Dictionary {
public:
    using KeyType = Key;
    using ValueType = Value;

    struct Entry : DictionaryTable::Entry {
        Entry(const Key& key, Value&& value) : first(key), second(std::move(value)) {}
        const Key first;
        Value second;
    };

    template <class Shown>
    class Iterator {
    public:
        explicit Iterator(const std::unique_ptr<DictionaryTable::Entry>* place) : _place(place) {}
        Shown& operator*() const { return static_cast<Shown&>(**_place); }
        Shown* operator->() const { return &**this; }
        Iterator& operator++() {
            ++_place;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        const std::unique_ptr<DictionaryTable::Entry>* _place;
    };

    Dictionary() = default;
    Dictionary(std::initializer_list<std::pair<Key, Value>> entries) {
        for (auto& [key, value] : entries) Add(key, value);
    }
    Dictionary(const Dictionary& other) {
        for (auto& [key, value] : other) Append(key, Value(value));
    }
    Dictionary(Dictionary&& other) noexcept { std::swap(_table, other._table); }
    Dictionary& operator=(Dictionary other) noexcept {
        std::swap(_table, other._table);
        return *this;
    }

    /// Throws ArgumentError if the key is there already.
    Value& Add(const Key& key, Value value) {
        if (Contains(key)) throw ArgumentError("An item with the same key has already been added.");
        return Append(key, std::move(value));
    }
    /// Made if it isn't there yet.
    Value& operator[](const Key& key) {
        Value* value = Find(key);
        return value ? *value : Append(key, Value());
    }

    Value* Find(const Key& key) {
        int position = PositionOf(key);
        return position < 0 ? nullptr : &static_cast<Entry&>(*_table.entries[position]).second;
    }
    const Value* Find(const Key& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(const Key& key) const { return PositionOf(key) >= 0; }
    /// Throws KeyNotFoundError.
    Value& At(const Key& key) {
        Value* value = Find(key);
        if (!value) throw KeyNotFoundError();
        return *value;
    }
    const Value& At(const Key& key) const { return const_cast<Dictionary*>(this)->At(key); }

    bool Remove(const Key& key) {
        int position = PositionOf(key);
        if (position >= 0) _table.RemoveAt(position);
        return position >= 0;
    }
    void Clear() { _table = {}; }

    int Count() const { return int(_table.entries.size()); }
    bool IsEmpty() const { return _table.entries.empty(); }

    auto begin() { return Iterator<Entry>(_table.entries.data()); }
    auto end() { return Iterator<Entry>(_table.entries.data() + _table.entries.size()); }
    auto begin() const { return Iterator<const Entry>(_table.entries.data()); }
    auto end() const { return Iterator<const Entry>(_table.entries.data() + _table.entries.size()); }

    /// Same pairs in the same order.
    bool operator==(const Dictionary& other) const {
        if (Count() != other.Count()) return false;
        for (auto mine = begin(), theirs = other.begin(); mine != end(); ++mine, ++theirs) {
            if (!(mine->first == theirs->first && mine->second == theirs->second)) return false;
        }
        return true;
    }

private:
    int PositionOf(const Key& key) const {
        return _table.Find(std::hash<Key>()(key), &key, [](const void* wanted, const DictionaryTable::Entry& entry) {
            return static_cast<const Entry&>(entry).first == *static_cast<const Key*>(wanted);
        });
    }
    Value& Append(const Key& key, Value&& value) {
        auto entry = std::make_unique<Entry>(key, std::move(value));
        return static_cast<Entry&>(_table.Append(std::hash<Key>()(key), std::move(entry))).second;
    }

    DictionaryTable _table;
};

}  // namespace Kite
