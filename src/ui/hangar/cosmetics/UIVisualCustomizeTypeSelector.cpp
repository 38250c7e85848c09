#include "ui/hangar/cosmetics/UIVisualCustomizeTypeSelector.h"

#include "data/rewards/RatityMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/cosmetics/Wardrobe.h"

namespace Corvane::Falvora::UI {

static constexpr float GlowShare = 1 / 1.5f;

void UIVisualCustomizeTypeSelector::Describe(Type<UIVisualCustomizeTypeSelector>& type) {
    using Self = UIVisualCustomizeTypeSelector;
    type.Fields<&Self::mCustomizeType, &Self::_noSelectionSprite, &Self::_itemName, &Self::_itemLevel, &Self::_itemDesc,
                &Self::_itemIcon, &Self::_outline, &Self::_glow, &Self::_selection>();
    type.Operations<&Self::OnClick>();
}

void UIVisualCustomizeTypeSelector::Init(HangarController& hangar, ShopViewSettings& viewSettings) {
    _hangar = &hangar;
    _viewSettings = &viewSettings;
}

void UIVisualCustomizeTypeSelector::OnEnable() {
    _slotId = CosmeticsTypeMethods::GetSlotId(mCustomizeType);
    _itemDesc->SetText(CosmeticsTypeMethods::GetLocalize(mCustomizeType));
    _drawn.reset();
}

void UIVisualCustomizeTypeSelector::UpdateItem() {
    const auto& aircraft = _hangar->SelectedAircraft;
    if (!aircraft) return;
    bool isSelected = _hangar->SelectedSlotId == _slotId;
    _selection->SetEnabled(isSelected);
    auto cosmetic = isSelected ? Wardrobe::ShownIn(*aircraft, _slotId) : nullptr;
    if (_drawn == cosmetic) return;
    _drawn = cosmetic;
    Draw(*aircraft);
}

void UIVisualCustomizeTypeSelector::Draw(const Aircraft& aircraft) {
    const Cosmetic* cosmetic = _drawn->get();
    const char* none = mCustomizeType == CosmeticsType::PlaneSkin ? "UIFactoryPaint" : "UIEmptySlot";
    _itemName->SetText(cosmetic ? cosmetic->GetLocalizedName(aircraft) : Translate(none));
    _itemName->SetColor(cosmetic ? RatityMethods::GetTextColor(cosmetic->Rarity()) : Color());
    if (_itemLevel) _itemLevel->SetText("-");
    if (SpriteRef icon = cosmetic ? cosmetic->GetIcon(aircraft, *_viewSettings) : _noSelectionSprite)
        _itemIcon->SetSprite(icon);

    Color frame = cosmetic ? RatityMethods::GetSpriteColor(cosmetic->Rarity()) : Color();
    _outline->SetColor(frame);
    _glow->SetColor({frame.r * GlowShare, frame.g * GlowShare, frame.b * GlowShare, frame.a * GlowShare});
    _selection->SetColor(frame);
}

}  // namespace Corvane::Falvora::UI
