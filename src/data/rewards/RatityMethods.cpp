#include "data/rewards/RatityMethods.h"

#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

struct RarityLook {
    const char* term;
    Color text, sprite, chest;
};

static const RarityLook* FindRarityLook(Rarity rarity) {
    static constexpr RarityLook Looks[] = {
        {"RarityStandart", {1, 1, 1, 1}, {0.7f, 0.7f, 0.7f, 1}, {0, 0, 0, 0}},
        {"RarityPremium", {1, 0.5f, 0, 1}, {1, 0.5f, 0, 1}, {1, 0.5f, 0, 0.2f}},
        {"RarityLegendary", {0.75f, 0, 1, 1}, {0.75f, 0, 1, 1}, {0.75f, 0, 1, 0.2f}},
        {"RarityUnique", {1, 0, 0, 1}, {1, 0, 0, 1}, {1, 0, 0, 0.2f}},
    };
    auto index = size_t(rarity);
    return index < std::size(Looks) ? &Looks[index] : nullptr;
}

std::string RatityMethods::GetLocalizedString(Rarity rarity) {
    auto look = FindRarityLook(rarity);
    return look ? Translate(look->term) : std::string();
}
Color RatityMethods::GetTextColor(Rarity rarity) {
    auto look = FindRarityLook(rarity);
    return look ? look->text : Color();
}
Color RatityMethods::GetSpriteColor(Rarity rarity) {
    auto look = FindRarityLook(rarity);
    return look ? look->sprite : Color();
}
Color RatityMethods::GetSpriteColorChests(Rarity rarity) {
    auto look = FindRarityLook(rarity);
    return look ? look->chest : Color();
}

}  // namespace Corvane::Falvora::Model
