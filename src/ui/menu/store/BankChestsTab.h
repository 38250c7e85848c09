#pragma once

#include "ui/menu/store/BankChestOfferElement.h"

namespace Corvane::Falvora::UI {

/// The bank's page with a card for each kind of chest that is on sale, the best first.
class BankChestsTab : public Component {
public:
    static void Describe(Type<BankChestsTab>& type);
    void Init(ChestsTable& chestsTable, UiStateManager& stateManager);

    void GenerateChests();
    /// Leads to where he opens or buys a chest of that card's kind.
    void OnTryOpen(const BankChestOfferElement& element);

    void OnEnable() override { GenerateChests(); }

private:
    Ref<SceneObject> _contentTransfrom;
    Ref<BankChestOfferElement> _offerReferenceElement;
    ChestsTable* _chestsTable = nullptr;
    UiStateManager* _stateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
