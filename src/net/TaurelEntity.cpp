#include "net/TaurelEntity.h"

#include <utility>

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "net/TaurelService.h"

namespace Corvane::Falvora::Battle {

using Taurel::TaurelCommand;

void TaurelEntity::Describe(Type<TaurelEntity>& type) {
    type.Inject<&TaurelEntity::InitTaurelEntity>();
}

void TaurelEntity::InitTaurelEntity(TaurelService& service) {
    _name = Object().Name();
    _service = &service;
    _taurelTransform = this;
    _ownerId = service.CurrentCreatingUserId();
}

TaurelService& TaurelEntity::NeedService() const {
    if (!_service) throw Taurel::TaurelException("entity not initialized");
    return *_service;
}

bool TaurelEntity::IsOwnedByClient() const {
    return !_service || _ownerId == _service->LocalUserId();
}

bool TaurelEntity::IsInBattle() const {
    return _service && _service->Status() == Taurel::TaurelStatus::Joined;
}

void TaurelEntity::SetWrittenHere(bool isWrittenHere) {
    IsOwnerlessWrite = isWrittenHere;
    _ownerId = isWrittenHere ? NeedService().LocalUserId() : 0;
    ResetRemotePositioning();
}

// ---- states and commands ----

void TaurelEntity::Confirm(std::uint8_t entityId) {
    _isConfirmed = true;
    _entityId = entityId;
    for (auto& [message, command] : std::exchange(_preinitCommands, {})) SendCommand(std::move(message), command);
}

void TaurelEntity::ReceivePacket(Taurel::MessageBuffer& message, TaurelCommand command, float sentTime) {
    if (command >= TaurelCommand::HiThere) return Log::Error("Incorrect command for entity: " + EnumToText(command));
    // Until he hears of the change, a former master gets the next one's states, too.
    if (command == TaurelCommand::ObjectState && IsMovedHere()) return;
    try {
        command == TaurelCommand::ObjectState ? UpdateState(message, sentTime) : HandleCommand(message, command);
    } catch (const std::exception& error) {
        Log::Error("Err while processing message:\r\n" + std::string(error.what()));
    }
}

void TaurelEntity::HandleCommand(Taurel::MessageBuffer& message, TaurelCommand command) {
    if (command == TaurelCommand::PrepareTeleport) {
        _lastTeleportationTime = message.ReadFloat();
        ResetRemotePositioning();
    }
    OnCommandReceived(message, command);
}

Taurel::PooledMessage TaurelEntity::AllocateMessage() {
    return NeedService().AllocateMessage();
}

void TaurelEntity::SendCommand(Taurel::PooledMessage message, TaurelCommand command) {
    TaurelService& service = NeedService();
    if (_isConfirmed) {
        service.SendCommand(_entityId, std::move(message), command);
    } else {
        _preinitCommands.emplace_back(std::move(message), command);
    }
}

void TaurelEntity::OnSerializeState(Taurel::MessageBuffer& message) {
    message.Write(NetPosition());
    message.Write(ToEulerDegrees(NetRotation()));
    message.Write(NeedService().BattleTime());
}

bool TaurelEntity::SerializeState(Taurel::MessageBuffer& message) {
    constexpr int TimeIndex = 24, TimeLength = 4;
    OnSerializeState(message);
    std::uint64_t hash = message.CalculateBufferHash(TimeIndex, TimeLength);
    float battleTime = NeedService().BattleTime();
    if (hash == _stateControlSumm) return battleTime - _lastUniqueStateTime < DORMANT_TIME;
    _stateControlSumm = hash;
    _lastUniqueStateTime = battleTime;
    return true;
}

void TaurelEntity::SetDirty(bool isDirty) {
    if (_history) ResetRemotePositioning();
    _isDirty = isDirty;
}

// ---- where it is shown ----

void TaurelEntity::UpdateState(Taurel::MessageBuffer& message, float) {
    constexpr float FarthestPosition = 1e6f;
    SpatialState state;
    state.Position = message.ReadVector3();
    state.Rotation = FromEulerDegrees(message.ReadVector3());
    state.Time = message.ReadFloat();
    if (!(Length(state.Position) < FarthestPosition)) throw Taurel::MalformedMessageError("No battle is that far out");
    if (!_history) _history.emplace(HistoryLength);
    if (state.Time < _lastTeleportationTime) return;

    if (_history->Count() > 0 && state.Time < Newest().Time) {
        constexpr float LongestDetour = 0.3f;  // seconds
        if (SecondsSinceNews() < LongestDetour) return;
        // Nothing is overtaken by so much: somebody else writes it now, and his clock is behind.
        ResetRemotePositioning();
        _history.emplace(HistoryLength);
    }
    if (_history->Count() == 0) {
        ShowAtOnce(state);
    } else {
        _averageLag.Put(GetLag(Newest()));
        _adaptiveNormalLag = _averageLag.Average();
    }

    // The object is shown late on purpose: at this speed, tens of metres behind what has just arrived. So it is
    // compared with the state that it was last moved to.
    bool isFirst = _history->Count() == 0;
    _hangupValidator.AddRemoteState(isFirst ? state.Position
                                            : StateAt(std::min(_currentRenderingTime, Newest().Time)).Position);
    _hangupValidator.AddLocalState(_taurelTransform->NetPosition());
    if (!_hangupValidator.Validate()) {
        ResetRemotePositioning();
        _history.emplace(HistoryLength);
        ShowAtOnce(state);
    }
    _history->Push(state);
    _heardAt = NeedService().BattleTime();
}

void TaurelEntity::ShowAtOnce(const SpatialState& state) {
    _taurelTransform->SetNetPosition(state.Position);
    _taurelTransform->SetNetRotation(state.Rotation);
    _shownLag = _adaptiveNormalLag = GetLag(state);
    _averageLag = AverageFloat(_adaptiveNormalLag, LagSamples);
}

float TaurelEntity::GetLag(const SpatialState& state) const {
    constexpr float Reserve = 0.05f;
    return NeedService().BattleTime() - state.Time + Reserve;
}

float TaurelEntity::CalculateNewRenderingTime(float oldRenderTime, float currentTime) const {
    if (oldRenderTime <= 0) return Newest().Time;
    if (currentTime < oldRenderTime) return oldRenderTime;
    float speed = 1 + 3 * (currentTime - oldRenderTime);  // it hurries the more, the further it is behind
    return std::min(currentTime, oldRenderTime + speed * Time::Delta());
}

/// The average leaps with every late or lost state; taken as it is, it would make the object halt and hurry.
void TaurelEntity::FollowLag() {
    constexpr float Slowest = 0.1f, Haste = 2;  // seconds of lag a second, and more for each second that is missing
    float missing = _adaptiveNormalLag - _shownLag;
    float most = (Slowest + Haste * std::abs(missing)) * Time::Delta();
    _shownLag += std::clamp(missing, -most, most);
}

/// On the straight lines between the received states, and for a moment straight on from the newest.
SpatialState TaurelEntity::StateAt(float time) const {
    const int newest = _history->Count() - 1;
    int i = newest;
    while (i > 0 && (*_history)[i].Time > time) --i;
    const SpatialState& from = (*_history)[i];
    if (time <= from.Time) return from;
    const float seconds = time - from.Time;
    if (i == newest)
        return {from.Position + GetLastVelocity() * std::min(seconds, EXTRAPOLATION_SECONDS), from.Rotation, time};
    const SpatialState& to = (*_history)[i + 1];
    const float k = seconds / (to.Time - from.Time);
    return {Lerp(from.Position, to.Position, k), Lerp(from.Rotation, to.Rotation, k), time};
}

Vector3 TaurelEntity::GetLastVelocity() const {
    if (_history->Count() < 2) return ZeroVector;
    const SpatialState& previous = (*_history)[_history->Count() - 2];
    float seconds = Newest().Time - previous.Time;
    return seconds == 0 ? ZeroVector : (Newest().Position - previous.Position) / seconds;
}

std::optional<float> TaurelEntity::WrittenSpeed() const {
    constexpr float LongestGap = 0.5f;  // seconds; beyond it he has paused in between
    const auto wayTo = [this](int i) { return Distance((*_history)[i - 1].Position, (*_history)[i].Position); };
    for (int i = _history ? _history->Count() - 1 : 0; i > 0; --i) {
        const float seconds = (*_history)[i].Time - (*_history)[i - 1].Time;
        const bool isStarting = wayTo(i) == 0 || (i > 1 && wayTo(i - 1) == 0);
        if (!isStarting && seconds > 0 && seconds < LongestGap) return wayTo(i) / seconds;
    }
    return std::nullopt;
}

float TaurelEntity::SecondsSinceNews() const {
    return NeedService().BattleTime() - _heardAt;
}

bool TaurelEntity::IsSilent() const {
    constexpr float LongestGap = 2;  // seconds; in each of them ten states are sent
    return IsInBattle() && _history && _history->Count() > 0 && SecondsSinceNews() > LongestGap;
}

void TaurelEntity::UpdateRemoteEntity(float currentTime) {
    if (!_history || _history->Count() == 0) return;
    FollowLag();
    float oldTime = _currentRenderingTime;
    float newTime = CalculateNewRenderingTime(oldTime, currentTime - _shownLag);
    float cap = Newest().Time + EXTRAPOLATION_SECONDS;
    if (newTime >= cap) newTime = oldTime < cap ? CalculateNewRenderingTime(oldTime, cap) : cap;
    // A single state doesn't tell where it is going. If time went on, the object would leap there with the next.
    if (_history->Count() == 1) newTime = Newest().Time;
    _currentRenderingTime = newTime;

    // States that come late tell that it wasn't where it has been shown. It glides back to its way.
    constexpr float Return = 0.3f;  // seconds
    const float rest = std::max(1 - Time::Delta() / Return, 0.0f);
    const SpatialState was = StateAt(oldTime), is = StateAt(newTime);
    const Quaternion off = _taurelTransform->NetRotation() * Inverse(was.Rotation);
    _taurelTransform->SetNetPosition(is.Position + (_taurelTransform->NetPosition() - was.Position) * rest);
    _taurelTransform->SetNetRotation(Lerp(is.Rotation, off * is.Rotation, rest));
}

void TaurelEntity::ResetRemotePositioning() {
    _history.reset();
    _stateControlSumm = 0;
    _lastUniqueStateTime = 0;
    _shownLag = _adaptiveNormalLag = NORMAL_LAG;
    _averageLag = AverageFloat(NORMAL_LAG, LagSamples);
    _currentRenderingTime = 0;
    _hangupValidator.Reset();
}

void TaurelEntity::CatchUp() {
    if (_history && _history->Count() > 0) Object().SetPosition(Newest().Position);
}

bool TaurelEntity::CheckAlive() const {
    if (!IsDestroyed()) return true;
    Log::Error("Probably object " + _name + " is destroyed but is still accessed.");
    return false;
}

Vector3 TaurelEntity::NetPosition() const {
    return CheckAlive() ? Object().Position() : ZeroVector;
}

void TaurelEntity::SetNetPosition(const Vector3& position) {
    if (CheckAlive()) Object().SetPosition(position);
}

Quaternion TaurelEntity::NetRotation() const {
    return CheckAlive() ? Object().Rotation() : NoRotation;
}

void TaurelEntity::SetNetRotation(const Quaternion& rotation) {
    if (CheckAlive()) Object().SetRotation(rotation);
}

}  // namespace Corvane::Falvora::Battle
