#include "net/TaurelService.h"

#include <utility>

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/TickCount.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

using Taurel::PooledMessage;
using Taurel::TaurelCommand;
using Taurel::TaurelException;
using Taurel::TaurelFlags;
using Taurel::TaurelStatus;

/// The link also lives while the game stands still.
static double LinkTime() {
    return World::Current().time.unscaledNow;
}

/// The difference of two tick counts, which wrap.
static std::int32_t TicksBetween(std::int32_t from, std::int32_t to) {
    return std::int32_t(std::uint32_t(to) - std::uint32_t(from));
}

TaurelService::TaurelService(Updater& updater) : _updater(updater), _client(&LinkTime) {
    _client.OnInternalException = [this](const Taurel::LinkFailure& failure) { OnClientFailure(failure); };
}

void TaurelService::Dispose() {
    _log.Log("Received non-state commands " + std::to_string(_receivedCommandsExceptState));
    Disconnect();
}

void TaurelService::SetEntityLifeControl(IEntityLifeControl* entityCreator) {
    if (!entityCreator) throw ArgumentError("Value cannot be null. Parameter name: entityCreator");
    _entityCreator = entityCreator;
}

IEntityLifeControl& TaurelService::NeedEntityCreator() const {
    if (!_entityCreator) throw InvalidOperationError("Nobody creates the battle's entities yet");
    return *_entityCreator;
}

// ---- the link ----

void TaurelService::Connect(const std::string& ip, int port, int playerId, int roomId) {
    _localUserId = playerId;
    _updater.StartUpdate(this);
    _isStarted = true;
    _log.Log("Connect");
    _client.Connect(ip, port);
    PooledMessage hello = AllocateMessage();
    hello->Write(std::int32_t(playerId));
    hello->Write(std::int32_t(roomId));
    _client.Send(std::move(hello), 0, TaurelCommand::HiThere, TaurelFlags::Reliable);
}

void TaurelService::Disconnect() {
    if (!std::exchange(_isStarted, false)) return;
    _log.Log("Disconnected");
    bool isOpen = _client.Status() != TaurelStatus::Disconnected;
    if (std::exchange(_isJoinedRoom, false) && isOpen) {
        for (const ListedEntity& listed : _entityList)
            if (listed.entity && listed.entity->IsOwnedByClient() && !listed.entity->IsOwnerless) Destroy(listed.id);
    }
    _client.Disconnect();
    _updater.StopUpdate(this);
    _entityList.clear();
    _earlyEntities.clear();
    _entities.fill(nullptr);
}

void TaurelService::OnClientFailure(const Taurel::LinkFailure& failure) {
    _log.Log("got client exception " + failure.Message);
    OnFailed("Socket shutdown: " + failure.Kind + ": " + failure.Message);
}

float TaurelService::BattleTime() const {
    return float(LinkTime() - _battleBegin);
}

void TaurelService::SetupTime(float time, std::int32_t receiveTime) {
    // What the last frame did not find can't have waited longer than this one took, however fast the world's clock
    // runs.
    float waited = std::min(float(TicksBetween(receiveTime, TickCount())) / 1000, Time::UnscaledDelta());
    _battleBegin = LinkTime() - waited - time;
}

void TaurelService::SendCommand(std::uint8_t entityId, PooledMessage message, TaurelCommand command) {
    _client.Send(std::move(message), entityId, BattleTime(), command, TaurelFlags::Reliable);
}

// ---- every frame ----

void TaurelService::Update(float) {
    try {
        _client.Iterate();
    } catch (const TaurelException& error) {
        OnFailed(error.what());
    }
    if (!_earlyEntities.empty()) DispatchEarlyEntities();
    while (PooledMessage message = _client.DequeueMessage()) {
        const TaurelCommand command = Taurel::DataHeader::ReadFrom(*message).Command;
        Take(std::move(message));
        CountWhatWasThere(command);
    }
    UpdateRemoteEntities();
    if (_client.Status() != TaurelStatus::Disconnected) SendStates();
}

void TaurelService::Take(PooledMessage message) {
    try {
        if (!KeepIfEarly(message)) Dispatch(*message);
    } catch (const Taurel::MalformedMessageError& error) {
        Log::Error("A message of the battle link can't be read: " + std::string(error.what()));
    } catch (const std::exception& error) {
        Log::Error("A message of the battle link has failed: " + std::string(error.what()));
    }
}

