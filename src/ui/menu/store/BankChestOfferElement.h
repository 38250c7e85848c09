#pragma once

#include "data/profile/PlayerProfile.h"
#include "data/tables/ChestsTable.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

class BankChestsTab;

/// A kind of chest in the bank, with how many of it the player has. It leads to where he opens or buys one.
class BankChestOfferElement : public Component {
public:
    static void Describe(Type<BankChestOfferElement>& type);
    void Init(ChestsTable& chestsTable, ShopViewSettings& viewSettings, PlayerProfile& profile);

    void Setup(BankChestsTab& chestsTab, std::shared_ptr<const ChestTemplate> chestTemplate,
               const ShopOffer& shopOffer);
    const std::shared_ptr<const ChestTemplate>& CurrentChestTemplate() const { return _currentChestTemplate; }
    void OnClickButton();

    void OnFrame() override;

private:
    Ref<Image> _chestBackground, _chestIcon, _chestCrrencyImage;
    Ref<Text> _chestNameText, _chestCrrencyCostText, _chectCountText;
    Ref<SceneObject> _buttonBuy, _buttonOpen;

    std::shared_ptr<const ChestTemplate> _currentChestTemplate;
    Ref<BankChestsTab> _bankChestsTab;
    int _shownCount = -1;
    ChestsTable* _chestsTable = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
