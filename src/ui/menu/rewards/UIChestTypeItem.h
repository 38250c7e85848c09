#pragma once

#include "data/rewards/ChestRecords.h"
#include "engine/ui/Sprite.h"
#include "ui/framework/widgets/UIButtonSound.h"

namespace Corvane::Falvora::UI {

/// The chest panel's button for one kind of chest.
class UIChestTypeItem : public Component {
public:
    static void Describe(Type<UIChestTypeItem>& type);

    /// `count` is how many the player has.
    void Setup(const std::string& chestName, int count, bool current);
    void SetIcon(SpriteRef icon);
    void OnClick();

    std::shared_ptr<const Model::ChestTemplate> ChestTemplate;

private:
    Ref<Text> _chestType, _chestCount;
    Ref<Image> _icon;
    Ref<UIButtonSelection> _selection;
};

}  // namespace Corvane::Falvora::UI
