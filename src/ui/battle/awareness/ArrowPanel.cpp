#include "ui/battle/awareness/ArrowPanel.h"

#include "engine/base/Text.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/HudProjection.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::UI {

void ArrowPanel::Describe(Type<ArrowPanel>& type) {
    using Self = ArrowPanel;
    type.Fields<&Self::_targetText, &Self::_arrow, &Self::_instrument>();
}

Target* ArrowPanel::FindNearest(const Unit& player) {
    if (!player.Parts().TargetController) return nullptr;

    Target* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& info : player.Parts().TargetController->AllTargets()) {
        Target* target = info->Target();
        if (!target || !target->Alive() || target->LocalPlayer() || target->Hidden) continue;
        const float away = LengthSquared(target->Position() - player.Object().Position());
        if (away > least) continue;
        least = away;
        nearest = target;
    }
    return nearest;
}

void ArrowPanel::Follow(Unit& player) {
    const Ref<Target> nearest = FindNearest(player);
    if (std::exchange(_named, nearest.GetHandle()) != nearest.GetHandle())
        _targetText->SetText(nearest ? ToUpper(nearest->Name()) : "");
    _instrument->SetActive(bool(nearest));
    if (!nearest) return;

    const CameraView view = HudProjection(*_cameraManager, *this).View();
    _arrow->SetLocalRotation(Inverse(view.rotation) * LookRotation(nearest->Position() - view.position));
}

}  // namespace Corvane::Falvora::UI
