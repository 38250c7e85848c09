#pragma once

#include "ui/framework/popups/UIPopup.h"
#include "ui/framework/popups/UIPopupRewardItem.h"

namespace Corvane::Falvora::UI {

/// Shows what the player has just received. Amounts of one kind come together in one cell. An item that he had already
/// is faded, beside the gold that he gets for it.
class UIPopupReward : public UIPopup {
public:
    using Base = UIPopup;
    static void Describe(Type<UIPopupReward>& type);

    /// Rewards in the request take the place of its header and text.
    void Setup(const std::shared_ptr<const PopupData>& data) override;
    void SetupReward(const RewardList& rewardList, const std::string& message);
    void ClearRewards();

    /// For overlays that point at it.
    Button* ConfirmButton() const { return _confirmButton.Get(); }

private:
    Ref<SceneObject> _rewardContent;
    Ref<UIPopupRewardItem> _rewardReferenceItem;  // never shown itself
    Ref<Button> _confirmButton;
    std::vector<Ref<UIPopupRewardItem>> _rewardItems;
};

}  // namespace Corvane::Falvora::UI
