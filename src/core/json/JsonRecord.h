#pragma once

#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "core/TypeNames.h"
#include "core/extensions/StringExtensions.h"
#include "engine/base/Json.h"

namespace Corvane::Falvora {

class JsonFieldNameAttribute;
template <class T>
class JsonRecord;

/// What the mapper knows of a type of value.
struct JsonValueType {
    std::string (*name)(bool isShortMode);
    void (*read)(const Json& node, void* target, const JsonFieldNameAttribute* attribute);
    void (*clear)(void* target);
};

/// Reads a member in place of the standard rules.
struct JsonCustomReader {
    std::string (*name)(bool isShortMode);
    void (*read)(const Json& node, void* target);
};

/// Where a member's value stands in JSON, and what is allowed there.
class JsonFieldNameAttribute {
public:
    /// Dots lead into nested objects: "counters.upgrade_points".
    explicit JsonFieldNameAttribute(std::string_view name) { SetName(name); }

    const std::string& Name() const { return _name; }
    const std::vector<std::string>& Hierarchy() const { return _hierarchy; }
    void SetName(std::string_view name);
    /// Looks for the name in the item's "custom_parameters".
    void SetParameter() { SetName("custom_parameters." + _name); }

    bool IsOptional = false;
    bool CanBeNull = false;
    std::string KeyPropertyName = "custom_key";
    const JsonCustomReader* CustomSerializer = nullptr;

private:
    std::string _name;
    std::vector<std::string> _hierarchy;
};

struct JsonMember {
    std::string_view name;
    bool isProperty;
    const JsonValueType* type;
    /// Maps the node and gives the value to the record.
    void (*assign)(void* record, const Json& node, const JsonMember& member);
    JsonFieldNameAttribute attribute{""};
};

struct JsonRecordInfo {
    struct BaseRecord {
        const JsonRecordInfo* info;
        void* (*convert)(void* record);
    };

    JsonFieldNameAttribute& Add(std::string_view path, JsonMember member);

    std::string (*name)(bool isShortMode);
    std::vector<JsonMember> members;
    std::vector<BaseRecord> bases;
    void (*fromList)(const Json& node, void* target) = nullptr;
    void (*onDataSerialized)(void* record) = nullptr;
};

/// The rules that need no knowledge of the type; see JsonMappingExtension for who calls them.
namespace JsonMapping {

void Map(const Json& node, const JsonValueType& type, void* target, const JsonFieldNameAttribute* attribute);
void MapRecord(const Json& node, const JsonRecordInfo& record, void* target);
/// The node itself; throws if it is no array.
std::span<const Json> NeedArray(const Json& node);
/// The child that holds a dictionary element's key.
const Json& FindKey(const Json& element, const JsonFieldNameAttribute* attribute, bool isValueInteger,
                    std::string (*dictionaryName)(bool));
[[noreturn]] void FailToAdd(const std::string& key, const std::string& value);

template <class T>
void Read(const Json& node, T& value, const JsonFieldNameAttribute* attribute);

}  // namespace JsonMapping

template <class T>
inline constexpr JsonValueType JsonTypeOf{
    &Utility::GetFullName<T>,
    [](const Json& node, void* target, const JsonFieldNameAttribute* attribute) {
        JsonMapping::Read(node, *static_cast<T*>(target), attribute);
    },
    [](void* target) { *static_cast<T*>(target) = T(); },
};

/// A class that declares members for the mapper.
template <class T>
concept IsJsonRecord = requires(JsonRecord<T>& json) { T::Describe(json); };

template <class T>
void NotifyDataSerialized(T& value) {
    if constexpr (IsHolder<T>) {
        if (value) NotifyDataSerialized(*value);
    } else if constexpr (requires { value.OnDataSerialized(); }) {
        value.OnDataSerialized();
    }
}

/// Refines the member that was just declared.
template <class V>
class JsonMemberRules {
public:
    explicit JsonMemberRules(JsonFieldNameAttribute& attribute) : _attribute(attribute) {}

