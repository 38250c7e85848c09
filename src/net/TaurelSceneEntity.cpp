#include "net/TaurelSceneEntity.h"

#include "net/TaurelService.h"

namespace Corvane::Falvora::Services {

void TaurelSceneEntity::Describe(Type<TaurelSceneEntity>& type) {
    type.Fields<&TaurelSceneEntity::_taurelSceneId>();
}

void TaurelSceneEntity::OnCreate() {
    IsSceneEntity = true;
    NeedService().RegisterSceneEntity(*this);
}

void TaurelSceneEntity::OnDestroy() {
    NeedService().UnregisterSceneEntity(*this);
}

}  // namespace Corvane::Falvora::Services
