#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/Type.h"

namespace Kite {

class Assets;

/// One file under the asset folder, while it is being read.
struct AssetFile {
    std::string path;  // as the code names it: relative, without extension
    std::filesystem::path file;
    Assets& assets;

    std::string ReadAll() const;
    /// Throws an AssetError that begins with the file's name.
    [[noreturn]] void Fail(std::string_view text, int line = 0) const;
};

/// How files become assets of one class. Specialise it beside the class:
///
///     template <> struct Kite::AssetKind<SoundClip> {
///         static constexpr std::string_view Extensions = ".wav .ogg";
///         static std::shared_ptr<SoundClip> Read(const AssetFile& file);
///     };
///
/// A record with a `Describe` is read from an XML file by itself.
template <class T>
struct AssetKind {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<T> Read(const AssetFile& file);

private:
    static const bool IsListed;
};

/// Says when an asset has been read. `Get` is none if there was none to read.
template <class T>
class AssetRequest {
public:
    bool IsDone() const { return _state->isDone; }
    std::shared_ptr<T> Get() const { return std::static_pointer_cast<T>(_state->asset); }
    const AssetRequest* operator->() const { return this; }

private:
    struct State {
        bool isDone = false;
        std::shared_ptr<void> asset;
    };
    std::shared_ptr<State> _state = std::make_shared<State>();
    friend class Assets;
};

/// All that is authored: found by the path that the code asks for, such as
/// "Dolls/Planes/Swift", and only among the files that are there. Names that
/// come from a server can therefore never leave the folder.
class Assets {
public:
    explicit Assets(std::filesystem::path folder);

    /// Finds what lies there, too; names that both have mean the new one.
    void AddFolder(const std::filesystem::path& folder);

    /// None if there is no such file; a broken one is logged with file and line and gives none, too.
    template <class T>
    std::shared_ptr<T> Load(std::string_view path) {
        return std::static_pointer_cast<T>(LoadAny(typeid(T), path, AssetKind<T>::Extensions, &ReadAny<T>));
    }
    /// Read in one of the next frames.
    template <class T>
    AssetRequest<T> LoadLater(std::string_view path) {
        AssetRequest<T> request;
        _requests.push_back([this, path = std::string(path), state = request._state] {
            state->asset = Load<T>(path);
            state->isDone = true;
        });
        return request;
    }
    /// Works at what was asked for later, for about this long, one asset at least.
    void LoadSome(double seconds);

    /// Read anew at the next request; whoever holds the old one keeps it.
    void Forget(std::string_view path);

    bool Has(std::string_view path, std::string_view extensions = ".xml") const;
    std::vector<std::string> Paths() const;  // without extensions, sorted
    const std::filesystem::path& Folder() const { return _folder; }
    /// A file by its path without extension, and those that it may have; throws AssetError if it isn't there.
    AssetFile File(std::string_view path, std::string_view extensions);

    /// Every class of records that this program reads, by the name with which its files begin: for the test that
    /// reads them all.
    using RecordLoader = bool (*)(Assets& assets, std::string_view path);
    static std::map<std::string, RecordLoader, std::less<>>& Records();

private:
    using Reader = std::shared_ptr<void> (*)(const AssetFile&);
    template <class T>
    static std::shared_ptr<void> ReadAny(const AssetFile& file) {
        return AssetKind<T>::Read(file);
    }
    std::shared_ptr<void> LoadAny(std::type_index type, std::string_view path, std::string_view extensions,
                                  Reader reader);
    const std::filesystem::path* FindFile(std::string_view path, std::string_view extensions) const;

    struct PathHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::filesystem::path _folder;
    std::unordered_map<std::string, std::vector<std::filesystem::path>, PathHash, std::equal_to<>> _files;
    std::unordered_map<std::string, std::vector<std::pair<std::type_index, std::shared_ptr<void>>>, PathHash,
                       std::equal_to<>>
        _loaded;
    std::vector<std::pair<std::type_index, std::string_view>> _beingRead;  // outermost first
    std::vector<std::function<void()>> _requests;
};

template <class T>
std::shared_ptr<T> LoadAsset(Assets& assets, std::string_view path) {
    return assets.Load<T>(path);
}

void ReadRecord(const TypeInfo& type, void* record, const AssetFile& file);

template <class T>
std::shared_ptr<T> AssetKind<T>::Read(const AssetFile& file) {
    static_assert(Described<T>, "An asset has an AssetKind, or is a record with a Describe");
    static_cast<void>(&IsListed);
    auto record = std::make_shared<T>();
    ReadRecord(TypeOf<T>(), record.get(), file);
    return record;
}

template <class T>
const bool AssetKind<T>::IsListed =
    Assets::Records()
        .try_emplace(TypeName(typeid(T)),
                     [](Assets& assets, std::string_view path) { return assets.Load<T>(path) != nullptr; })
        .second;

}  // namespace Kite