    /// A missing key is no error: the member keeps the value that it was constructed with.
    JsonMemberRules& IsOptional() {
        _attribute.IsOptional = true;
        return *this;
    }
    /// An empty array or object gives no value.
    JsonMemberRules& CanBeNull() {
        _attribute.CanBeNull = true;
        return *this;
    }
    /// The key is looked for in the item's "custom_parameters".
    JsonMemberRules& IsParameter() {
        _attribute.SetParameter();
        return *this;
    }
    /// For dictionaries: the member of each element that holds its key. Without it, "id" or "key".
    JsonMemberRules& KeyPropertyName(std::string_view name) {
        _attribute.KeyPropertyName = name;
        return *this;
    }
    /// `Reader` has a method `Deserialize(const Json&)` that gives the member's value.
    template <class Reader>
    JsonMemberRules& CustomSerializer() {
        static constexpr JsonCustomReader custom{&Utility::GetFullName<Reader>, [](const Json& node, void* target) {
                                                     static Reader reader;
                                                     V& value = *static_cast<V*>(target);
                                                     value = reader.Deserialize(node);
                                                     NotifyDataSerialized(value);
                                                 }};
        _attribute.CustomSerializer = &custom;
        return *this;
    }

private:
    JsonFieldNameAttribute& _attribute;
};

/// Declares which members of a record are read from which JSON keys. The record's header needs one line,
///
///     static void Describe(JsonRecord<ServerConfig>& json);
///
/// and its source file the list:
///
///     void ServerConfig::Describe(JsonRecord<ServerConfig>& json) {
///         json.Field<&ServerConfig::IP>("ip");
///         json.Field<&ServerConfig::IPv6>("ipv6").IsOptional();
///     }
///
/// Members may be numbers, truth values, texts, enumerations, Vector3, Json itself, other such records, and lists,
/// dictionaries, std::optional and std::shared_ptr of these. After all members are read, the mapper calls the record's
/// `OnDataSerialized()`, if it has one.
template <class T>
class JsonRecord {
public:
    explicit JsonRecord(JsonRecordInfo& info) : _info(info) {}

    /// A data member, or a method that takes the value (in messages: a property).
    template <auto Member>
    auto Field(std::string_view name) {
        using V = ValueOf<decltype(Member)>;
        constexpr bool IsProperty = std::is_member_function_pointer_v<decltype(Member)>;
        auto assign = [](void* record, const Json& node, const JsonMember& member) {
            T& owner = *static_cast<T*>(record);
            if constexpr (IsProperty) {
                V value{};
                JsonMapping::Map(node, JsonTypeOf<V>, &value, &member.attribute);
                (owner.*Member)(std::move(value));
            } else {
                if constexpr (IsJsonRecord<V>) owner.*Member = V();  // the record's constructor may have filled it
                JsonMapping::Map(node, JsonTypeOf<V>, &(owner.*Member), &member.attribute);
            }
        };
        return JsonMemberRules<V>(_info.Add(name, {MemberName<Member>(), IsProperty, &JsonTypeOf<V>, assign}));
    }

    /// The members that the base class declares.
    template <class Base>
    void Inherit();

    /// An array in the record's place is mapped to a list of these, from which the record is constructed.
    template <class Element>
    void FromList() {
        _info.fromList = [](const Json& node, void* target) {
            std::vector<Element> list;
            JsonMapping::Read(node, list, nullptr);
            *static_cast<T*>(target) = T(std::move(list));
        };
    }

private:
    template <class M>
    struct ValueOfMember;
    template <class Class, class V>
    struct ValueOfMember<V Class::*> {
        using Type = V;
    };
    template <class Class, class Result, class V>
    struct ValueOfMember<Result (Class::*)(V)> {
        using Type = std::remove_cvref_t<V>;
    };
    template <class M>
    using ValueOf = typename ValueOfMember<M>::Type;

    template <auto Member>
    static std::string_view MemberName() {
        std::string_view written = __PRETTY_FUNCTION__;
        written = written.substr(0, written.rfind(']'));
        return written.substr(written.rfind(':') + 1);
    }

