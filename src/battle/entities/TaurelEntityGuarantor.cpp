#include "battle/entities/TaurelEntityGuarantor.h"

#include "engine/scene/SceneObject.h"

namespace Corvane::Falvora::Battle {

void TaurelEntityGuarantor::HandleCommand(Taurel::MessageBuffer& message, Taurel::TaurelCommand command) {
    if (!_entityBehaviour->OverrideHandleCommand) Base::HandleCommand(message, command);
    _entityBehaviour->HandleCommand(message, command);
}

void TaurelEntityGuarantor::UpdateState(Taurel::MessageBuffer& message, float sentTime) {
    if (!_entityBehaviour->OverrideUpdateState) Base::UpdateState(message, sentTime);
    _entityBehaviour->UpdateState(message, sentTime);
}

void TaurelEntityGuarantor::OnSerializeState(Taurel::MessageBuffer& message) {
    if (!_entityBehaviour->OverrideSerializeState) Base::OnSerializeState(message);
    _entityBehaviour->OnSerializeState(message);
}

void TaurelEntityGuarantor::SetNetPosition(const Vector3& position) {
    if (!Object().Parent()) Base::SetNetPosition(position);
}

}  // namespace Corvane::Falvora::Battle
