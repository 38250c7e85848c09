/*
 * Builds the bank's chest cards from the chest table each time the page is enabled, and takes the
 * player to the chest panel when a card is pressed. Each card gets this tab in its Setup and calls
 * back OnTryOpen.
 */
#include "ui/menu/store/BankChestsTab.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "ui/menu/rewards/ChestPanel.h"

namespace Corvane::Falvora::UI {

void BankChestsTab::Describe(Type<BankChestsTab>& type) {
    using Self = BankChestsTab;
    type.Fields<&Self::_contentTransfrom, &Self::_offerReferenceElement>();
}

void BankChestsTab::Init(ChestsTable& chestsTable, UiStateManager& stateManager) {
    _chestsTable = &chestsTable;
    _stateManager = &stateManager;
}

void BankChestsTab::OnTryOpen(const BankChestOfferElement& element) {
    // A second press during a switch of panels is dropped.
    if (_stateManager->IsSwitching()) return;
    _stateManager->ChangeState(UiPanel::Chest);
    _stateManager->GetPanel<ChestPanel>(UiPanel::Chest)
        ->SetChestData(element.CurrentChestTemplate(), ChestLimitedType::Unlimited);
}

void BankChestsTab::GenerateChests() {
    auto kinds = _chestsTable->ChestsList();
    // The loop below dereferences the offer of each kind that is left, so kinds without one must
    // go first.
    std::erase_if(kinds, [this](auto& kind) { return !_chestsTable->GetChestOffer(*kind); });
    // Highest drop rate first; kinds with equal rates keep the table's order.
    std::ranges::stable_sort(kinds, std::greater(), &ChestTemplate::DropRate);
    auto cards =
        SceneObjectUtils::SetElementList(int(kinds.size()), _contentTransfrom.Get(), _offerReferenceElement.Get());
    for (std::size_t i = 0; i < kinds.size(); ++i)
        cards[i]->Setup(*this, kinds[i], *_chestsTable->GetChestOffer(*kinds[i]));
}

}  // namespace Corvane::Falvora::UI
