#include "ui/hangar/statistics/StatsPanel.h"

#include "core/scene/SceneObjectUtils.h"
#include "data/DisplayTexts.h"
#include "data/rewards/RatityMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/PanelTween.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static constexpr Color StandardRarityColor{1, 1, 1, 0.2f};

void StatsPanel::PanelTween::Describe(Type<PanelTween>& type) {
    type.Fields<&PanelTween::min, &PanelTween::max, &PanelTween::start, &PanelTween::end, &PanelTween::width>();
}

void StatsPanel::Describe(Type<StatsPanel>& type) {
    using Self = StatsPanel;
    type.Fields<&Self::_aircraftName, &Self::_aircraftRarity, &Self::_aircraftGeneration, &Self::_aircraftRole,
                &Self::_rarityImage, &Self::_statsRoot, &Self::_infoButton, &Self::_statSliderRef,
                &Self::_panelAnimator, &Self::_leftPosition, &Self::_rightPosition>();
}

void StatsPanel::SetupPosition(PanelPosition mode) {
    if (std::exchange(_currentPosition, mode) == mode) return;
    const PanelTween& side = mode == PanelPosition::Left ? _leftPosition : _rightPosition;
    Rect& rect = Rect::Of(_panelAnimator->Object());
    rect.SetAnchors(side.min, side.max);
    rect.SetSize(0, side.width);
    _panelAnimator->SetPositions(Vector2(side.start), Vector2(side.end));
    OnMoved();
    _panelAnimator->SetOpened(false);
    _panelAnimator->Play();
}

void StatsPanel::ShowHeading(const ItemModel& item, const std::string& role) {
    Rarity rarity = item.StaticData()->Rarity;
    _aircraftName->SetText(item.Name());
    _aircraftRarity->SetText(RatityMethods::GetLocalizedString(rarity));
    _aircraftGeneration->SetText(Utility::GetUpgradeLevelString(item));
    _aircraftRole->SetText(role);
    _rarityImage->SetColor(rarity == Rarity::Standart ? StandardRarityColor : RatityMethods::GetTextColor(rarity));
}

void StatsPanel::SetupSliders(const std::vector<ParameterId>& stats) {
    auto sliders = SceneObjectUtils::SetElementList(int(stats.size()), _statsRoot.Get(), _statSliderRef.Get());
    _sliderList.assign(sliders.begin(), sliders.end());
    for (size_t i = 0; i < stats.size(); ++i) {
        sliders[i]->Object().SetName(EnumToText(stats[i]));
        sliders[i]->Setup(stats[i]);
    }
}

}  // namespace Corvane::Falvora::UI
