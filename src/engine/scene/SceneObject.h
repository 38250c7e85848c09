#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Ref.h"

namespace Kite {

class Scene;
class World;

struct Pose {
    Vector3 position{0.0f};
    Quaternion rotation{1, 0, 0, 0};
};

/// Whoever works out an object's place by itself, such as an interface layout,
/// is asked before the place is read.
class IPoseSource {
public:
    virtual ~IPoseSource() = default;
    virtual void UpdatePose() = 0;
};

/// One object of a scene: a name, a place, children and components. Its parent
/// or its scene owns it. Made by `World::Create` and `World::Instantiate`.
class SceneObject : public Tracked {
public:
    ~SceneObject() override;
    SceneObject(const SceneObject&) = delete;
    SceneObject& operator=(const SceneObject&) = delete;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    int Layer() const { return _layer; }
    void SetLayer(int layer);

    // ---- activity ----
    bool IsActiveSelf() const { return _isActiveSelf; }
    /// Its own switch and those of all its parents are on, and it lives in a scene.
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);

    /// Out of its parent, layouts and searches at once; callbacks end; memory goes at the frame's end.
    void Destroy();
    void DestroyChildren();

    // ---- the tree ----
    World& GetWorld() const { return *_world; }
    /// None for a template.
    Scene* GetScene() const { return _scene; }
    SceneObject* Parent() const { return _parent; }
    SceneObject& Root();
    int ChildCount() const { return int(_children.size()); }
    SceneObject& Child(int index) const;
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    /// None: to the top level of its scene. By default it stays where it is in the world.
    void SetParent(SceneObject* parent, bool keepsWorldPose = true);
    bool IsChildOf(const SceneObject& other) const;  // an object counts as its own child
    /// Survives every scene load from now on (a top-level object).
    void KeepOnSceneLoads();

    /// A direct child; "Arm/Hand" walks down.
    SceneObject* FindChild(std::string_view path) const;
    /// Breadth first, itself included.
    SceneObject* FindBelow(std::string_view name) const;

    // ---- components; by base class or interface, too ----
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(TypeOf<T>()));
    }
    Component& Add(const TypeInfo& type);
    template <class T>
    T* Get() const {
        for (auto& component : _components)
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    /// Itself first, then depth first. Inactive objects below are passed over unless asked for.
    template <class T>
    T* GetBelow(bool withInactive = false) const {
        T* found = nullptr;
        VisitBelow<T>(withInactive, [&](T& component) {
            found = &component;
            return false;
        });
        return found;
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool withInactive = false) const {
        std::vector<T*> all;
        VisitBelow<T>(withInactive, [&](T& component) {
            all.push_back(&component);
            return true;
        });
        return all;
    }
    /// Itself first, then its parents.
    template <class T>
    T* GetAbove() const {
        for (const SceneObject* object = this; object; object = object->_parent)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    void DestroyComponent(Component& component);

    // ---- its place ----
    Vector3 LocalPosition() const;
    Quaternion LocalRotation() const;
    Vector3 LocalScale() const;
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 WorldScale() const;
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetPose(Vector3 position, Quaternion rotation);

    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
    const Matrix4& ToWorld() const;
    Vector3 PointToWorld(Vector3 local) const;
    Vector3 PointToLocal(Vector3 world) const;
    Vector3 DirectionToLocal(Vector3 world) const;  // turned, not scaled

    /// Grows whenever its place in the world may have changed.
    std::uint32_t PoseVersion() const { return _poseVersion; }
    void SetPoseSource(IPoseSource* source) { _poseSource = source; }
    /// Its pose source has a new answer.
    void MarkMoved();

private:
    explicit SceneObject(World* world) : _world(world) {}

    template <class T, class Visit>
    bool VisitBelow(bool withInactive, const Visit& visit) const {
        for (std::size_t i = 0; i < _components.size(); ++i)
            if (T* found = dynamic_cast<T*>(_components[i].get()))
                if (!visit(*found)) return false;
        for (std::size_t i = 0; i < _children.size(); ++i) {
            if (!withInactive && !_children[i]->_isActiveSelf) continue;
            if (!_children[i]->VisitBelow<T>(withInactive, visit)) return false;
        }
        return true;
    }
    std::vector<std::unique_ptr<SceneObject>>& Siblings();
    std::unique_ptr<SceneObject> TakeOut();
    void PutInto(SceneObject* parent, Scene* scene, std::unique_ptr<SceneObject> self);
    void SetSceneBelow(Scene* scene);
    void UpdateWorldPose() const;
    void MarkDestroyed();

    World* _world;
    Scene* _scene = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    SceneObject* _copy = nullptr;  // while a tree is being copied
    std::string _name, _tag;
    int _layer = 0;
    bool _isActiveSelf = true;
    bool _isActive = false;

    Vector3 _localPosition{0.0f};
    Quaternion _localRotation{1, 0, 0, 0};
    Vector3 _localScale{1.0f};
    mutable Matrix4 _toWorld{1.0f};
    mutable Quaternion _worldRotation{1, 0, 0, 0};
    mutable bool _isWorldPoseOld = true;
    std::uint32_t _poseVersion = 1;
    IPoseSource* _poseSource = nullptr;

    friend class World;
    friend class Scene;
    friend class Scenes;
    friend class TemplateBuilder;
    friend SceneObject* RemapCopied(SceneObject*);
};

template <class T>
T* Component::Get() const {
    return _object->Get<T>();
}

template <class T>
T* GetFrom(SceneObject& object) {
    return object.Get<T>();
}

}  // namespace Kite
