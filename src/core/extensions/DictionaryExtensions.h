#pragma once

#include "core/extensions/StringExtensions.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Json.h"

namespace Corvane::Falvora::Utilities::Extensions::DictionaryExtensions {

/// What has a `Serialize()` gives its own node, anything else its text.
template <class T>
Kite::Json SerializeEntry(const T& value) {
    if constexpr (requires { value.Serialize(); }) {
        return value.Serialize();
    } else {
        return StringExtensions::ToText(value);
    }
}

/// An array of {"key", "value"}, from which the mapper makes the dictionary again.
template <class Key, class Value>
Kite::Json Serialize(const Kite::Dictionary<Key, Value>& dictionary) {
    Kite::Json pairs = Kite::Json::Array();
    for (const auto& [key, value] : dictionary) {
        pairs.Add(Kite::Json::Object({{"key", SerializeEntry(key)}, {"value", SerializeEntry(value)}}));
    }
    return pairs;
}

}  // namespace Corvane::Falvora::Utilities::Extensions::DictionaryExtensions
