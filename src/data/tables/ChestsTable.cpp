#include "data/tables/ChestsTable.h"

#include "data/StaticGameData.h"
#include "data/shop/ShopOffer.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora {

std::string Chest::Name() const {
    return _template->Name == TUTORIAL_CHEST_NAME ? std::string(STANDART_CHEST_NAME) : _template->Name;
}

std::string Chest::LocalizedName() const {
    return Translate(std::string(TRANSLATION_PREFIX) + ResourcesName());
}

void ChestsTable::Initialize() {
    for (auto& chest : ChestsList()) _chestsPerKey.Add(chest->Key, Chest(chest));
    SetInitialized();
}

const std::vector<std::shared_ptr<const ChestTemplate>>& ChestsTable::ChestsList() const {
    static const std::vector<std::shared_ptr<const ChestTemplate>> Nothing;
    const StaticGameData* data = _staticServer.GameData();
    return data ? data->ChestTemplates : Nothing;
}

const Chest* ChestsTable::GetChest(std::string_view chestName) const {
    for (auto& [key, chest] : _chestsPerKey) {
        if (chest.Name() == chestName) return &chest;
    }
    return nullptr;
}

std::shared_ptr<const ShopOffer> ChestsTable::GetChestOffer(const ChestTemplate& chest) const {
    for (auto& offer : _staticServer.ChestShopOffers()) {
        if (offer->ItemKey == chest.Key) return offer;
    }
    return nullptr;
}

std::shared_ptr<ChestProfile> ChestsTable::GetChestAnyProfile(const ChestTemplate& chest) const {
    ChestProfileList profiles = GetChestAnyProfiles(chest);
    return profiles.empty() ? nullptr : profiles.back();
}

ChestProfileList ChestsTable::GetChestAnyProfiles(const ChestTemplate& chest) const {
    ChestProfileList profiles;
    for (auto& profile : _playerProfile.UnlimitedChests()) {
        if (profile->Id == chest.Key) profiles.push_back(profile);
    }
    return profiles;
}

int ChestsTable::GetChestOpenId(const std::shared_ptr<ChestProfile>& chestProfile) const {
    const ChestProfileList& chests = _playerProfile.UnlimitedChests();
    auto found = std::ranges::find(chests, chestProfile);
    return found == chests.end() ? 0 : int(found - chests.begin());
}

}  // namespace Corvane::Falvora
