#pragma once

#include "engine/scene/World.h"
#include "net/TaurelService.h"

namespace Corvane::Falvora {

/// Makes plain objects for the battle link's entities, and owns the context that gives them their link.
class TestEntities : public IEntityLifeControl {
public:
    TestEntities(World& world, TaurelService& service) : _world(world) {
        _context.AddInstance(service);
        _world.rootContext = &_context;
        service.SetEntityLifeControl(this);
    }

    TaurelEntity& Create(const Vector3& position, const Quaternion& rotation) {
        _world.rootContext = &_context;  // several links may share the world
        SceneObject& object = _world.Create("Entity");
        object.SetPose(position, rotation);
        return object.Add<TaurelEntity>();
    }

    void RegisterEntityTemplateNames(const std::vector<std::string>&) override {}
    EntityCreationData InstantiateLocal(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                        const Quaternion& rotation) override {
        TaurelEntity& entity = Create(position, rotation);
        constexpr int OwnerIndex = 1;  // behind the type
        entity.IsOwnerless = initArguments.ReadInt(OwnerIndex) != entity.OwnerId();
        entity.IsOwnerlessWrite = true;
        return {&entity.Object(), &entity, 0};
    }
    bool IsOwnerKnown(Taurel::MessageBuffer&) const override { return areOwnersKnown; }
    TaurelEntity* CreateRemoteEntity(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                     const Quaternion& rotation) override {
        remoteKinds.push_back(initArguments.ReadByte());
        return &Create(position, rotation);
    }
    void DestroyEntity(const Ref<TaurelEntity>& entity) override {
        ++destroyed;
        if (entity) entity->Object().Destroy();
    }

    bool areOwnersKnown = true;
    std::vector<int> remoteKinds;
    int destroyed = 0;

private:
    World& _world;
    Context _context{"BATTLE"};
};

}  // namespace Corvane::Falvora
