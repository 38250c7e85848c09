#pragma once

#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "battle/entities/BattleEntitiesCreator.h"
#include "battle/entities/TaurelEntityType.h"
#include "data/rooms/RoomManager.h"
#include "net/IEntityLifeControl.h"

namespace Corvane::Falvora::Battle {

/// Makes the units and projectiles of an online battle. Every request becomes creation data on the battle link, and
/// every client builds from those alone, the asking one too: so the control types that callers wish for don't count.
/// It connects the link, and is initialised once the battle server has welcomed it and told what there is in the
/// battle, and what has been there.
class OnlineEntitiesCreator : public BattleEntitiesCreator, public IEntityLifeControl {
public:
    OnlineEntitiesCreator(BattleUnitsHolder& unitsHolder, ICoroutineRunner& coroutineRunner,
                          TaurelService& taurelService, DollsManager& dollsManager, PlayerProfile& profile,
                          RoomManager& room);
    void Initialize() override;

    using UnitsManager::CreateProjectile;
    using UnitsManager::CreateUnit;
    Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                     const Quaternion& rotation) override;
    Unit& CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                     const Vector3& position, const Quaternion& rotation) override;
    Unit& CreateStructure(int ownerId, int level, std::shared_ptr<Structure> structure, UnitControlType controlType,
                          const Vector3& position, const Quaternion& rotation) override;
    Unit& CreateAirDefence(int ownerId, std::shared_ptr<AirDefence> airDefence, int diffucultyLevel,
                           const Vector3& position, const Quaternion& rotation) override;
    Unit& CreateMothership(int ownerId, int level, std::shared_ptr<Mothership> mothership, MothershipModel model,
                           UnitControlType controlType, const Vector3& position, const Quaternion& rotation) override;
    Projectile& CreateProjectile(int ownerId, std::shared_ptr<Weapon> weapon, const Vector3& position,
                                 const Quaternion& rotation) override;

    void RegisterEntityTemplateNames(const std::vector<std::string>&) override {}
    EntityCreationData InstantiateLocal(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                        const Quaternion& rotation) override;
    bool IsOwnerKnown(Taurel::MessageBuffer& initArguments) const override;
    TaurelEntity* CreateRemoteEntity(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                     const Quaternion& rotation) override;
    void DestroyEntity(const Ref<TaurelEntity>& entity) override;

private:
    /// What the creation data say.
    struct Order {
        TaurelEntityType type;
        int ownerId;
        int itemId;
        int level = 0;  // of all but aircraft and projectiles
        MothershipModel model{};

        bool IsServerEntity() const {
            return type != TaurelEntityType::Aircraft && type != TaurelEntityType::Projectile;
        }
        void WriteTo(Taurel::MessageBuffer& message) const;
        static Order ReadFrom(Taurel::MessageBuffer& message);
    };

    SceneObject& Request(const Order& order, const Vector3& position, const Quaternion& rotation);

    /// Throws before anything is built if the owner or his item is unknown.
    TaurelEntity& CreateEntity(Taurel::MessageBuffer& initArguments, bool remote, const Pose& pose);
    TaurelEntity& BuildProjectile(const Order& order, const BattleProfile& owner, bool remote);
    TaurelEntity& BuildUnit(const Order& order, const BattleProfile& owner, bool remote);
    Unit& CreateLinkedUnit(TaurelEntityType type, bool remote);
    UnitControlType LocalMothershipControl() const;

    void MountStructuresOf(int ownerId);
    void OnUnitAdded(Unit& unit) { MountStructuresOf(unit.UserId()); }

    TaurelService& _taurelService;
    RoomManager& _room;
    PlayerProfile& _profile;
    BattleUnitsHolder& _unitsHolder;
    std::vector<Ref<TaurelEntity>> _instances;
};

}  // namespace Corvane::Falvora::Battle
