#pragma once

#include <charconv>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <typeindex>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/base/Math.h"
#include "engine/base/Xml.h"
#include "engine/scene/Ref.h"

namespace Kite {

class Assets;
class Component;
class Context;
class SceneObject;
class Template;
class TypeInfo;

/// What a file says in one field, and where, while a file is being read.
class FieldReader {
public:
    FieldReader(Assets* assets, std::string_view file) : assets(assets), file(file) {}

    [[noreturn]] void Fail(std::string_view text) const;
    [[noreturn]] void FailValue(std::string_view text, std::string_view expected) const;

    /// Runs when the whole tree stands. `own` is the object that holds the field.
    using Resolver = std::function<void(SceneObject& own, SceneObject& root, const FieldReader& reader)>;
    void AtEnd(Resolver resolver);
    /// Finds the object of that name, at the end, and hands it to `assign`, which says whether it fits.
    void ResolveObject(std::string_view name, std::string expected, std::function<bool(SceneObject&)> assign);

    struct Pending {
        std::string file, fieldName;
        int line;
        Component* component;
        Resolver resolver;
    };

    /// Colours that have a name, if the interface's style has been set.
    static inline std::function<std::optional<Color>(std::string_view, const FieldReader&)> namedColor;
    static inline std::function<std::optional<float>(std::string_view, const FieldReader&)> namedNumber;

    Assets* assets;
    std::string file;
    int line = 0;
    std::string fieldName;           // for messages
    Component* component = nullptr;  // whose field it is; none for a plain record
    std::vector<Pending> pending;
};

/// Where a copied tree's references point: into the copy, if they pointed into the original.
SceneObject* RemapCopied(SceneObject* original);
Component* RemapCopied(Component* original);

/// One member that files may set and copies carry over.
struct FieldInfo {
    std::string name;
    void* (*address)(void* owner);
    void (*read)(void* value, std::string_view text, FieldReader& reader);          // as an attribute
    void (*readElement)(void* value, const Element& element, FieldReader& reader);  // as an element within; may be none
    void (*copy)(void* to, const void* from);
    void (*makeRoom)(void* value, int count);  // lists only: empties it for so many elements; none else
};

/// A method that a template may bind to a button, an animation and the like.
/// The text is the fixed argument that the template gives, or what the widget reports.
struct OperationInfo {
    std::string name;
    void (*call)(void* owner, std::string_view argument);
};

/// What a class tells about itself, gathered once.
class TypeInfo {
public:
    std::string name;
    std::type_index id = typeid(void);
    const TypeInfo* base = nullptr;
    std::vector<FieldInfo> fields;  // its own; the base's are found through `base`
    std::vector<OperationInfo> operations;

    // components only
    std::unique_ptr<Component> (*create)() = nullptr;
    void* (*toOwner)(Component& component) = nullptr;  // the address that fields and operations take
    std::vector<void (*)(Component&, Context&)> injections;
    int frameOrder = 0;
    bool hasStep = false, hasFrame = false, hasLateFrame = false;
    bool isInitiator = false;

    const FieldInfo* FindField(std::string_view name) const;
    const OperationInfo* FindOperation(std::string_view name) const;
    bool Is(const TypeInfo& other) const;
    std::string FieldNames() const;
};

/// The member's name out of the compiler's own description of it.
template <auto Member>
constexpr std::string_view MemberName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(0, text.rfind(']'));
    text = text.substr(text.rfind("::") + 2);
    if (text.front() == '_') text.remove_prefix(1);
    return text;
}

template <class T>
struct MemberPointer;
template <class C, class V>
struct MemberPointer<V C::*> {
    using Class = C;
    using Value = V;
};

template <class T>
struct IsVector : std::false_type {};
template <class T>
struct IsVector<std::vector<T>> : std::true_type {};
template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsShared : std::false_type {};
template <class T>
struct IsShared<std::shared_ptr<T>> : std::true_type {
    using Target = T;
};

template <class T>
class Type;

template <class T>
concept Described = requires(Type<T>& type) { T::Describe(type); };

template <class T>
const TypeInfo& TypeOf();

/// Fills the fields of a record from an element's attributes and children.
void ReadFields(const TypeInfo& type, void* owner, const Element& element, FieldReader& reader,
                const std::function<bool(const Element&)>& isOther = {});