/// What waits for its owner's name counts, too: nobody else has to wait for that.
void TaurelService::CountWhatWasThere(TaurelCommand received) {
    const bool isLast = received == TaurelCommand::Emitted && _entitiesToHearOf > 0 && --_entitiesToHearOf == 0;
    const bool wasNothingThere = received == TaurelCommand::Welcome && _entitiesToHearOf == 0;
    if (isLast || wasNothingThere) OnCaughtUp();
}

// ---- entities whose owner isn't known yet ----

bool TaurelService::IsOwnerKnown(Taurel::MessageBuffer& emitted) const {
    emitted.SetReadIndex(Taurel::ProtocolOffsets::EMITTED_INIT_DATA_LENGTH_INDEX + 1);
    return NeedEntityCreator().IsOwnerKnown(emitted);
}

/// True if it has taken the message, which concerns such an entity.
bool TaurelService::KeepIfEarly(PooledMessage& message) {
    const auto header = Taurel::DataHeader::ReadFrom(*message);
    auto early = std::ranges::find(_earlyEntities, header.EntityId, &EarlyEntity::id);
    if (early == _earlyEntities.end()) {
        if (header.Command != TaurelCommand::Emitted || IsOwnerKnown(*message)) return false;
        early = _earlyEntities.insert(early, {header.EntityId, {}});
    }
    if (header.Command == TaurelCommand::Destroyed) {
        _earlyEntities.erase(early);
    } else if (header.Command != TaurelCommand::ObjectState) {
        early->messages.push_back(std::move(message));
    }
    return true;
}

void TaurelService::DispatchEarlyEntities() {
    for (std::size_t i = 0; i < _earlyEntities.size();) {
        if (!IsOwnerKnown(*_earlyEntities[i].messages.front())) {
            ++i;
            continue;
        }
        EarlyEntity known = std::move(_earlyEntities[i]);
        _earlyEntities.erase(_earlyEntities.begin() + std::ptrdiff_t(i));
        for (PooledMessage& message : known.messages) Take(std::move(message));
        // It has moved on since it was announced.
        if (TaurelEntity* entity = GetEntity(known.id)) entity->ResetRemotePositioning();
    }
}

// ---- messages ----

void TaurelService::Dispatch(Taurel::MessageBuffer& message) {
    auto header = Taurel::DataHeader::ReadFrom(message);
    float time = float(header.Time) / 1000;
    TaurelEntity* entity = GetEntity(header.EntityId);
    if (header.Command == TaurelCommand::ObjectState) {
        if (entity) entity->ReceivePacket(message, header.Command, time);
        return;
    }

    bool isForServer = header.Command >= TaurelCommand::HiThere && header.Command < TaurelCommand::Welcome;
    if (isForServer) Log::Error("Recieved invalid command: " + EnumToText(header.Command));
    ++_receivedCommandsExceptState;
    // Who hears of the welcome makes entities, and these carry the time.
    if (header.Command == TaurelCommand::Welcome) OnWelcome(message, time);
    OnCommandReceived(message, header.EntityId, header.Command, time);

    if (header.Command < TaurelCommand::HiThere) {
        entity = GetEntity(header.EntityId);  // a listener may have changed that
        if (entity) entity->ReceivePacket(message, header.Command, time);
    } else if (header.Command == TaurelCommand::Emitted) {
        OnEmitted(message, header.EntityId, time);
    } else if (header.Command == TaurelCommand::Destroyed) {
        OnDestroyed(header.EntityId);
    }
}

void TaurelService::UpdateRemoteEntities() {
    float battleTime = BattleTime();
    std::size_t count = _entityList.size();
    for (std::size_t i = 0; i < count && i < _entityList.size(); ++i) {
        const ListedEntity& listed = _entityList[i];
        TaurelEntity* entity = listed.entity.Get();
        if (!entity || entity->IsDestroyed()) continue;
        if (entity->IsMovedHere()) continue;
        std::uint8_t id = listed.id;
        try {
            entity->UpdateRemoteEntity(battleTime);
        } catch (const std::exception& error) {
            Log::Error("Remote entity update failed: " + std::string(error.what()) +
                       "\r\nIs entity exists in map = " + (GetEntity(id) ? "True" : "False"));
        }
    }
}

