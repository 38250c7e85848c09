#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace Kite {

/// Settings and flags that survive the run, by key. Each change is on the disk when its call returns. A damaged
/// file is replaced by the one before it, which lacks only the last change. Not for secrets: see ProtectedStorage.
class Preferences {
public:
    explicit Preferences(const std::filesystem::path& folder);

    bool Has(std::string_view key) const { return _entries.contains(key); }
    /// The default also stands for an entry of another type.
    int32_t GetInt(std::string_view key, int32_t defaultValue = 0) const;
    float GetFloat(std::string_view key, float defaultValue = 0) const;
    std::string GetString(std::string_view key, std::string_view defaultValue = {}) const;

    void SetInt(std::string_view key, int32_t value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetString(std::string_view key, std::string_view value) { Set(key, value); }
    void Delete(std::string_view key);

private:
    bool Load(const std::filesystem::path& path);
    template <class Number>
    Number GetNumber(std::string_view key, Number defaultValue, Number (Json::*read)() const) const;
    void Set(std::string_view key, Json value);
    void Write();

    std::filesystem::path _path;
    std::map<std::string, Json, std::less<>> _entries;
    bool _isPreviousNeeded = false;
};

}  // namespace Kite
