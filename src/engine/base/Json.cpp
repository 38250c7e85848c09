/*
 * Parses, holds, edits and writes JSON documents. Parse feeds the nlohmann parser's events to a
 * builder, which keeps a stack of open arrays and objects and hands each finished one to its
 * parent. A node holds a scalar directly and its children through a shared pointer; copies share
 * them, and Set and Add clone the list first if another node holds it too. Lookups that find
 * nothing return one of two constant nodes, so chained reads need no checks, and the number
 * readers turn those into 0. Writing walks the same tree recursively.
 */
#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/base/Text.h"

namespace Kite {

namespace {

/// Deeper documents are refused: what walks a tree here calls itself for every level.
constexpr size_t MaximumJsonDepth = 128;

std::string DescribeJsonError(std::string_view source, int line, int column, std::string_view reason) {
    std::string text(source.empty() ? "JSON" : source);
    if (line > 0) text.append(", line " + std::to_string(line) + ", column " + std::to_string(column));
    return text.append(": ").append(reason);
}

/// The library's text without its own heading and without the piece of the document that it quotes.
std::string_view PlainReason(std::string_view text) {
    // The tail must go first: it holds a ": " of its own, which in a text without a heading would
    // pass for the heading's end and leave just the quoted piece.
    if (size_t quote = text.find("; last read"); quote != text.npos) text = text.substr(0, quote);
    if (size_t heading = text.find(": "); heading != text.npos) text = text.substr(heading + 2);
    return text;
}

template <class Number>
void AppendNumber(std::string& out, Number value) {
    // Room for the shortest text that reads back as the same number: at most 20 characters for an
    // int64_t and 24 for a double. 2.0 comes out as "2", so parsing it again gives an integer.
    char digits[32];
    out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

void AppendQuoted(std::string& out, std::string_view text) {
    out += '"';
    while (!text.empty()) {
        unsigned char c = text[0];
        if (c >= 0x80) {  // what isn't valid would make the whole document unreadable
            // TakeCodePoint has to shorten the text, or the loop would never end.
            AppendCodePoint(out, TakeCodePoint(text));
            continue;
        }
        text.remove_prefix(1);
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (c < 0x20) {
                    out += c < 0x10 ? "\\u000" : "\\u001";
                    out += "0123456789abcdef"[c & 15];
                } else {
                    out += static_cast<char>(c);
                }
        }
    }
    out += '"';
}

}  // namespace

JsonError::JsonError(std::string_view source, int line, int column, std::string_view reason)
    : Error(DescribeJsonError(source, line, column, reason)), _line(line), _column(column) {}

/// Takes the parser's events and builds the tree from them.
class JsonTreeBuilder {
public:
    JsonTreeBuilder(std::string_view text, std::string_view source) : _text(text), _source(source) {}

    Json TakeResult() { return std::move(_result); }

