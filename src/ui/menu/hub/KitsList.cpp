#include "ui/menu/hub/KitsList.h"

#include <algorithm>

#include "ui/hangar/aircraft/AircraftsShopPanel.h"

namespace Corvane::Falvora::UI {

void KitsList::Init(PlayerProfile& profile, HangarController& hangar, ItemShopManager& shop,
                    UiStateManager& stateManager) {
    _profile = &profile;
    _hangar = &hangar;
    _shop = &shop;
    _stateManager = &stateManager;
}

void KitsList::Setup() {
    Base::Setup(*_itemReference->Get<KitListItem>(), ListedKits());
    _shown = WhatCardsTell();
    if (int selected = SelectedIndex(); selected >= 0) _scroll->ScrollTo(*Items[selected]->Get<Rect>());
}

ItemList<Kit> KitsList::ListedKits() const {
    ItemList<Kit> kits = _profile->Kits();
    std::ranges::sort(kits, {}, &Kit::Id);
    if (_shop->GetActualKitMerchandise()) kits.push_back(nullptr);
    return kits;
}

std::vector<KitsList::Card> KitsList::WhatCardsTell() const {
    std::vector<Card> cards;
    for (auto& kit : ListedKits()) {
        const auto aircraft = kit ? kit->Aircraft : nullptr;
        cards.push_back({kit, aircraft, aircraft && aircraft->HasWeapons(), aircraft ? aircraft->UpgradeLevel() : 0});
    }
    return cards;
}

void KitsList::OnItemClicked(Item& item) {
    std::shared_ptr<Kit> kit = item.Content;  // who is told may make the entries anew
    bool onlyTells = _stateManager->CurrentState() == UiPanel::SelectSlot;
    Base::OnItemClicked(item);
    if (onlyTells || !kit || kit->Aircraft) return;
    if (!_hangar->AircraftsForSelectedKit().empty()) return _stateManager->ChangeState(UiPanel::AircraftHangar);
    _stateManager->GetPanel<AircraftsShopPanel>(UiPanel::AircraftShop)->SetOpenFromMenu(false);
    _stateManager->ChangeState(UiPanel::AircraftShop);
}

int KitsList::SelectedIndex() const {
    const std::shared_ptr<Kit>& selected = _hangar->SelectedKit;
    auto found = std::ranges::find_if(
        Items, [&](auto& item) { return selected && item->Content && item->Content->Id() == selected->Id(); });
    return found == Items.end() ? -1 : int(found - Items.begin());
}

KitsList::Item* KitsList::FindNeighbour(int step) const {
    for (int i = SelectedIndex() + step; i >= 0 && i < std::ssize(Items); i += step)
        if (Items[i]->Content && Items[i]->Content->Aircraft) return Items[i].Get();
    return nullptr;
}

void KitsList::ClickNeighbour(int step) {
    Item* neighbour = FindNeighbour(step);
    if (!neighbour) return;
    _scroll->ScrollTo(*neighbour->Get<Rect>());
    OnItemClicked(*neighbour);
}

}  // namespace Corvane::Falvora::UI
