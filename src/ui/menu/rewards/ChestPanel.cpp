#include "ui/menu/rewards/ChestPanel.h"

#include <algorithm>

#include "core/ITutorialTriggers.h"
#include "core/scene/SceneObjectUtils.h"
#include "data/rewards/RatityMethods.h"
#include "data/rewards/RewardTypeMethods.h"
#include "data/shop/ShopCurrencyMethods.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "services/shop/ShopOfferMethods.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/menu/UIRewardItem.h"
#include "ui/menu/rewards/RectMoveController.h"
#include "ui/menu/rewards/UIChestTypeItem.h"
#include "ui/menu/store/IBankPanel.h"

namespace Corvane::Falvora::UI {

void ChestPanel::Describe(Type<ChestPanel>& type) {
    using Self = ChestPanel;
    type.Fields<&Self::_chestItemsContent, &Self::_chestItemReference, &Self::_moveController, &Self::_stripView,
                &Self::_rewardItemsGroup, &Self::_marker, &Self::_loadingRect, &Self::_noChests, &Self::_heading,
                &Self::_chestNameText, &Self::_chestRarity, &Self::_rarityPremium, &Self::_rarityLegendary,
                &Self::_chestTypeItem, &Self::_chestTypesContainer, &Self::_openButton, &Self::_openButtonGroup,
                &Self::_openWithCurrencyGroup, &Self::_openFreeGroup, &Self::_openCurrencyIcon,
                &Self::_openCurrencyValue, &Self::_prize, &Self::_prizeItem, &Self::_audioSource,
                &Self::_dropPremiumItemClip, &Self::_dropLegendaryClip>();
    type.Operations<&Self::OnClickOpenChest>();
}

void ChestPanel::Init(TablesManager& tablesManager, ShopViewSettings& viewSettings,
                      HangarChestController& chestController, ChestsTable& chestsTable, ChestsApi& chestsApi,
                      PlayerProfile& profile, UIPopupsManager& popups, ItemShopManager& itemShop,
                      RewardsManager& rewardsManager, ITutorialTriggers& tutorialService) {
    _tablesManager = &tablesManager;
    _viewSettings = &viewSettings;
    _chestController = &chestController;
    _chestsTable = &chestsTable;
    _chestsApi = &chestsApi;
    _profile = &profile;
    _popups = &popups;
    _itemShop = &itemShop;
    _rewardsManager = &rewardsManager;
    _tutorialService = &tutorialService;
    chestsApi.OpenChestSuccess.Subscribe(this, &ChestPanel::ChestsApiOnOpenChestSuccess);
    chestsApi.OpenChestFailed.Subscribe(this, &ChestPanel::StopWaiting);
    profile.OnUpdated.Subscribe(this, [this] {  // it may bring a chest whose confirmation was lost
        if (!Shown() || !_canOpen || !_openButtonGroup->isInteractable) return;
        UpdateChestOffer();
        SetupChestTypeElements();
    });
    _moveController->OnRotationFinished.Subscribe(this, &ChestPanel::MoveControllerOnOnRotationFinished);
}

// ---- its life ----

void ChestPanel::Show(bool animated) {
    Base::Show(animated);
    _chestController->SetupCamera(true);
    UpdateChest();
}

void ChestPanel::Hide(bool animated) {
    Base::Hide(animated);
    _boughtKind = nullptr;
}

/// The chest stays in the picture until the panel has moved out, or the bright harbour would flash up behind it.
void ChestPanel::OnDisable() {
    _chestController->RemoveChest();
    _chestController->SetupCamera(false);
    roulette.Stop();
    if (_reward) _rewardsManager->ShowReward(std::exchange(_reward, nullptr));
}

void ChestPanel::OnFrame() {
    if (!Shown()) return;
    ChestInstance* chest = _chestController->CurrentChest();
    _loadingRect->SetActive(!chest && !_noChests->IsActiveSelf());
    _heading->SetActive(chest);
    _openButton->Object().SetActive(chest && _canOpen);
    if (chest && chest != _namedChest.Get()) ShowHeading(chest);
    if (_boughtKind && _chestsTable->GetChestAnyProfile(*_boughtKind)) OpenOwnedChest();
}

Rect* ChestPanel::GetOpenChestButton() const {
    return _openButton->Get<Rect>();
}

// ---- the kind that is shown ----

void ChestPanel::SetChestData(Kind chestTemplate, ChestLimitedType limitedType) {
    _currentChestTemplate = std::move(chestTemplate);
    _currentChestLimitedType = limitedType;
}

void ChestPanel::OpenChestByType(const UIChestTypeItem& item) {
    if (RouletteSpin()) return;
    SetChestData(item.ChestTemplate, ChestLimitedType::Unlimited);
    UpdateChest();
}

void ChestPanel::UpdateChest() {
    ResetRoulette();
    _canOpen = false;
    StartRoutine(CreateChestNextFrame());
}

/// Who has switched to the panel may still have to tell the kind.
Routine ChestPanel::CreateChestNextFrame() {
    co_await NextFrame();
    if (!CanBeOpened(_currentChestTemplate)) _currentChestTemplate = FindDefaultKind();
    _noChests->SetActive(!_currentChestTemplate);
    if (!Shown()) co_return;
    if (_currentChestTemplate) co_return CreateChest();
    _chestController->RemoveChest();
    FillStrip({});
    SetupChestTypeElements();
}

bool ChestPanel::CanBeOpened(const Kind& kind) const {
    return kind && (_chestsTable->GetChestAnyProfile(*kind) || _chestsTable->GetChestOffer(*kind));
}

ChestPanel::Kind ChestPanel::FindDefaultKind() const {
    for (const Kind& kind : _chestsTable->ChestsList())
        if (_chestsTable->GetChestAnyProfile(*kind)) return kind;
    std::vector<Kind> onSale = KindsOnSale();
    return onSale.empty() ? nullptr : onSale.back();
}

/// The best first.
std::vector<ChestPanel::Kind> ChestPanel::KindsOnSale() const {
    std::vector<Kind> kinds = _chestsTable->ChestsList();
    std::erase_if(kinds, [this](const Kind& kind) { return !_chestsTable->GetChestOffer(*kind); });
    std::ranges::stable_sort(kinds, std::greater(), [](const Kind& kind) { return kind->DropRate; });
    return kinds;
}

void ChestPanel::CreateChest() {
    const Chest& chest = _chestsTable->GetChest(_currentChestTemplate->Key);
    ResetRoulette();
    ShowHeading(nullptr);
    _chestController->CreateChest(chest);
    FillStrip(chest.Rewards());
    UpdateChestOffer();
    SetupChestTypeElements();
}

/// A short list is repeated, so that the running strip fills the widest screen. A single prize has nothing to run for.
void ChestPanel::FillStrip(const ChestRewardList& rewards) {
    const std::size_t fewestEntries = rewards.size() > 1 ? 9 : 1;
    constexpr float Gap = 12;
    for (auto& item : std::exchange(_chestItems, {})) item->Object().Destroy();
    _moveController->UpdateMovables();
    if (rewards.empty()) return;

    float entryWidth = _chestItemReference->Get<Rect>()->SizeDelta().x;
    float lastX = 0;
    while (_chestItems.size() < fewestEntries) {
        for (auto& reward : rewards) {
            auto& item = GetWorld().Instantiate<UIChestItem>(_chestItemReference->Object(),
                                                             {.parent = &_chestItemsContent->Object()});
            item.Initialize(reward, *_viewSettings, *_tablesManager);
            item.Object().SetActive(true);
            lastX = float(_chestItems.size()) * (entryWidth + Gap);
            item.Get<RectMovable>()->Move({lastX, 0});
            _chestItems.push_back(&item);
        }
    }
    float width = lastX + entryWidth;
    _chestItemsContent->SetSize(0, width);
    _chestItemsContent->SetPivot({lastX > 0 ? lastX / 2 / width : 0.5f, 0.5f});  // where the strip stops
    _stripView->SetHorizontalPosition(0);
}

void ChestPanel::ShowHeading(const ChestInstance* chest) {
    _namedChest = _chestController->CurrentChest();
    _chestNameText->SetText(chest ? chest->Chest().LocalizedName() : "");
    _chestNameText->SetColor(RatityMethods::GetTextColor(chest ? chest->Rarity() : Rarity::Standart));
    const std::string& name = _currentChestTemplate->Name;
    SpriteRef badge = name == "LegendaryChest" ? _rarityLegendary : name == "PremiumChest" ? _rarityPremium : nullptr;
    RewardUiExtensions::SetSpriteOrNothing(*_chestRarity, std::move(badge));
}

void ChestPanel::UpdateChestOffer() {
    bool isOwned = _chestsTable->GetChestAnyProfile(*_currentChestTemplate) != nullptr;
    auto offer = _chestsTable->GetChestOffer(*_currentChestTemplate);
    _canOpen = isOwned || offer;
    if (!_canOpen) _openButton->Object().SetActive(false);  // or it would stand there empty for a frame
    _openFreeGroup->SetActive(isOwned);
    _openWithCurrencyGroup->SetActive(!isOwned);
    if (!offer) return;
    _openCurrencyValue->SetText(ShopCurrencyMethods::ToCurrencyString(offer->Price));
    SpriteRef icon;
    if (offer->Currency == ShopCurrency::Soft) icon = _viewSettings->SoftCurrencySprite;
    if (offer->Currency == ShopCurrency::Hard) icon = _viewSettings->HardCurrencySprite;
    RewardUiExtensions::SetSpriteOrNothing(*_openCurrencyIcon, std::move(icon));
}

void ChestPanel::SetupChestTypeElements() {
    std::vector<Kind> kinds = KindsOnSale();
    auto buttons =
        SceneObjectUtils::SetElementList(int(kinds.size()), _chestTypesContainer.Get(), _chestTypeItem.Get());
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        const Chest& chest = _chestsTable->GetChest(kinds[i]->Key);
        // The lessons' chest goes as a standard one.
        buttons[i]->ChestTemplate = kinds[i];
        int owned = 0;
        for (const Kind& kind : _chestsTable->ChestsList()) {
            if (_chestsTable->GetChest(kind->Key).Name() != chest.Name()) continue;
            int count = int(_chestsTable->GetChestAnyProfiles(*kind).size());
            if (owned == 0 && count > 0) buttons[i]->ChestTemplate = kind;
            owned += count;
        }
        bool isCurrent = _chestsTable->GetChest(_currentChestTemplate->Key).Name() == chest.Name();
        buttons[i]->Object().SetName(chest.Name());
        buttons[i]->Setup(chest.LocalizedName(), owned, isCurrent);
        buttons[i]->SetIcon(_viewSettings->GetChestsIcon(chest.Name()));
    }
}

