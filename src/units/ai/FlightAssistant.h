#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Knows where a computer pilot wants to go: to a point, to an object, or after a target, which is led.
class FlightAssistant : public UnitController {
public:
    using Base = UnitController;

    void SetTarget(const Vector3& target);
    // None is the point 100 m ahead of the nose.
    void SetTarget(SceneObject* target);
    void SetTarget(Target* target);
    /// The aircraft flies on to where the goal was last.
    void ClearTarget();
    Target* CurrentTarget() const { return _target.Get(); }

    void SetThrottle(float throttle);
    /// Tells the flight model to fly there, but no farther than so many radians off the nose.
    void SetArcadeDirection(const Vector3& targetPosition, float maxAngle);

    /// How precisely he aims and how sharply he turns, 0 to 1.
    float AssistantEffect = 0;

    void EnterParts(UnitParts& parts) override { parts.FlightAssistant = this; }
    void OnCreate() override;

protected:
    /// Where to point the nose now: the goal, with the unsteadiness of his hand and the target's lead.
    Vector3 UpdatePredictionPoint();

private:
    Vector3 GetWander() const;

    float _lateralWanderMin = 5;    // m
    float _lateralWanderMax = 150;  // m, by the worst pilot at 500 m from the goal
    float _lateralWanderSpeed = 0.22f;
    Vector3 _randomPerlin{0};  // so that each wanders in his own way
    Ref<Target> _target;
    Ref<SceneObject> _targetTransform;
    Vector3 _targetPoint{0};
};

}  // namespace Corvane::Falvora::Units
