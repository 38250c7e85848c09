#pragma once

#include "ui/menu/store/BankOfferElement.h"
#include "ui/menu/store/OfferViews.h"

namespace Corvane::Falvora::UI {

/// Base of the bank's pages with packs of one currency, and the time until midnight.
class BankCurrencyTab : public Component {
public:
    static void Describe(Type<BankCurrencyTab>& type);
    void Init(IStaticDataAccessor& staticData, IBilling& billing);

    /// Whenever the bank opens: the language may have changed. Once more by itself when the store's prices have come.
    void Load();

    void OnEnable() override;
    void OnFrame() override;

protected:
    BankCurrencyTab(InAppType type, ShopCurrency currency) : _type(type), _currency(currency) {}

private:
    Ref<SceneObject> _offerContainer;
    Ref<BankOfferElement> _offerElementTemplate;
    Ref<Text> _timer;

    InAppType _type;
    ShopCurrency _currency;
    OfferViews::Countdown _countdown;
    OfferViews::StoreWatch _store;
    IStaticDataAccessor* _staticData = nullptr;
    IBilling* _billing = nullptr;
};

class BankGoldTab : public BankCurrencyTab {
public:
    using Base = BankCurrencyTab;
    BankGoldTab() : BankCurrencyTab(InAppType::Hard, ShopCurrency::Hard) {}
};

class BankSoftTab : public BankCurrencyTab {
public:
    using Base = BankCurrencyTab;
    BankSoftTab() : BankCurrencyTab(InAppType::Soft, ShopCurrency::Soft) {}
};

}  // namespace Corvane::Falvora::UI
