#pragma once

#include <string>
#include <string_view>

#include "engine/base/Crypto.h"

namespace Corvane::Falvora::SHA1Utilities {

/// 40 lower-case digits.
inline std::string SHA1HashStringForUTF8String(std::string_view text) {
    return Kite::ToHex(Kite::Sha1(Kite::BytesOf(text)));
}
inline std::string HexStringFromBytes(Kite::ByteView bytes) {
    return Kite::ToHex(bytes);
}

}  // namespace Corvane::Falvora::SHA1Utilities
