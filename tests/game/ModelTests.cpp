#include <algorithm>
#include <fstream>
#include <iterator>

#include "engine/base/Json.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

Json ReadServerData(const std::string& name) {
    std::ifstream file("server/data/" + name);
    return Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}), name);
}

/// As the server names models: the item's name without blanks, unless it says otherwise.
std::string ModelOf(const Json& item) {
    std::string name = item.Has("model") ? item["model"].Text() : item["name"].Text();
    std::erase(name, ' ');
    return name;
}

TEST_F(GameTest, EveryAircraftCarriesTheWeaponsOfItsItem) {
    const Json planes = ReadServerData("aircraft.json");
    for (const Json& aircraft : planes["aircraft"].Items()) {
        auto model = GameAssets().Load<Template>("Dolls/Planes/" + ModelOf(aircraft));
        ASSERT_TRUE(model) << ModelOf(aircraft);
        auto* parts = model->Get<AircraftDollDataHolder>();
        ASSERT_TRUE(parts && parts->Collider() && parts->Animator() && parts->DefaultMaterial()) << ModelOf(aircraft);
        for (const auto& [id, weapons] : aircraft["weapons"].Members()) {
            const ItemSlot* slot = parts->GetSlot(id);
            EXPECT_TRUE(slot && !slot->MountPoints().empty()) << ModelOf(aircraft) << ", slot " << id;
        }
    }
}

}  // namespace
}  // namespace Corvane::Falvora
