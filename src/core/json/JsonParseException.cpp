/*
 * Composes the messages of a mapping failure: the code, the reason and, if a node was given, its
 * JSON cut to a readable length.
 */
#include "core/json/JsonParseException.h"

namespace Corvane::Falvora {

/// How much of the offending JSON a message shows.
static constexpr size_t ShownJsonLength = 1200;

std::string JsonParseException::CodeMessage(int code) {
    return "JSON_D_ERR_CODE: " + std::to_string(code);
}

static std::string DescribeJsonFailure(const std::string& baseMessage, const Json& node) {
    if (node.IsNone()) return baseMessage;
    std::string text = node.ToString();
    if (text.size() > ShownJsonLength) {
        // If the first byte to be cut continues a UTF-8 character, the cut moves back to where
        // that character starts: a two-byte one at 1199 leaves 1199 bytes.
        size_t length = ShownJsonLength;
        while ((text[length] & 0xC0) == 0x80) length--;  // not within a character
        text.resize(length);
        text += "\r\n[custom crop message(more " + std::to_string(ShownJsonLength) + " symbols)...]";
    }
    return baseMessage + "\nJSON: " + text;
}

JsonParseException::JsonParseException(int code, std::string_view message, const Json& node)
    : Error(DescribeJsonFailure(CodeMessage(code) + "\r\n" + std::string(message), node)),
      _errorCode(code),
      _baseMessage(CodeMessage(code) + "\r\n" + std::string(message)) {}

}  // namespace Corvane::Falvora
