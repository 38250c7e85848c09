#include "engine/base/Crypto.h"

#include <sodium.h>

#include <algorithm>
#include <bit>

#include "engine/base/Errors.h"

namespace Kite {

static_assert(SecretBox::KeyLength == crypto_secretbox_KEYBYTES);
static_assert(SecretBox::NonceLength == crypto_secretbox_NONCEBYTES);
static_assert(SecretBox::AuthenticatorLength == crypto_secretbox_MACBYTES);

static void EnsureSodiumIsReady() {
    static const int result = sodium_init();
    if (result < 0) throw InvalidOperationError("The machine has no source of secure random numbers");
}

void FillWithSecureRandom(std::span<std::uint8_t> target) {
    EnsureSodiumIsReady();
    randombytes_buf(target.data(), target.size());
}

namespace SecretBox {

static void CheckKeyAndNonce(ByteView nonce, ByteView key) {
    if (key.size() != KeyLength) throw ArgumentError("Length of key must be 32");
    if (nonce.size() != NonceLength) throw ArgumentError("Length of nonce must be 24");
}

void Seal(ByteView text, ByteView nonce, ByteView key, std::span<std::uint8_t> box) {
    CheckKeyAndNonce(nonce, key);
    if (box.size() != text.size() + AuthenticatorLength) throw ArgumentOutOfRangeError("box");
    EnsureSodiumIsReady();
    crypto_secretbox_easy(box.data(), text.data(), text.size(), nonce.data(), key.data());
}

bool Open(ByteView box, ByteView nonce, ByteView key, std::span<std::uint8_t> text) {
    CheckKeyAndNonce(nonce, key);
    if (box.size() < AuthenticatorLength) return false;
    if (text.size() != box.size() - AuthenticatorLength) throw ArgumentOutOfRangeError("text");
    EnsureSodiumIsReady();
    return crypto_secretbox_open_easy(text.data(), box.data(), box.size(), nonce.data(), key.data()) == 0;
}

}  // namespace SecretBox

std::string ToBase64(ByteView bytes) {
    std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back();  // the terminating zero
    return text;
}

std::optional<std::vector<std::uint8_t>> FromBase64(std::string_view text) {
    std::vector<std::uint8_t> bytes(text.size() / 4 * 3 + 3);
    std::size_t length = 0;
    int result = sodium_base642bin(bytes.data(), bytes.size(), text.data(), text.size(), " \t\r\n", &length, nullptr,
                                   sodium_base64_VARIANT_ORIGINAL);
    if (result != 0) return std::nullopt;
    bytes.resize(length);
    return bytes;
}

std::string ToHex(ByteView bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (std::uint8_t byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

/// All rounds over 64 bytes, as FIPS 180-4 describes them.
static void AddBlockToSha1(std::array<std::uint32_t, 5>& state, const std::uint8_t* block) {
    std::array<std::uint32_t, 80> words;
    for (int i = 0; i < 16; i++) {
        const std::uint8_t* from = block + i * 4;
        words[i] = std::uint32_t(from[0]) << 24 | std::uint32_t(from[1]) << 16 | std::uint32_t(from[2]) << 8 | from[3];
    }
    for (int i = 16; i < 80; i++) {
        words[i] = std::rotl(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);
    }

    auto [a, b, c, d, e] = state;
    for (int i = 0; i < 80; i++) {
        std::uint32_t mixed;
        if (i < 20) {
            mixed = ((b & c) | (~b & d)) + 0x5A827999;
        } else if (i < 40) {
            mixed = (b ^ c ^ d) + 0x6ED9EBA1;
        } else if (i < 60) {
            mixed = ((b & c) | (b & d) | (c & d)) + 0x8F1BBCDC;
        } else {
            mixed = (b ^ c ^ d) + 0xCA62C1D6;
        }
        std::uint32_t next = std::rotl(a, 5) + mixed + e + words[i];
        e = d;
        d = c;
        c = std::rotl(b, 30);
        b = a;
        a = next;
    }
    state[0] += a;
    state[1] += b;
    state[2] += c;
    state[3] += d;
    state[4] += e;
}

std::array<std::uint8_t, 20> Sha1(ByteView bytes) {
    std::array<std::uint32_t, 5> state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
    std::size_t whole = bytes.size() / 64 * 64;
    for (std::size_t i = 0; i < whole; i += 64) AddBlockToSha1(state, bytes.data() + i);

    // The rest, a one bit, zeros, and the length in bits at the end of the last block.
    std::array<std::uint8_t, 128> last{};
    std::size_t rest = bytes.size() - whole;
    std::copy(bytes.begin() + whole, bytes.end(), last.begin());
    last[rest] = 0x80;
    std::size_t end = rest < 56 ? 64 : 128;
    std::uint64_t bits = std::uint64_t(bytes.size()) * 8;
    for (int i = 0; i < 8; i++) last[end - 1 - i] = std::uint8_t(bits >> (8 * i));
    for (std::size_t i = 0; i < end; i += 64) AddBlockToSha1(state, last.data() + i);

    std::array<std::uint8_t, 20> digest;
    for (int i = 0; i < 20; i++) digest[i] = std::uint8_t(state[i / 4] >> (24 - i % 4 * 8));
    return digest;
}

std::array<std::uint8_t, 64> Sha512(ByteView bytes) {
    std::array<std::uint8_t, 64> digest;
    crypto_hash_sha512(digest.data(), bytes.data(), bytes.size());
    return digest;
}

}  // namespace Kite
