/*
 * Keeps the tree of scene objects: who owns whom, what is switched on, which components hang
 * where, and where everything stands. An object is owned by its parent's list or its scene's list,
 * and moves in the tree pass that ownership on with `TakeOut` and `PutInto`. Setters store local
 * values and mark the subtree as old; readers work out the world pose on demand, parents first.
 * Activating objects and burying destroyed ones is left to the world.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Kite {

SceneObject::~SceneObject() = default;

void SceneObject::SetLayer(int layer) {
    _layer = layer;
    if (_world) ++_world->placeChanges;
}

// ---- activity ----

void SceneObject::SetActive(bool isActive) {
    if (_isActiveSelf == isActive) return;
    _isActiveSelf = isActive;
    // A template or a destroyed object only remembers the switch.
    if (!_scene || IsDestroyed()) return;
    if (!isActive) {
        _world->DeactivateTree(*this);
    } else {
        _world->ActivateTree(*this, !_parent || _parent->_isActive);
    }
}

void SceneObject::Destroy() {
    if (IsDestroyed() || !_scene) return;
    // Marked while the tree is still whole, then handed over: from `Bury` on neither parent nor
    // scene owns it.
    MarkDestroyed();
    _world->Bury(TakeOut());
}

void SceneObject::DestroyChildren() {
    // On such children `Destroy` returns at once, and the loop below would never end.
    if (IsDestroyed() || !_scene) return;  // they would stay where they are
    while (!_children.empty()) _children.back()->Destroy();
}

void SceneObject::MarkDestroyed() {
    EndCallbacks();
    for (auto& component : _components) {
        component->EndCallbacks();
        _world->routines.StopOf(*component);
    }
    for (auto& child : _children) child->MarkDestroyed();
}

// ---- the tree ----

SceneObject& SceneObject::Root() {
    SceneObject* object = this;
    while (object->_parent) object = object->_parent;
    return *object;
}

SceneObject& SceneObject::Child(int index) const {
    if (index < 0 || index >= ChildCount()) throw IndexOutOfRangeError();
    return *_children[std::size_t(index)];
}

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() {
    return _parent ? _parent->_children : _scene->_objects;
}

int SceneObject::SiblingIndex() const {
    if (!_parent && !_scene) return 0;
    auto& siblings = const_cast<SceneObject*>(this)->Siblings();
    for (std::size_t i = 0; i < siblings.size(); ++i)
        if (siblings[i].get() == this) return int(i);
    return -1;  // destroyed
}

void SceneObject::SetSiblingIndex(int index) {
    int now = SiblingIndex();
    if (now < 0 || (!_parent && !_scene)) return;
    auto& siblings = Siblings();
    index = std::clamp(index, 0, int(siblings.size()) - 1);
    // Moves it back and those between forward by one: from 0 to 2, A B C D becomes B C A D.
    if (now < index) std::rotate(siblings.begin() + now, siblings.begin() + now + 1, siblings.begin() + index + 1);
    if (now > index) std::rotate(siblings.begin() + index, siblings.begin() + now, siblings.begin() + now + 1);
}

std::unique_ptr<SceneObject> SceneObject::TakeOut() {
    auto& siblings = Siblings();
    for (auto it = siblings.begin(); it != siblings.end(); ++it) {
        if (it->get() != this) continue;
        // Moved out before the erase, which would otherwise delete the object. The caller has to
        // keep the result; `_parent` and `_scene` stay as they were until `PutInto`.
        auto self = std::move(*it);
        siblings.erase(it);
        return self;
    }
    return nullptr;
}

void SceneObject::PutInto(SceneObject* parent, Scene* scene, std::unique_ptr<SceneObject> self) {
    // Parent and scene come first, since `Siblings` picks the new list by them. The object becomes
    // the last in it.
    _parent = parent;
    SetSceneBelow(scene);
    Siblings().push_back(std::move(self));
    MarkMoved();
}

void SceneObject::SetSceneBelow(Scene* scene) {
    // A tree lies in one scene as a whole, so an equal scene here means that nothing below differs
    // either.
    if (_scene == scene) return;
    _scene = scene;
    for (auto& child : _children) child->SetSceneBelow(scene);
}

void SceneObject::SetParent(SceneObject* parent, bool keepsWorldPose) {
    if (parent == _parent || IsDestroyed()) return;
    // Both checks come before any change, so a throw leaves the tree as it was. `IsChildOf` counts
    // the object itself, which rules out being one's own parent.
    if (parent && parent->IsChildOf(*this)) throw ArgumentError("An object cannot stand below itself: " + _name);
    if (parent && parent->IsDestroyed()) throw ArgumentError("The new parent of " + _name + " has been destroyed");

    Vector3 position{0.0f}, scale{1.0f};
    Quaternion rotation{1, 0, 0, 0};
    if (keepsWorldPose) {
        position = Position();
        rotation = Rotation();
        scale = WorldScale();
    }
    auto self = TakeOut();
    PutInto(parent, parent ? parent->_scene : _scene, std::move(self));
    if (keepsWorldPose) {
        SetPose(position, rotation);
        Vector3 above = _parent ? _parent->WorldScale() : Vector3(1.0f);
        // A world scale of 6 below a parent of 2 gives a local 3. Below a parent of 0 no factor
        // fits, so the wanted value is taken as it is.
        auto ratio = [](float wanted, float given) { return given == 0 ? wanted : wanted / given; };
        SetLocalScale({ratio(scale.x, above.x), ratio(scale.y, above.y), ratio(scale.z, above.z)});
    }

    bool isParentActive = !_parent || _parent->_isActive;
    if (_isActive && !isParentActive) _world->DeactivateTree(*this);
    if (!_isActive && isParentActive && _isActiveSelf) _world->ActivateTree(*this, true);
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object == &other) return true;
    return false;
}

void SceneObject::KeepOnSceneLoads() {
    if (IsDestroyed()) return;
    if (_parent) throw InvalidOperationError("Only a top-level object can survive scene loads: " + _name);
    Scene* keeper = &_world->scenes->Keeper();
    if (_scene == keeper) return;
    auto self = TakeOut();
    PutInto(nullptr, keeper, std::move(self));
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    std::size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    for (auto& child : _children) {
        if (child->_name != name) continue;
        // The first child of that name decides: for "Arm/Hand" a second "Arm" is not tried if the
        // first has no "Hand".
        return slash == std::string_view::npos ? child.get() : child->FindChild(path.substr(slash + 1));
    }
    return nullptr;
}

SceneObject* SceneObject::FindBelow(std::string_view name) const {
    std::vector<const SceneObject*> level{this};
    // The list is a queue that grows during the walk, so it is read by index and not by iterator.
    // Inactive objects are found too.
    for (std::size_t i = 0; i < level.size(); ++i) {
        if (level[i]->_name == name) return const_cast<SceneObject*>(level[i]);
        for (auto& child : level[i]->_children) level.push_back(child.get());
    }
    return nullptr;
}

// ---- components ----

Component& SceneObject::Add(const TypeInfo& type) {
    if (!type.create) throw InvalidOperationError(type.name + " cannot be added by itself");
    auto made = type.create();
    Component& component = *made;
    // Object, type and list entry are set before `OnAttach`, so that it can already reach its
    // object and be found there.
    component._object = this;
    component._type = &type;
    _components.push_back(std::move(made));
    component.OnAttach();
    if (_scene && !IsDestroyed()) {
        _world->InjectOne(component);
        if (_isActive) _world->ActivateOne(component);
    }
    return component;
}

void SceneObject::DestroyComponent(Component& component) {
    if (component.IsDestroyed()) return;
    for (auto it = _components.begin(); it != _components.end(); ++it) {
        if (it->get() != &component) continue;
        component.EndCallbacks();
        auto taken = std::move(*it);
        _components.erase(it);
        // Without a scene `taken` deletes the component on return, so the caller's reference is
        // dead after this call.
        if (_scene) {
            _world->routines.StopOf(component);
            _world->Bury(std::move(taken));
        }
        return;
    }
}

// ---- its place ----

static bool IsFinitePlace(const SceneObject& object, const float* values, int count) {
    for (int i = 0; i < count; ++i) {
        // One NaN or infinity would spread through the matrices to all children, so the whole
        // value is refused.
        if (std::isfinite(values[i])) continue;
        Log::Error("The place of " + object.Name() + " would not be finite; it stays as it is");
        return false;
    }
    return true;
}

Vector3 SceneObject::LocalPosition() const {
    if (_poseSource && _isWorldPoseOld) _poseSource->UpdatePose();
    return _localPosition;
}
Quaternion SceneObject::LocalRotation() const {
    return _localRotation;
}
Vector3 SceneObject::LocalScale() const {
    return _localScale;
}

void SceneObject::SetLocalPosition(Vector3 position) {
    if (position == _localPosition || !IsFinitePlace(*this, &position.x, 3)) return;
    _localPosition = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(Quaternion rotation) {
    if (!IsFinitePlace(*this, &rotation.x, 4)) return;
    float length = std::sqrt(glm::dot(rotation, rotation));
    // Stored at length 1: (2, 0, 0, 0) becomes (1, 0, 0, 0), and one near zero becomes no
    // rotation. Comparing comes afterwards, so a mere multiple is no change.
    rotation = length < 1e-12f ? Quaternion(1, 0, 0, 0) : rotation / length;
    if (rotation == _localRotation) return;
    _localRotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vector3 scale) {
    if (scale == _localScale || !IsFinitePlace(*this, &scale.x, 3)) return;
    _localScale = scale;
    MarkMoved();
}

/// Whoever is old has only old ones below, so the walk stops early.
void SceneObject::MarkMoved() {
    if (_isWorldPoseOld) return;
    _isWorldPoseOld = true;
    // Grows once per step from fresh to old: two moves without a read between them count as one.
    // Whoever compares versions has to read the pose as well, or the next move goes unnoticed.
    ++_poseVersion;
    if (_world) ++_world->placeChanges;
    for (auto& child : _children) child->MarkMoved();
}

void SceneObject::UpdateWorldPose() const {
    if (!_isWorldPoseOld) return;
    // Comes before the local matrix, since the source may change the local values. The pose still
    // counts as old, so a setter called from there ends at once in `MarkMoved`.
    if (_poseSource) _poseSource->UpdatePose();
    Matrix4 local = glm::mat4_cast(_localRotation);
    // Scaling the columns makes scale act first, then rotation, then position: with scale 2, no
    // rotation and position 5 along x, 1 becomes 7.
    local[0] *= _localScale.x;
    local[1] *= _localScale.y;
    local[2] *= _localScale.z;
    local[3] = Vector4(_localPosition, 1);
    _toWorld = _parent ? _parent->ToWorld() * local : local;
    // `ToWorld` in the step before has refreshed the parent, so its `_worldRotation` can be read
    // directly.
    _worldRotation = _parent ? _parent->_worldRotation * _localRotation : _localRotation;
    _isWorldPoseOld = false;
}

const Matrix4& SceneObject::ToWorld() const {
    UpdateWorldPose();
    return _toWorld;
}
Vector3 SceneObject::Position() const {
    return Vector3(ToWorld()[3]);
}
Quaternion SceneObject::Rotation() const {
    UpdateWorldPose();
    return _worldRotation;
}
Vector3 SceneObject::WorldScale() const {
    const Matrix4& m = ToWorld();
    return {glm::length(Vector3(m[0])), glm::length(Vector3(m[1])), glm::length(Vector3(m[2]))};
}

void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(_parent ? _parent->PointToLocal(position) : position);
}
void SceneObject::SetRotation(Quaternion rotation) {
    SetLocalRotation(_parent ? glm::inverse(_parent->Rotation()) * rotation : rotation);
}
void SceneObject::SetPose(Vector3 position, Quaternion rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

Vector3 SceneObject::PointToWorld(Vector3 local) const {
    return Vector3(ToWorld() * Vector4(local, 1));
}
Vector3 SceneObject::PointToLocal(Vector3 world) const {
    const Matrix4& m = ToWorld();
    // A matrix flattened by a scale of 0 has no inverse; every point then maps to the local
    // origin.
    if (glm::determinant(glm::mat3(m)) == 0) return Vector3(0.0f);
    return Vector3(glm::inverse(m) * Vector4(world, 1));
}
Vector3 SceneObject::DirectionToLocal(Vector3 world) const {
    return glm::inverse(Rotation()) * world;
}

}  // namespace Kite
