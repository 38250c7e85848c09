#include "ui/hangar/upgrades/UpgradePanelBase.h"

#include "engine/keeping/Localization.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/hangar/ItemLooks.h"
#include "ui/hangar/upgrades/UiUpgradeGroupSelector.h"
#include "ui/hangar/upgrades/UpgradePointsPurchasePanel.h"

namespace Corvane::Falvora::UI {

void UpgradePanelBase::Describe(Type<UpgradePanelBase>& type) {
    using Self = UpgradePanelBase;
    type.Fields<&Self::_upgradeButton, &Self::_lastLevelNotice, &Self::_upgradePriceText, &Self::_upgradePoints,
                &Self::_upgradePriceIcon, &Self::_upgradePointsIcon, &Self::_upgradeGroupSelector>();
    type.Operations<&Self::OnUpgradeClicked, &Self::ShowHint>();
}

void UpgradePanelBase::Init(UIPopupsManager& popupManager, AnalyticsService& analytics, TablesManager& tablesManager,
                            ITutorialTriggers& tutorialService) {
    _popupManager = &popupManager;
    _analytics = &analytics;
    _tablesManager = &tablesManager;
    _tutorialService = &tutorialService;
}

void UpgradePanelBase::OnCreate() {
    Base::OnCreate();
    _upgradeGroupSelector->OnGroupSelected.Subscribe(this, &UpgradePanelBase::OnGroupSelected);
    _profileManager->OnUpgradeResultReceived.Subscribe(this, [this](bool result) { _hasSucceeded = result; });
    _profile->OnUpdated.Subscribe(this, &UpgradePanelBase::OnProfileUpdated);
}

// ---- showing ----

void UpgradePanelBase::Setup(std::shared_ptr<ItemModel> item) {
    if (!item) throw ArgumentError("Nothing is selected that could be upgraded");
    if (_item && _item->Id() != item->Id()) CurrentGroupId = CurrentLevelId = 0;
    _item = std::move(item);
    auto canRise = [this](int group) { return _item->GetUpgradeLevel(group) < _item->GetMaxUpgradeLevel(group); };
    for (auto& [group, level] : _item->DynamicData()->Upgrades)
        if (!canRise(CurrentGroupId) && canRise(group)) CurrentGroupId = group;
    _upgradeGroupSelector->Setup(*_viewSettings, _item, *this);

    _currentPoints = _tablesManager->UpgradePointsTable().GetPointsByGroup(_item->Group());
    _shownPoints.reset();
    SpriteRef icon = _currentPoints ? _viewSettings->GetUpgradePointsCurrencyIcon(_currentPoints->Name) : nullptr;
    _upgradePointsIcon->SetSprite(icon);
    _upgradePriceIcon->SetSprite(icon);
}

void UpgradePanelBase::Hide(bool animated) {
    Base::Hide(animated);
    _hangar->SwitchItemView(false);
}

void UpgradePanelBase::OnFrame() {
    if (std::exchange(_shownPoints, PointsCount()) != PointsCount())
        _upgradePoints->SetText(ItemLooks::OwnedPointsText(PointsCount()));
}

void UpgradePanelBase::OnGroupSelected(int groupId) {
    OnLevelSelected(groupId, _item->GetUpgradeLevel(groupId));
}

void UpgradePanelBase::OnLevelSelected(int groupId, int levelID) {
    CurrentGroupId = groupId;
    CurrentLevelId = levelID;
    UpdateUi();
}

void UpgradePanelBase::OnProfileUpdated() {
    if (Shown()) OnGroupSelected(CurrentGroupId);
}

void UpgradePanelBase::UpdateUi() {
    if (!Shown()) return;  // the statistics belong to another panel now
    std::optional<int> price = NextPrice();
    _upgradeButton->Object().SetActive(price.has_value());
    _lastLevelNotice->SetActive(!price);
    if (price) _upgradePriceText->SetText(ItemLooks::AsPoints(std::to_string(*price)));
    _upgradeGroupSelector->UpdateItems();
    CompareWithLevel(std::min(CurrentLevelId + 1, _item->GetMaxUpgradeLevel(CurrentGroupId)));
}

std::optional<int> UpgradePanelBase::NextPrice() const {
    const std::vector<int>* prices = _item->StaticData()->UpgradePrices.Find(CurrentGroupId);
    int level = _item->GetUpgradeLevel(CurrentGroupId);
    if (!prices || level < 0 || level >= std::ssize(*prices) || level >= _item->GetMaxUpgradeLevel(CurrentGroupId))
        return std::nullopt;
    return (*prices)[level];
}

int UpgradePanelBase::PointsCount() const {
    return _currentPoints ? _profile->UpgradePointsCount(_currentPoints->Key) : 0;
}

/// What the group improves. It also holds figures that stay as they are, since each must stand in some group.
std::vector<ParameterId> UpgradePanelBase::GroupParameters() const {
    const IStaticData& definition = *_item->StaticData();
    const auto* parameters = definition.ParametersPerGroup.Find(CurrentGroupId);
    if (!parameters) return {};
    std::vector<ParameterId> improved = *parameters;
    std::erase_if(improved, [&](ParameterId id) {
        const BaseParameter& parameter = *definition.ParameterById.At(id);
        return parameter.LastValue() == parameter.ValueAt(0);
    });
    return improved;
}

Rect* UpgradePanelBase::GetConfirmUpgradeButton() const {
    return _upgradeButton->Get<Rect>();
}

void UpgradePanelBase::ShowHint() {
    if (!_currentPoints) return;
    std::string term = "Hints/upgrade_" + _currentPoints->Name;
    _stateManager->ShowHint(Translate(term + "_title"), Translate(term + "_descr"), _upgradePointsIcon->GetRect(),
                            HintPosition::LeftTop);
}

// ---- upgrading ----

void UpgradePanelBase::OnUpgradeClicked() {
    std::optional<int> price = NextPrice();
    if (!Shown() || IsWaiting() || !price || !_currentPoints) return;
    if (PointsCount() < *price) return ShowAddPointsPanel();
    RequestUpgrade(*price);
}

void UpgradePanelBase::ShowAddPointsPanel() {
    _stateManager->GetPanel<UpgradePointsPurchasePanel>(UiPanel::UpgradePointsPurchase)
        ->SetUpgradePoints(_currentPoints);
    _stateManager->ChangeState(UiPanel::UpgradePointsPurchase, UiStateSwitchMode::Instant);
}

void UpgradePanelBase::RequestUpgrade(int price) {
    int level = _item->GetUpgradeLevel(CurrentGroupId);
    const Request request{_item, CurrentGroupId, level, _currentPoints->Key, price};
    _isWaiting = true;
    _upgradeButton->SetInteractable(false);
    _item->SetUpgradeLevel(CurrentGroupId, level + 1);
    _profileManager->RequestItemUpgrade(  // may answer at once
        _item->Id(), CurrentGroupId, _currentPoints->Key,
        {this, [this, request](Outcome outcome) { OnOutcome(request, outcome); }});
    UpdateUi();
}

void UpgradePanelBase::OnOutcome(const Request& request, Outcome outcome) {
    if (outcome == Outcome::InProfile) {
        if (request.item->GetUpgradeLevel(request.groupId) > request.fromLevel) Conclude(request, true);
        return;
    }
    _isWaiting = false;
    _upgradeButton->SetInteractable(true);
    const bool result = outcome == Outcome::Answered && _hasSucceeded;
    request.item->SetUpgradeLevel(request.groupId, request.fromLevel + (result ? 1 : 0));
    if (outcome != Outcome::Answered) return UpdateUi();  // he is told why like of any error
    if (result) _profile->UpgradeSuccess(request.pointsKey, request.price);
    Conclude(request, result);
}

void UpgradePanelBase::Conclude(const Request& request, bool result) {
    if (!std::exchange(_skipConfirmationWindow, false))
        _popupManager->Show(UiPanel::PopupMessage, Translate(result ? "EnchanteSucces" : "EnchanteFailed"),
                            result ? "" : Translate("EnchanteFailedHint"));
    Report(request, result);
    _upgradeGroupSelector->SelectCutrrentItem();
    if (result) _tutorialService->HandleTutorialTrigger(UpgradeTrigger(), "");
}

/// A success counts with the level from which it was made, a failure with the one that it aimed at.
void UpgradePanelBase::Report(const Request& request, bool result) {
    const std::string* group = request.item->StaticData()->ParameterGroupNames.Find(request.groupId);
    _analytics->UpgradeResult(result, request.item->Name(), group ? *group : "", request.fromLevel + (result ? 0 : 1));
    if (result) _analytics->UpgradePointsChange(request.item->Name(), -request.price);
}

}  // namespace Corvane::Falvora::UI
