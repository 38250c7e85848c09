#pragma once

#include "ui/hangar/equipment/UIDescriptionList.h"

namespace Corvane::Falvora::UI {

/// Lists the tags of an offered weapon.
class UIOfferItemDescription : public Component {
public:
    static void Describe(Type<UIOfferItemDescription>& type);

    /// Each stands `offset` further to the left than the one before.
    void CreateItems(const Weapon& weapon, const ShopViewSettings& viewSettings, int offset);

private:
    Ref<UIDescriptionItem> _itemReference;
    Ref<SceneObject> _content;
};

}  // namespace Corvane::Falvora::UI
