#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Errors.h"

namespace Kite {

/// One element of a settings, scene or template file.
struct Element {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Element> children;
    std::string text;
    int line = 0;

    const std::string* Find(std::string_view attribute) const;
};

/// A fault in an authored file. The message begins with file and line.
class AssetError : public Error {
public:
    AssetError(std::string_view file, int line, std::string_view text);
    const char* Kind() const override { return "AssetError"; }
};

/// Throws AssetError if the text is not well formed. `file` is for messages.
Element ParseXml(std::string_view text, std::string_view file);

}  // namespace Kite
