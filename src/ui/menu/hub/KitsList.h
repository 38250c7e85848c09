#pragma once

#include <memory>

#include "engine/scene/Template.h"
#include "services/shop/ItemShopManager.h"
#include "ui/menu/hub/KitListItem.h"

namespace Corvane::Falvora::UI {

/// The player's kits in a row, and behind them the next one for sale, which `OnContentSelected` reports as none. In the
/// slot choice it only tells what he has chosen; elsewhere it also leads on from an empty one.
class KitsList : public UiItemsList<std::shared_ptr<Kit>> {
public:
    using Base = UiItemsList<std::shared_ptr<Kit>>;
    static void Describe(Type<KitsList>& type) { type.Fields<&KitsList::_itemReference>(); }
    void Init(PlayerProfile& profile, HangarController& hangar, ItemShopManager& shop, UiStateManager& stateManager);

    /// Makes all entries anew.
    void Setup();
    /// Since then he has got a kit, or what a card tells of its aircraft has changed.
    bool IsOutOfDate() const { return WhatCardsTell() != _shown; }
    void OnItemClicked(Item& item) override;

    // The nearest kits with an aircraft on either side of the selected one.
    bool CheckNextItem() const { return FindNeighbour(1); }
    bool CheckPrevItem() const { return FindNeighbour(-1); }
    void ClickNextItem() { ClickNeighbour(1); }
    void ClickPrevItem() { ClickNeighbour(-1); }

private:
    struct Card {
        std::shared_ptr<Kit> kit;
        std::shared_ptr<Aircraft> aircraft;
        bool isArmed = false;
        int upgrades = 0;

        bool operator==(const Card&) const = default;
    };

    /// Behind his own none, if there is another for sale.
    ItemList<Kit> ListedKits() const;
    std::vector<Card> WhatCardsTell() const;
    /// -1 if it isn't listed.
    int SelectedIndex() const;
    Item* FindNeighbour(int step) const;
    void ClickNeighbour(int step);

    std::shared_ptr<Template> _itemReference;  // has a KitListItem
    std::vector<Card> _shown;                  // by entry
    PlayerProfile* _profile = nullptr;
    HangarController* _hangar = nullptr;
    ItemShopManager* _shop = nullptr;
    UiStateManager* _stateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
