#pragma once

#include "core/extensions/StringExtensions.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Json.h"

namespace Corvane::Falvora::Utilities {
inline namespace Extensions {
namespace DictionaryExtensions {

/// Values that are shared stay so.
template <class Key, class Value>
Dictionary<Key, Value> Clone(const Dictionary<Key, Value>& dictionary) {
    return dictionary;
}

/// What has a `Serialize()` gives its own node, anything else its text.
template <class T>
Json SerializeEntry(const T& value) {
    if constexpr (requires { value.Serialize(); }) {
        return value.Serialize();
    } else {
        return StringExtensions::ToText(value);
    }
}

/// An array of {"key", "value"}, from which the mapper makes the dictionary again.
template <class Key, class Value>
Json Serialize(const Dictionary<Key, Value>& dictionary) {
    Json pairs = Json::Array();
    for (const auto& [key, value] : dictionary) {
        pairs.Add(Json::Object({{"key", SerializeEntry(key)}, {"value", SerializeEntry(value)}}));
    }
    return pairs;
}

}  // namespace DictionaryExtensions
}  // namespace Extensions
}  // namespace Corvane::Falvora::Utilities
