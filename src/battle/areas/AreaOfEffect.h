#pragma once

#include <unordered_map>
#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "battle/TargetsManager.h"
#include "battle/areas/AreaEffects.h"
#include "battle/areas/AreasOfEffectHolder.h"
#include "core/ITutorialTriggers.h"

namespace Corvane::Falvora::Battle {

/// An upright cylinder that does something to the aircraft which fly through it, to each at most once in a while:
/// it repairs, arms or hurts them. Its effects are the `EffectBase`s on and below its object. It serves only aircraft
/// that are flown on this device, and shows the player how long he has to wait.
class AreaOfEffect : public Component {
public:
    static constexpr const char* REGULAR_TIME_FORMAT = "{0}:{1:d2}";

    void Init(TargetsManager& targetsManager, BattleUnitsHolder& unitsHolder, AreasOfEffectHolder& areasHolder,
              ITutorialTriggers* tutorialService);

    float Radius() const { return _radius; }
    /// Of those whom it serves; negative for everybody.
    int TeamId() const { return _team; }
    void SetTeam(int team) { _team = team; }
    bool IsMothershipArea() const { return _isMothershipArea; }
    void SetAsMothershipArea() { _isMothershipArea = true; }

    const std::vector<Ref<EffectBase>>& Effects() const { return _effects; }
    void RegisterEffect(EffectBase& effect) { _effects.push_back(&effect); }
    void UnregisterEffect(EffectBase& effect) { std::erase(_effects, Ref(&effect)); }
    void StartIgnoreTarget(Unit& unit) { _ignoreList.push_back(&unit); }
    void StopIgnoreTarget(Unit& unit) { std::erase(_ignoreList, Ref(&unit)); }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;
    static void Describe(Type<AreaOfEffect>& type);

private:
    void OnTargetRemoved(Target& target);
    float RemainingCooldown(Target& target) const;
    bool IsForTeam(int team) const { return _team < 0 || team == _team; }
    bool IsMeantFor(Unit& unit) const;
    bool Contains(const Vector3& point) const;
    void Serve(Target& target);
    void PlaceCountdown();
    void UpdateCountdown(Target* player);

    bool _isMothershipArea = false;
    Ref<Text> _timer;
    float _cooldown = 60;  // seconds
    float _height = 500;   // m above and below its middle
    float _radius = 100;
    int _team = -1;

    TargetsManager* _targetsManager = nullptr;
    BattleUnitsHolder* _unitsHolder = nullptr;
    AreasOfEffectHolder* _areasHolder = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
    std::vector<Ref<EffectBase>> _effects;
    std::unordered_map<Ref<Target>, float> _cooldowns;  // when each was last served; who never was isn't here
    std::vector<Ref<Unit>> _ignoreList;
    int _shownSeconds = 0;  // negative for none
};

}  // namespace Corvane::Falvora::Battle
