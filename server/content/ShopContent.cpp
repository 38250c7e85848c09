#include "server/content/ShopContent.h"

#include "server/content/ItemCatalogue.h"
#include "server/content/RewardReader.h"

namespace Corvane::Falvora::Server {

/// Keys of offers stand in ranges of their own, made from the key of what they sell.
static constexpr int ItemOffers = 10000, ChestOffers = 20000, PointOffers = 30000, SpecialProducts = 80000;

static void AddOffer(Content& content, const char* list, const Offer& offer, int itemKey, double discount = 0) {
    if (!content.offers.emplace(offer.key, offer).second)
        throw ContentError("shop.json: key " + std::to_string(offer.key) + ": is taken by another offer");
    content.answers.shop[list].push_back({{"key", offer.key},
                                          {"price", offer.price},
                                          {"item_key", itemKey},
                                          {"opt_value", offer.amount},
                                          {"required_key", 0},
                                          {"price_type", int(offer.currency)},
                                          {"discount", discount},
                                          {"required_level", offer.level},
                                          {"is_new", false},
                                          {"max_personal_discount", 0},
                                          {"hidden", offer.lesson.has_value()}});
}

static void AddTutorialOffer(const Field& field, const ItemCatalogue& items, RewardReader& rewards, Content& content) {
    const Price price = Price::Read(field["price"]);
    const int item = items.ItemKey(field["sells"]);
    const Lesson lesson{field["lesson"]["id"].Integer(1), field["lesson"]["step"].Integer(1)};
    AddOffer(content, "item_object",
             {field["key"].Integer(1), Offer::Kind::Item, price.amount, price.currency, item, 1, price.level, lesson},
             item);
    rewards.BundleOf(item);
}

/// The catalogue for real money. The client's store sells it, and Shop::Redeem grants it.
static void LoadBank(const Field& file, RewardReader& rewards, Content& content) {
    content.answers.payment = Json::array();
    content.answers.products = Json::array();
    const auto add = [&content](const Field& field, int key, int type, int value) {
        // Until it has been granted, the client keeps a purchase as words.
        if (field["product"].Text().find_first_of(" \t\n") != std::string::npos)
            field["product"].Fail("should be one word");
        for (const Json& other : content.answers.payment) {
            if (other["key"] == key) field["key"].Fail("is taken by another product");
            if (other["item_id"] == field["product"].Text()) field["product"].Fail("is there twice");
        }
        content.answers.payment.push_back({{"key", key},
                                           {"view_status", 0},
                                           {"item_id", field["product"].Text()},
                                           {"gate_type", 1},
                                           {"type", type},
                                           {"value", value},
                                           {"discount", field.Integer("discount", 0)},
                                           {"is_hit", field.Flag("hit", false)}});
        content.answers.products.push_back(field["product"].Text());
    };
    static const std::map<std::string, int> kinds = {{"hard", 0}, {"soft", 1}, {"event points", 8}};
    for (const Field& field : file["bank"].List()) {
        field.AllowOnly({"key", "product", "kind", "amount", "discount", "hit"});
        if (!kinds.contains(field["kind"].Text())) field["kind"].Fail("should be hard, soft or event points");
        add(field, field["key"].Integer(1), kinds.at(field["kind"].Text()), field["amount"].Integer(1));
    }
    for (const Field& field : file["special_offers"].List()) {
        constexpr int specialOffer = 2;
        const SpecialOffer offer{field["key"].Integer(1), field["level"].Integer(1), rewards.ReadOf(field)};
        if (offer.rewards.empty()) field.Fail("sells nothing");
        field.AllowOnly({"key", "product", "level", "discount", "hit", "reward"});
        add(field, SpecialProducts + offer.key, specialOffer, offer.key);
        content.specialOffers.push_back(offer);
    }
}

void LoadShop(const Field& file, const ItemCatalogue& items, RewardReader& rewards, Content& content) {
    file.AllowOnly({"chests", "services", "event_points", "bank", "special_offers", "tutorial_offers"});
    for (const char* list : {"chest", "chest_open", "other", "upgrade_point", "item_object", "event_money"}) {
        content.answers.shop[list] = Json::array();
    }

    content.answers.game["chests"] = Json::array();
    for (const Field& field : file["chests"].List()) {
        field.AllowOnly({"key", "name", "type", "rate", "price", "contents"});
        const Chest chest{field["key"].Integer(1), field["name"].Text(), rewards.ReadChances(field["contents"])};
        content.answers.game["chests"].push_back({{"key", chest.key},
                                                  {"chest_type", field["type"].Integer(0, 6)},
                                                  {"items_list", chest.contents},
                                                  {"name", chest.name},
                                                  {"count", 1},
                                                  {"drop_rate", field["rate"].Integer(0, 3)}});
        if (!content.chests.emplace(chest.key, chest).second) field["key"].Fail("is taken by another chest");
        if (field.Has("price")) {
            const Price price = Price::Read(field["price"]);
            AddOffer(
                content, "chest",
                {ChestOffers + chest.key, Offer::Kind::Chest, price.amount, price.currency, chest.key, 1, price.level},
                chest.key);
        }
    }

    static const std::map<std::string, int> services = {{"ChangeName", 3}, {"ChangeNameColor", 4}};
    for (const auto& [name, field] : file["services"].Members()) {
        if (!services.contains(name)) field.Fail("is no service");
        AddOffer(content, "other",
                 {field["key"].Integer(1), Offer::Kind::Service, field["hard"].Integer(0), Currency::Hard,
                  services.at(name), 1, 1},
                 services.at(name));
    }
    for (const Field& field : file["event_points"].List()) {
        const Price price = Price::Read(field["price"]);
        AddOffer(content, "event_money",
                 {field["key"].Integer(1), Offer::Kind::EventPoints, price.amount, price.currency, 0,
                  field["amount"].Integer(1), price.level},
                 0);
    }
    LoadBank(file, rewards, content);
    for (const Field& field : file["tutorial_offers"].List()) AddTutorialOffer(field, items, rewards, content);
}

void OfferItems(const ItemCatalogue& items, RewardReader& rewards, Content& content) {
    Json bundles = Json::array();
    for (const auto& [key, price] : items.ItemPrices()) {
        AddOffer(content, "item_object",
                 {ItemOffers + key, Offer::Kind::Item, price.amount, price.currency, key, 1, price.level}, key);
        rewards.BundleOf(key);
    }
    for (const auto& [key, bundle] : content.bundles) {
        bundles.push_back(bundle);
        bundles.back()["key"] = key;
    }
    content.answers.game["reward_item_objects"] = bundles;
    for (const auto& [key, price] : items.PointPrices()) {
        AddOffer(content, "upgrade_point",
                 {PointOffers + key, Offer::Kind::UpgradePoints, price.amount, price.currency, key, 1, price.level},
                 key);
    }
}

}  // namespace Corvane::Falvora::Server
