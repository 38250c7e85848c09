#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "core/TypeNames.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Utilities {
inline namespace Extensions {
namespace StringExtensions {

/// The member with exactly this name or decimal number; throws ArgumentError if there is none.
template <class E>
E AsEnum(std::string_view value) {
    auto member = EnumFromText<E>(value);
    if (!member) throw ArgumentError("Requested value '" + std::string(value) + "' was not found.");
    return *member;
}

/// What a message shows of a value: numbers, texts and enumeration members as such, anything else by its type.
template <class T>
std::string ToText(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "True" : "False";
    } else if constexpr (std::is_enum_v<T>) {
        return EnumToText(value);
    } else if constexpr (std::is_integral_v<T>) {
        return std::to_string(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        return NumberText(value);
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
        return std::string(std::string_view(value));
    } else {
        return Utility::GetFullName<T>(false);
    }
}

}  // namespace StringExtensions
}  // namespace Extensions
}  // namespace Corvane::Falvora::Utilities
