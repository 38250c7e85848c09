#pragma once

#include <optional>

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

    void Detonate() override;
    /// Unseen, it flies on until the server has ended it, but that is nobody else's affair.
    Vector3 NetPosition() const override { return _wentOffAt ? *_wentOffAt : Base::NetPosition(); }
    void OnSerializeState(Taurel::MessageBuffer& message) override;

private:
    std::optional<Vector3> _wentOffAt;
};

/// Launched elsewhere. It knows its target, so that the pilot whom it is after is warned.
class ProjectileReceiverEntity : public ProjectileEntity {
public:
    using Base = ProjectileEntity;

    void UpdateState(Taurel::MessageBuffer& message, float sentTime) override;
    /// It hangs in the air while its writer is silent, and warns nobody until he goes on.
    void OnFrame() override;
};

}  // namespace Corvane::Falvora::Battle
