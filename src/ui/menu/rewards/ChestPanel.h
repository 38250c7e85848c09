#pragma once

#include <optional>

#include "data/ChestsApi.h"
#include "presentation/hangar/HangarChestController.h"
#include "services/rewards/RewardsManager.h"
#include "services/shop/ItemShopManager.h"
#include "ui/menu/rewards/UIChestItem.h"

namespace Corvane::Falvora::UI {

class RectMoveController;
class UIChestTypeItem;
class UIRewardItem;

/// The player picks a kind of chest, sees what it may hold, and opens one of his own or one that he buys. The server
/// decides what is in it; the strip runs, slows down and stops on the prize. A prize that can't be revealed here is
/// shown in the reward popup.
class ChestPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    using Kind = std::shared_ptr<const ChestTemplate>;

    static constexpr float SPIN_TIME = 3;  // seconds at full speed
    static constexpr float SINGLE_PRIZE_TIME = 1;

    static void Describe(Type<ChestPanel>& type);
    void Init(TablesManager& tablesManager, ShopViewSettings& viewSettings, HangarChestController& chestController,
              ChestsTable& chestsTable, ChestsApi& chestsApi, PlayerProfile& profile, UIPopupsManager& popups,
              ItemShopManager& itemShop, RewardsManager& rewardsManager, ITutorialTriggers& tutorialService);

    /// Right after the switch to the panel. Without it he finds a chest of his own, or the plainest that is sold.
    void SetChestData(Kind chestTemplate, ChestLimitedType limitedType);
    void OpenChestByType(const UIChestTypeItem& item);
    void OnClickOpenChest();

    /// From the server's answer until the strip stands: nothing may give the prize away.
    bool RouletteSpin() const { return _reward != nullptr; }
    /// For the tutorial, which points at it.
    Rect* GetOpenChestButton() const;

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void UpdateChest();
    Routine CreateChestNextFrame();
    void CreateChest();
    bool CanBeOpened(const Kind& kind) const;
    Kind FindDefaultKind() const;
    std::vector<Kind> KindsOnSale() const;
    void FillStrip(const ChestRewardList& rewards);
    void ShowHeading(const ChestInstance* chest);
    void UpdateChestOffer();
    void SetupChestTypeElements();
    void SetButtonUsable(bool isUsable);

    void AskToBuy();
    void Buy();
    void StopWaiting();
    void OpenOwnedChest();

    void ChestsApiOnOpenChestSuccess(const std::shared_ptr<Reward>& reward);
    Routine StartRoulette(int stopIndex);
    void MoveControllerOnOnRotationFinished();
    void SettleStrip();
    void ShowPrize(const std::shared_ptr<Reward>& reward);
    void ResetRoulette();

    Ref<Rect> _chestItemsContent;
    Ref<UIChestItem> _chestItemReference;
    Ref<RectMoveController> _moveController;
    Ref<ScrollView> _stripView;
    Ref<CanvasGroup> _rewardItemsGroup;
    Ref<SceneObject> _marker;  // where the strip stops
    Ref<SceneObject> _loadingRect;
    Ref<SceneObject> _noChests;  // he has none, and none is sold
    Ref<SceneObject> _heading;
    Ref<Text> _chestNameText;
    Ref<Image> _chestRarity;
    SpriteRef _rarityPremium, _rarityLegendary;
    Ref<UIChestTypeItem> _chestTypeItem;
    Ref<SceneObject> _chestTypesContainer;
    Ref<Button> _openButton;
    Ref<CanvasGroup> _openButtonGroup;
    Ref<SceneObject> _openWithCurrencyGroup, _openFreeGroup;
    Ref<Image> _openCurrencyIcon;
    Ref<Text> _openCurrencyValue;
    Ref<SceneObject> _prize;
    Ref<UIRewardItem> _prizeItem;
    Ref<AudioSource> _audioSource;
    std::shared_ptr<SoundClip> _dropPremiumItemClip, _dropLegendaryClip;

    Kind _currentChestTemplate;
    ChestLimitedType _currentChestLimitedType = ChestLimitedType::Unlimited;
    bool _canOpen = false;           // he has one, or can buy one
    Ref<ChestInstance> _namedChest;  // of which the heading speaks
    std::vector<Ref<UIChestItem>> _chestItems;
    Kind _boughtKind;                 // the purchase is confirmed, but the chest isn't in his profile yet
    std::shared_ptr<Reward> _reward;  // won, and not yet shown
    Ref<UIChestItem> currentRewardItem;
    RoutineHandle roulette;

    TablesManager* _tablesManager = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    HangarChestController* _chestController = nullptr;
    ChestsTable* _chestsTable = nullptr;
    ChestsApi* _chestsApi = nullptr;
    PlayerProfile* _profile = nullptr;
    UIPopupsManager* _popups = nullptr;
    ItemShopManager* _itemShop = nullptr;
    RewardsManager* _rewardsManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