bool TaurelService::IsWrittenHere(const TaurelEntity& entity) {
    if (entity.IsOwnerless) return entity.IsOwnerlessWrite;
    return entity.IsOwnedByClient() || (entity.IsSceneEntity && entity.IsDirty());
}

void TaurelService::SendStates() {
    if (LinkTime() < _nextSendTimestamp) return;
    _nextSendTimestamp = LinkTime() + SEND_RATE;
    std::size_t count = _entityList.size();
    for (std::size_t i = 0; i < count && i < _entityList.size(); ++i) SendState(_entityList[i]);
}

void TaurelService::SendState(ListedEntity& listed) {
    TaurelEntity* entity = listed.entity.Get();
    bool isGone = !entity || entity->IsDestroyed();
    if (!isGone) listed.isWritten = IsWrittenHere(*entity);
    if (!listed.isWritten) return;
    if (isGone) {
        if (std::exchange(listed.isPendingDestroyByError, true)) return;
        Log::Error("Entity " + std::to_string(listed.id) + " is destroyed illegally. Will be removed");
        return Destroy(listed.id);
    }
    entity->SetDirty(false);
    PooledMessage message = AllocateMessage();
    if (entity->SerializeState(*message)) {
        _client.Send(std::move(message), listed.id, BattleTime(), TaurelCommand::ObjectState, TaurelFlags::None);
    }
}

// ---- entities come and go ----

/// Says whose entity is being created for as long as it lives.
struct EntityCreation {
    EntityCreation(int& userId, int owner) : userId(userId) { userId = owner; }
    ~EntityCreation() { userId = 0; }
    int& userId;
};

SceneObject& TaurelService::Instantiate(std::uint8_t entityType, int playerId, int itemId, const Vector3& position,
                                        const Quaternion& rotation, bool isServerEntity) {
    PooledMessage initialData = AllocateMessage();
    initialData->Write(entityType);
    initialData->Write(std::int32_t(playerId));
    initialData->Write(std::int32_t(itemId));
    return Instantiate(std::move(initialData), position, rotation, isServerEntity);
}

SceneObject& TaurelService::Instantiate(PooledMessage initialData, const Vector3& position, const Quaternion& rotation,
                                        bool isServerEntity) {
    EntityCreation creation(_currentCreatingUserId, _localUserId);
    EntityCreationData created = NeedEntityCreator().InstantiateLocal(*initialData, position, rotation);
    if (!created.Entity) throw TaurelException("Entity can not be null");
    if (!created.Object) throw TaurelException("Game object can not be null");

    PooledMessage request = AllocateMessage();
    request->Write(std::uint8_t(initialData->WrittenData()));
    request->Write(*initialData);
    created.Entity->SerializeState(*request);
    _unconfirmedEntities.emplace_back(*created.Entity, *request);
    SendCommand(std::move(request), isServerEntity ? TaurelCommand::PleaseEmitOwnerless : TaurelCommand::PleaseEmit);
    return *created.Object;
}

void TaurelService::OnEmitted(Taurel::MessageBuffer& message, std::uint8_t entityId, float time) {
    int ownerId = message.ReadInt(Taurel::ProtocolOffsets::EMITTED_OWNER);
    int creatorId = message.ReadInt(Taurel::ProtocolOffsets::EMITTED_CREATOR);
    bool isOurs = creatorId == _localUserId && !_unconfirmedEntities.empty();
    Ref<TaurelEntity> entity =
        isOurs ? TakeUnconfirmed(message, entityId, creatorId) : &CreateRemote(message, entityId, ownerId, time);
    if (_entities[entityId])
        Log::Error("Entity " + std::to_string(entityId) + " exists in array. Probably was already crated.");
    List(entity, entityId);
}

Ref<TaurelEntity> TaurelService::TakeUnconfirmed(const Taurel::MessageBuffer& message, std::uint8_t entityId,
                                                 int creatorId) {
    auto found = std::ranges::find_if(_unconfirmedEntities, [&](const UnconfirmedEntity& unconfirmed) {
        return unconfirmed.CompareFingerprint(message);
    });
    if (found == _unconfirmedEntities.end()) {
        throw InvalidOperationError("Unconfirmed entity not found. EntityId " + std::to_string(entityId) +
                                    ", CreatorId " + std::to_string(creatorId));
    }
    Ref<TaurelEntity> entity = found->Entity();
    _unconfirmedEntities.erase(found);
    return entity;
}

