#pragma once

#include <memory>

#include "presentation/hangar/HangarController.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/widgets/UiItemsList.h"

namespace Corvane::Falvora::UI {

/// The card of one kit, with the aircraft that stands in it. Without a kit it offers the next one for sale.
class KitListItem : public UiInteractiveItem<std::shared_ptr<Kit>> {
public:
    using Base = UiInteractiveItem<std::shared_ptr<Kit>>;
    static void Describe(Type<KitListItem>& type);
    void Init(ShopViewSettings& viewSettings, HangarController& hangar, UiStateManager& stateManager);

    void Setup(const std::shared_ptr<Kit>& kit) override;
    bool IsSelected() const { return Content && Content == _hangar->SelectedKit; }
    void OpenHangar();

    void OnValidate() override;
    void OnFrame() override;

private:
    void ShowAircraft(const Aircraft& aircraft);

    Ref<Animator> _animator;
    Ref<Image> _icon, _background;
    SpriteRef _premiumRarity, _legendaryRarity;
    Ref<Rect> _generationRectTransform;  // the badge with the level of its upgrades
    Ref<Text> _generationText, _nameText;
    Ref<Rect> _noMissileRectTransform;
    Ref<SceneObject> _iconEmpty, _addIcon;
    Ref<Button> _button;

    ShopViewSettings* _viewSettings = nullptr;
    HangarController* _hangar = nullptr;
    UiStateManager* _stateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
