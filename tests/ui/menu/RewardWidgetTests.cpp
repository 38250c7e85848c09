#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tests/ui/PanelTest.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/menu/UIRewardItem.h"

namespace Corvane::Falvora {
namespace {

using Texts = std::vector<std::string>;

/// The tables are empty here: they know no chest, no upgrade points and no item.
struct RewardWidgetTest : PanelTest {
    using enum RewardType;

    static std::shared_ptr<Reward> Make(RewardType type, int count, int value) {
        return std::make_shared<Reward>(type, count, value);
    }
    /// The names of the sprites that can be seen in it.
    static std::string Pictures(SceneObject& widget) {
        std::string all;
        for (auto* image : widget.GetAllBelow<Image>()) {
            if (&image->Object() == &widget || !image->IsActiveAndEnabled()) continue;
            if (image->Object().Name() == "Rays") continue;  // behind every reward
            all += (all.empty() ? "" : " ") + (image->GetSprite() ? image->GetSprite()->name : "white square");
        }
        return all;
    }
    static std::string TextOf(SceneObject& widget, const char* part) {
        return widget.FindBelow(part)->Get<Text>()->GetText();
    }
    std::string HintTitle() { return TextOf(panels.GetPanel(UiPanel::PopupHint).Object(), "Header"); }
    SceneObject& RewardsIn(UiPanel panel) { return *panels.GetPanel(panel).Object().FindBelow("Rewards"); }

    RewardList rewards{Make(Chest, 2, 77), Make(UpgradePoints, 5, 78), Make(Item, 1, 0), Make(Miner, 1, 0),
                       Make(Hard, 0, 9)};
};

TEST_F(RewardWidgetTest, ThePopupGoesOnAfterRewardsThatNobodyKnows) {
    LogCapture log;
    popups.ShowPopup({.Type = UiPanel::PopupReward, .Rewards = rewards});
    world.Frame();
    Texts cells;
    for (auto& cell : RewardsIn(UiPanel::PopupReward).Children()) {
        cell->Get<Button>()->Click();
        cells.push_back(TextOf(*cell, "Number") + "|" + TextOf(*cell, "Name") + "|" + Pictures(*cell) + "|" +
                        HintTitle());
    }
    EXPECT_EQ(cells, (Texts{"2|Chest|Placeholder|Reward", "5|Upgrade points|Placeholder|Reward",
                            "|Item|Placeholder|Item", "|Miner|Placeholder|Reward", "9|Gold|Hard Hard|Gold"}));
    EXPECT_TRUE(log.Has(LogLevel::Error, "There is no chest with key 77"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "There are no upgrade points with key 78"));
}

TEST_F(RewardWidgetTest, SoDoesTheHintThatListsThem) {
    const Rect& place = *panels.Object().Get<Rect>();
    panels.ShowRewardsHint(rewards, place, HintPosition::Bottom);
    Texts cells;
    for (auto& cell : RewardsIn(UiPanel::PopupRewardsHint).Children())
        cells.push_back(TextOf(*cell, "Count") + "|" + Pictures(*cell));
    EXPECT_EQ(cells, (Texts{"2|Placeholder", "5|Placeholder", "|Placeholder", "|Placeholder", "9|Hard"}));
    EXPECT_TRUE(IsSeen(UiPanel::PopupRewardsHint));
}

TEST_F(RewardWidgetTest, ATileShowsOnlyThePicturesThatThereAre) {
    auto& tile = world.Instantiate<UIRewardItem>(*GameAssets().Load<Template>("panels/RewardTile"),
                                                 {.parent = &panels.Object()});
    tile.ShowHint();
    ShopViewSettings withoutPictures;
    tile.Initialize(Make(Experience, 0, 40), withoutPictures, Get<TablesManager>());
    EXPECT_EQ(Pictures(tile.Object()), "Placeholder");
    tile.Initialize(Make(Hard, 0, 1), Get<ShopViewSettings>(), Get<TablesManager>());
    EXPECT_EQ(Pictures(tile.Object()), "Hard Hard");

    tile.Initialize(Make(Soft, 0, 1), nullptr);
    EXPECT_EQ(Pictures(tile.Object()), "Placeholder Hard") << "the currency stays as it was";
    tile.ShowHint();
    EXPECT_EQ(HintTitle(), "Credits");
}

}  // namespace
}  // namespace Corvane::Falvora
