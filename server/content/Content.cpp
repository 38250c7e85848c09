#include "server/content/Content.h"

#include <algorithm>
#include <tuple>

#include "server/content/AircraftContent.h"
#include "server/content/BattleContent.h"
#include "server/content/ContentRules.h"
#include "server/content/EquipmentContent.h"
#include "server/content/GameContent.h"
#include "server/content/ItemCatalogue.h"
#include "server/content/ProgressContent.h"
#include "server/content/RewardReader.h"
#include "server/content/ShopContent.h"
#include "server/content/WeaponContent.h"

namespace Corvane::Falvora::Server {

Content Content::Load(const std::filesystem::path& folder) {
    const auto open = [&folder](const char* name) { return Field::OfFile(folder / name); };
    // Each builds on those before it.
    Content content;
    ItemCatalogue items(open("upgrades.json"), content);
    const Field equipment = open("equipment.json");
    const WeaponContent weapons(open("weapons.json"), equipment, items);
    LoadEquipment(equipment, weapons, items);
    LoadAircraft(open("aircraft.json"), Price::Read(equipment["skin_price"]), weapons, items);
    LoadKits(equipment, items);

    const Field shop = open("shop.json");
    RewardReader rewards(shop["chests"], items, content);
    LoadShop(shop, items, rewards, content);
    LoadBattle(open("battle.json"), rewards, content);
    LoadProgress(open("progress.json"), rewards, content);
    LoadGame(open("game.json"), items, rewards, content);
    OfferItems(items, rewards, content);
    CheckContentRules(content);
    return content;
}

bool ItemGroup::IsWeapon(int group) {
    return (group >= CANNONS_KEY && group <= ROCKET_S_KEY) || (group >= MISSILES_L_KEY && group <= ROCKET_H_KEY);
}

bool ItemGroup::IsCosmetic(int group) {
    return group == PLANE_SKINS_KEY || (group >= ENGINE_FIRE_KEY && group <= PLANE_LABEL_KEY);
}

int Item::SlotIndex(std::string_view id) const {
    for (std::size_t index = 0; index < slots.size(); ++index) {
        if (slots[index].id == id) return int(index);
    }
    return -1;
}

std::vector<int> Content::KitsOnSale() const {
    std::vector<const Offer*> kits;
    for (const auto& [key, offer] : offers) {
        if (offer.kind == Offer::Kind::Item && !offer.lesson && ItemOf(offer.sells).group == ItemGroup::KITS_KEY)
            kits.push_back(&offer);
    }
    std::ranges::sort(kits, {},
                      [](const Offer* kit) { return std::tuple(kit->level, kit->currency, kit->price, kit->key); });
    std::vector<int> keys;
    for (const Offer* kit : kits) keys.push_back(kit->sells);
    return keys;
}

const Mode* Content::FindMode(VessikRoomType type) const {
    for (const Mode& mode : modes) {
        if (mode.type == type) return &mode;
    }
    return nullptr;
}

}  // namespace Corvane::Falvora::Server
