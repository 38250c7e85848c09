#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <future>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace Kite {

/// Settings and flags that survive the run, by key. A text is on the disk when its call returns, for what has been paid
/// may hang on it. All else is written at once, too, but nobody waits: a slow disk would hold up a flight. Fractions,
/// which a slider may change in every frame, follow once a second, and so does what the disk has refused, as soon as it
/// can; if the folder then turns out to hold a file that could not be read before, that one counts. A damaged file is
/// replaced by the one before it, which lacks only the last change. Not for secrets: see ProtectedStorage.
class Preferences {
public:
    explicit Preferences(const std::filesystem::path& folder);
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    bool Has(std::string_view key) const { return _entries.contains(key); }
    /// The default also stands for an entry of another type.
    int32_t GetInt(std::string_view key, int32_t defaultValue = 0) const;
    float GetFloat(std::string_view key, float defaultValue = 0) const;
    std::string GetString(std::string_view key, std::string_view defaultValue = {}) const;

    void SetInt(std::string_view key, int32_t value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string_view value);
    void Delete(std::string_view key);

    /// In every frame.
    void WriteIfDue();
    /// Returns when the disk has everything, for whoever may not come back.
    void WriteAll();

private:
    bool Load(const std::filesystem::path& path);
    template <class Number>
    Number GetNumber(std::string_view key, Number defaultValue, Number (Json::*read)() const) const;
    /// False if that is its value already.
    bool Replace(std::string_view key, Json value);
    void WriteSoon();
    void BeginWriting();
    void FinishWriting();

    std::filesystem::path _path;
    std::map<std::string, Json, std::less<>> _entries;
    bool _isNew = false;  // nothing could be read, nor written yet
    bool _isPreviousNeeded = false;
    bool _isBehind = false;  // the file
    std::chrono::steady_clock::time_point _dueAt;
    std::future<bool> _writing;  // by another thread, one after the other; false if the disk refuses
};

}  // namespace Kite
