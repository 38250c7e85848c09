#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Kite {

using ByteView = std::span<const std::uint8_t>;

/// The bytes of a text, as the functions below want them.
inline ByteView BytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

/// Unpredictable bytes, for keys and nonces. For dice see Random.
void FillWithSecureRandom(std::span<std::uint8_t> target);

/// XSalsa20-Poly1305 in its combined form: the authenticator, then the ciphertext.
/// A nonce must never serve twice under one key.
namespace SecretBox {

inline constexpr std::size_t KeyLength = 32;
inline constexpr std::size_t NonceLength = 24;
inline constexpr std::size_t AuthenticatorLength = 16;

/// `box` is longer than `text` by the authenticator.
void Seal(ByteView text, ByteView nonce, ByteView key, std::span<std::uint8_t> box);

/// `text` is shorter than `box` by the authenticator. False, and nothing to read,
/// if the box is too short, was changed or was sealed with another key.
bool Open(ByteView box, ByteView nonce, ByteView key, std::span<std::uint8_t> text);

}  // namespace SecretBox

std::string ToBase64(ByteView bytes);
/// None if the text is not padded base64; blanks and line breaks are passed over.
std::optional<std::vector<std::uint8_t>> FromBase64(std::string_view text);

/// Two lower-case digits for each byte.
std::string ToHex(ByteView bytes);

std::array<std::uint8_t, 20> Sha1(ByteView bytes);
std::array<std::uint8_t, 64> Sha512(ByteView bytes);

}  // namespace Kite