void ChestPanel::SetButtonUsable(bool isUsable) {
    constexpr float ACTIVE_BUTTON_ALPHA = 1, INACTIVE_BUTTON_ALPHA = 0.5f;
    _openButtonGroup->isInteractable = isUsable;
    _openButtonGroup->SetAlpha(isUsable ? ACTIVE_BUTTON_ALPHA : INACTIVE_BUTTON_ALPHA);
}

// ---- buying and opening ----

void ChestPanel::OnClickOpenChest() {
    if (!Shown() || !_canOpen) return;
    if (_chestsTable->GetChestAnyProfile(*_currentChestTemplate)) {
        OpenOwnedChest();
    } else {
        AskToBuy();
    }
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::ChestOpenStart, "");
}

/// The button rests only while the server is asked, so it doesn't matter how the question is closed.
void ChestPanel::AskToBuy() {
    auto offer = _chestsTable->GetChestOffer(*_currentChestTemplate);
    if (!offer) return;
    ShopOfferMethods::TryBuyOffer(
        *offer, *_profile, *_popups, *_viewSettings,
        {this, [this](ShopCurrency currency) { IBankPanel::Open(*_stateManager, currency); }}, {this, &ChestPanel::Buy},
        FormatText(Translate("UIOneChest"), _chestsTable->GetChest(_currentChestTemplate->Key).LocalizedName()));
}

