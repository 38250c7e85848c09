#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/RingBuffer.h"
#include "net/AverageFloat.h"
#include "net/MovementHangupValidator.h"
#include "net/taurel/Datagram.h"

namespace Corvane::Falvora {

inline namespace Services {
class TaurelService;
}

inline namespace Battle {

/// Something whose place travels over the battle link.
class TaurelTransform {
public:
    virtual ~TaurelTransform() = default;
    virtual Vector3 NetPosition() const = 0;
    virtual void SetNetPosition(const Vector3& position) = 0;
    virtual Quaternion NetRotation() const = 0;
    virtual void SetNetRotation(const Quaternion& rotation) = 0;
};

/// Where a replicated object was at a battle time.
struct SpatialState {
    Vector3 Position = ZeroVector;
    Quaternion Rotation = NoRotation;
    float Time = 0;
};

/// An object of an online battle that all its players see. One client writes its state, the others receive it and show
/// the object moving smoothly a little behind. Commands reach everybody; those given before the server has confirmed
/// the entity follow as soon as it has. Kinds add their own fields to the state by overriding `OnSerializeState` and
/// `UpdateState`.
class TaurelEntity : public Component, public TaurelTransform {
public:
    static void Describe(Type<TaurelEntity>& type);

    /// Takes its owner from the link, which knows for whom it is creating an entity.
    void InitTaurelEntity(TaurelService& service);
    /// Lets something else be read and moved in place of the object itself.
    void SetTaurelTransform(Ref<TaurelTransform> transform) { _taurelTransform = transform; }

    /// The server has given it an id.
    void Confirm(std::uint8_t entityId);
    bool IsConfirmed() const { return _isConfirmed; }
    std::uint8_t EntityId() const { return _entityId; }

    int OwnerId() const { return _ownerId; }
    void SetOwnerId(int ownerId) { _ownerId = ownerId; }
    bool IsOwnedByClient() const;
    /// Nobody else's states place it.
    bool IsMovedHere() const { return IsOwnerlessWrite && IsOwnedByClient(); }
    /// False once this client has left, and the objects only end with their scene.
    bool IsInBattle() const;
    /// For what the master steers, when he changes: from now on this client writes it, or another.
    void SetWrittenHere(bool isWrittenHere);
    /// How fast its writer last moved it, in m/s; none if too little has come to tell. Where it is shown doesn't tell:
    /// there it stands still, or hurries, when states are late.
    std::optional<float> WrittenSpeed() const;
    /// Its writer tells nothing any more, as while his phone rings. So it is with what never moves.
    bool IsSilent() const;

    bool IsOwnerless = false;       // its creation data name somebody else than this player, so it outstays him
    bool IsOwnerlessWrite = false;  // created by this client, which writes its state, too, if it is ownerless
    bool IsSceneEntity = false;     // placed with the scene
    bool IsDirty() const { return _isDirty; }
    /// A dirty scene entity is written the next time that states are sent.
    void SetDirty(bool isDirty);

    /// What has arrived for this entity. Errors are logged and end the matter.
    void ReceivePacket(Taurel::MessageBuffer& message, Taurel::TaurelCommand command, float sentTime);
    /// Moves what another client writes; once a frame, with the battle time.
    void UpdateRemoteEntity(float currentTime);
    /// The battle time for which it is shown; 0 while it is not placed by received states.
    float RenderingTime() const { return _currentRenderingTime; }
    /// Writes the whole state. True if it is worth sending: it has changed within the last second.
    bool SerializeState(Taurel::MessageBuffer& message);

    /// An empty buffer for a command's payload.
    Taurel::PooledMessage AllocateMessage();
    void SendCommand(Taurel::PooledMessage message, Taurel::TaurelCommand command);
    void SendCommand(Taurel::TaurelCommand command) { SendCommand(nullptr, command); }
    Event<Taurel::MessageBuffer&, Taurel::TaurelCommand> OnCommandReceived;

    /// The next state that arrives is shown at once, without a glide.
    void ResetRemotePositioning();
    /// To where its writer last had it, if another client writes it: no longer a little behind.
    void CatchUp();

    Vector3 NetPosition() const override;
    void SetNetPosition(const Vector3& position) override;
    Quaternion NetRotation() const override;
    void SetNetRotation(const Quaternion& rotation) override;

    virtual void OnSerializeState(Taurel::MessageBuffer& message);
    virtual void HandleCommand(Taurel::MessageBuffer& message, Taurel::TaurelCommand command);
    virtual void UpdateState(Taurel::MessageBuffer& message, float sentTime);

protected:
    TaurelService& NeedService() const;

private:
    static constexpr float EXTRAPOLATION_SECONDS = 0.2f;
    static constexpr float NORMAL_LAG = 0.35f;
    static constexpr float DORMANT_TIME = 1;
    static constexpr int HistoryLength = 32;
    static constexpr unsigned LagSamples = 10;

    bool CheckAlive() const;
    const SpatialState& Newest() const { return (*_history)[_history->Count() - 1]; }
    float GetLag(const SpatialState& state) const;
    float SecondsSinceNews() const;
    float CalculateNewRenderingTime(float oldRenderTime, float currentTime) const;
    void ShowAtOnce(const SpatialState& state);
    void FollowLag();
    SpatialState StateAt(float time) const;
    Vector3 GetLastVelocity() const;

    std::string _name;
    std::uint8_t _entityId = 0;
    int _ownerId = 0;
    bool _isConfirmed = false;
    bool _isDirty = false;
    TaurelService* _service = nullptr;
    Ref<TaurelTransform> _taurelTransform;

    std::optional<RingBuffer<SpatialState>> _history;  // received states
    float _heardAt = 0;                                // the newest, by this client's clock: its writer's may be behind
    float _currentRenderingTime = 0;
    float _adaptiveNormalLag = NORMAL_LAG;
    float _shownLag = NORMAL_LAG;  // follows it gently
    AverageFloat _averageLag{NORMAL_LAG, LagSamples};
    float _lastTeleportationTime = 0;
    MovementHangupValidator _hangupValidator;

    std::vector<std::pair<Taurel::PooledMessage, Taurel::TaurelCommand>> _preinitCommands;
    std::uint64_t _stateControlSumm = 0;
    float _lastUniqueStateTime = 0;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
