#pragma once

#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "tutorial/map/TutorialArrow.h"

namespace Corvane::Falvora::Tutorial {

/// Lays arrows along a route, and lets a light run over those that lie just ahead of the player.
class TutorialArrowSystem : public Component {
public:
    static void Describe(Type<TutorialArrowSystem>& type);
    void Init(BattleUnitsHolder& battleUnitsHolder) { _battleUnitsHolder = &battleUnitsHolder; }

    /// In the place of those that it has; hidden.
    void CreateArrows();
    const std::vector<Ref<TutorialArrow>>& Arrows() const { return _arrows; }

    void OnCreate() override { CreateArrows(); }
    void OnFrame() override;

private:
    bool IsInSight(const TutorialArrow& arrow, const SceneObject& player) const;
    /// False if there is none.
    bool ShowArrowsAhead(const SceneObject& player);
    void FlashNextArrow();

    Ref<SplinePath> _spline;
    Ref<TutorialArrow> _arrowTemplate;
    float _maxVisibleDistance = 800, _minVisisbleDistance = 50;  // m
    float _animationInterval = 0.2f;                             // real seconds from flash to flash
    float _splineInterval = 0.01f;                               // share of the route between the places tried
    float _minDistance = 100;                                    // m between arrows

    BattleUnitsHolder* _battleUnitsHolder = nullptr;
    std::vector<Ref<TutorialArrow>> _arrows;  // along the route
    float _animationTime = 0;
    std::size_t _currentIndex = 0;  // flashed last
};

}  // namespace Corvane::Falvora::Tutorial
