#include "ui/battle/awareness/MissileDetectorPanel.h"

#include "engine/scene/World.h"
#include "engine/ui/Rect.h"
#include "ui/battle/awareness/MissileUiWarning.h"
#include "ui/battle/awareness/WarningTone.h"

namespace Corvane::Falvora::UI {

void MissileDetectorPanel::Describe(Type<MissileDetectorPanel>& type) {
    using Self = MissileDetectorPanel;
    type.Fields<&Self::_contentRectTranform, &Self::_missileReference, &Self::_missileWarningSound,
                &Self::_lockSource>();
}

void MissileDetectorPanel::Follow(Unit& player) {
    UpdateWarningList(player.Data()->Battle());

    const HudProjection projection(*_cameraManager, *this);
    for (auto& warning : _missileUiWarnings) UpdateWarningUi(*warning, projection);
    const bool warns = !_missileUiWarnings.empty() && !player.Data()->Status().IsDead;
    HoldTone(*_lockSource, warns ? _missileWarningSound : nullptr);
}

void MissileDetectorPanel::UpdateWarningList(const BattleData& battle) {
    std::size_t count = 0;
    for (const auto& missile : battle.RegistratedMissiles()) {
        if (!missile) continue;
        if (count == _missileUiWarnings.size()) _missileUiWarnings.push_back(&CreateWarningReference());
        _missileUiWarnings[count++]->Setup(*missile);
    }
    KeepWarnings(count);
}

void MissileDetectorPanel::UpdateWarningUi(MissileUiWarning& warning, const HudProjection& projection) const {
    const HudPlace place =
        projection.Place(warning.Projectile()->Object().Position(), warning.Width(), _contentRectTranform->Size());
    warning.MoveTo(place);
    warning.SetDistance(place.distance);
    warning.Object().SetActive(true);
}

MissileUiWarning& MissileDetectorPanel::CreateWarningReference() {
    return GetWorld().Instantiate<MissileUiWarning>(_missileReference->Object(),
                                                    {.parent = &_contentRectTranform->Object()});
}

void MissileDetectorPanel::KeepWarnings(std::size_t count) {
    for (; _missileUiWarnings.size() > count; _missileUiWarnings.pop_back())
        if (_missileUiWarnings.back()) _missileUiWarnings.back()->Object().Destroy();
}

}  // namespace Corvane::Falvora::UI
