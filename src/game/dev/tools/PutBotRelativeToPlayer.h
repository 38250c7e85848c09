#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora {

/// Stages a shot: P puts a computer pilot behind the aircraft that carries this, and has him follow it.
class PutBotRelativeToPlayer : public Component {
public:
    static void Describe(Type<PutBotRelativeToPlayer>& type);

    void SetBot(Unit* bot) { _bot = bot; }

    void OnStart() override;
    void OnFrame() override;

private:
    static constexpr float FollowingThrottle = 0.5f;

    Ref<Unit> _bot;
    Vector3 _relativePosition{0, 0, -20};
    Ref<Unit> _thisUnit;
};

}  // namespace Corvane::Falvora
