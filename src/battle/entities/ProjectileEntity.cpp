#include "battle/entities/ProjectileEntity.h"

#include <utility>

#include "battle/TargetsManager.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

using Taurel::TaurelCommand;

void ProjectileEntity::OnCreate() {
    Projectile = Get<Battle::Projectile>();
}

void ProjectileEntity::ApplyDetonate() {
    if (std::exchange(_hasEnded, true)) return;
    CatchUp();  // else it would go off in the air, a hundred metres before what it has struck
    Projectile->ShowExplosion();
    OnDetonate(*Projectile);
}

void ProjectileEntity::OnDestroy() {
    if (IsInBattle()) ApplyDetonate();
}

void ProjectileEntity::HandleCommand(Taurel::MessageBuffer& message, TaurelCommand command) {
    Base::HandleCommand(message, command);
    using enum TaurelCommand;
    if (command == PlayerRespawn || command == PrepareTeleport || command == PingReport)
        return Log::Error("Unimplemented taurel command: command");
    const auto number = std::uint8_t(command);
    Log::Error("Unexpected taurel command: " + ToUpper(ToHex({&number, 1})));
}

void ProjectileSenderEntity::Detonate() {
    _wentOffAt = NetPosition();
    SendCommand(TaurelCommand::PleaseDestroy);
}

void ProjectileSenderEntity::OnSerializeState(Taurel::MessageBuffer& message) {
    Base::OnSerializeState(message);
    const bool isGuided = Projectile->Weapon()->Behaviour() == ProjectileBehaviourType::Missile;
    const Target* target = isGuided ? Projectile->Target() : nullptr;
    message.Write(std::int32_t(target ? target->UserId() : 0));
    message.Write(isGuided && Projectile->IsTargetInView);
}

void ProjectileReceiverEntity::UpdateState(Taurel::MessageBuffer& message, float sentTime) {
    Base::UpdateState(message, sentTime);
    const int targetId = message.ReadInt();
    Projectile->IsTargetInView = message.ReadBoolean();
    Projectile->SetTarget(targetId > 0 ? _targetsManager->GetTargetById(targetId) : nullptr);
}

void ProjectileReceiverEntity::OnFrame() {
    if (IsSilent()) Projectile->SetTarget(nullptr);
}

}  // namespace Corvane::Falvora::Battle