TaurelEntity& TaurelService::CreateRemote(Taurel::MessageBuffer& message, std::uint8_t entityId, int ownerId,
                                          float time) {
    using namespace Taurel::ProtocolOffsets;
    int length = message.ReadByte(EMITTED_INIT_DATA_LENGTH_INDEX);
    Vector3 position = message.ReadVector3(CalculateEmittedPositionIndex(length));
    Quaternion rotation = FromEulerDegrees(message.ReadVector3(CalculateEmittedRotationIndex(length)));
    message.SetReadIndex(EMITTED_INIT_DATA_LENGTH_INDEX + 1);

    TaurelEntity* entity = GetEntity(entityId);
    bool isNew = !entity;
    if (isNew) {
        EntityCreation creation(_currentCreatingUserId, ownerId);
        entity = NeedEntityCreator().CreateRemoteEntity(message, position, rotation);
    }
    if (!entity) throw TaurelException("Remotely emitted entity can not be null!");
    message.SetReadIndex(CalculateEmittedStatePayloadIndex(length));
    try {
        entity->UpdateState(message, time);
    } catch (...) {
        if (isNew) NeedEntityCreator().DestroyEntity(entity);  // it is in no list, so nothing else would ever end it
        throw;
    }
    return *entity;
}

void TaurelService::OnDestroyed(std::uint8_t entityId) {
    Ref<TaurelEntity> entity = _entities[entityId];
    Unlist(entityId);
    NeedEntityCreator().DestroyEntity(entity);
}

void TaurelService::Destroy(std::uint8_t entityId) {
    SendCommand(entityId, TaurelCommand::PleaseDestroy);
}

void TaurelService::List(const Ref<TaurelEntity>& entity, std::uint8_t entityId) {
    _entities[entityId] = entity;
    std::erase_if(_entityList, [&](const ListedEntity& listed) { return listed.id == entityId; });
    // One that has been destroyed before its confirmation is ours, too; it is given back when states are sent.
    _entityList.push_back({entity, entityId, !entity || IsWrittenHere(*entity)});
    if (entity) entity->Confirm(entityId);
}

void TaurelService::Unlist(std::uint8_t entityId) {
    _entities[entityId] = nullptr;
    std::erase_if(_entityList, [&](const ListedEntity& listed) { return listed.id == entityId; });
}

// ---- what stands in the scene ----

void TaurelService::RegisterSceneEntity(TaurelSceneEntity& entity) {
    _sceneEntities.push_back(&entity);
    List(&entity, entity.SceneEnittyId());
}

void TaurelService::UnregisterSceneEntity(TaurelSceneEntity& entity) {
    std::erase(_sceneEntities, Ref<TaurelSceneEntity>(&entity));
    Unlist(entity.SceneEnittyId());
}

void TaurelService::OnWelcome(const Taurel::MessageBuffer& message, float time) {
    _entitiesToHearOf = message.ReadByte(Taurel::ProtocolOffsets::HEADER_LENGTH);
    _isJoinedRoom = true;
    SetupTime(time, message.ReceiveTickTime);
    if (_entitiesToHearOf == 0 && !_sceneEntities.empty()) InitializeSceneEntities();
}

void TaurelService::InitializeSceneEntities() {
    if (_sceneEntities.size() > 255)
        throw InvalidOperationError("scene entities id list is too large: " + std::to_string(_sceneEntities.size()));
    PooledMessage ids = AllocateMessage();
    ids->Write(std::uint8_t(_sceneEntities.size()));
    for (auto& entity : _sceneEntities) ids->Write(entity->SceneEnittyId());
    SendCommand(std::move(ids), TaurelCommand::PleaseAssignStaticEntities);
    for (auto& entity : _sceneEntities) {
        PooledMessage state = AllocateMessage();
        entity->SerializeState(*state);
        SendCommand(entity->SceneEnittyId(), std::move(state), TaurelCommand::ObjectState);
    }
}

}  // namespace Corvane::Falvora::Services
