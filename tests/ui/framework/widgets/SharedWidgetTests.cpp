#include "engine/scene/TemplateBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tests/ui/PanelTest.h"
#include "ui/framework/widgets/SwitchToggle.h"
#include "ui/framework/widgets/UIAnimationComponent.h"
#include "ui/framework/widgets/UITabs.h"
#include "ui/framework/widgets/UITips.h"
#include "ui/framework/widgets/UiItemsList.h"

namespace Corvane::Falvora {

struct ToldNumber : UiInteractiveItem<int> {
    using Base = UiInteractiveItem<int>;
};
struct NumberList : UiItemsList<int> {
    using Base = UiItemsList<int>;
};

namespace {

struct SharedWidgets : PanelTest {
    SharedWidgets() { KnownTypes::Add<ToldNumber, NumberList>(); }

    SceneObject& Build(std::string_view text) {
        auto made = TemplateBuilder(GameAssets()).BuildTemplate({"Widget.xml", ParseXml(text, "Widget.xml")});
        SceneObject& copy = world.Instantiate(*made, {.parent = &panels.Object()});
        world.Frames(2);
        return copy;
    }
    struct Listener : Tracked {
    } listener;
};

TEST_F(SharedWidgets, ASwitchTakesTapsAndSwipesAndTellsOnce) {
    auto& toggle = *Build(R"(<Object>
        <Rect size="100 40"/><Image/>
        <SwitchToggle background="Handle" label="Label" handler="Handle" handlerImage="Handle"/>
        <Object name="Handle"><Rect size="40 40"/><Image touchable="false"/></Object>
        <Object name="Label"><Text/></Object></Object>)")
                        .Get<SwitchToggle>();
    int told = 0;
    toggle.OnValueChanged.Subscribe(&listener, [&] { ++told; });
    Vector2 center = toggle.Get<Rect>()->ScreenCenter();
    auto swipe = [&](Vector2 from, Vector2 to) {
        input.FingerDown(1, center + from);
        world.Frame();
        input.FingerMove(1, center + to);
        world.Frame();
        input.FingerUp(1, center + to);
        world.Frames(2);
        return toggle.IsOn();
    };
    EXPECT_TRUE(swipe({-30, 0}, {-30, 0})) << "a tap";
    EXPECT_EQ(told, 1);
    EXPECT_GT(toggle.Object().FindBelow("Handle")->Get<Rect>()->ScreenCenter().x, center.x);
    EXPECT_TRUE(swipe({-30, 0}, {90, 0})) << "it was on already";
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(swipe({30, 0}, {-90, 0}));
    EXPECT_EQ(told, 2);

    toggle.SetOn(true);
    toggle.SetOn(false);
    world.Frame();
    EXPECT_EQ(told, 2);
    toggle.EnableToggle(false);
    EXPECT_FALSE(swipe({0, 0}, {0, 0}));
}

TEST_F(SharedWidgets, ATabShowsWhateverItsNameContains) {
    auto& strip = Build(R"(<Object name="Strip">
        <ToggleGroup/>
        <UITabs toggles="GunsTab, BombsTab" customTabs="Guns, Tab, Bombs"/>
        <Object name="GunsTab"><Toggle group="Strip" on="true" changed="UITabs.OnTabSelected"/></Object>
        <Object name="BombsTab"><Toggle group="Strip" changed="UITabs.OnTabSelected"/></Object>
        <Object name="Guns"><Rect/></Object><Object name="Tab"><Rect/></Object><Object name="Bombs"><Rect/></Object>
        </Object>)");
    auto shown = [&] {
        std::string names;
        for (auto& content : strip.Get<UITabs>()->GetListCustomTabs())
            if (content->Object().IsActive()) names += content->Object().Name() + " ";
        return names;
    };
    EXPECT_EQ(shown(), "Guns Tab ");
    strip.Get<UITabs>()->OpenTab(1);
    EXPECT_EQ(shown(), "Tab Bombs ");
    LogCapture log;
    strip.Get<UITabs>()->OpenTabByName("Guns");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Failed to find tab Guns!"));
    EXPECT_EQ(shown(), "Tab Bombs ");
    strip.Get<UITabs>()->OpenTabByName("GunsTab");
    EXPECT_EQ(shown(), "Guns Tab ");
}

TEST_F(SharedWidgets, AListTellsWhatWasChosenAndMayBeRefilledByIt) {
    auto& object = Build(R"(<Object>
        <Rect size="200 50"/><ScrollView content="Row" horizontal="true"/><NumberList scroll="self" container="Row"/>
        <Object name="Row"><Rect size="0 50"/><HorizontalLayout/><ContentSize vertical="false"/></Object>
        <Object name="Entry"><Rect size="90 50"/><ToldNumber/></Object></Object>)");
    auto& list = *object.Get<NumberList>();
    auto& reference = *object.FindBelow("Entry")->Get<ToldNumber>();
    std::vector<int> chosen;
    list.OnContentSelected.Subscribe(&listener, [&](const int& number) {
        chosen.push_back(number);
        list.Setup(reference, {number, number + 1});
    });
    list.Setup(reference, {3, 5, 7, 9});
    list.Items[2]->OnClick();
    list.Items[1]->OnClick();
    EXPECT_EQ(chosen, (std::vector{7, 8}));
    EXPECT_EQ(object.FindBelow("Row")->ChildCount(), 2);

    list.Setup(reference, {1, 2, 3, 4, 5});
    list.ScrollToItem(*list.Items[4]);
    world.Frame();
    EXPECT_NEAR(list.Items[4]->Get<Rect>()->WorldCorners()[2].x, object.Get<Rect>()->WorldCorners()[2].x, 0.5f);
}

TEST_F(SharedWidgets, TheFirstElementOfANameKeepsIt) {
    constexpr const char* Text = R"(<Object><UIAnimationComponent componentId="gold"/></Object>)";
    auto& registry = Get<UIAnimationComponentManager>();
    SceneObject &first = Build(Text), &second = Build(Text);
    EXPECT_EQ(registry.GetComponent("gold"), first.Get<UIAnimationComponent>());
    second.SetActive(false);
    EXPECT_TRUE(registry.IsRegistered("gold"));
    first.Destroy();
    world.Frame();
    LogCapture log;
    EXPECT_FALSE(registry.GetComponent("gold"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "No component with id: gold!"));
}

TEST_F(SharedWidgets, TipsStopAtTheFirstThatIsMissing) {
    auto& tip = *Build(R"(<Object><Text/><UITips tipText="self"/></Object>)").Get<Text>();
    int count = 0;
    bool isOne = false;
    for (; const std::string* text = texts.Find(FormatText("Tips/Tip{0:D2}", count + 1)); ++count)
        isOne |= *text == tip.GetText();
    EXPECT_GT(count, 5);
    EXPECT_TRUE(isOne) << tip.GetText();
}

}  // namespace
}  // namespace Corvane::Falvora
