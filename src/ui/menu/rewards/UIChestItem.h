#pragma once

#include "data/profile/PlayerProfile.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// One thing that a chest may hold, on the chest panel's strip. Pressed, it tells its chance, unless the player has it
/// already and the chest gives him something else.
class UIChestItem : public Component {
public:
    static void Describe(Type<UIChestItem>& type);
    void Init(UiStateManager& uiStateManager, PlayerProfile& profile) {
        _uiStateManager = &uiStateManager;
        _profile = &profile;
    }

    void Initialize(std::shared_ptr<Model::ChestReward> reward, const ShopViewSettings& viewSettings,
                    const TablesManager& tables);
    const Model::ChestReward& ChestReward() const { return *_chestReward; }
    void SelectItem(bool isSelected);
    void ShowHint();

private:
    bool HasAlready() const;

    Ref<Animator> _animator;
    Ref<Image> _glow, _icon, _currency;
    Ref<Text> _nameText, _descriptionText;  // the second is the count
    std::shared_ptr<Model::ChestReward> _chestReward;
    UiStateManager* _uiStateManager = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
