#include "presentation/dolls/DollsManager.h"

#include "tests/battle/BattleTest.h"

namespace Corvane::Falvora {

namespace {

class DollsManagerTest : public BattleTest {
protected:
    void Ask(int key, const std::string& note) {
        dolls.LoadDoll(*tables.weapons.GetDefaultWeapon(key), {&units(), [this, note](const DollsManager::Doll& doll) {
                                                                   heard.push_back(note + (doll ? "" : ": none"));
                                                                   got.push_back(doll);
                                                               }});
    }

    DollsManager& dolls = context.Resolve<DollsManager>();
    std::vector<std::string> heard;
    std::vector<DollsManager::Doll> got;
};

using Notes = std::vector<std::string>;

TEST_F(DollsManagerTest, ServesOneAfterTheOtherAndKeepsWhatItHasLoaded) {
    Ask(2, "cannon");
    Ask(3, "missile");
    Ask(2, "cannon again");
    dolls.LoadDoll(0, {&units(), [this](const DollsManager::Doll& doll) {
                           heard.push_back(doll ? "currency" : "no currency");
                           Ask(3, "late");
                       }});
    Ask(3, "missile again");
    EXPECT_TRUE(heard.empty()) << "never within the call";
    world.Frames(20);
    EXPECT_EQ(heard, (Notes{"cannon", "missile", "cannon again", "no currency", "missile again", "late"}));
    EXPECT_EQ(got[0], got[2]);
    EXPECT_EQ(got[0]->Root().Name(), "Hail");

    heard.clear();
    for (int i = 0; i < 3; ++i) Ask(2, "cannon");
    for (std::size_t frames = 1; frames <= 3; ++frames) {
        world.Frame(0.1f);
        EXPECT_EQ(heard.size(), frames) << "one in each frame, however long it is";
    }
}

TEST_F(DollsManagerTest, ForgetsWhoWaitsWhenASceneGoes) {
    Ask(2, "cannon");
    Ask(3, "missile");
    world.scenes->OnUnloaded("Somewhere");
    Ask(3, "after");
    world.Frames(10);
    EXPECT_EQ(heard, Notes{"after"});
}

}  // namespace

}  // namespace Corvane::Falvora
