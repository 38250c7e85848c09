#include "net/NetTypes.h"

#include "engine/scene/Template.h"
#include "net/TaurelSceneEntity.h"
#include "net/signin/AuthorizationElement.h"

namespace Corvane::Falvora {

void AddNetTypes() {
    KnownTypes::Add<TaurelSceneEntity>();
    KnownTypes::Add<AuthorizationElement>();
}

}  // namespace Corvane::Falvora
