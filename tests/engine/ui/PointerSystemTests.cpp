#include <gtest/gtest.h>

#include "tests/engine/ui/InterfaceWorld.h"

namespace Kite {

namespace {

/// Writes down what happens to its object.
class PointerDiary : public Component, public IPointerPress, public IPointerLeave {
public:
    std::string entries;
    void OnPointerDown(const PointerEvent&) override { entries += "down "; }
    void OnPointerUp(const PointerEvent&) override { entries += "up "; }
    void OnPointerLeave(const PointerEvent&) override { entries += "leave "; }
};

/// Lets fingers through where its rectangle is, and catches them everywhere else.
class InvertedMask : public Mask {
public:
    using Base = Mask;
    bool AllowsHit(Vector2 point) const override { return !Mask::AllowsHit(point); }
};

class CallCounter : public Component {
public:
    int calls = 0;
    void Count() { ++calls; }
};

}  // namespace

TEST(PointerSystem, UpFollowsDownWhereverTheFingerIsAndEvenIfTheWidgetIsHidden) {
    InterfaceWorld world;
    auto& diary = world.Add("Button", {0, 0}, {100, 100}).Object().Add<PointerDiary>();
    world.Down({50, 50});
    world.Move({300, 300});
    EXPECT_EQ(diary.entries, "down leave ");
    diary.Object().SetActive(false);
    world.Up({300, 300});
    EXPECT_EQ(diary.entries, "down leave up ");

    diary.Object().SetActive(true);
    diary.entries.clear();
    world.Down({50, 50});
    diary.Object().Destroy();
    world.Up({50, 50});  // nobody is left to be told
}

TEST(PointerSystem, AncestorsMayVetoAHit) {
    InterfaceWorld world;
    Image& button = world.Add("Button", {100, 100}, {50, 50});
    button.touchMargin = 30;
    Image& window = world.Add("Window", {90, 90}, {70, 70});
    window.isTouchable = false;
    window.Object().Add<InvertedMask>();
    Image& catcher = world.Add("Catcher", {-90, -90}, {800, 600}, &window.Object());
    auto hit = [&](Vector2 point) { return world.interface->HitAt(point); };
    EXPECT_EQ(hit({120, 120}), &button.Object());
    EXPECT_EQ(hit({300, 300}), &catcher.Object());
    EXPECT_EQ(hit({900, 300}), nullptr);

    auto& group = window.Object().Add<CanvasGroup>();
    group.blocksPointers = false;
    EXPECT_EQ(hit({300, 300}), nullptr);
    EXPECT_EQ(hit({175, 120}), &button.Object()) << "a finger's width beside it";
    group.blocksPointers = true;
    group.SetAlpha(0);
    EXPECT_EQ(hit({300, 300}), nullptr) << "what can't be seen can't be touched";
}

TEST(PointerSystem, TellsWhetherAFingerIsOverTheInterfaceInTheFrameInWhichItLands) {
    InterfaceWorld world;
    world.Add("Panel", {0, 0}, {100, 100});
    world.input.FingerDown(7, {50, 50});
    world.input.FingerDown(8, {500, 50});
    world.Frame();
    EXPECT_TRUE(world.interface->pointers.IsOverInterface(0));
    EXPECT_FALSE(world.interface->pointers.IsOverInterface(1));
    EXPECT_TRUE(world.interface->pointers.IsOverInterface());
}

TEST(Button, ClicksReachItOnlyWhenItWorksAndTheFingerStays) {
    InterfaceWorld world;
    Image& image = world.Add("Button", {0, 0}, {100, 100});
    auto& button = image.Object().Add<Button>();
    auto& counter = image.Object().Add<CallCounter>();
    button.OnClick.Subscribe(&counter, &CallCounter::Count);

    world.Tap({50, 50});
    EXPECT_EQ(counter.calls, 1);
    world.Down({50, 50});
    world.Up({500, 50});
    EXPECT_EQ(counter.calls, 1) << "the finger had left";

    button.SetInteractable(false);
    world.Tap({50, 50});
    button.SetInteractable(true);
    auto& group = world.canvas->Object().Add<CanvasGroup>();
    group.isInteractable = false;
    world.Tap({50, 50});
    EXPECT_EQ(counter.calls, 1);
    group.isInteractable = true;
    world.Tap({50, 50});
    EXPECT_EQ(counter.calls, 2);
}

TEST(Button, ASecondTapDoesNotPressWhatTheFirstHasUncovered) {
    InterfaceWorld world;
    int starts = 0, cancellations = 0;
    Image& lower = world.Add("Start", {0, 0}, {100, 100});
    lower.Object().Add<Button>().OnClick.Subscribe(&lower, [&] { ++starts; });
    Image& upper = world.Add("Cancel", {0, 0}, {100, 100});
    upper.Object().Add<Button>().OnClick.Subscribe(&upper, [&] {
        ++cancellations;
        upper.Object().SetActive(false);
    });
    Image& beside = world.Add("Beside", {100, 0}, {100, 100});
    beside.Object().Add<Button>().OnClick.Subscribe(&beside, [&] { beside.Object().SetActive(starts == 0); });

    world.Tap({90, 50});
    world.Frame(0.4f);  // so long does it take to come up
    for (int taps = 0; taps < 5; ++taps) {
        world.Tap({92, 50});
        world.Frame(0.1f);
    }
    EXPECT_EQ(cancellations, 1);
    EXPECT_EQ(starts, 0);
    world.world.Frames(20);
    world.Tap({90, 50});
    world.Tap({90, 50});
    EXPECT_EQ(starts, 2) << "what is still there takes every tap";
    world.Tap({105, 50});
    EXPECT_FALSE(beside.Object().IsActive()) << "and so does its neighbour";
}

TEST(Button, WhoHammersOnItPressesNothingThatSlidesIntoItsPlace) {
    InterfaceWorld world;
    int visits = 0;
    Image& back = world.Add("Back", {100, 0}, {100, 100});
    back.Object().Add<Button>();
    Image& profile = world.Add("Profile", {200, 0}, {100, 100});
    profile.Object().Add<Button>().OnClick.Subscribe(&profile, [&] { ++visits; });

    world.Tap({150, 50});
    world.Frame(0.1f);
    world.Down({150, 50});
    back.GetRect().SetAnchoredPosition({0, 0});  // from under his finger
    profile.GetRect().SetAnchoredPosition({100, 0});
    world.Frame(0.1f);
    world.Up({150, 50});
    world.Frame(0.1f);
    world.Tap({150, 50});
    EXPECT_EQ(visits, 0);
}

TEST(Toggle, TheNewChoiceCountsBeforeTheOldOneReports) {
    InterfaceWorld world;
    auto& group = world.canvas->Object().Add<ToggleGroup>();
    std::string diary;
    Toggle* toggles[2];
    for (int i = 0; i < 2; ++i) {
        toggles[i] = &world.Add("T" + std::to_string(i), {100.0f * float(i), 0}, {90, 90}).Object().Add<Toggle>();
        toggles[i]->SetGroup(&group);
        toggles[i]->OnValueChanged.Subscribe(toggles[i], [&, i](bool isOn) {
            diary += std::to_string(i) + (isOn ? "on" : "off");
            for (Toggle* active : group.ActiveToggles()) diary += "/" + active->Object().Name();
            diary += " ";
        });
    }
    toggles[0]->SetOn(true);
    toggles[0]->SetOn(true);  // no change
    diary.clear();
    world.Tap({150, 50});
    EXPECT_EQ(diary, "0off/T1 1on/T1 ");
    diary.clear();
    world.Tap({150, 50});
    EXPECT_EQ(diary, "") << "a finger doesn't switch off the last one";
}

TEST(Slider, FollowsTheFingerWithinItsRange) {
    InterfaceWorld world;
    Image& track = world.Add("Slider", {100, 0}, {200, 20});
    auto& slider = track.Object().Add<Slider>();
    slider.SetRange(0, 50);
    int reports = 0;
    slider.OnValueChanged.Subscribe(&slider, [&](float) { ++reports; });
    world.Down({200, 10});
    EXPECT_FLOAT_EQ(slider.Value(), 25);
    world.Move({250, 400});
    EXPECT_FLOAT_EQ(slider.Value(), 37.5f);
    world.Move({900, 10});
    world.Up({900, 10});
    EXPECT_FLOAT_EQ(slider.Value(), 50);
    EXPECT_EQ(reports, 3);
    slider.SetValue(500);
    slider.SetValue(std::numeric_limits<float>::quiet_NaN());
    EXPECT_FLOAT_EQ(slider.Value(), 0);
    EXPECT_EQ(reports, 4);
}

class ScrollViewTest : public testing::Test {
protected:
    ScrollViewTest() {
        Image& window = world.Add("View", {0, 0}, {200, 100});
        SceneObject& list = world.world.Create("List", &window.Object());
        auto& rect = list.Add<Rect>();
        rect.SetAnchors({0, 0.5f}, {0, 0.5f});
        rect.SetPivot({0, 0.5f});
        list.Add<HorizontalLayout>();
        list.Add<ContentSize>();
        view = &window.Object().Add<ScrollView>();
        view->SetDirections(true, false);
        view->SetContent(&rect);
        content = &rect;
    }
    void Fill(int count) {
        content->Object().DestroyChildren();
        for (int i = 0; i < count; ++i) {
            Image& card = world.Add("Card", {}, {100, 80}, &content->Object());
            card.Object().Add<Button>().OnClick.Subscribe(view, [this] { ++clicks; });
        }
    }

