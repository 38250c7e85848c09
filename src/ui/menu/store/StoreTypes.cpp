/*
 * Registers the component classes of the store with KnownTypes, all in one function. The calls
 * follow the order of the component includes, one call for each header, so a forgotten entry shows
 * when the two lists are compared. A new component of the store needs both its include and its
 * place in a call.
 */
#include "ui/menu/store/StoreTypes.h"

#include "engine/scene/Template.h"
#include "ui/menu/store/BankChestOfferElement.h"
#include "ui/menu/store/BankChestsTab.h"
#include "ui/menu/store/BankCurrencyTab.h"
#include "ui/menu/store/BankOfferElement.h"
#include "ui/menu/store/BankPanel.h"
#include "ui/menu/store/BankUpgradePointsTab.h"
#include "ui/menu/store/CirclesWidget.h"
#include "ui/menu/store/EmptyListNotice.h"
#include "ui/menu/store/EventPointsShop.h"
#include "ui/menu/store/OfferInfoPanel.h"
#include "ui/menu/store/OfferScrollDetector.h"
#include "ui/menu/store/OfferWidget.h"
#include "ui/menu/store/OffersListWidget.h"
#include "ui/menu/store/OffersPanel.h"
#include "ui/menu/store/OffersScroll.h"
#include "ui/menu/store/PurchaseSound.h"
#include "ui/menu/store/SpecialOfferElement.h"
#include "ui/menu/store/SpecialOffersTab.h"
#include "ui/menu/store/UIOfferItem.h"
#include "ui/menu/store/UIOfferItemDescription.h"

namespace Corvane::Falvora {

// Templates that name these types depend on this having run.
void AddStoreTypes() {
    KnownTypes::Add<BankChestOfferElement>();
    KnownTypes::Add<BankChestsTab>();
    // No header above bears either of these names. The call stands in the place of
    // BankCurrencyTab.h, and no type called BankCurrencyTab is registered.
    KnownTypes::Add<BankGoldTab, BankSoftTab>();
    KnownTypes::Add<BankOfferElement>();
    KnownTypes::Add<BankPanel>();
    KnownTypes::Add<BankUpgradePointsTab>();
    KnownTypes::Add<CirclesWidget>();
    KnownTypes::Add<EmptyListNotice>();
    KnownTypes::Add<EventPointsShop>();
    KnownTypes::Add<OfferInfoPanel>();
    KnownTypes::Add<OfferScrollDetector>();
    KnownTypes::Add<OfferWidget>();
    KnownTypes::Add<OffersListWidget>();
    // SpecialOfferPanel has no include of its own name either; it is registered along with
    // OffersPanel.
    KnownTypes::Add<OffersPanel, SpecialOfferPanel>();
    KnownTypes::Add<OffersScroll>();
    KnownTypes::Add<PurchaseSound>();
    KnownTypes::Add<SpecialOfferElement>();
    KnownTypes::Add<SpecialOffersTab>();
    KnownTypes::Add<UIOfferItem>();
    KnownTypes::Add<UIOfferItemDescription>();
}

}  // namespace Corvane::Falvora
