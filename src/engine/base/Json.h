#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/base/Math.h"

namespace Kite {

/// A text that is not JSON. The message tells the source, if one was named, with line and column; it never
/// quotes the text, which may hold a secret.
class JsonError : public Error {
public:
    JsonError(std::string_view source, int line, int column, std::string_view reason);
    const char* Kind() const override { return "JsonException"; }
    int Line() const { return _line; }
    int Column() const { return _column; }

private:
    int _line, _column;
};

enum class JsonKind {
    Absent,   // what a scalar has under any key: no node at all
    Missing,  // what an object has under a key that it lacks, an array under any key
    Null,
    Boolean,
    Number,
    Text,
    Array,
    Object
};

/// One node of a JSON document, with all that is below it. Reading never fails for what isn't there:
///
///     int port = answer["socket_server"]["port"].Int();  // 0 if either is missing
///     for (const Json& item : answer["items"].Items()) ...
///     for (const auto& [name, value] : item["parameters"].Members()) ...
///
/// Members keep the order in which they were first set; one that a text gives twice has its last value.
/// A node behaves as a value: copies are cheap (they share what is below until one of them changes) and
/// independent of each other. What an index or a view refers to lives as long as the node that was asked.
class Json {
public:
    struct Member;

    /// A node that isn't there; the first Set makes it an object, the first Add an array.
    Json() = default;
    Json(std::string text) : _value(std::move(text)) {}
    Json(std::string_view text) : _value(std::string(text)) {}
    Json(const char* text) : _value(std::string(text)) {}
    /// Enumerations travel as numbers.
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number> || std::is_enum_v<Number>>>
    Json(Number value) {
        if constexpr (std::same_as<Number, bool>) {
            _value = value;
        } else if constexpr (std::floating_point<Number>) {
            SetFraction(value);
        } else {
            _value = int64_t(value);
        }
    }
    static Json Null();
    static Json Array(std::vector<Json> items = {});
    static Json Object(std::initializer_list<Member> members = {});

    /// Throws JsonError. `source` is a file's name or the like, for the message.
    static Json Parse(std::string_view text, std::string_view source = {});
    /// Compact: no blanks, members in their order.
    std::string ToString() const;

    JsonKind Kind() const;
    /// True for null, for a missing member and for no node at all.
    bool IsNone() const { return Kind() <= JsonKind::Null; }
    bool IsNumber() const { return Kind() == JsonKind::Number; }
    bool IsText() const { return Kind() == JsonKind::Text; }
    bool IsArray() const { return Kind() == JsonKind::Array; }
    bool IsObject() const { return Kind() == JsonKind::Object; }

    const Json& operator[](std::string_view key) const;
    /// The element of an array or the member of an object at that position.
    const Json& operator[](int position) const;
    bool Has(std::string_view key) const { return (*this)[key].Kind() > JsonKind::Missing; }

    /// Elements of an array or members of an object; 0 for everything else.
    int Count() const;
    /// Empty for what isn't an array.
    std::span<const Json> Items() const;
    /// Empty for what isn't an object.
    std::span<const Member> Members() const;

    /// Numbers are read from numbers and from texts that hold one, fractions cut off for the integers;
    /// what isn't there reads as 0, false or no text. Anything else throws InvalidCastError, as does a
    /// number too large for its type.
    bool Bool() const;
    int32_t Int() const;
    int64_t Long() const;
    float Float() const;
    double Double() const;
    /// The text, or a scalar written as one; null gives "null", arrays and objects give no text.
    std::string Text() const;
    /// {"x", "y", "z"} or three numbers in an array; anything else gives zero.
    Vector3 Vector() const;
    /// True for a text node with exactly this text; never makes a copy.
    bool Is(std::string_view text) const;

    /// Adds the member at the end, or changes it where it stands. Returns this node, to set the next.
    Json& Set(std::string_view key, Json value);
    Json& Add(Json value);

    /// Same content; members must stand in the same order. Integers and fractions compare by value.
    bool operator==(const Json& other) const;

private:
    using ItemList = std::vector<Json>;
    using MemberList = std::vector<Member>;

    struct Nothing {};
    constexpr Json(Nothing, JsonKind kind) : _value(kind) {}
    void SetFraction(double value) { _value = value; }
    void SetFraction(float value);
    template <class Number>
    Number ToNumber(const char* type) const;
    void WriteTo(std::string& out) const;

    /// A kind stands for itself where there is no value.
    std::variant<JsonKind, bool, int64_t, double, std::string, std::shared_ptr<ItemList>, std::shared_ptr<MemberList>>
        _value;

    static const Json AbsentNode, MissingNode;

    friend class JsonTreeBuilder;
};

struct Json::Member {
    std::string key;
    Json value;
};

}  // namespace Kite
