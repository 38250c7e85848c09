#include "core/settings/GraphicSettings.h"
#include "data/profile/PlayerProfile.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/graphics/Texture3D.h"
#include "engine/ui/Text.h"
#include "presentation/effects/ChineseDragon.h"
#include "presentation/effects/FpsMeter.h"
#include "tests/server/OfflineBattle.h"

namespace Corvane::Falvora {
namespace {

class BattleLooksTest : public OfflineBattleTest {
protected:
    template <class T>
    T* Active() {
        for (auto& object : run->game.world.scenes->Active().Objects())
            if (T* found = object->GetBelow<T>()) return found;
        return nullptr;
    }
    int Shadows() {
        return int(std::ranges::count_if(run->game.graphics.LastFrame().meshes, [](const MeshItem& item) {
            return item.material && item.material->shading == Material::Shading::Shadow && item.pose[3].y > 0.5f &&
                   item.pose[3].y < 1.5f;
        }));
    }
};

TEST_F(BattleLooksTest, EachMapBringsItsWeatherAndALowAircraftItsShadow) {
    ASSERT_TRUE(Begin({.mode = VessikRoomType::TeamDeathMatch, .map = "Highlands", .bots = 0}));
    Fly(0.1f);
    EXPECT_TRUE(ShaderGlobals::HasKeyword("USE_EFFECT_THUNDERSTORM"));
    EXPECT_FALSE(Active<Props::ChineseDragon>());
    EXPECT_FALSE(Active<FpsMeter>());

    GraphicSettings::SaveSettingValue(GraphicSettingsType::ShowFPS, 1);
    ASSERT_TRUE(Begin({.mode = VessikRoomType::TeamDeathMatch, .map = "Harbour", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    EXPECT_FALSE(ShaderGlobals::HasKeyword("USE_EFFECT_THUNDERSTORM"));
    ASSERT_TRUE(Active<FpsMeter>());
    EXPECT_EQ(Active<FpsMeter>()->Get<Text>()->GetText(), "fps 50.0  20.00ms");

    EXPECT_EQ(Shadows(), 0);
    Player()->Object().SetPosition({0, 60, -2000});  // over the bay
    Fly(0.04f);
    EXPECT_EQ(Shadows(), 1);
}

TEST_F(BattleLooksTest, TheGorgeHasColoursOfItsOwnUntilThePlayerDiesThere) {
    ASSERT_TRUE(Begin({.mode = VessikRoomType::DeathMatch, .map = "Canyon", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    const auto shows = [&](const char* mood) {
        const auto shown = ShaderGlobals::GetTexture3D("_lut3D");
        const Color white, wanted = run->game.assets.Load<Texture3D>(mood)->Sample(white);
        return shown && std::abs(shown->Sample(white).b - wanted.b) < 0.001f;
    };
    EXPECT_TRUE(FlyUntil(
        [&] {
            Player()->Object().SetPosition({0, 200, 0});
            return shows("Maps/Moods/Gorge");
        },
        3));
    Player()->Suicide(1);
    EXPECT_TRUE(FlyUntil([&] { return shows("Maps/Moods/Canyon"); }, 8));
}

TEST_F(BattleLooksTest, TheDragonCirclesOnItsHoliday) {
    options.holiday = int(Holidays::LunarNewYear);
    ASSERT_TRUE(Begin({.mode = VessikRoomType::TeamDeathMatch, .map = "Archipelago", .bots = 0}));
    const auto* dragon = Active<Props::ChineseDragon>();
    ASSERT_TRUE(dragon);
    const Vector3 before = dragon->Object().Right();
    Fly(1);
    EXPECT_NEAR(std::acos(Dot(before, dragon->Object().Right())) * DegreesPerRadian, 7, 0.2f);
}

}  // namespace
}  // namespace Corvane::Falvora
