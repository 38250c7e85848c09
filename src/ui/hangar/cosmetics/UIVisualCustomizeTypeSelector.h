#pragma once

#include "presentation/hangar/HangarController.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// The tab of one kind of cosmetics. While it is the selected one it shows what the aircraft has of that kind.
class UIVisualCustomizeTypeSelector : public Component {
public:
    static void Describe(Type<UIVisualCustomizeTypeSelector>& type);
    void Init(HangarController& hangar, ShopViewSettings& viewSettings);

    void OnClick() { _hangar->SelectedSlotId = _slotId; }
    /// Draws it anew if anything has changed.
    void UpdateItem();

    void OnEnable() override;

private:
    void Draw(const Aircraft& aircraft);

    CosmeticsType mCustomizeType = CosmeticsType::PlaneSkin;
    SpriteRef _noSelectionSprite;
    Ref<Text> _itemName, _itemLevel, _itemDesc;
    Ref<Image> _itemIcon, _outline, _glow, _selection;

    std::string _slotId;
    std::optional<std::shared_ptr<Cosmetic>> _drawn;
    ShopViewSettings* _viewSettings = nullptr;
    HangarController* _hangar = nullptr;
};

}  // namespace Corvane::Falvora::UI
