#include "battle/entities/OnlineEntitiesCreator.h"

#include <algorithm>

#include "battle/TargetsManager.h"
#include "battle/entities/NetworkRoles.h"
#include "battle/entities/OnlineIdProvider.h"
#include "battle/entities/ProjectileEntity.h"
#include "battle/entities/UnitEntity.h"
#include "core/scene/SceneUtility.h"
#include "data/profile/PlayerProfile.h"
#include "engine/base/Log.h"
#include "net/TaurelService.h"
#include "presentation/dolls/MothershipDollDataHolder.h"

namespace Corvane::Falvora::Battle {

OnlineEntitiesCreator::OnlineEntitiesCreator(BattleUnitsHolder& unitsHolder, ICoroutineRunner& coroutineRunner,
                                             TaurelService& taurelService, DollsManager& dollsManager,
                                             PlayerProfile& profile, RoomManager& room)
    : BattleEntitiesCreator(coroutineRunner, dollsManager),
      _taurelService(taurelService),
      _room(room),
      _profile(profile),
      _unitsHolder(unitsHolder) {
    _taurelService.SetEntityLifeControl(this);
    _unitsHolder.OnUnitAdded.Subscribe(this, &OnlineEntitiesCreator::OnUnitAdded);
}

void OnlineEntitiesCreator::Initialize() {
    const RoomJoinedData& room = *_room.RoomConnectionData();
    _taurelService.Connect(room.Ip, room.Port, _profile.Id(), room.IntRoomId);
    if (_taurelService.Status() == Taurel::TaurelStatus::Joined) return SetInitialized();
    _taurelService.OnCaughtUp.Subscribe(this, &OnlineEntitiesCreator::SetInitialized);
}

// ---- requests ----

void OnlineEntitiesCreator::Order::WriteTo(Taurel::MessageBuffer& message) const {
    message.Write(std::uint8_t(type));
    message.Write(std::int32_t(ownerId));
    message.Write(std::int32_t(itemId));
    if (IsServerEntity()) message.Write(std::uint8_t(level));
    if (type == TaurelEntityType::Mothership) message.Write(std::uint8_t(model));
}

OnlineEntitiesCreator::Order OnlineEntitiesCreator::Order::ReadFrom(Taurel::MessageBuffer& message) {
    Order order{TaurelEntityType(message.ReadByte()), message.ReadInt(), message.ReadInt()};
    if (order.type > TaurelEntityType::AirDefence)
        throw ArgumentOutOfRangeError("type", std::to_string(int(order.type)));
    if (order.IsServerEntity()) order.level = message.ReadByte();
    if (order.type == TaurelEntityType::Mothership) order.model = MothershipModel(message.ReadByte());
    if (order.model > MothershipModel::PlatformBase)
        throw ArgumentOutOfRangeError("model", std::to_string(int(order.model)));
    return order;
}

SceneObject& OnlineEntitiesCreator::Request(const Order& order, const Vector3& position, const Quaternion& rotation) {
    Taurel::PooledMessage creationData = _taurelService.AllocateMessage();
    order.WriteTo(*creationData);
    return _taurelService.Instantiate(std::move(creationData), position, rotation, order.IsServerEntity());
}

Unit& OnlineEntitiesCreator::CreateUnit(int ownerId, int aircraftId, UnitControlType, const Vector3& position,
                                        const Quaternion& rotation) {
    return *Request({TaurelEntityType::Aircraft, ownerId, aircraftId}, position, rotation).Get<Unit>();
}

Unit& OnlineEntitiesCreator::CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                                        const Vector3& position, const Quaternion& rotation) {
    return CreateUnit(ownerId, aircraft->Id(), controlType, position, rotation);
}

Unit& OnlineEntitiesCreator::CreateStructure(int ownerId, int level, std::shared_ptr<Structure> structure,
                                             UnitControlType, const Vector3& position, const Quaternion& rotation) {
    return *Request({TaurelEntityType::Structure, ownerId, structure->Id(), level}, position, rotation).Get<Unit>();
}

Unit& OnlineEntitiesCreator::CreateAirDefence(int ownerId, std::shared_ptr<AirDefence> airDefence, int diffucultyLevel,
                                              const Vector3& position, const Quaternion& rotation) {
    const Order order{TaurelEntityType::AirDefence, ownerId, airDefence->Id(), diffucultyLevel};
    return *Request(order, position, rotation).Get<Unit>();
}

