/*
 * Checks the digests, Base64 and SecretBox against known results and by undoing what was done.
 * Seal and Open write into buffers that the caller has sized: a box is longer than its text by
 * SecretBox::AuthenticatorLength, and that part stands in front.
 */
#include "engine/base/Crypto.h"

#include <gtest/gtest.h>

#include "engine/base/Errors.h"

using namespace Kite;

TEST(Crypto, DigestsMatchThePublishedExamples) {
    EXPECT_EQ(ToHex(Sha1(BytesOf(""))), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
    EXPECT_EQ(ToHex(Sha1(BytesOf("abc"))), "a9993e364706816aba3e25717850c26c9cd0d89d");
    // 56 letters leave no room in a block of 64 bytes for the end mark and the 8 bytes of length,
    // so the padding needs a second block.
    EXPECT_EQ(ToHex(Sha1(BytesOf("abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq"))),
              "84983e441c3bd26ebaae4aa1f95129e5e54670f1");
    EXPECT_EQ(ToHex(Sha1(BytesOf(std::string(1'000'000, 'a')))), "34aa973cd4c4daa4f61eeb2bdbad27316534016f");
    EXPECT_EQ(ToHex(Sha512(BytesOf("abc"))),
              "ddaf35a193617abacc417349ae20413112e6fa4e89a97ea20a9eeee64b55d39a"
              "2192992a274fc1a836ba3c23a3feebbd454d4423643ce80e2a9ac94fa54ca49f");
}

TEST(Crypto, Base64KeepsEveryLengthAndRefusesWhatIsNot) {
    EXPECT_EQ(ToBase64(BytesOf("")), "");
    EXPECT_EQ(ToBase64(BytesOf("fo")), "Zm8=");
    // Five bytes leave two for the last group, hence three characters and one "=". The byte ff
    // must not be taken as a negative char.
    EXPECT_EQ(ToBase64(BytesOf("foob\xff")), "Zm9vYv8=");

    // Lengths 0 to 99 cover each remainder of a division by 3. The empty text comes back as an
    // empty result, which is not a refusal.
    std::vector<std::uint8_t> bytes;
    for (int i = 0; i < 100; i++) {
        EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
        bytes.push_back(std::uint8_t(i * 37));
    }
    // Line breaks within the text are skipped.
    EXPECT_EQ(FromBase64("Zm9v\r\nYg=="), (std::vector<std::uint8_t>{'f', 'o', 'o', 'b'}));
    // In turn: missing padding, a foreign character, text after the padding, and padding alone.
    for (const char* wrong : {"Zm8", "Zm8*", "Zm8=x", "="}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
}

TEST(SecretBox, OpensOnlyWithItsKeyAndUnchanged) {
    std::vector<std::uint8_t> key(SecretBox::KeyLength), nonce(SecretBox::NonceLength);
    FillWithSecureRandom(key);
    FillWithSecureRandom(nonce);
    std::string text = "three aircraft";
    std::vector<std::uint8_t> box(text.size() + SecretBox::AuthenticatorLength), opened(text.size());

    SecretBox::Seal(BytesOf(text), nonce, key, box);
    ASSERT_TRUE(SecretBox::Open(box, nonce, key, opened));
    EXPECT_EQ(std::string(opened.begin(), opened.end()), text);

    // The last byte belongs to the sealed text, so this shows that a single changed bit there is
    // noticed. It is put back before the key is changed, so that each refusal has one cause.
    box.back() ^= 1;
    EXPECT_FALSE(SecretBox::Open(box, nonce, key, opened));
    box.back() ^= 1;
    key[0] ^= 1;
    EXPECT_FALSE(SecretBox::Open(box, nonce, key, opened));
    // A box too short for its authenticator is refused like a forged one, but a key of the wrong
    // length throws.
    EXPECT_FALSE(SecretBox::Open({box.data(), 15}, nonce, key, {}));
    EXPECT_THROW(SecretBox::Open(box, nonce, {key.data(), 31}, opened), ArgumentError);
}

/// The published example of the construction, so that other programs can open what we seal.
TEST(SecretBox, PutsTheAuthenticatorFirst) {
    auto bytes = [](std::string_view hex) {
        std::vector<std::uint8_t> result;
        for (std::size_t i = 0; i < hex.size(); i += 2) {
            result.push_back(std::uint8_t(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
        }
        return result;
    };
    auto key = bytes("1b27556473e985d462cd51197a9a46c76009549eac6474f206c4ee0844f68389");
    auto nonce = bytes("69696ee955b62b73cd62bda875fc73d68219e0036b7a0b37");
    auto text = bytes(
        "be075fc53c81f2d5cf141316ebeb0c7b5228c52a4c62cbd44b66849b64244ffce5ecbaaf33bd751a1ac728d45e6c6129"
        "6cdc3c01233561f41db66cce314adb310e3be8250c46f06dceea3a7fa1348057e2f6556ad6b1318a024a838f21af1fde"
        "048977eb48f59ffd4924ca1c60902e52f0a089bc76897040e082f937763848645e0705");
    std::vector<std::uint8_t> box(text.size() + SecretBox::AuthenticatorLength);
    SecretBox::Seal(text, nonce, key, box);
    // 64 hex digits are the first 32 bytes: the authenticator and the start of the sealed text,
    // which proves their order.
    EXPECT_EQ(ToHex(box).substr(0, 64), "f3ffc7703f9400e52a7dfb4b3d3305d98e993b9f48681273c29650ba32fc76ce");
}
