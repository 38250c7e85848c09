#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace Kite {

/// A text that is compared as a number: names of input axes, animator and mixer
/// parameters, states and operations. Making one from a text looks it up in a
/// table, so keep what is used in every frame in a constant:
///     static const NameId Selected{"Selected"};
/// A call for once may pass the text itself.
class NameId {
public:
    NameId() = default;
    NameId(std::string_view text);
    NameId(const char* text) : NameId(std::string_view(text)) {}
    NameId(const std::string& text) : NameId(std::string_view(text)) {}

    static NameId Parse(std::string_view text) { return text; }

    const std::string& Text() const;
    bool IsEmpty() const { return _id == 0; }
    std::uint32_t Id() const { return _id; }
    bool operator==(const NameId&) const = default;

private:
    std::uint32_t _id = 0;  // 0: the empty text
};

}  // namespace Kite

template <>
struct std::hash<Kite::NameId> {
    std::size_t operator()(const Kite::NameId& name) const noexcept { return name.Id(); }
};
