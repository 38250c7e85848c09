/*
 * Builds one description item for each tag of a weapon, using the referenced item's object as the
 * pattern and the content object as the parent.
 */
#include "ui/menu/store/UIOfferItemDescription.h"

#include "core/scene/SceneObjectUtils.h"
#include "ui/framework/WeaponUiUtilities.h"

namespace Corvane::Falvora::UI {

void UIOfferItemDescription::Describe(Type<UIOfferItemDescription>& type) {
    using Self = UIOfferItemDescription;
    type.Fields<&Self::_itemReference, &Self::_content>();
}

void UIOfferItemDescription::CreateItems(const Weapon& weapon, const ShopViewSettings& viewSettings, int offset) {
    auto tags = WeaponUiUtilities::GetTagsFor(weapon);
    auto items = SceneObjectUtils::SetElementList(int(tags.size()), _content.Get(), &_itemReference->Object(), offset);
    // Tags and elements are paired by index, so the list must hold at least as many elements as
    // there are tags.
    for (std::size_t i = 0; i < tags.size(); ++i)
        items[i]->Get<UIDescriptionItem>()->Setup(std::string(tags[i]), viewSettings);
}

}  // namespace Corvane::Falvora::UI