void ChestPanel::Buy() {
    auto offer = _chestsTable->GetChestOffer(*_currentChestTemplate);
    if (!offer || !_openButtonGroup->isInteractable) return;
    SetButtonUsable(false);
    _itemShop->BuyOffer(*offer, std::nullopt, {this, [this, kind = _currentChestTemplate](const auto& confirmation) {
                                                   if (!confirmation) return StopWaiting();
                                                   if (Shown() && kind == _currentChestTemplate) _boughtKind = kind;
                                               }});
}

void ChestPanel::StopWaiting() {
    if (Shown() && !RouletteSpin()) ResetRoulette();
}

void ChestPanel::OpenOwnedChest() {
    _boughtKind = nullptr;
    SetButtonUsable(false);
    int openId = _chestsTable->GetChestOpenId(_chestsTable->GetChestAnyProfile(*_currentChestTemplate));
    _chestsApi->OpenChest(openId, _currentChestLimitedType, _currentChestTemplate->Type);
}

// ---- the reveal ----

void ChestPanel::ChestsApiOnOpenChestSuccess(const std::shared_ptr<Reward>& reward) {
    if (!Shown() || RouletteSpin()) return _rewardsManager->ShowReward(reward);
    ResetRoulette();
    auto found = std::ranges::find_if(_chestItems, [&](auto& item) { return item->ChestReward().IsSame(*reward); });
    if (found == _chestItems.end()) {
        _rewardsManager->ShowReward(reward);
        _tutorialService->HandleTutorialTrigger(TutorialTriggerType::ChestOpenFinish, "");
        return UpdateChest();
    }
    _reward = reward;
    currentRewardItem = *found;
    roulette = StartRoutine(StartRoulette(int(found - _chestItems.begin())));
}

