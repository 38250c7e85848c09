#pragma once

#include <string>

#include "core/json/JsonRecord.h"
#include "data/definitions/ItemKinds.h"

namespace Corvane::Falvora::Model {

enum class InAppGate { AppStore = 0, GooglePlay = 1 };

enum class InAppType {
    Hard = 0,
    Soft = 1,
    Offer = 2,
    ItemPack = 3,
    Gift = 4,
    BattlePass = 5,
    DirectPurchase = 6,
    DailyBenefit = 7,
    EventPoints = 8
};

/// Something on sale for real money.
struct InAppOffer {
    static void Describe(JsonRecord<InAppOffer>& json);

    int Key = 0;
    Model::Rarity Rarity = Model::Rarity::Standart;
    std::string InappId;  // the store's product, and the name of texts and icon
    InAppGate Store = InAppGate::AppStore;
    InAppType Type = InAppType::Hard;
    int Value = 0;     // an amount of currency, or the key of the offer, pack or benefit that it sells
    int Discount = 0;  // percent
    bool IsHit = false;
};

}  // namespace Corvane::Falvora::Model
