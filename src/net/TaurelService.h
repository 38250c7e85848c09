#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/CustomLogger.h"
#include "core/Updater.h"
#include "net/IEntityLifeControl.h"
#include "net/TaurelSceneEntity.h"
#include "net/UnconfirmedEntity.h"
#include "net/taurel/TaurelClient.h"

namespace Corvane::Falvora::Services {

/// One online battle over the battle link: up to 256 entities that all its players see. It asks the server to announce
/// those that this client creates, builds those of the others, sends the states that this client writes ten times a
/// second and brings commands to their entities. Every payload given to it is its own from then on.
class TaurelService : public Tracked, public IUpdatable {
public:
    static constexpr float SEND_RATE = 0.1f;  // seconds from one sending of states to the next

    explicit TaurelService(Updater& updater);
    void Dispose();

    /// Needed before any entity is created.
    void SetEntityLifeControl(IEntityLifeControl* entityCreator);

    /// `ip` is a numeric IPv4 address.
    void Connect(const std::string& ip, int port, int playerId, int roomId);
    void Disconnect();
    /// Joined from the server's welcome until `Disconnect`, whatever becomes of the link.
    Taurel::TaurelStatus Status() const { return _isJoinedRoom ? Taurel::TaurelStatus::Joined : _client.Status(); }
    /// The link has broken, and why. The battle's owner decides what follows.
    Event<const std::string&> OnFailed;
    /// Once for each link: what was there at the server's welcome is here, too.
    Event<> OnCaughtUp;

    /// Creates an entity here and, once the server has announced it, everywhere. A server entity belongs to nobody.
    SceneObject& Instantiate(Taurel::PooledMessage initialData, const Vector3& position, const Quaternion& rotation,
                             bool isServerEntity);
    SceneObject& Instantiate(std::uint8_t entityType, int playerId, int itemId, const Vector3& position,
                             const Quaternion& rotation, bool isServerEntity);
    /// The entity stays until the server says so to everybody.
    void Destroy(std::uint8_t entityId);
    /// None if there is no such entity.
    TaurelEntity* GetEntity(std::uint8_t entityId) const { return _entities[entityId].Get(); }

    void RegisterSceneEntity(TaurelSceneEntity& entity);
    void UnregisterSceneEntity(TaurelSceneEntity& entity);
    const std::vector<Ref<TaurelSceneEntity>>& SceneEntities() const { return _sceneEntities; }

    /// An empty buffer for a payload.
    Taurel::PooledMessage AllocateMessage() { return _client.AllocateMessage(); }
    void SendCommand(Taurel::PooledMessage message, Taurel::TaurelCommand command) {
        SendCommand(0, std::move(message), command);
    }
    void SendCommand(std::uint8_t entityId, Taurel::TaurelCommand command) { SendCommand(entityId, nullptr, command); }
    void SendCommand(std::uint8_t entityId, Taurel::PooledMessage message, Taurel::TaurelCommand command);

    /// Every received command but states, before anybody acts on it: the message at its payload, the entity's id, the
    /// command, and the sender's battle time. Whoever reads the payload puts the read index back.
    Event<Taurel::MessageBuffer&, std::uint8_t, Taurel::TaurelCommand, float> OnCommandReceived;

    /// Seconds since the battle began, the same for all its players and throughout a frame.
    float BattleTime() const;
    /// The server's battle time was `time` when this machine's tick count was `receiveTime`.
    void SetupTime(float time, std::int32_t receiveTime);

    int LocalUserId() const { return _localUserId; }
    /// Whose entity is being created at this moment; 0 otherwise.
    int CurrentCreatingUserId() const { return _currentCreatingUserId; }
    /// The last round trip in milliseconds.
    int ClientPing() const { return _client.Ping(); }

    /// Datagrams have reached this machine that the link has not taken yet.
    bool IsReceiving() const { return _client.IsReceiving(); }

    void Update(float deltaTime) override;

private:
    /// What is known of an entity also after its object is gone.
    struct ListedEntity {
        Ref<TaurelEntity> entity;
        std::uint8_t id;
        bool isWritten;  // by this client
        bool isPendingDestroyByError = false;
    };

    /// An entity whose owner isn't known yet, with all that has come for it, in its order.
    struct EarlyEntity {
        std::uint8_t id;
        std::vector<Taurel::PooledMessage> messages;  // states aside: there will be newer ones
    };

    IEntityLifeControl& NeedEntityCreator() const;
    void OnClientFailure(const Taurel::LinkFailure& failure);
    void Take(Taurel::PooledMessage message);
    void CountWhatWasThere(Taurel::TaurelCommand received);
    bool IsOwnerKnown(Taurel::MessageBuffer& emitted) const;
    bool KeepIfEarly(Taurel::PooledMessage& message);
    void DispatchEarlyEntities();
    void Dispatch(Taurel::MessageBuffer& message);
    void OnWelcome(const Taurel::MessageBuffer& message, float time);
    void OnEmitted(Taurel::MessageBuffer& message, std::uint8_t entityId, float time);
    void OnDestroyed(std::uint8_t entityId);
    Ref<TaurelEntity> TakeUnconfirmed(const Taurel::MessageBuffer& message, std::uint8_t entityId, int creatorId);
    TaurelEntity& CreateRemote(Taurel::MessageBuffer& message, std::uint8_t entityId, int ownerId, float time);
    void InitializeSceneEntities();

    void List(const Ref<TaurelEntity>& entity, std::uint8_t entityId);
    void Unlist(std::uint8_t entityId);
    static bool IsWrittenHere(const TaurelEntity& entity);
    void UpdateRemoteEntities();
    void SendStates();
    void SendState(ListedEntity& listed);

    inline static const CustomLogger _log{"TaurelService"};

    Updater& _updater;
    Taurel::TaurelClient _client;
    IEntityLifeControl* _entityCreator = nullptr;

    std::array<Ref<TaurelEntity>, 256> _entities;
    std::vector<ListedEntity> _entityList;  // the same, in the order of their arrival
    std::vector<UnconfirmedEntity> _unconfirmedEntities;
    std::vector<Ref<TaurelSceneEntity>> _sceneEntities;
    std::vector<EarlyEntity> _earlyEntities;

    int _receivedCommandsExceptState = 0;
    double _battleBegin = 0;  // by the world's clock
    int _localUserId = 0;
    int _currentCreatingUserId = 0;
    double _nextSendTimestamp = 0;
    bool _isStarted = false;  // from `Connect` to `Disconnect`
    bool _isJoinedRoom = false;
    int _entitiesToHearOf = 0;  // of those that the welcome has announced
};

}  // namespace Corvane::Falvora::Services
