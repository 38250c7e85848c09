#include "presentation/camera/ObserverManager.h"

#include "engine/base/Random.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::Effects {

void ObserverManager::Describe(Type<ObserverManager>& type) {
    type.Fields<&ObserverManager::_observerPoint>();
}

void ObserverManager::Init(PlayerCamera& camera) {
    _camera = &camera;
}

void ObserverManager::OnValidate() {
    if (!_observerPoint.empty()) return;
    for (ObserverPoint* point : Object().GetAllBelow<ObserverPoint>(true)) _observerPoint.push_back(point);
}

void ObserverManager::Initialize() {
    SceneObject& point = Random::Shared().Element(_observerPoint)->Object();
    SceneObject& hinge = _camera->HingeTransform();
    hinge.SetPose(point.Position(), point.Rotation());
    hinge.SetParent(&point);
    SetInitialized();
}

void ObserverManager::OnFrame() {
    Object().SetLocalRotation(Object().LocalRotation() * FromEulerDegrees(0, TurnSpeed * Time::Delta(), 0));
}

}  // namespace Corvane::Falvora::Effects
