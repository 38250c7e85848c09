#pragma once

#include "data/profile/PlayerProfile.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::Tutorial {

/// Greets the player after his first battle with all that he owns: his money and his first chest.
class TutorialRewardsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<TutorialRewardsPanel>& type);
    void Init(PlayerProfile& playerProfile) { _playerProfile = &playerProfile; }

    void Show(bool animated) override;
    /// On to the hub.
    void Close();

private:
    RewardList CollectRewards() const;

    Ref<SceneObject> _rewardsContainer;
    Ref<SceneObject> _itemTemplate;  // a UIPopupRewardItem, the container's first child
    PlayerProfile* _playerProfile = nullptr;
};

}  // namespace Corvane::Falvora::Tutorial
