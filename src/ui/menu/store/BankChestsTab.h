#pragma once

#include "ui/menu/store/BankChestOfferElement.h"

namespace Corvane::Falvora::UI {

/// The bank's page with a card for each kind of chest that is on sale, the best first.
class BankChestsTab : public Component {
public:
    static void Describe(Type<BankChestsTab>& type);
    void Init(ChestsTable& chestsTable) { _chestsTable = &chestsTable; }

    void GenerateChests();

    void OnStart() override { GenerateChests(); }

private:
    Ref<SceneObject> _contentTransfrom;
    Ref<BankChestOfferElement> _offerReferenceElement;
    ChestsTable* _chestsTable = nullptr;
};

}  // namespace Corvane::Falvora::UI