Unit& OnlineEntitiesCreator::CreateMothership(int ownerId, int level, std::shared_ptr<Mothership> mothership,
                                              MothershipModel model, UnitControlType, const Vector3& position,
                                              const Quaternion& rotation) {
    const Order order{TaurelEntityType::Mothership, ownerId, mothership->Id(), level, model};
    return *Request(order, position, rotation).Get<Unit>();
}

Projectile& OnlineEntitiesCreator::CreateProjectile(int ownerId, std::shared_ptr<Weapon> weapon,
                                                    const Vector3& position, const Quaternion& rotation) {
    return *Request({TaurelEntityType::Projectile, ownerId, weapon->Id()}, position, rotation).Get<Projectile>();
}

// ---- building ----

template <class Item>
static std::shared_ptr<Item> FindItem(const ItemList<Item>& items, int itemId) {
    const auto found = std::ranges::find(items, itemId, &Item::Id);
    return found == items.end() ? nullptr : *found;
}

/// From a pilot, a gun on a deck, or on the ground.
static std::shared_ptr<Weapon> FindWeapon(const BattleProfile& owner, int itemId) {
    std::shared_ptr<Weapon> weapon = FindItem(owner.Weapons(), itemId);
    if (!weapon) weapon = FindItem(owner.Structures(), itemId);
    if (!weapon) weapon = FindItem(owner.AirDefences(), itemId);
    return weapon;
}

/// Whoever comes back may bring other items than before.
bool OnlineEntitiesCreator::IsOwnerKnown(Taurel::MessageBuffer& initArguments) const {
    const Order order = Order::ReadFrom(initArguments);
    const auto owner = _room.TryGetPlayer(order.ownerId);
    if (!owner || order.IsServerEntity()) return owner != nullptr;
    return FindItem(owner->Aircrafts(), order.itemId) || FindWeapon(*owner, order.itemId);
}

EntityCreationData OnlineEntitiesCreator::InstantiateLocal(Taurel::MessageBuffer& initArguments,
                                                           const Vector3& position, const Quaternion& rotation) {
    TaurelEntity& entity = CreateEntity(initArguments, false, {position, rotation});
    return {&entity.Object(), &entity};
}

TaurelEntity* OnlineEntitiesCreator::CreateRemoteEntity(Taurel::MessageBuffer& initArguments, const Vector3& position,
                                                        const Quaternion& rotation) {
    return &CreateEntity(initArguments, true, {position, rotation});
}

TaurelEntity& OnlineEntitiesCreator::CreateEntity(Taurel::MessageBuffer& initArguments, bool remote, const Pose& pose) {
    const Order order = Order::ReadFrom(initArguments);
    const auto owner = _room.GetPlayer(order.ownerId);
    TaurelEntity& entity = order.type == TaurelEntityType::Projectile ? BuildProjectile(order, *owner, remote)
                                                                      : BuildUnit(order, *owner, remote);
    entity.IsOwnerlessWrite = !remote;
    entity.IsOwnerless = order.ownerId != _profile.Id();
    entity.Object().SetPose(pose.position, pose.rotation);
    _instances.push_back(&entity);
    return entity;
}

template <class Item>
static std::shared_ptr<Item> NeedItem(const ItemList<Item>& items, int itemId) {
    if (auto item = FindItem(items, itemId)) return item;
    throw ArgumentError("The user has no item " + std::to_string(itemId));
}

TaurelEntity& OnlineEntitiesCreator::BuildProjectile(const Order& order, const BattleProfile& owner, bool remote) {
    const std::shared_ptr<Weapon> weapon = FindWeapon(owner, order.itemId);
    if (!weapon) throw ArgumentError("The user has no weapon " + std::to_string(order.itemId));
    if (weapon->Behaviour() == ProjectileBehaviourType::Cannon) throw ArgumentError("A cannon has no projectiles");

    Projectile& projectile = CreateProjectile();
    InitProjectile(projectile, weapon, remote ? UnitControlType::ProjectileRemote : UnitControlType::ProjectileAuto);
    SceneObject& object = projectile.Object();
    auto& entity = remote ? static_cast<ProjectileEntity&>(object.Add<ProjectileReceiverEntity>())
                          : object.Add<ProjectileSenderEntity>();
    projectile.SetEventsManager(entity);
    const BattleUnitsHolder::UnitList& units = _unitsHolder.GetUnitsById(order.ownerId);
    if (remote && !units.empty() && units.front()) projectile.Setup(nullptr, nullptr, *units.front());
    return entity;
}