    JsonRecordInfo& _info;
};

template <class T>
const JsonRecordInfo& JsonRecordInfoOf() {
    static_assert(IsJsonRecord<T>, "The type needs a static void Describe(JsonRecord<T>& json) to be read from JSON");
    static const JsonRecordInfo info = [] {
        JsonRecordInfo made;
        made.name = &Utility::GetFullName<T>;
        if constexpr (requires(T& record) { record.OnDataSerialized(); }) {
            made.onDataSerialized = [](void* record) { static_cast<T*>(record)->OnDataSerialized(); };
        }
        JsonRecord<T> json(made);
        T::Describe(json);
        return made;
    }();
    return info;
}

template <class T>
template <class Base>
void JsonRecord<T>::Inherit() {
    _info.bases.push_back(
        {&JsonRecordInfoOf<Base>(), [](void* record) -> void* { return static_cast<Base*>(static_cast<T*>(record)); }});
}

namespace JsonMapping {

template <class Key, class Value>
void ReadDictionary(const Json& node, Dictionary<Key, Value>& dictionary, const JsonFieldNameAttribute* attribute) {
    static_assert(std::is_enum_v<Key> || std::is_same_v<Key, int32_t> || std::is_same_v<Key, std::string>,
                  "Only integer, string and enum key dictionaries are supported");
    constexpr bool IsPlainValue = std::is_arithmetic_v<Value> || requires(const Value& value) { value.Serialize(); };
    auto elements = NeedArray(node);
    dictionary.Clear();
    for (const Json& element : elements) {
        const Json& keyNode =
            FindKey(element, attribute, std::is_same_v<Value, int32_t>, &Utility::GetFullName<Dictionary<Key, Value>>);
        Key key;
        if constexpr (std::is_enum_v<Key>) {
            key = StringExtensions::AsEnum<Key>(keyNode.Text());
        } else {
            Read(keyNode, key, nullptr);
        }
        bool isPair = IsPlainValue && element.Count() == 2 && element.Has("key") && element.Has("value");
        Value value{};
        Map(isPair ? element["value"] : element, JsonTypeOf<Value>, &value, nullptr);
        if (dictionary.Contains(key)) FailToAdd(StringExtensions::ToText(key), StringExtensions::ToText(value));
        dictionary.Add(key, std::move(value));
    }
}

template <class T>
void Read(const Json& node, T& value, const JsonFieldNameAttribute* attribute) {
    if constexpr (std::is_same_v<T, bool>) {
        value = node.Bool();
    } else if constexpr (std::is_same_v<T, int64_t>) {
        value = node.Long();
    } else if constexpr (std::is_same_v<T, float>) {
        value = node.Float();
    } else if constexpr (std::is_same_v<T, double>) {
        value = node.Double();
    } else if constexpr (std::is_same_v<T, int32_t> || std::is_enum_v<T>) {
        value = static_cast<T>(node.Int());
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = node.Text();
    } else if constexpr (std::is_same_v<T, Vector3>) {
        value = node.Vector();
    } else if constexpr (std::is_same_v<T, Json>) {
        value = node;
    } else if constexpr (IsDictionary<T>) {
        ReadDictionary(node, value, attribute);
    } else if constexpr (IsList<T>) {
        auto elements = NeedArray(node);
        value.clear();
        value.reserve(elements.size());
        for (const Json& element : elements) {
            using Item = typename T::value_type;
            if constexpr (std::is_same_v<Item, bool>) {
                value.push_back(element.Bool());
            } else {
                Map(element, JsonTypeOf<Item>, &value.emplace_back(), nullptr);
                if constexpr (IsHolder<Item>) {
                    if (!value.back()) value.pop_back();  // nobody expects records that aren't there in a list
                }
            }
        }
    } else if constexpr (IsHolder<T>) {
        if constexpr (requires { value.emplace(); }) {
            Read(node, value.emplace(), attribute);
        } else {
            auto held = std::make_shared<HeldType<T>>();
            Read(node, *held, attribute);
            value = std::move(held);
        }
    } else {
        MapRecord(node, JsonRecordInfoOf<T>(), &value);
    }
}

}  // namespace JsonMapping
}  // namespace Corvane::Falvora
