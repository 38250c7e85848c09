#include "engine/keeping/ProtectedStorage.h"

#include <algorithm>
#include <vector>

#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/keeping/KeptFile.h"

namespace Kite {

ProtectedStorage::ProtectedStorage(const std::filesystem::path& folder)
    : _path(folder / "protected"), _keyPath(folder / "protected.key") {
    if (LoadKey()) {
        LoadEntries();
    } else {
        FillWithSecureRandom(_key);
        ReplaceFile(_keyPath, {reinterpret_cast<const char*>(_key.data()), _key.size()});
    }
}

bool ProtectedStorage::LoadKey() {
    auto bytes = ReadFile(_keyPath);
    if (!bytes || bytes->size() != _key.size()) return false;
    std::ranges::copy(*bytes, _key.begin());
    return true;
}

void ProtectedStorage::LoadEntries() {
    auto sealed = ReadFile(_path);
    if (!sealed) return;
    ByteView bytes = BytesOf(*sealed);
    size_t nonceLength = std::min(bytes.size(), SecretBox::NonceLength);
    ByteView nonce = bytes.first(nonceLength), box = bytes.subspan(nonceLength);
    std::string text(box.size() - std::min(box.size(), SecretBox::AuthenticatorLength), '\0');
    std::span<uint8_t> target(reinterpret_cast<uint8_t*>(text.data()), text.size());
    if (nonceLength == SecretBox::NonceLength && SecretBox::Open(box, nonce, _key, target)) {
        _entries = Json::Parse(text);
    } else {
        Log::Error("The protected storage is damaged or was sealed with another key; it starts empty");
    }
}

std::optional<std::string> ProtectedStorage::Read(std::string_view key) const {
    if (!Has(key)) return std::nullopt;
    return _entries[key].Text();
}

void ProtectedStorage::Store(std::string_view key, std::string_view text) {
    _entries.Set(key, text);
    Write();
}

void ProtectedStorage::Delete(std::string_view key) {
    if (!Has(key)) return;
    Json others = Json::Object();
    for (const auto& [name, value] : _entries.Members()) {
        if (name != key) others.Set(name, value);
    }
    _entries = others;
    Write();
}

void ProtectedStorage::Write() {
    std::string text = _entries.ToString();
    std::vector<uint8_t> sealed(SecretBox::NonceLength + SecretBox::AuthenticatorLength + text.size());
    std::span<uint8_t> nonce(sealed.data(), SecretBox::NonceLength);
    FillWithSecureRandom(nonce);
    SecretBox::Seal(BytesOf(text), nonce, _key, std::span(sealed).subspan(SecretBox::NonceLength));
    ReplaceFile(_path, {reinterpret_cast<const char*>(sealed.data()), sealed.size()});
}

}  // namespace Kite
