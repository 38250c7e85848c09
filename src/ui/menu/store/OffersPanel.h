#pragma once

#include "ui/menu/store/OffersScroll.h"

namespace Corvane::Falvora::UI {

/// All special offers that are running, whatever their kind.
class OffersPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<OffersPanel>& type);
    void Init(OfferService& offerService, IBilling& billing);

    void UpdateOffers();
    /// It glides to this one when it is filled next.
    void FillOffer(std::shared_ptr<SpecialOffer> offer) { _offer = std::move(offer); }

    void Show(bool animated) override;
    void OnFrame() override;

private:
    void ShowOffers(const std::shared_ptr<SpecialOffer>& focus);

    Ref<OffersScroll> _offerScroll;
    std::shared_ptr<SpecialOffer> _offer;
    OfferViews::StoreWatch _store;
    OfferService* _offerService = nullptr;
    IBilling* _billing = nullptr;
};

/// A panel without rules of its own.
class SpecialOfferPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    void InitPanel(const SpecialOffer&) {}
};

}  // namespace Corvane::Falvora::UI
