#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Assets.h"
#include "engine/scene/Component.h"

namespace Kite {

/// An authored object tree that is only copied: its components can be looked
/// at, but none of their callbacks ever runs. Copy it with `World::Instantiate`.
class Template {
public:
    ~Template();
    const std::string& Path() const { return _path; }
    const SceneObject& Root() const { return *_root; }
    operator const SceneObject&() const { return *_root; }

    template <class T>
    T* Get() const {
        return _root->Get<T>();
    }

private:
    std::string _path;
    std::unique_ptr<SceneObject> _root;
    friend struct AssetKind<Template>;
};

template <>
struct AssetKind<Template> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<Template> Read(const AssetFile& file);
};

/// The one list of classes that files may name.
class KnownTypes {
public:
    template <class... T>
    static void Add() {
        (AddOne(TypeOf<T>()), ...);
    }
    static const TypeInfo* Find(std::string_view name);
    /// "did you mean ..." for messages; empty if nothing comes near.
    static std::string Suggest(std::string_view name);

private:
    static void AddOne(const TypeInfo& type);
};

/// What a template binds to a button or an animation: `click="Launch"` calls the
/// operation of the nearest component above that has one, `click="RespawnMenuPanel.Launch"`
/// that of the nearest such component, `click="Star4/RateUs.OnStar(4)"` that of
/// the named object, with a fixed argument. Several are separated by semicolons.
class Operation {
public:
    /// `reported` is what the widget has to say, unless the template fixed an argument.
    void operator()(std::string_view reported = {}) const;
    explicit operator bool() const { return !_calls.empty(); }

    void ReadFrom(std::string_view text, FieldReader& reader);
    static void Describe(Type<Operation>& type);

    struct Call {
        Ref<Component> target;
        const OperationInfo* operation = nullptr;
        std::string argument;
        bool hasArgument = false;
        static void Describe(Type<Call>& type);
    };

private:
    std::vector<Call> _calls;
};

}  // namespace Kite
