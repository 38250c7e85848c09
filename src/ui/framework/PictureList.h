#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::UI {

/// Pictures that are found by their names. Files list them, or name whole folders, whose pictures are sorted by name:
/// "ui/shop/*, ui/icons/Lock". Each is read when it is first wanted.
class PictureList {
public:
    /// Lists in the settings ignore the case of names, but for cosmetics.
    enum class Case { Ignored, Counts };

    /// None if there is no such picture.
    SpriteRef Find(std::string_view name, Case nameCase = Case::Ignored) const;
    SpriteRef At(int index) const;
    int Count() const { return int(_entries.size()); }

    void ReadFrom(std::string_view text, FieldReader& reader);

private:
    struct Entry {
        std::string path, name;
    };

    std::vector<Entry> _entries;
    mutable int _lastFound = -1;  // many ask for the same picture several times in a row
};

}  // namespace Corvane::Falvora::UI
