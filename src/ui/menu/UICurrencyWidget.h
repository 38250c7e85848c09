#pragma once

#include "data/profile/PlayerProfile.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// Shows how much of a currency the player has. Pressed, it leads to where he gets more.
class UICurrencyWidget : public Component {
public:
    static void Describe(Type<UICurrencyWidget>& type);
    void Init(PlayerProfile& playerProfile, UiStateManager& stateManager);

    void MoveToCurrency();

    void OnStart() override;
    void OnFrame() override;

private:
    int Balance() const;
    bool IsChestOpening() const;

    ShopCurrency currencyType = ShopCurrency::Soft;
    Ref<Text> currencyText;
    PlayerProfile* _playerProfile = nullptr;
    UiStateManager* _uiStateManager = nullptr;
    int _displayValue = 0;
};

}  // namespace Corvane::Falvora::UI