template <class T>
std::shared_ptr<T> LoadAsset(Assets& assets, std::string_view path);
template <class T>
T* GetFrom(SceneObject& object);
template <class V>
void ReadText(V& value, std::string_view text, FieldReader& reader);
template <class V>
void ReadElement(V& value, const Element& element, FieldReader& reader);
template <class V>
void CopyValue(V& to, const V& from);

/// Given to a class's `static void Describe(Type<T>& type)`, the one place that
/// says which of its members files may name:
///
///     type.Fields<&RespawnMenuPanel::_respawnTimerGroup, &RespawnMenuPanel::_respawnTimerText>();
///     type.Operations<&RespawnMenuPanel::Launch>();
template <class T>
class Type {
public:
    explicit Type(TypeInfo& info) : _info(info) {}

    /// Fields named as in the code.
    template <auto... Members>
    void Fields() {
        (Field<Members>(MemberName<Members>()), ...);
    }
    /// A field with a name of its own.
    template <auto Member>
    void Field(std::string_view name) {
        using V = typename MemberPointer<decltype(Member)>::Value;
        FieldInfo field;
        field.name = name;
        field.address = [](void* owner) -> void* { return &(static_cast<T*>(owner)->*Member); };
        field.read = [](void* value, std::string_view text, FieldReader& reader) {
            ReadText(*static_cast<V*>(value), text, reader);
        };
        field.readElement = [](void* value, const Element& element, FieldReader& reader) {
            ReadElement(*static_cast<V*>(value), element, reader);
        };
        field.copy = [](void* to, const void* from) { CopyValue(*static_cast<V*>(to), *static_cast<const V*>(from)); };
        field.makeRoom = nullptr;
        if constexpr (IsVector<V>::value) {
            field.makeRoom = [](void* value, int count) {
                static_cast<V*>(value)->clear();
                static_cast<V*>(value)->reserve(std::size_t(count));  // fields within it are filled later, in place
            };
        }
        _info.fields.push_back(field);
    }

    /// Methods without an argument, or with one bool, int, float, text or enumeration.
    template <auto... Methods>
    void Operations() {
        (_info.operations.push_back({std::string(MemberName<Methods>()), &CallOperation<Methods>}), ...);
    }

    /// A further method that receives services, beside `Init`.
    template <auto Method>
    void Inject();

    /// Where its `OnFrame` stands among all others of a frame; see FrameOrder.
    void RunsAt(int order) { _info.frameOrder = order; }

private:
    template <auto Method>
    static void CallOperation(void* owner, std::string_view argument) {
        CallWith(static_cast<T*>(owner), Method, argument);
    }
    template <class C, class R>
    static void CallWith(T* owner, R (C::*method)(), std::string_view) {
        (owner->*method)();
    }
    template <class C, class R, class P>
    static void CallWith(T* owner, R (C::*method)(P), std::string_view argument) {
        std::remove_cvref_t<P> value{};
        FieldReader reader(nullptr, TypeOf<T>().name);
        ReadText(value, argument, reader);
        (owner->*method)(value);
    }

    TypeInfo& _info;
};

// ---- how values are read and copied ----

void ReadNumbers(float* values, int count, std::string_view text, FieldReader& reader);
Color ReadColorText(std::string_view text, FieldReader& reader);
std::vector<std::string_view> SplitList(std::string_view text);

