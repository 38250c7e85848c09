#include "ui/menu/progress/quests/MoveToPosition.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace Corvane::Falvora::UI {

void MoveToPosition::Describe(Type<MoveToPosition>& type) {
    using Self = MoveToPosition;
    type.Fields<&Self::_movementTime, &Self::_particleCount, &Self::_particleInterval, &Self::_targetPositionComponent,
                &Self::_particleObjectComponent>();
}

bool MoveToPosition::HasValidData() const {
    return _animationComponentManager->IsRegistered(_targetPositionComponent) &&
           (_particleObjectComponent == CLONE_SELF_KEYWORD ||
            _animationComponentManager->IsRegistered(_particleObjectComponent));
}

Routine MoveToPosition::MoveCoroutine() {
    if (!HasValidData()) co_return;
    Dispose();
    Ref<SceneObject> target = &_animationComponentManager->GetComponent(_targetPositionComponent)->Object();
    _start = Object().Position();
    CreateParticles(*target);
    co_await NextFrame();

    if (target && !_particles.empty()) {
        _end = target->Position();
        float time = GetAnimationTime();
        _currentTween = Tween::Start(0, time, {time, Ease::OutSine}, {this, &MoveToPosition::SetAnimationState});
        while (_currentTween.IsRunning()) co_await NextFrame();
    }
    Dispose();
}

void MoveToPosition::CreateParticles(SceneObject& target) {
    const SceneObject* original =
        _particleObjectComponent == CLONE_SELF_KEYWORD
            ? &Object()
            : &_animationComponentManager->GetComponent(_particleObjectComponent)->GetCloneObject();
    for (int i = 0; i < _particleCount; ++i) {
        SceneObject& copy = GetWorld().Instantiate(*original, {.parent = &target, .name = "Particle"});
        copy.SetActive(false);
        _particles.push_back(&copy);
        original = &copy;  // the target may be the original, which holds a copy by now
    }
}

bool MoveToPosition::IsParticleActive(int index, float clock) const {
    float begin = _particleInterval * float(index);
    return clock >= begin && clock <= begin + _movementTime;
}

Vector3 MoveToPosition::GetCurrentPosition(int index, float clock, Vector3 start, Vector3 end) const {
    float share = std::clamp((clock - _particleInterval * float(index)) / _movementTime, 0.0f, 1.0f);
    return {Vector2(start + (end - start) * share), 0};
}

void MoveToPosition::SetAnimationState(float clock) {
    for (int i = 0; i < int(_particles.size()); ++i) {
        if (!_particles[i]) continue;
        _particles[i]->SetActive(IsParticleActive(i, clock));
        if (_particles[i]->IsActiveSelf()) _particles[i]->SetPosition(GetCurrentPosition(i, clock, _start, _end));
    }
}

void MoveToPosition::Dispose() {
    std::exchange(_currentTween, {}).Kill();
    for (auto& particle : std::exchange(_particles, {}))
        if (particle) particle->Destroy();
}

}  // namespace Corvane::Falvora::UI
