/*
 * Gives static access to the map's tutorial places through the instance enabled last, and watches
 * the player's distance to the supplies. The watch is armed on enabling and whenever the arrows
 * are shown, and disarms itself when it reports. Init must have run before the first frame, which
 * uses both services.
 */
#include "tutorial/map/TutorialHelper.h"

#include "units/Unit.h"

namespace Corvane::Falvora::Tutorial {

void TutorialHelper::Describe(Type<TutorialHelper>& type) {
    using Self = TutorialHelper;
    type.Fields<&Self::_spawnPoint, &Self::_arrowsContainer, &Self::_ammoRefillPoint, &Self::_airDefenceSpawnPoints>();
}

void TutorialHelper::Init(ITutorialTriggers& tutorialService, BattleUnitsHolder& battleUnitsHolder) {
    _tutorialService = &tutorialService;
    _battleUnitsHolder = &battleUnitsHolder;
}

TutorialHelper& TutorialHelper::Current() {
    if (!_instance) throw InvalidOperationError("This map has no TutorialHelper");
    return *_instance;
}

void TutorialHelper::SetArrowsContainerActive(bool value) {
    Current()._arrowsContainer->SetActive(value);
    if (value) Current()._checkForTrigger = true;
}

void TutorialHelper::OnEnable() {
    _instance = this;
    _checkForTrigger = true;
}

void TutorialHelper::OnFrame() {
    const Unit* player = _checkForTrigger ? _battleUnitsHolder->Player() : nullptr;
    if (!player || Distance(player->Object().Position(), _ammoRefillPoint->Position()) >= NEAR_AMMO_TRIGGER_DISTANCE)
        return;
    // Disarmed before the call, so that a handler which shows the arrows again can arm it anew
    // without that being overwritten here.
    _checkForTrigger = false;
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::NearAmmoRefill, "");
}

}  // namespace Corvane::Falvora::Tutorial
