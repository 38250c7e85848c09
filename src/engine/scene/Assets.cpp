#include "engine/scene/Assets.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/scene/TemplateBuilder.h"

namespace Kite {

std::string AssetFile::ReadAll() const {
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    if (!stream) Fail("The file cannot be read");
    return std::move(text).str();
}

void AssetFile::Fail(std::string_view text, int line) const {
    throw AssetError(path + file.extension().string(), line, text);
}

Assets::Assets(std::filesystem::path folder) : _folder(std::move(folder)) {
    AddFolder(_folder);
}

void Assets::AddFolder(const std::filesystem::path& folder) {
    std::error_code error;
    for (auto it = std::filesystem::recursive_directory_iterator(folder, error);
         !error && it != std::filesystem::end(it); it.increment(error)) {
        if (!it->is_regular_file()) continue;
        std::filesystem::path relative = it->path().lexically_relative(folder);
        auto& files = _files[relative.replace_extension().generic_string()];
        files.insert(files.begin(), it->path());
    }
    if (error) Log::Error("The asset folder " + folder.string() + " cannot be read: " + error.message());
}

const std::filesystem::path* Assets::FindFile(std::string_view path, std::string_view extensions) const {
    auto found = _files.find(path);
    if (found == _files.end()) return nullptr;
    std::istringstream wanted{std::string(extensions)};  // the first kind that is there
    for (std::string extension; wanted >> extension;)
        for (const auto& file : found->second)
            if (file.extension() == extension) return &file;
    return nullptr;
}

bool Assets::Has(std::string_view path, std::string_view extensions) const {
    return FindFile(path, extensions);
}

std::vector<std::string> Assets::Paths() const {
    std::vector<std::string> paths;
    for (auto& [path, files] : _files) paths.push_back(path);
    std::sort(paths.begin(), paths.end());
    return paths;
}

AssetFile Assets::File(std::string_view path, std::string_view extensions) {
    const std::filesystem::path* file = FindFile(path, extensions);
    if (!file) throw AssetError(path, 0, "There is no such file");
    return {std::string(path), *file, *this};
}

std::shared_ptr<void> Assets::LoadAny(std::type_index type, std::string_view path, std::string_view extensions,
                                      Reader reader) {
    if (auto known = _loaded.find(path); known != _loaded.end())
        for (auto& [loadedType, asset] : known->second)
            if (loadedType == type) return asset;

    const std::filesystem::path* file = FindFile(path, extensions);
    if (!file) return nullptr;
    std::pair<std::type_index, std::string_view> own(type, path);
    if (std::find(_beingRead.begin(), _beingRead.end(), own) != _beingRead.end()) {
        Log::Error(std::string(path) + file->extension().string() + " needs itself to be read");
        return nullptr;
    }
    std::shared_ptr<void> asset;
    _beingRead.push_back(own);
    try {
        asset = reader({std::string(path), *file, *this});
    } catch (const Error& error) {
        Log::Error(error.what());  // and remembered: a broken file is reported once
    } catch (const std::exception& error) {
        Log::Error(std::string(path) + file->extension().string() + ": " + error.what());
    }
    _beingRead.pop_back();
    _loaded[std::string(path)].emplace_back(type, asset);
    return asset;
}

std::map<std::string, Assets::RecordLoader, std::less<>>& Assets::Records() {
    static std::map<std::string, RecordLoader, std::less<>> records;
    return records;
}

void Assets::LoadSome(double seconds) {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::duration<double>(seconds);
    std::size_t done = 0;
    while (done < _requests.size()) {
        auto request = std::move(_requests[done++]);
        request();
        if (Clock::now() > end) break;
    }
    _requests.erase(_requests.begin(), _requests.begin() + std::ptrdiff_t(done));
}

void Assets::Forget(std::string_view path) {
    if (auto known = _loaded.find(path); known != _loaded.end()) _loaded.erase(known);
}

void ReadRecord(const TypeInfo& type, void* record, const AssetFile& file) {
    std::string name = file.path + ".xml";
    Element root = ParseXml(file.ReadAll(), name);
    if (root.name != type.name)
        throw AssetError(name, root.line, "Expected <" + type.name + ">, not <" + root.name + ">");
    FieldReader reader(&file.assets, name);
    ReadFields(type, record, root, reader);
}

}  // namespace Kite
