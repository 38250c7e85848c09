#pragma once

#include <string>
#include <vector>

#include "net/TaurelEntity.h"

namespace Corvane::Falvora::Services {

struct EntityCreationData {
    SceneObject* Object = nullptr;
    TaurelEntity* Entity = nullptr;
    int CreationTypeIndex = 0;
};

/// Builds and destroys the objects behind the battle link's entities. `initArguments` stand at the creation data.
class IEntityLifeControl {
public:
    virtual ~IEntityLifeControl() = default;
    virtual void RegisterEntityTemplateNames(const std::vector<std::string>& names) = 0;
    virtual EntityCreationData InstantiateLocal(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                                const Quaternion& rotation) = 0;
    /// False until the room has told of the participant to whom it belongs, and of what he brings: that news comes on
    /// another line, which may be slower.
    virtual bool IsOwnerKnown(Taurel::MessageBuffer& initArguments) const = 0;
    virtual TaurelEntity* CreateRemoteEntity(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                             const Quaternion& rotation) = 0;
    /// Also hears of entities that never were, or are gone already.
    virtual void DestroyEntity(const Ref<TaurelEntity>& entity) = 0;
};

}  // namespace Corvane::Falvora::Services
