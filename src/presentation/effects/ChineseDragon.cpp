#include "presentation/effects/ChineseDragon.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora::Battle::Props {

void ChineseDragon::Describe(Type<ChineseDragon>& type) {
    type.Fields<&ChineseDragon::_enableOnHoliday, &ChineseDragon::_rotatePerSecondDegrees>();
}

void ChineseDragon::OnCreate() {
    const StaticGameConfig* config = _staticServer->GameConfig();
    if (!config || config->Server.Holiday != _enableOnHoliday) Object().SetActive(false);
}

void ChineseDragon::OnFrame() {
    const Quaternion turn = FromEulerDegrees(0, _rotatePerSecondDegrees * Time::Delta(), 0);
    Object().SetLocalRotation(glm::normalize(Object().LocalRotation() * turn));
}

}  // namespace Corvane::Falvora::Battle::Props
