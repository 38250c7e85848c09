#pragma once

#include "ui/menu/store/OffersScroll.h"

namespace Corvane::Falvora::UI {

/// The bank's page for one kind of special offers.
class SpecialOffersTab : public Component {
public:
    static void Describe(Type<SpecialOffersTab>& type);
    void Init(OfferService& offerService, IBilling& billing, TablesManager& tablesManager);

    OfferPredicate OffersMethod() const;
    void FillOffers();
    /// From now on it glides to this one whenever it is filled.
    void FillOffer(std::shared_ptr<SpecialOffer> offer) { _offer = std::move(offer); }

    OfferType TabType = OfferType::Special;
    OfferPredicate FindOffersPredicate;  // which offers belong here

    void OnEnable() override { _offerService->SendSpecialOfferRequest(); }
    void OnStart() override { FillOffers(); }
    void OnFrame() override;

private:
    Ref<OffersScroll> _offerScroll;
    std::shared_ptr<SpecialOffer> _offer;
    OfferViews::StoreWatch _store;
    OfferService* _offerService = nullptr;
    IBilling* _billing = nullptr;
    TablesManager* _tablesManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
