#include "ui/framework/PictureList.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace Corvane::Falvora::UI {

static bool IsSameName(std::string_view a, std::string_view b, PictureList::Case nameCase) {
    if (nameCase == PictureList::Case::Counts) return a == b;
    auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

SpriteRef PictureList::Find(std::string_view name, Case nameCase) const {
    auto isMeant = [&](const Entry& entry) { return IsSameName(entry.name, name, nameCase); };
    if (_lastFound < 0 || !isMeant(_entries[_lastFound])) {
        auto found = std::ranges::find_if(_entries, isMeant);
        if (found == _entries.end()) return nullptr;
        _lastFound = int(found - _entries.begin());
    }
    return At(_lastFound);
}

SpriteRef PictureList::At(int index) const {
    if (index < 0 || index >= int(_entries.size())) return nullptr;
    return World::Current().GetAssets().Load<Sprite>(_entries[index].path);
}

void PictureList::ReadFrom(std::string_view text, FieldReader& reader) {
    _entries.clear();
    _lastFound = -1;
    auto add = [this](std::string path) {
        std::string name = path.substr(path.rfind('/') + 1);
        _entries.push_back({std::move(path), std::move(name)});
    };
    for (std::string_view path : SplitList(text)) {
        if (path.ends_with("/*")) {
            std::string_view folder = path.substr(0, path.size() - 1);
            for (std::string& inFolder : reader.assets->Paths())
                if (inFolder.starts_with(folder)) add(std::move(inFolder));
        } else if (reader.assets->Has(path, AssetKind<Sprite>::Extensions)) {
            add(std::string(path));
        } else {
            reader.FailValue(path, "the path of a picture");
        }
    }
}

}  // namespace Corvane::Falvora::UI
