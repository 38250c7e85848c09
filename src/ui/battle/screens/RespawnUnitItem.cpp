#include "ui/battle/screens/RespawnUnitItem.h"

#include "data/DisplayTexts.h"
#include "data/rewards/RatityMethods.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/screens/RespawnMenuPanel.h"

namespace Corvane::Falvora::UI {

static const NameId Selected("Selected"), Blocked("Blocked");

void RespawnUnitItem::Describe(Type<RespawnUnitItem>& type) {
    using Self = RespawnUnitItem;
    type.Fields<&Self::_animator, &Self::_noItemsWarning, &Self::_nameText, &Self::_countText, &Self::_upgradeLevel,
                &Self::_icon, &Self::_glow>();
    type.Operations<&Self::OnClick>();
}

void RespawnUnitItem::OnValidate() {
    if (!_animator) _animator = Get<Animator>();
}

void RespawnUnitItem::Setup(std::shared_ptr<Aircraft> data, const ShopViewSettings& viewSettings,
                            RespawnMenuPanel& panel) {
    _data = std::move(data);
    _respawnPanel = &panel;
    _nameText->SetText(_data->Name());
    _countText->SetEnabled(false);  // an aircraft comes back as often as it is wanted
    _animator->SetBool(Blocked, false);
    _icon->SetSprite(viewSettings.GetShopIcon(_data->ResourcesName()));
    _glow->SetColor(RatityMethods::GetSpriteColor(_data->Rarity()));
    _noItemsWarning->SetActive(!_data->HasWeapons());
    _upgradeLevel->SetText(Utility::GetUpgradeLevelString(*_data));
}

void RespawnUnitItem::SetSelect(bool state) {
    _animator->SetBool(Selected, state);
}

void RespawnUnitItem::OnClick() {
    _respawnPanel->SelectItem(this);
}

}  // namespace Corvane::Falvora::UI