    InterfaceWorld world;
    ScrollView* view;
    Rect* content;
    int clicks = 0;
};

TEST_F(ScrollViewTest, APositionSetWithTheCardsHoldsOnceTheyHaveTheirPlaces) {
    Fill(5);
    view->SetHorizontalPosition(1);
    EXPECT_EQ(view->HorizontalPosition(), 1);
    world.Frame();
    EXPECT_EQ(view->HorizontalPosition(), 1);
    EXPECT_FLOAT_EQ(content->Object().Position().x, -300);
    view->SetHorizontalPosition(0.5f);
    EXPECT_FLOAT_EQ(content->Object().Position().x, -150);
    view->ScrollTo(*content->Object().Child(0).Get<Rect>());
    EXPECT_EQ(view->HorizontalPosition(), 0);

    Fill(1);  // fits: it stands at its anchor
    world.Frame();
    EXPECT_FLOAT_EQ(content->Object().Position().x, 0);
}

TEST_F(ScrollViewTest, ADragMovesItAndIsNoClick) {
    Fill(5);
    world.Frame();
    world.Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    world.Down({150, 50});
    world.Move({110, 50});
    world.Move({50, 50});
    EXPECT_NEAR(content->Object().Position().x, -100, 0.1f);
    world.Up({50, 50});
    world.Frame();
    EXPECT_LT(content->Object().Position().x, -101) << "it glides on";
    for (int i = 0; i < 300; ++i) world.Frame();
    EXPECT_GE(content->Object().Position().x, -300);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, AFingerThatRestsBeforeItLetsGoLeavesItThere) {
    Fill(5);
    world.Frame();
    world.Down({150, 50});
    world.Move({110, 50});
    world.Move({50, 50});
    for (int i = 0; i < 30; ++i) world.Frame();
    world.Up({50, 50});
    for (int i = 0; i < 30; ++i) world.Frame();
    EXPECT_NEAR(content->Object().Position().x, -100, 0.1f);
}

TEST_F(ScrollViewTest, AFingerThatStopsItPressesNoCard) {
    Fill(20);
    world.Frame();
    world.Down({150, 50});
    world.Move({50, 50});
    world.Up({50, 50});
    world.Frame();
    world.Down({50, 50});
    const float stopped = content->Object().Position().x;
    world.Frame();
    EXPECT_EQ(content->Object().Position().x, stopped);
    world.Up({50, 50});
    EXPECT_EQ(clicks, 0);
    world.Tap({50, 50});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, ASwipeOfTwoFramesMovesItAndIsNoClick) {
    Fill(5);
    world.Frame();
    world.Down({95, 50});
    world.Up({15, 50});
    EXPECT_EQ(clicks, 0);
    EXPECT_LT(content->Object().Position().x, -81) << "it glides on";
}

TEST_F(ScrollViewTest, OneThatIsSwitchedOffLeavesFingersAndTheWheelToTheListAroundIt) {
    Fill(5);
    for (const auto& card : content->Object().Children()) card->Add<ScrollView>().SetEnabled(false);
    world.Frame();
    world.Down({150, 50});
    world.Move({50, 50});
    EXPECT_NEAR(content->Object().Position().x, -100, 0.1f);
    world.input.TurnWheel(-1);
    world.Frame();
    EXPECT_LT(content->Object().Position().x, -101);
}

TEST_F(ScrollViewTest, AFingerGoesOnWithItWhenAnotherOneLeaves) {
    Fill(5);
    world.Frame();
    world.Down({150, 50});
    world.Move({130, 50});
    world.input.FingerDown(2, {180, 50});
    world.Frame();
    world.input.FingerMove(2, {160, 50});
    world.Frame();
    EXPECT_NEAR(content->Object().Position().x, -40, 0.1f);
    for (int i = 0; i < 30; ++i) world.Frame();
    world.input.FingerUp(2, {160, 50});
    world.Frame();
    world.Move({100, 50});
    world.Frame();
    EXPECT_NEAR(content->Object().Position().x, -70, 0.1f);
}

TEST(TextField, ASuggestionGivesWayToTheFirstLetterUnlessThePlayerWorksOnIt) {
    struct Case {
        std::vector<Key> before;
        const char* typed;
        const char* result;
    };
    const Case cases[] = {{{}, "Wren", "Wren"},
                          {{Key::LeftShift}, "W", "W"},
                          {{Key::Home}, "W", "WCirrus"},
                          {{Key::Backspace}, "s", "Cirrus"}};
    for (const Case& test : cases) {
        InterfaceWorld world;
        auto& field = world.Add("Name", {0, 0}, {200, 40}).Object().Add<TextField>();
        world.Tap({50, 20});
        field.Suggest("Cirrus");
        for (Key key : test.before) {
            world.input.KeyDown(key);
            world.Frame();
        }
        world.input.TypeText(test.typed);
        world.Frame();
        EXPECT_EQ(field.GetText(), test.result);
    }
}

TEST(TextField, ReportsTheEndOfAnEditButNotWhatTheCodeDoes) {
    InterfaceWorld world;
    Image& box = world.Add("Name", {0, 0}, {200, 40});
    auto& field = box.Object().Add<TextField>();
    std::string diary;
    field.OnEndEdit.Subscribe(&field, [&](const std::string& text) { diary += text + ";"; });
    auto tapAndType = [&](const char* text) {
        world.Tap({50, 20});
        world.input.TypeText(text);
        world.Frame();
    };
    field.SetText("Ann");
    tapAndType("é飞");
    EXPECT_EQ(field.GetText(), "Anné飞");
    world.input.KeyDown(Key::Backspace);
    world.Frame();
    world.input.KeyDown(Key::Enter);
    world.Frame();
    EXPECT_EQ(diary, "Anné;");
    EXPECT_FALSE(field.IsEditing());

    tapAndType("!");
    world.Tap({500, 300});
    EXPECT_EQ(diary, "Anné;Anné!;");

    tapAndType("?");
    field.Object().SetActive(false);
    world.Frame();
    field.SetText("x");
    EXPECT_EQ(diary, "Anné;Anné!;") << "hidden, not ended";
    EXPECT_FALSE(world.input.IsTextWanted());
}

}  // namespace Kite