TaurelEntity& OnlineEntitiesCreator::BuildUnit(const Order& order, const BattleProfile& owner, bool remote) {
    using enum UnitControlType;
    const auto build = [&](const auto& item, auto... how) -> TaurelEntity& {
        if (order.IsServerEntity()) item->SetUpgradesTo(order.level);
        Unit& unit = CreateLinkedUnit(order.type, remote);
        InitUnit(unit, item, how..., order.ownerId);
        unit.Data()->Status().TeamId = owner.Team();
        return *unit.Get<TaurelEntity>();
    };
    switch (order.type) {
        case TaurelEntityType::Aircraft:
            return build(NeedItem(owner.Aircrafts(), order.itemId), remote          ? AircraftRemote
                                                                    : owner.IsBot() ? AircraftBot
                                                                                    : AircraftUser);
        case TaurelEntityType::Structure:
            return build(NeedItem(owner.Structures(), order.itemId), remote ? StructureRemote : StructureBot);
        case TaurelEntityType::AirDefence:
            return build(NeedItem(owner.AirDefences(), order.itemId), remote ? StructureRemote : StructureBot);
        default:
            const auto mothership = NeedItem(owner.Motherships(), order.itemId);
            mothership->Level = order.level;
            return build(mothership, order.model, remote ? MothershipRemote : LocalMothershipControl());
    }
}

Unit& OnlineEntitiesCreator::CreateLinkedUnit(TaurelEntityType type, bool remote) {
    Unit& unit = CreateUnit();
    auto& guarantor = unit.Object().Add<TaurelEntityGuarantor>();
    unit.SetIdProvider(std::make_unique<OnlineIdProvider>(guarantor));
    AddUnitEntity(unit, type, !remote).Link(guarantor);
    return unit;
}

UnitControlType OnlineEntitiesCreator::LocalMothershipControl() const {
    using enum VessikRoomType;
    const VessikRoomType mode = _room.GameMode();
    if (mode == Mothership) return UnitControlType::MothershipBot;
    if (mode != TeamDeathMatch && mode != BeginnerTdm && mode != PathFlight && mode != WeaponTesting)
        Log::Error("Unexpected game mode: " + EnumToText(mode));
    return UnitControlType::MothershipStatic;
}

void OnlineEntitiesCreator::DestroyEntity(const Ref<TaurelEntity>& entity) {
    if (!entity) return Log::Error("Cant destroy entity: entity is null");
    if (entity.IsDestroyed()) return Log::Error("Cant destroy entity: object instance is null");
    std::erase(_instances, entity);
    // First the news, while the object's own components still hear it.
    if (auto* unit = entity->Get<UnitEntity>()) {
        unit->ApplyDestroy();
        DropProjectiles(unit->Object());
    }
    if (auto* projectile = entity->Get<ProjectileEntity>()) projectile->ApplyDetonate();
    Utility::InterceptDestroy(&entity->Object());
}

// ---- guns on decks ----

/// None if that mothership doesn't carry it.
static SceneObject* FindMountPoint(Unit& mothership, const std::shared_ptr<Structure>& structure) {
    for (const auto& [slotId, carried] : mothership.MothershipData()->Constant()->Structures) {
        if (carried != structure) continue;
        const std::vector<ItemSlot>& slots = mothership.MothershipDollDataHolder()->Slots();
        const auto slot = std::ranges::find(slots, slotId, &ItemSlot::SlotId);
        if (slot != slots.end() && !slot->MountPoints().empty()) return slot->MountPoints().front().Get();
    }
    return nullptr;
}

static bool Stands(const Unit& unit) {
    return !unit.IsDestroyed() && !unit.Data()->Status().IsDead;
}

/// Whoever joins late hears of the guns before their ship has its model, so this is tried whenever either comes.
void OnlineEntitiesCreator::MountStructuresOf(int ownerId) {
    for (const Ref<Unit>& mothership : _unitsHolder.GetUnitsById(ownerId)) {
        if (!mothership || !mothership->MothershipData() || !Stands(*mothership)) continue;
        for (const Ref<TaurelEntity>& entity : _instances) {
            Unit* gun = entity && !entity->Object().Parent() ? entity->Get<Unit>() : nullptr;
            if (!gun || !gun->StructureData() || !Stands(*gun)) continue;
            SceneObject* mountPoint = FindMountPoint(*mothership, gun->StructureData()->Constant());
            if (!mountPoint) continue;
            gun->Object().SetParent(mountPoint);
            gun->Object().SetLocalPosition(ZeroVector);
            mothership->MothershipEventsManager()->SendOnStructureSpawned(*gun);
        }
    }
}

}  // namespace Corvane::Falvora::Battle
