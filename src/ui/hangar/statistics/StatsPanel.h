#pragma once

#include "data/items/ItemModel.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/hangar/statistics/UIStatSlider.h"

namespace Corvane::Falvora::UI {

enum class PanelPosition { Left, Right };

/// Base of the side panels that describe the hangar's aircraft or weapon: a heading and a column of bars. They are
/// companions of the hangar's panels, which tell them on which side to stand.
class StatsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<StatsPanel>& type);

    /// Its place on one side.
    struct PanelTween {
        static void Describe(Type<PanelTween>& type);

        Vector2 min{0}, max{0};    // anchors
        Vector3 start{0}, end{0};  // of the slide
        float width = 0;
    };

    /// Slides in there, unless it stands there already.
    void SetupPosition(PanelPosition mode);

protected:
    virtual void OnMoved() {}
    void ShowHeading(const ItemModel& item, const std::string& role);
    /// A bar for each statistic, in `_sliderList`.
    void SetupSliders(const std::vector<ParameterId>& stats);

    Ref<Text> _aircraftName, _aircraftRarity, _aircraftGeneration, _aircraftRole;
    Ref<Image> _rarityImage;
    Ref<SceneObject> _statsRoot, _infoButton;
    std::vector<Ref<UIStatSlider>> _sliderList;
    PanelPosition _currentPosition = PanelPosition::Left;

private:
    Ref<UIStatSlider> _statSliderRef;
    Ref<Kite::PanelTween> _panelAnimator;
    PanelTween _leftPosition, _rightPosition;
};

}  // namespace Corvane::Falvora::UI
