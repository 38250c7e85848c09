#pragma once

#include "battle/projectiles/Projectile.h"
#include "net/TaurelEntity.h"

namespace Corvane::Falvora::Battle {

class TargetsManager;

/// The replicated entity of a missile, rocket or bomb, and its event manager: it detonates on all clients alike, when
/// the server says so.
class ProjectileEntity : public TaurelEntity, public IProjectileEventsManager {
public:
    using Base = TaurelEntity;

    void Init(TargetsManager& targetsManager) { _targetsManager = &targetsManager; }

    void Detonate() override {}
    /// The server has ended the projectile. Acts once.
    void ApplyDetonate();

    void HandleCommand(Taurel::MessageBuffer& message, Taurel::TaurelCommand command) override;
    void OnCreate() override;
    void OnDestroy() override;

protected:
    Ref<Battle::Projectile> Projectile;
    TargetsManager* _targetsManager = nullptr;

private:
    bool _hasEnded = false;
};

/// Launched by this client.
class ProjectileSenderEntity : public ProjectileEntity {
public:
    using Base = ProjectileEntity;

    void Detonate() override { SendCommand(Taurel::TaurelCommand::PleaseDestroy); }
    void OnSerializeState(Taurel::MessageBuffer& message) override;
};

/// Launched elsewhere. It knows its target, so that the pilot whom it is after is warned.
class ProjectileReceiverEntity : public ProjectileEntity {
public:
    using Base = ProjectileEntity;

    void UpdateState(Taurel::MessageBuffer& message, float sentTime) override;
};

}  // namespace Corvane::Falvora::Battle
