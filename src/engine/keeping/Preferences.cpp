#include "engine/keeping/Preferences.h"

#include "engine/base/Log.h"
#include "engine/keeping/KeptFile.h"

namespace Kite {

Preferences::Preferences(const std::filesystem::path& folder) : _path(folder / "preferences.json") {
    if (Load(_path)) return;
    if (Load(PreviousOf(_path))) {
        Log::Warning("The preferences are restored from " + PreviousOf(_path).string());
        _isPreviousNeeded = true;
        return;
    }
    _isNew = true;
}

Preferences::~Preferences() {
    WriteAll();
}

bool Preferences::Load(const std::filesystem::path& path) {
    auto text = ReadFile(path);
    if (!text) return false;
    try {
        Json document = Json::Parse(*text, path.string());
        if (!document.IsObject()) throw JsonError(path.string(), 1, 1, "not an object");
        for (const auto& [key, value] : document.Members()) _entries[key] = value;
        return true;
    } catch (const JsonError& error) {
        Log::Error(std::string("Damaged preferences: ") + error.what());
        return false;
    }
}

template <class Number>
Number Preferences::GetNumber(std::string_view key, Number defaultValue, Number (Json::*read)() const) const {
    auto entry = _entries.find(key);
    if (entry == _entries.end() || !entry->second.IsNumber()) return defaultValue;
    try {
        return (entry->second.*read)();
    } catch (const InvalidCastError&) {
        return defaultValue;
    }
}

int32_t Preferences::GetInt(std::string_view key, int32_t defaultValue) const {
    return GetNumber(key, defaultValue, &Json::Int);
}

float Preferences::GetFloat(std::string_view key, float defaultValue) const {
    return GetNumber(key, defaultValue, &Json::Float);
}

std::string Preferences::GetString(std::string_view key, std::string_view defaultValue) const {
    auto entry = _entries.find(key);
    return entry != _entries.end() && entry->second.IsText() ? entry->second.Text() : std::string(defaultValue);
}

bool Preferences::Replace(std::string_view key, Json value) {
    auto entry = _entries.find(key);
    if (entry != _entries.end() && entry->second == value) return false;
    if (entry == _entries.end()) {
        _entries.emplace(key, std::move(value));
    } else {
        entry->second = std::move(value);
    }
    return true;
}

void Preferences::SetInt(std::string_view key, int32_t value) {
    if (Replace(key, value)) WriteSoon();
}

void Preferences::SetFloat(std::string_view key, float value) {
    _isBehind |= Replace(key, value);
    WriteIfDue();
}

void Preferences::SetString(std::string_view key, std::string_view value) {
    if (!Replace(key, value)) return;
    BeginWriting();
    FinishWriting();
}

void Preferences::Delete(std::string_view key) {
    auto entry = _entries.find(key);
    if (entry == _entries.end()) return;
    _entries.erase(entry);
    WriteSoon();
}

// ---- to the disk ----

void Preferences::WriteSoon() {
    _isBehind = true;
    _dueAt = {};
    WriteIfDue();
}

void Preferences::WriteIfDue() {
    constexpr std::chrono::seconds Pause(1);
    if (_writing.valid() && _writing.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return;
    FinishWriting();
    const auto now = std::chrono::steady_clock::now();
    if (!_isBehind || now < _dueAt) return;
    BeginWriting();
    _dueAt = now + Pause;
}

void Preferences::WriteAll() {
    FinishWriting();
    if (!_isBehind) return;
    BeginWriting();
    FinishWriting();
}

void Preferences::BeginWriting() {
    FinishWriting();
    if (_isNew && Load(_path)) Log::Warning("The preferences could not be read before now: " + _path.string());
    std::string text = "{";
    for (const auto& [key, value] : _entries) {
        text += text.size() > 1 ? ",\n" : "\n";
        text += Json(key).ToString() + ": " + value.ToString();
    }
    text += "\n}\n";
    // The copy from which everything was restored must not make way for the damaged file.
    const Previous previous = _isPreviousNeeded ? Previous::Forget : Previous::Keep;
    const auto write = [path = _path, text, previous] { return ReplaceFile(path, text, previous); };
    // Where no thread can be had, `FinishWriting` does it. The library then copies it a second time: don't move it.
    _writing = std::async(write);
    _isBehind = false;
}

void Preferences::FinishWriting() {
    constexpr std::chrono::seconds PauseAfterFailure(10);
    if (!_writing.valid()) return;
    if (_writing.get()) {
        _isPreviousNeeded = _isNew = false;
    } else {
        _isBehind = true;  // a full disk may have room again later
        _dueAt = std::chrono::steady_clock::now() + PauseAfterFailure;
    }
}

}  // namespace Kite
