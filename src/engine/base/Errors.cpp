/*
 * Composes the messages of the range, index and key errors and finds the kind's name for a caught
 * exception.
 */
#include "engine/base/Errors.h"

namespace Kite {

static std::string DescribeRange(std::string_view parameter, std::string_view value) {
    std::string text = "Specified argument was out of the range of valid values.";
    text.append(" Parameter name: ").append(parameter);
    // An empty value counts as not given, and the message then ends with the parameter's name.
    if (!value.empty()) text.append(" Actual value was ").append(value).append(".");
    return text;
}

ArgumentOutOfRangeError::ArgumentOutOfRangeError(std::string_view parameter, std::string_view value)
    : ArgumentError(DescribeRange(parameter, value)), _parameter(parameter) {}

IndexOutOfRangeError::IndexOutOfRangeError(std::string_view text) : Error(std::string(text)) {}

KeyNotFoundError::KeyNotFoundError(std::string_view text) : Error(std::string(text)) {}

const char* KindOf(const std::exception& error) {
    // An exception from outside the Error family, such as std::bad_alloc, gives null here.
    auto* own = dynamic_cast<const Error*>(&error);
    return own ? own->Kind() : "Exception";
}

}  // namespace Kite
