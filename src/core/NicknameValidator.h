#pragma once

#include <string_view>

#include "core/Namespaces.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::UI {

/// Whether players may be called so.
class NicknameValidator {
public:
    // In 16-bit units: a sign from outside the basic plane, such as an emoji, counts twice.
    static constexpr int MIN_NICKNAME_LENGTH = 3;
    static constexpr int MAX_NICKNAME_LENGTH = 12;

    enum class ValidationResult { Valid, TooShort, TooLong };

    ValidationResult ValidateNickname(std::string_view nickname) const {
        int length = Utf16Length(nickname);
        if (length < MIN_NICKNAME_LENGTH) return ValidationResult::TooShort;
        return length > MAX_NICKNAME_LENGTH ? ValidationResult::TooLong : ValidationResult::Valid;
    }
};

}  // namespace Corvane::Falvora::UI