Routine ChestPanel::StartRoulette(int stopIndex) {
    SetButtonUsable(false);
    _rewardItemsGroup->blocksPointers = false;
    _stripView->Stop();
    _chestItemsContent->SetAnchoredPosition({0, 0});
    const bool hasChoice = _chestItems.size() > 1;
    _marker->SetActive(hasChoice);
    _chestController->CloseChest();
    _chestController->PreopenChest();
    if (hasChoice) _moveController->BeginMove();
    co_await Seconds(hasChoice ? SPIN_TIME : SINGLE_PRIZE_TIME);

    if (hasChoice) _moveController->StopOnElement(stopIndex);
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::ChestOpenFinish, "");
    SetupChestTypeElements();
    if (!hasChoice) MoveControllerOnOnRotationFinished();
}

void ChestPanel::MoveControllerOnOnRotationFinished() {
    if (!_reward || !Shown()) return;  // a panel that moves out leaves it to the popup
    std::shared_ptr<Reward> reward = std::exchange(_reward, nullptr);
    ResetRoulette();
    SettleStrip();
    currentRewardItem->SelectItem(true);
    if (reward->CompensationAmount > 0) {
        _chestController->CloseChest();
        _rewardsManager->ShowReward(reward);
    } else {
        ShowPrize(reward);
    }
    UpdateChestOffer();
}

/// Brings all entries back into the part that can be scrolled, without a move on the screen.
void ChestPanel::SettleStrip() {
    float first = 0;
    for (auto& item : _chestItems) first = std::min(first, item->Get<RectMovable>()->X());
    for (auto& item : _chestItems) {
        auto& movable = *item->Get<RectMovable>();
        movable.MoveToX(movable.X() - first);
    }
    _chestItemsContent->SetAnchoredPosition({first, 0});
}

void ChestPanel::ShowPrize(const std::shared_ptr<Reward>& reward) {
    RewardType type = reward->RewardType;
    bool hasModel = type == RewardType::Soft || type == RewardType::Hard || type == RewardType::Chest ||
                    type == RewardType::UpgradePoints || RewardTypeMethods::HasDoll(*reward, *_tablesManager);
    if (hasModel) _chestController->SpawnItem(currentRewardItem->ChestReward());
    _chestController->OpenChest();
    _prize->SetActive(true);
    _prizeItem->Initialize(reward, *_viewSettings, *_tablesManager);

    Rarity rarity = RewardTypeMethods::GetRarity(type, reward->TypeValue(), *_tablesManager);
    if (rarity == Rarity::Standart) return;
    _audioSource->PlayOnce(rarity == Rarity::Premium ? _dropPremiumItemClip : _dropLegendaryClip);
}

void ChestPanel::ResetRoulette() {
    roulette.Stop();
    if (_reward) _rewardsManager->ShowReward(std::exchange(_reward, nullptr));
    _boughtKind = nullptr;
    for (auto& item : _chestItems) item->SelectItem(false);
    SetButtonUsable(true);
    _rewardItemsGroup->blocksPointers = true;
    _marker->SetActive(false);
    _prize->SetActive(false);
}

}  // namespace Corvane::Falvora::UI
