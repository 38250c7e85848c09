/*
 * Shows the event's prizes round a wheel, sells spins for event points, and holds a won reward
 * back until the light has stopped. StartRoulette sends the request, OnRouletteReward names the
 * winning slot to the controller, and OnSpinEnd hands the reward over. Meanwhile _rouletteSpinning
 * blocks window changes, the choice of a slot and the way back. _wonReward is emptied as it is
 * shown, so one reward is not shown twice.
 */
#include "ui/menu/rewards/RoulettePanel.h"

#include <algorithm>

#include "data/profile/PlayerProfile.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/hangar/statistics/WeaponStatsWidget.h"
#include "ui/menu/rewards/EventRewards.h"
#include "ui/menu/rewards/RouletteController.h"

namespace Corvane::Falvora::UI {

void RoulettePanel::Describe(Type<RoulettePanel>& type) {
    using Self = RoulettePanel;
    type.Fields<&Self::_roulette, &Self::_currencyShop, &Self::_spinApproveMessage, &Self::_buyPointsApprove,
                &Self::_openPointsShopPopup, &Self::_rouletteController, &Self::_rouletteItems, &Self::_weaponStats,
                &Self::_offerImage, &Self::_currency, &Self::_offerImage3D, &Self::_placeHolder, &Self::_resourceName,
                &Self::_buyPointsMessage, &Self::_spinButton, &Self::_noPrizes, &Self::_spinPrices,
                &Self::_playerEventMoney>();
    type.Operations<&Self::OnSpinButtonClick, &Self::StartRoulette, &Self::OpenCurrencyShop, &Self::CloseCurrencyShop,
                    &Self::OpenInfoMessage, &Self::GoBack>();
}

void RoulettePanel::Init(ShopViewSettings& viewSettings, TablesManager& tablesManager, HangarController& hangar,
                         RouletteService& rouletteService, RewardsManager& rewardsManager, AnalyticsService& analytics,
                         PlayerProfile& profile, UIPopupsManager& popups, DynamicServer& server) {
    _viewSettings = &viewSettings;
    _tablesManager = &tablesManager;
    _hangar = &hangar;
    _rouletteService = &rouletteService;
    _rewardsManager = &rewardsManager;
    _analytics = &analytics;
    _profile = &profile;
    _popups = &popups;
    rouletteService.OnRouletteRewardReceived.Subscribe(this, &RoulettePanel::OnRouletteReward);
    // The lambda keeps the last balance it saw, so an update that leaves the points alone changes
    // no window. With 50 known, 40 closes an open spin approval, and 80 leads from the question
    // about buying points to OpenCurrencyShop.
    profile.OnUpdated.Subscribe(this, [this, known = profile.EventMoney()]() mutable {
        const int before = std::exchange(known, _profile->EventMoney());
        UpdatePoints();
        if (!Shown()) return;
        // What he is asked about is done already: the answer to an earlier press was late or lost.
        if (known < before && _spinApproveMessage->IsActiveSelf()) OpenWindow(*_roulette);
        if (known > before && _buyPointsApprove->IsActiveSelf()) OpenCurrencyShop();
    });
    server.OnRouletteItemsReceived.Subscribe(this, &RoulettePanel::OnRouletteItems);  // the service hears it first
    rouletteService.OnSpinFailed.Subscribe(this, &RoulettePanel::OnSpinFailed);
}

// ---- its life ----

void RoulettePanel::OnCreate() {
    Base::OnCreate();
    // The handler holds its own copy of the slot's Ref, as it outlives the loop variable.
    for (auto& slot : _rouletteItems)
        slot->Get<Button>()->OnClick.Subscribe({this, [this, slot] { SetupElementInfo(*slot); }});
}

void RoulettePanel::Show(bool animated) {
    Base::Show(animated);
    _rouletteController->ClearItems();
    OpenRouletteWindow();
    FillEventData();
}

void RoulettePanel::Hide(bool animated) {
    Base::Hide(animated);
    // The model is shown through the hangar, not by this panel's own objects, so it is switched
    // off separately.
    _hangar->SwitchItemView(false);
}

void RoulettePanel::OnDisable() {
    // Frees windows and slots for the next Show. A reward still held back is shown now instead of
    // waiting for OnSpinEnd.
    _rouletteSpinning = false;
    ShowWonReward();
}

/// The back key closes a window first, and waits for a spin.
void RoulettePanel::OnFrame() {
    // With the wheel in view and no spin, the key is left for others to take.
    bool wantsKey = Shown() && !_popups->AnyActivePopups() && (_rouletteSpinning || !_roulette->IsActiveSelf());
    // TakeBack is asked before the last check on purpose: during a spin the press is used up and
    // does nothing.
    if (!wantsKey || !Input::Current().TakeBack() || _rouletteSpinning) return;
    _buyPointsApprove->IsActiveSelf() ? OpenCurrencyShop() : OpenRouletteWindow();
}

// ---- the prizes ----

void RoulettePanel::OnRouletteItems(const ChestRewardList&, int) {
    // The arguments go unread, because FillEventData takes the prizes from the service. During a
    // spin the tiles must stay as they are, since the winner is looked up among them.
    if (Shown() && !_rouletteSpinning) FillEventData();
}

void RoulettePanel::FillEventData() {
    UpdatePoints();
    UpdatePrices();
    // A sorted copy, because _rouletteItems must keep the wheel's order, by which the controller
    // counts. Ordinary slots come first here and aircraft come last among the prizes, so the two
    // meet. With 6 ordinary and 2 aircraft slots, 6 plain prizes and 2 aircraft fit exactly; with
    // 5 plain ones the first aircraft takes an ordinary slot.
    std::vector<Ref<UIRewardItem>> slots = _rouletteItems;
    std::ranges::stable_partition(
        slots, [](const Ref<UIRewardItem>& slot) { return !slot->Object().GetAbove<RouletteItem>()->IsPlane; });
    const ChestRewardList& rewards = _rouletteService->RouletteRewards();
    _spinButton->SetActive(!rewards.empty());
    _noPrizes->SetActive(rewards.empty());
    EventRewards::Fill(slots, rewards, EventRewards::Order::AircraftLast, *_viewSettings, *_tablesManager);

    // Only an active slot may be chosen: Fill gives the hidden ones no reward, and
    // SetupElementInfo reads it.
    auto first = std::ranges::find_if(_rouletteItems, [](auto& slot) { return slot->Object().IsActiveSelf(); });
    first == _rouletteItems.end() ? HideElementInfo() : SetupElementInfo(**first);
}

void RoulettePanel::UpdatePoints() {
    for (auto& text : _playerEventMoney) text->SetText(std::to_string(_profile->EventMoney()));
}

void RoulettePanel::UpdatePrices() {
    int price = _rouletteService->SpinPrice();
    _buyPointsMessage->SetText(FormatText(Translate("EventPointSpenAprove"), price));
    for (auto& text : _spinPrices) text->SetText(std::to_string(price));
}

void RoulettePanel::SetupElementInfo(UIRewardItem& slot) {
    if (_rouletteSpinning) return;
    _shownSlot = &slot;
    for (auto& each : _rouletteItems) each->Select(each.Get() == &slot);
    // Clears what the earlier slot showed, as the steps below only switch parts on. It must
    // precede the next line, because it brings the placeholder back.
    HideElementInfo();
    _placeHolder->SetActive(false);
    const std::shared_ptr<Reward>& reward = slot.UserReward();
    RewardTypeMethods::HasDoll(*reward, *_tablesManager) ? ShowStatistics(*reward) : ShowNameOrAmount(*reward);
    ShowPicture(reward);
    if (reward->RewardType == RewardType::EventPoints) slot.ShowHint(HintPosition::LeftTop);
}

// Leaves _shownSlot alone, so that after a spin without a winning slot OnSpinEnd can return to the
// one chosen before.
void RoulettePanel::HideElementInfo() {
    _weaponStats->Object().SetActive(false);
    _offerImage->Object().SetActive(false);
    _offerImage3D->SetActive(false);
    _hangar->SwitchItemView(false);
    _currency->Object().SetActive(false);
    _resourceName->SetText("");
    _placeHolder->SetActive(true);
}

void RoulettePanel::ShowStatistics(const Reward& reward) {
    _weaponStats->Object().SetActive(true);
    // The caller has checked HasDoll; whatever is not a weapon is looked up as an aircraft.
    if (RewardTypeMethods::GetItemType(reward, *_tablesManager) == OfferItemType::Weapon) {
        auto& weapons = _tablesManager->WeaponTable();
        return _weaponStats->Init(*weapons.GetDefaultWeapon(reward.TypeValue()), weapons, *_viewSettings);
    }
    auto& aircraft = _tablesManager->AirctaftTable();
    // Without item data the type value alone makes the item.
    OfferItem item = reward.ItemData.value_or(OfferItem(reward.TypeValue()));
    _weaponStats->Init(*aircraft.GetDefaultAircraft(item), *_viewSettings, aircraft);
}

void RoulettePanel::ShowNameOrAmount(const Reward& reward) {
    RewardType type = reward.RewardType;
    // A reward that is no amount gets its name; 500 of Soft gets the text 500 beside the
    // currency's sprite.
    if (!reward.IsCountInValue())
        return _resourceName->SetText(RewardTypeMethods::GetLocalizedName(type, reward.TypeValue(), *_tablesManager));
    _resourceName->SetText(std::to_string(reward.CountValue()));
    SpriteRef icon = RewardTypeMethods::GetIcon(type, reward.TypeValue(), *_viewSettings, *_tablesManager);
    // Soft and Hard override whatever GetIcon returned.
    if (type == RewardType::Soft) icon = _viewSettings->SoftCurrencySprite;
    if (type == RewardType::Hard) icon = _viewSettings->HardCurrencySprite;
    _currency->Object().SetActive(true);
    RewardUiExtensions::SetSpriteOrNothing(*_currency, std::move(icon));
}

void RoulettePanel::ShowPicture(const std::shared_ptr<Reward>& reward) {
    // The same test as in SetupElementInfo, so statistics and model appear together.
    if (RewardTypeMethods::HasDoll(*reward, *_tablesManager)) {
        _offerImage3D->SetActive(true);
        return _hangar->LoadItemDoll(reward);
    }
    SpriteRef icon =
        RewardTypeMethods::GetSpecialIcon(reward->RewardType, reward->TypeValue(), *_viewSettings, *_tablesManager);
    _offerImage->Object().SetActive(true);
    RewardUiExtensions::SetRewardIcon(*_offerImage, std::move(icon), *_viewSettings);
}

// ---- a spin ----

void RoulettePanel::OnSpinButtonClick() {
    // Exactly the price is enough: at a price of 10, 10 points lead to the approval and 9 to the
    // other message.
    _profile->EventMoney() < _rouletteService->SpinPrice() ? OpenSpinNoPointsMessage() : OpenSpinApproveWindow();
}

void RoulettePanel::StartRoulette() {
    if (_rouletteSpinning) return;
    // Must come before the spin starts, since OpenWindow does nothing once _rouletteSpinning is
    // set.
    OpenRouletteWindow();
    // The controller starts before the request goes out. Its start forgets the last winner and
    // sets _rouletteSpinning through OnSpinStart, so even an immediate answer finds a running
    // spin.
    _rouletteController->StartRoulette(0, {this, &RoulettePanel::OnSpinStart}, {this, &RoulettePanel::OnSpinEnd});
    _rouletteService->SpinRoulette();
    _analytics->LogRouletteSpin();
}

void RoulettePanel::OnSpinStart() {
    _rouletteSpinning = true;
    for (auto& slot : _rouletteItems) slot->Select(false);
    HideElementInfo();
}

void RoulettePanel::OnRouletteReward(const std::shared_ptr<Reward>& reward) {
    ShowWonReward();  // the late answer to an earlier spin
    _wonReward = reward;
    // Without a spin there is nothing to wait for.
    if (!_rouletteSpinning) return ShowWonReward();
    for (std::size_t i = 0; i < _rouletteItems.size(); ++i) {
        UIRewardItem& slot = *_rouletteItems[i];
        // Hidden slots may hold an old reward or none. If slots 2 and 5 both match, the later call
        // wins and the light stops on 5. If none matches, the controller ends the spin by itself
        // and the reward is still shown.
        if (!slot.Object().IsActiveSelf() || !slot.UserReward()->IsSame(*reward)) continue;
        _shownSlot = &slot;
        _rouletteController->SetupWinningItem(int(i));
    }
}

void RoulettePanel::OnSpinFailed() {
    // Once the reward is here, a failure no longer matters and the light runs on to its slot.
    if (!_rouletteSpinning || _wonReward) return;
    _rouletteController->Abort();
    // Abort does not call the end callback, so it is done here.
    OnSpinEnd();
}

void RoulettePanel::OnSpinEnd() {
    // Cleared first, or SetupElementInfo would return at once.
    _rouletteSpinning = false;
    if (_shownSlot && Shown()) SetupElementInfo(*_shownSlot);
    ShowWonReward();
}

void RoulettePanel::ShowWonReward() {
    // The member is empty before ShowReward runs, so a call from within it finds nothing to show
    // again.
    if (_wonReward) _rewardsManager->ShowReward(std::exchange(_wonReward, nullptr));
}

// ---- windows ----

void RoulettePanel::OpenRouletteWindow() {
    // Logged at each return to the wheel, too; OpenWindow alone switches without it.
    _analytics->LogRouletteOpen();
    OpenWindow(*_roulette);
}

/// The wheel needs the whole screen; the other windows stand below the header.
void RoulettePanel::OpenWindow(SceneObject& window) {
    if (_rouletteSpinning) return;
    // One pass shows the wanted window and hides the other four, so two are never left open
    // together.
    for (auto& each : {_roulette, _currencyShop, _spinApproveMessage, _buyPointsApprove, _openPointsShopPopup})
        each->SetActive(each.Get() == &window);
    if (!_roulette->IsActiveSelf()) {
        _stateManager->ShowAdditionalPanel(UiPanel::MainMenuHeader, true);
    } else if (_stateManager->IsPanelOpenedNow(UiPanel::MainMenuHeader)) {
        _stateManager->HideAdditionalPanel(UiPanel::MainMenuHeader, true);
    }
}

void RoulettePanel::OpenInfoMessage() {
    // Presses during a spin or on a hidden panel are dropped.
    if (!_rouletteSpinning && Shown()) _stateManager->ChangeState(UiPanel::EventPopupMessage);
}

void RoulettePanel::GoBack() {
    if (!_rouletteSpinning && Shown()) _stateManager->GoBack();
}

}  // namespace Corvane::Falvora::UI
