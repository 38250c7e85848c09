#pragma once

#include "presentation/hangar/HangarController.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// One thing that can be said of a weapon, with its picture.
class UIDescriptionItem : public Component {
public:
    static void Describe(Type<UIDescriptionItem>& type);

    /// The id is both the term and the picture's name.
    void Setup(const std::string& descriptionId, const ShopViewSettings& viewSettings);

private:
    Ref<Image> _icon;
    Ref<Text> _description;
};

/// How the weapon in the hangar's selected slot finds its targets, and which.
class UIDescriptionList : public Component {
public:
    static void Describe(Type<UIDescriptionList>& type);
    void Init(ShopViewSettings& viewSettings, HangarController& hangarController);

    void OnFrame() override;

private:
    Ref<UIDescriptionItem> _itemReference;
    Ref<SceneObject> _content;
    std::shared_ptr<Weapon> _currentWeapon;
    ShopViewSettings* _viewSettings = nullptr;
    HangarController* _hangarController = nullptr;
};

}  // namespace Corvane::Falvora::UI