    bool null() { return Put(Json::Null()); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(int64_t value) { return Put(value); }
    bool number_unsigned(uint64_t value) {
        // 9223372036854775807 still fits int64_t; one more becomes a double, and numbers of that
        // size may lose their last digits.
        return value > uint64_t(std::numeric_limits<int64_t>::max()) ? Put(double(value)) : Put(int64_t(value));
    }
    bool number_float(double value, const std::string&) { return Put(value); }
    bool string(std::string& value) { return Put(std::move(value)); }
    bool binary(std::vector<uint8_t>&) { return false; }
    bool key(std::string& name) {
        // The value stays Absent until the next Put fills it; for a nested object or array that is
        // when it closes.
        _open.back().members.push_back({std::move(name), Json()});
        return true;
    }
    bool start_object(size_t) { return Open(true); }
    bool start_array(size_t) { return Open(false); }
    bool end_object() {
        Json object;
        KeepLastOfEach(_open.back().members);
        object._value = std::make_shared<Json::MemberList>(std::move(_open.back().members));
        // The node must leave the stack before Put, which takes the top for the parent.
        _open.pop_back();
        return Put(std::move(object));
    }
    bool end_array() {
        Json array;
        array._value = std::make_shared<Json::ItemList>(std::move(_open.back().items));
        _open.pop_back();
        return Put(std::move(array));
    }
    bool parse_error(size_t position, const std::string&, const nlohmann::detail::exception& error) {
        Fail(position, PlainReason(error.what()));
    }

private:
    struct OpenNode {
        bool isObject;
        Json::ItemList items;
        Json::MemberList members;
    };

    // Hands a finished value to the innermost open node: to the member that key() added last, or
    // to the end of the array. With nothing open, the value is the document itself.
    bool Put(Json value) {
        if (_open.empty()) {
            _result = std::move(value);
        } else if (_open.back().isObject) {
            _open.back().members.back().value = std::move(value);
        } else {
            _open.back().items.push_back(std::move(value));
        }
        return true;
    }

    bool Open(bool isObject) {
        // 128 levels may be open at once; the 129th is refused, without a line or column.
        if (_open.size() == MaximumJsonDepth) throw JsonError(_source, 0, 0, "nested too deeply");
        _open.push_back({isObject, {}, {}});
        return true;
    }

    // Leaves each key once, at its first place with its last value: {"a":1,"b":2,"a":3} becomes
    // {"a":3,"b":2}. Up to 16 members are compared pair by pair, and the table is filled only if
    // that finds a repetition; larger objects go to the table at once.
    static void KeepLastOfEach(Json::MemberList& members) {
        std::unordered_map<std::string_view, size_t> places;
        bool isRepeated = false;
        if (members.size() <= 16) {  // nearly all; not worth a table
            for (size_t i = 1; i < members.size() && !isRepeated; i++) {
                for (size_t k = 0; k < i && !isRepeated; k++) isRepeated = members[i].key == members[k].key;
            }
            if (!isRepeated) return;
        }
        for (size_t i = 0; i < members.size(); i++) {
            auto [place, isNew] = places.try_emplace(members[i].key, i);
            if (isNew) continue;
            members[place->second].value = std::move(members[i].value);
            // Absent marks the repetition for removal. No parsed value has that kind, a null being
            // Null, so nothing else is erased.
            members[i].value = Json();
            isRepeated = true;
        }
        // Moves members about, so the table's views of their keys must not be used from here on.
        if (isRepeated) std::erase_if(members, [](auto& member) { return member.value.Kind() == JsonKind::Absent; });
    }

    [[noreturn]] void Fail(size_t position, std::string_view reason) {
        std::string_view before = _text.substr(0, position > 0 ? position - 1 : 0);
        int line = 1 + int(std::count(before.begin(), before.end(), '\n'));
        size_t lineStart = before.rfind('\n') + 1;  // npos + 1 is 0
        throw JsonError(_source, line, int(before.size() - lineStart) + 1, reason);
    }

    std::string_view _text, _source;
    std::vector<OpenNode> _open;
    Json _result;
};

Json Json::Parse(std::string_view text, std::string_view source) {
    JsonTreeBuilder builder(text, source);
    // The returned flag needs no check, since a syntax error leaves through Fail as a JsonError.
    nlohmann::json::sax_parse(text.begin(), text.end(), &builder);
    return builder.TakeResult();
}

// Constant initialisation makes both nodes ready before the constructors of other statics run, so
// even those can look up keys.
constinit const Json Json::AbsentNode(Nothing(), JsonKind::Absent);
constinit const Json Json::MissingNode(Nothing(), JsonKind::Missing);

Json Json::Null() {
    return Json(Nothing(), JsonKind::Null);
}

Json Json::Array(std::vector<Json> items) {
    Json array;
    array._value = std::make_shared<ItemList>(std::move(items));
    return array;
}

Json Json::Object(std::initializer_list<Member> members) {
    Json object;
    object._value = std::make_shared<MemberList>();
    // Going through Set gives a repeated key its last value, as in Parse.
    for (const Member& member : members) object.Set(member.key, member.value);
    return object;
}

// Plain widening would turn 0.1f into 0.10000000149011612.
void Json::SetFraction(float value) {
    _value = WidenDecimal(value);
}  // 0.1f is written as 0.1

JsonKind Json::Kind() const {
    // Must follow the order of the variant's alternatives, of which two are numbers. The first
    // entry is never read, as a stored JsonKind answers for itself.
    constexpr JsonKind ByIndex[] = {JsonKind::Absent, JsonKind::Boolean, JsonKind::Number, JsonKind::Number,
                                    JsonKind::Text,   JsonKind::Array,   JsonKind::Object};
    auto* nothing = std::get_if<JsonKind>(&_value);
    return nothing ? *nothing : ByIndex[_value.index()];
}

// Compares the keys one after the other. The kind of an empty answer survives a chain: ["a"]["b"]
// gives Missing on an empty object, but Absent on {"a":5}, because there a scalar was asked for
// "b".
const Json& Json::operator[](std::string_view key) const {
    if (auto* members = std::get_if<std::shared_ptr<MemberList>>(&_value)) {
        for (const Member& member : **members) {
            if (member.key == key) return member.value;
        }
        return MissingNode;
    }
    return IsArray() || Kind() == JsonKind::Missing ? MissingNode : AbsentNode;
}

const Json& Json::operator[](int position) const {
    // A scalar counts 0 elements, so no position passes this test for it.
    if (position >= 0 && position < Count()) return IsArray() ? Items()[position] : Members()[position].value;
    return IsArray() || IsObject() || Kind() == JsonKind::Missing ? MissingNode : AbsentNode;
}

int Json::Count() const {
    // At least one of the two is empty, so the sum is the size of the other.
    return int(Items().size() + Members().size());
}

std::span<const Json> Json::Items() const {
    auto* items = std::get_if<std::shared_ptr<ItemList>>(&_value);
    return items ? std::span<const Json>(**items) : std::span<const Json>();
}

std::span<const Json::Member> Json::Members() const {
    auto* members = std::get_if<std::shared_ptr<MemberList>>(&_value);
    return members ? std::span<const Member>(**members) : std::span<const Member>();
}

// Booleans, arrays and objects are refused here, so Int() on true throws. The type's name serves
// the message only.
template <class Number>
Number Json::ToNumber(const char* type) const {
    auto fail = [&](const char* reason) { throw InvalidCastError(std::string(reason) + type); };
    auto fromFraction = [&](double value) {
        if constexpr (std::integral<Number>) {
            // The upper limit itself may round up to the first number that no longer fits.
            constexpr double Limit = double(std::numeric_limits<Number>::max() / 2 + 1) * 2;
            // Cutting before the test lets 2147483647.9 pass as 2147483647.
            value = std::trunc(value);
            // For int32_t the limit is (2147483647 / 2 + 1) * 2 = 2147483648, exact as a double;
            // it is itself too large, while its negative still fits. Written as a negation, the
            // test also refuses NaN.
            if (!(value >= -Limit && value < Limit)) fail("The number is too large for ");
        } else if (std::isfinite(value) && std::abs(value) > std::numeric_limits<Number>::max()) {
            // 1e39 is refused as a float, while infinity and NaN pass through.
            fail("The number is too large for ");
        }
        return static_cast<Number>(value);
    };
    auto fromInteger = [&](int64_t value) {
        if constexpr (std::integral<Number>) {
            if (!std::in_range<Number>(value)) fail("The number is too large for ");
        }
        return static_cast<Number>(value);
    };

    if (IsNone()) return 0;
    if (auto* integer = std::get_if<int64_t>(&_value)) return fromInteger(*integer);
    if (auto* fraction = std::get_if<double>(&_value)) return fromFraction(*fraction);
    if (auto* text = std::get_if<std::string>(&_value)) {
        // Whole numbers are tried first because a detour through double would turn
        // 9007199254740993 into 9007199254740992.
        if (auto integer = ParseNumber<int64_t>(*text)) return fromInteger(*integer);
        if (auto fraction = ParseNumber<double>(*text)) return fromFraction(*fraction);
        fail("The text is not a number, and can't be read as ");
    }
    fail("Only a number or a text with one can be read as ");
    return 0;
}

bool Json::Bool() const {
    if (auto* value = std::get_if<bool>(&_value)) return *value;
    if (Is("true")) return true;
    if (Is("false")) return false;
    // Read as a double so that 0.5 counts as true; an integer would cut it to 0.
    return ToNumber<double>("Boolean") != 0;
}

int32_t Json::Int() const {
    return ToNumber<int32_t>("Int32");
}
int64_t Json::Long() const {
    return ToNumber<int64_t>("Int64");
}
float Json::Float() const {
    return ToNumber<float>("Single");
}
double Json::Double() const {
    return ToNumber<double>("Double");
}

std::string Json::Text() const {
    if (auto* text = std::get_if<std::string>(&_value)) return *text;
    // Below Null stand Absent and Missing, which have no text; null itself goes on to ToString.
    if (IsArray() || IsObject() || Kind() < JsonKind::Null) return {};
    return ToString();
}

Vector3 Json::Vector() const {
    // A missing component reads as 0, but one of an unfitting kind, such as a boolean, makes Float
    // throw.
    if (IsObject()) return {(*this)["x"].Float(), (*this)["y"].Float(), (*this)["z"].Float()};
    if (IsArray() && Count() == 3) return {(*this)[0].Float(), (*this)[1].Float(), (*this)[2].Float()};
    return {};
}

bool Json::Is(std::string_view text) const {
    auto* own = std::get_if<std::string>(&_value);
    return own && *own == text;
}

Json& Json::Set(std::string_view key, Json value) {
    // Null becomes an object too, not just a node that isn't there.
    if (IsNone()) _value = std::make_shared<MemberList>();
    auto* members = std::get_if<std::shared_ptr<MemberList>>(&_value);
    if (!members) throw InvalidOperationError("Only an object takes members");
    // Clones this level only; the children's own lists stay shared. Since the value arrives as a
    // copy and counts as a holder, node.Set("self", node) clones as well and can't form a cycle.
    if (members->use_count() > 1) *members = std::make_shared<MemberList>(**members);
    for (Member& member : **members) {
        if (member.key != key) continue;
        member.value = std::move(value);
        return *this;
    }
    (*members)->push_back({std::string(key), std::move(value)});
    return *this;
}

// Follows the same steps as Set. Growing the list may move its elements, so references and spans
// taken from this node earlier must not be used afterwards.
Json& Json::Add(Json value) {
    if (IsNone()) _value = std::make_shared<ItemList>();
    auto* items = std::get_if<std::shared_ptr<ItemList>>(&_value);
    if (!items) throw InvalidOperationError("Only an array takes elements");
    if (items->use_count() > 1) *items = std::make_shared<ItemList>(**items);
    (*items)->push_back(std::move(value));
    return *this;
}

bool Json::operator==(const Json& other) const {
    // Absent, Missing and Null differ from one another; two nodes of the same such kind reach the
    // last comparison with empty spans and are equal.
    if (Kind() != other.Kind()) return false;
    // Lets 1 equal 1.0, which are held as different alternatives.
    if (IsNumber() && _value.index() != other._value.index()) return Double() == other.Double();
    // From here on both sides hold the same alternative, so std::get can't throw.
    if (auto* value = std::get_if<bool>(&_value)) return *value == std::get<bool>(other._value);
    if (auto* value = std::get_if<int64_t>(&_value)) return *value == std::get<int64_t>(other._value);
    if (auto* value = std::get_if<double>(&_value)) return *value == std::get<double>(other._value);
    if (IsText()) return other.Is(std::get<std::string>(_value));
    return std::ranges::equal(Items(), other.Items()) &&
           std::ranges::equal(Members(), other.Members(),
                              [](const Member& a, const Member& b) { return a.key == b.key && a.value == b.value; });
}

std::string Json::ToString() const {
    std::string out;
    WriteTo(out);
    return out;
}

void Json::WriteTo(std::string& out) const {
    if (auto* value = std::get_if<bool>(&_value)) {
        out += *value ? "true" : "false";
    } else if (auto* integer = std::get_if<int64_t>(&_value)) {
        AppendNumber(out, *integer);
    } else if (auto* fraction = std::get_if<double>(&_value); fraction && std::isfinite(*fraction)) {
        AppendNumber(out, *fraction);
    } else if (auto* text = std::get_if<std::string>(&_value)) {
        AppendQuoted(out, *text);
    } else if (IsArray()) {
        out += '[';
        for (const Json& item : Items()) {
            // The address tells the first element, which takes no comma.
            if (&item != Items().data()) out += ',';
            item.WriteTo(out);
        }
        out += ']';
    } else if (IsObject()) {
        out += '{';
        for (const Member& member : Members()) {
            if (&member != Members().data()) out += ',';
            AppendQuoted(out, member.key);
            out += ':';
            member.value.WriteTo(out);
        }
        out += '}';
    } else {
        // Reached by the three kinds without a value, and by infinity and NaN, which JSON can't
        // express.
        out += "null";
    }
}

}  // namespace Kite
