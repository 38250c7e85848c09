#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora {

/// Recognise the containers that records are made of.
template <class T>
inline constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<std::vector<T>> = true;
template <class T>
inline constexpr bool IsDictionary = false;
template <class Key, class Value>
inline constexpr bool IsDictionary<Dictionary<Key, Value>> = true;
/// What may hold no value: a shared record or an optional value.
template <class T>
inline constexpr bool IsHolder = false;
template <class T>
inline constexpr bool IsHolder<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool IsHolder<std::optional<T>> = true;
template <class T>
using HeldType = std::remove_cvref_t<decltype(*std::declval<T>())>;

namespace Utilities::Utility {

/// "Corvane::Falvora::Holidays" gives "Corvane.Falvora.Holidays", or "Holidays" in short.
std::string GetFullNameOfWritten(std::string_view typeAsWritten, bool isShortMode);

/// A type's name for messages, with or without its namespace: "Dictionary<String, List<Int32>>".
/// What may hold no value goes by what it holds.
template <class T>
std::string GetFullName(bool isShortMode) {
    if constexpr (std::is_same_v<T, bool>) {
        return "Boolean";
    } else if constexpr (std::is_integral_v<T>) {
        return (std::is_signed_v<T> ? "Int" : "UInt") + std::to_string(sizeof(T) * 8);
    } else if constexpr (std::is_floating_point_v<T>) {
        return std::is_same_v<T, float> ? "Single" : "Double";
    } else if constexpr (std::is_same_v<T, std::string>) {
        return "String";
    } else if constexpr (std::is_same_v<T, Vector3>) {
        return "Vector3";
    } else if constexpr (IsList<T>) {
        return "List<" + GetFullName<typename T::value_type>(isShortMode) + ">";
    } else if constexpr (IsDictionary<T>) {
        return "Dictionary<" + GetFullName<typename T::KeyType>(isShortMode) + ", " +
               GetFullName<typename T::ValueType>(isShortMode) + ">";
    } else if constexpr (IsHolder<T>) {
        return GetFullName<HeldType<T>>(isShortMode);
    } else {
        std::string_view written = __PRETTY_FUNCTION__;
        size_t start = written.find("T = ") + 4;
        return GetFullNameOfWritten(written.substr(start, written.rfind(']') - start), isShortMode);
    }
}

}  // namespace Utilities::Utility
}  // namespace Corvane::Falvora
