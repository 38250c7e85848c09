#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

class PooledEffect;

/// The explosions and hits of a battle. They are made ahead, as "settings/Explosions" lists them, and come back by
/// themselves when nothing of them is seen or heard any more; if all of a kind are out, another is made.
class ExplosionsPool : public Tracked {
public:
    ExplosionsPool();

    /// With a parent it moves along, and is lost with it.
    SceneObject& Spawn(const Template& effect, const Pose& pose, SceneObject* parent = nullptr);
    /// At the object's place, and only if the main camera has that in its picture.
    void SpawnIfSeen(const std::shared_ptr<Template>& effect, const SceneObject& place);

private:
    PooledEffect& Make(const Template& effect);

    Ref<SceneObject> _shelf;  // inactive; those that rest are its children
    std::unordered_map<std::string, std::vector<Ref<PooledEffect>>> _effects;  // by the template's path
};

}  // namespace Corvane::Falvora::Effects
