#pragma once

#include <cstdint>
#include <initializer_list>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Kite {

/// Names of an enumeration's members, taken from the compiler: nobody writes tables.
///
///     EnumToText(RoomState::Running)          // "Running"; a value without a name gives its number
///     EnumFromText<RoomState>("Running")      // exact name or decimal number, else none
///
/// Values from -1 to 255 are found. An enumeration with others says so right behind its declaration:
///
///     template <> struct Kite::EnumMembers<ParameterId> : Kite::EnumRange<ParameterId, 0, 1100> {};
///     template <> struct Kite::EnumMembers<Failure> : Kite::EnumList<Failure::None, Failure::Offline> {};
class EnumTable {
public:
    struct Entry {
        int64_t value;
        std::string_view name;
    };

    /// `signature` is how the compiler writes a template's arguments, which are these values.
    EnumTable(std::initializer_list<int64_t> values, std::string_view signature);

    std::string ToText(int64_t value) const;
    std::optional<int64_t> FromText(std::string_view text, int64_t lowest, int64_t highest) const;
    /// "Low, Medium, High", for messages.
    std::string NameList() const;
    /// By value; of two names for one value only one is known.
    const std::vector<Entry>& Entries() const { return _entries; }

private:
    std::vector<Entry> _entries;
};

template <auto... Values>
EnumTable ReadEnumTable() {
    return EnumTable({int64_t(Values)...}, __PRETTY_FUNCTION__);
}

template <auto... Values>
struct EnumList {
    static EnumTable Read() { return ReadEnumTable<Values...>(); }
};

template <class E, int First, int Last>
struct EnumRange {
    static EnumTable Read() { return ReadEach(std::make_integer_sequence<int, Last - First + 1>()); }

private:
    template <int... Offsets>
    static EnumTable ReadEach(std::integer_sequence<int, Offsets...>) {
        return ReadEnumTable<static_cast<E>(First + Offsets)...>();
    }
};

template <class E>
struct EnumMembers : EnumRange<E, std::is_signed_v<std::underlying_type_t<E>> ? -1 : 0,
                               std::numeric_limits<std::underlying_type_t<E>>::max() < 255 ? 127 : 255> {};

template <class E>
const EnumTable& EnumTableOf() {
    static const EnumTable table = EnumMembers<E>::Read();
    return table;
}

template <class E>
std::string EnumToText(E value) {
    return EnumTableOf<E>().ToText(int64_t(value));
}

template <class E>
std::optional<E> EnumFromText(std::string_view text) {
    using Limits = std::numeric_limits<std::underlying_type_t<E>>;
    auto value = EnumTableOf<E>().FromText(text, Limits::min(), int64_t(Limits::max()));
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

template <class E>
std::string EnumNameList() {
    return EnumTableOf<E>().NameList();
}

/// All members, by value.
template <class E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const auto& entry : EnumTableOf<E>().Entries()) values.push_back(static_cast<E>(entry.value));
    return values;
}

}  // namespace Kite
