#include "data/StartProfileFixer.h"

namespace Corvane::Falvora {

void StartProfileFixer::Init(PlayerProfile& profile, IProfileManager& profileManager, ITutorialProgress* tutorial) {
    _profile = &profile;
    _profileManager = &profileManager;
    _tutorial = tutorial;
}

void StartProfileFixer::Initialize() {
    if (_tutorial) _tutorial->ValidateTutorialProgress();
    const auto& aircrafts = _profile->Aircrafts();
    bool canFly = aircrafts.size() != 1 || aircrafts.front()->EquippedAt() > 0;
    if (canFly || _profile->Kits().empty()) return OnInitializedDone();
    Equip(*aircrafts.front());
}

void StartProfileFixer::Equip(const Aircraft& aircraft) {
    constexpr int FirstSlot = 0;
    _profileManager->OnItemUpdated.Subscribe(this, &StartProfileFixer::OnItemUpdated);
    _profileManager->SetSlotContent(_profile->Kits().front()->Id(), FirstSlot, aircraft.Id());
}

void StartProfileFixer::OnItemUpdated(const std::shared_ptr<RawProfileItemData>&) {
    _profileManager->OnItemUpdated.Unsubscribe(this, &StartProfileFixer::OnItemUpdated);
    OnInitializedDone();
}

}  // namespace Corvane::Falvora
