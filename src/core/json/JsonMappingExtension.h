#pragma once

#include <string_view>

#include "core/json/JsonParseException.h"
#include "core/json/JsonRecord.h"

namespace Corvane::Falvora {

/// Fills typed records from JSON. JsonRecord.h tells how a record declares its members.
///
///     auto config = JsonMappingExtension::Deserialize<StaticGameConfig>(data);
///
/// What doesn't fit throws DeserializeException, and nothing of the record comes back. The text "null" gives no value,
/// which is 0, false, an empty text or an empty record; ask for std::shared_ptr<T> to tell it apart.
namespace JsonMappingExtension {

/// What every entry below does; `attribute` may be none.
void MapTo(const Json& node, const JsonValueType& type, void* target, const JsonFieldNameAttribute* attribute);

template <class T>
T Deserialize(const Json& node) {
    T result{};
    MapTo(node, JsonTypeOf<T>, &result, nullptr);
    return result;
}

/// Parses the text first, which may throw JsonError.
template <class T, class Text>
    requires std::is_convertible_v<const Text&, std::string_view>
T Deserialize(const Text& text) {
    return Deserialize<T>(Json::Parse(text));
}

/// With a custom serializer, as a member could name it.
template <class T, class Serializer>
T Deserialize(const Json& node) {
    T result{};
    JsonFieldNameAttribute attribute("");
    JsonMemberRules<T>(attribute).template CustomSerializer<Serializer>();
    MapTo(node, JsonTypeOf<T>, &result, &attribute);
    return result;
}

/// `T` is a dictionary whose elements hold their keys under that name, or else under "id" or "key".
template <class T>
T DeserializeDictionary(const Json& node, std::string_view keyName) {
    T result{};
    JsonFieldNameAttribute attribute("");
    attribute.KeyPropertyName = keyName;
    MapTo(node, JsonTypeOf<T>, &result, &attribute);
    return result;
}

/// The extender's `DeserializeExtended(node, result)` completes what the mapper has filled.
template <class T, class Extender>
T DeserializeExtended(const Json& node) {
    static Extender extender;
    T result = Deserialize<T>(node);
    extender.DeserializeExtended(node, result);
    return result;
}

template <class T>
std::vector<T> ToList(const Json& array) {
    return Deserialize<std::vector<T>>(array);
}

/// The objects in it as they are; anything else leaves an empty place.
std::vector<Json> ToList(const Json& array);

}  // namespace JsonMappingExtension

/// For a member whose JSON value is a text that holds an object's members without the braces.
template <class T>
class MetaStringJSON {
public:
    T Deserialize(const Json& node) { return JsonMappingExtension::Deserialize<T>("{" + node.Text() + "}"); }
};

}  // namespace Corvane::Falvora
