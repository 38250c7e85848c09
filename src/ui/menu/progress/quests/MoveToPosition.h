#pragma once

#include "engine/ui/Tween.h"
#include "ui/framework/widgets/UIAnimationComponent.h"

namespace Corvane::Falvora::UI {

/// Lets copies of a picture fly from here to another element of the interface, one after the other.
class MoveToPosition : public Component {
public:
    static constexpr std::string_view CLONE_SELF_KEYWORD = "self";

    static void Describe(Type<MoveToPosition>& type);
    void Init(UIAnimationComponentManager& manager) { _animationComponentManager = &manager; }

    RoutineHandle Move() { return StartRoutine(MoveCoroutine()); }
    /// Ends when the last copy has arrived, or the effect is hidden.
    Routine MoveCoroutine();
    /// The elements that it names are there.
    bool HasValidData() const;

    float GetAnimationTime() const { return _movementTime + _particleInterval * float(_particleCount - 1); }
    bool IsParticleActive(int index, float clock) const;
    Vector3 GetCurrentPosition(int index, float clock, Vector3 start, Vector3 end) const;
    void Dispose();

    void OnDisable() override { Dispose(); }

private:
    void CreateParticles(SceneObject& target);
    void SetAnimationState(float clock);

    float _movementTime = 0.5f;  // seconds, of each copy
    int _particleCount = 5;
    float _particleInterval = 0.1f;
    std::string _targetPositionComponent, _particleObjectComponent;

    std::vector<Ref<SceneObject>> _particles;
    Vector3 _start{0}, _end{0};
    Tween _currentTween;
    UIAnimationComponentManager* _animationComponentManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