template <class V>
void ReadText(V& value, std::string_view text, FieldReader& reader) {
    if constexpr (std::is_same_v<V, bool>) {
        if (text == "true" || text == "True" || text == "yes" || text == "1") {
            value = true;
        } else if (text == "false" || text == "False" || text == "no" || text == "0") {
            value = false;
        } else {
            reader.FailValue(text, "true or false");
        }
    } else if constexpr (std::is_enum_v<V>) {
        if (auto found = EnumFromText<V>(text)) {
            value = *found;
        } else {
            reader.FailValue(text, "one of " + EnumNameList<V>());
        }
    } else if constexpr (std::is_integral_v<V>) {
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size()) reader.FailValue(text, "a whole number");
    } else if constexpr (std::is_floating_point_v<V>) {
        float number = 0;
        ReadNumbers(&number, 1, text, reader);
        value = V(number);
    } else if constexpr (std::is_same_v<V, std::string>) {
        value = text;
    } else if constexpr (std::is_same_v<V, Vector2> || std::is_same_v<V, Vector3> || std::is_same_v<V, Vector4>) {
        ReadNumbers(&value[0], int(V::length()), text, reader);
    } else if constexpr (std::is_same_v<V, Color>) {
        value = ReadColorText(text, reader);
    } else if constexpr (IsRef<V>::value) {
        using Target = typename IsRef<V>::Target;
        reader.ResolveObject(text, TypeName(typeid(Target)), [&value](SceneObject& object) {
            if constexpr (std::is_same_v<Target, SceneObject>) {
                value = &object;
            } else {
                value = GetFrom<Target>(object);
            }
            return bool(value);
        });
    } else if constexpr (IsShared<V>::value) {
        using Target = std::remove_const_t<typename IsShared<V>::Target>;
        if (text.empty()) {
            value = nullptr;
            return;
        }
        if (!reader.assets) reader.Fail("No assets can be named here");
        value = LoadAsset<Target>(*reader.assets, text);
        if (!value) reader.FailValue(text, "the path of a " + TypeName(typeid(Target)));
    } else if constexpr (IsVector<V>::value) {
        auto parts = SplitList(text);
        value.clear();
        value.resize(parts.size());  // first the room: references to the elements are kept
        for (std::size_t i = 0; i < parts.size(); ++i) {
            if constexpr (std::is_same_v<typename V::value_type, bool>) {
                bool flag = false;
                ReadText(flag, parts[i], reader);
                value[i] = flag;
            } else {
                ReadText(value[i], parts[i], reader);
            }
        }
    } else if constexpr (requires { value.ReadFrom(text, reader); }) {
        value.ReadFrom(text, reader);
    } else if constexpr (requires { V::Parse(text); }) {
        try {
            value = V::Parse(text);
        } catch (const Error& error) {
            reader.Fail(error.what());
        }
    } else {
        reader.Fail("This field takes an element, not a text");
    }
}

template <class V>
void ReadElement(V& value, const Element& element, FieldReader& reader) {
    if constexpr (IsVector<V>::value) {
        // every element of that name adds one
        if constexpr (IsRef<typename V::value_type>::value) {
            reader.Fail("Give the names as one text, separated by commas");
        } else if constexpr (std::is_same_v<typename V::value_type, bool>) {
            reader.Fail("Give the values as one text, separated by commas");
        } else {
            value.emplace_back();
            ReadElement(value.back(), element, reader);
        }
    } else if constexpr (Described<V>) {
        ReadFields(TypeOf<V>(), &value, element, reader);
    } else {
        const std::string* text = element.Find("value");
        ReadText(value, text ? *text : element.text, reader);
    }
}

template <class V>
void CopyValue(V& to, const V& from) {
    if constexpr (IsRef<V>::value) {
        using Target = typename IsRef<V>::Target;
        if constexpr (std::is_same_v<Target, SceneObject>) {
            to = RemapCopied(from.Get());
        } else {
            Target* original = from.Get();
            auto* component = original ? dynamic_cast<Component*>(original) : nullptr;
            Component* copy = component ? RemapCopied(component) : nullptr;
            to = copy == component ? original : dynamic_cast<Target*>(copy);
        }
    } else if constexpr (IsVector<V>::value) {
        if constexpr (std::is_same_v<typename V::value_type, bool>) {
            to = from;
        } else {
            to.resize(from.size());
            for (std::size_t i = 0; i < from.size(); ++i) CopyValue(to[i], from[i]);
        }
    } else if constexpr (Described<V>) {
        to = from;  // members that are not described, too
        for (const TypeInfo* type = &TypeOf<V>(); type; type = type->base)
            for (const FieldInfo& field : type->fields)
                field.copy(field.address(&to), field.address(const_cast<V*>(&from)));
    } else {
        to = from;
    }
}

// ---- gathering ----

/// Checks what the class says about its base; a wrong `using Base` would leave fields and services out.
void CheckType(const TypeInfo& info, const std::type_info& id);

template <class T>
struct ComponentTypeFiller;  // in Component.h

template <class T>
const TypeInfo& TypeOf() {
    static const TypeInfo info = [] {
        TypeInfo made;
        made.name = TypeName(typeid(T));
        made.id = typeid(T);
        if constexpr (std::is_base_of_v<Component, T>) {
            ComponentTypeFiller<T>::Fill(made);
        } else if constexpr (requires { typename T::Base; }) {
            made.base = &TypeOf<typename T::Base>();
        }
        if constexpr (Described<T>) {
            Type<T> type(made);
            T::Describe(type);
        }
        CheckType(made, typeid(T));
        return made;
    }();
    return info;
}

}  // namespace Kite

#include "engine/scene/Assets.h"
