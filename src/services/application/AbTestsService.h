#pragma once

#include "core/ITutorialProgress.h"
#include "data/profile/PlayerProfile.h"

namespace Corvane::Falvora {

/// What the experiments in which the player takes part change for him.
class AbTestsService : public Tracked {
public:
    static constexpr const char* CONTROL_TYPE_EXPERIMENT = "control_types";
    static constexpr const char* ARCADE_TYPE_EXPERIMENT = "arcade_control_type";

    explicit AbTestsService(PlayerProfile& player) : _player(player) {}
    void Init(ITutorialProgress* tutorial);

    /// His aircraft flies itself a little more than the controls say.
    bool UseSuperCasualControls() const { return !IsInGroupA(ARCADE_TYPE_EXPERIMENT); }

private:
    /// Chooses the controls of a new player, once, while he learns to fly.
    void PlayerOnUpdated();
    bool IsInGroupA(const char* experiment) const;

    PlayerProfile& _player;
    ITutorialProgress* _tutorial = nullptr;
};

}  // namespace Corvane::Falvora
