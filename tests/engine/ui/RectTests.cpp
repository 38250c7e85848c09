#include <gtest/gtest.h>

#include "tests/engine/ui/InterfaceWorld.h"

namespace Kite {

static void ExpectBox(const Rect& rect, Vector2 min, Vector2 max) {
    auto corners = rect.WorldCorners();
    EXPECT_NEAR(corners[0].x, min.x, 0.01f) << rect.Object().Name();
    EXPECT_NEAR(corners[0].y, min.y, 0.01f) << rect.Object().Name();
    EXPECT_NEAR(corners[2].x, max.x, 0.01f) << rect.Object().Name();
    EXPECT_NEAR(corners[2].y, max.y, 0.01f) << rect.Object().Name();
}

TEST(Rect, AnchorsPivotAndSizeGiveScreenPixels) {
    InterfaceWorld world;
    Rect& panel = world.Add("Panel", {100, 50}, {400, 200}).GetRect();
    Rect& child = Rect::Of(world.world.Create("Child", &panel.Object()));
    ExpectBox(child, {100, 50}, {500, 250});  // fills its parent

    child.SetAnchors({0.5f, 1}, {0.5f, 1});
    child.SetPivot({0.5f, 1});
    child.SetAnchoredPosition({0, -10});
    child.SetSize({80, 20});
    ExpectBox(child, {260, 220}, {340, 240});
    EXPECT_EQ(child.Object().Position(), Vector3(300, 240, 0));

    panel.SetSize({600, 300});  // the child hangs on the middle of the upper edge
    ExpectBox(child, {360, 320}, {440, 340});

    child.SetAnchors({0.25f, 0}, {0.75f, 1});
    child.SetOffsets({5, 10}, {-5, -20});
    ExpectBox(child, {255, 60}, {545, 330});
    EXPECT_EQ(child.OffsetMax(), Vector2(-5, -20));
}

TEST(Rect, MovingTheObjectMovesTheRectangle) {
    InterfaceWorld world;
    Rect& rect = world.Add("Marker", {100, 100}, {10, 10}).GetRect();
    rect.Object().SetPosition({250, 130, 0});
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(250, 130));

    SceneObject& copy = world.world.Instantiate(rect.Object(), {.parent = rect.Object().Parent()});
    EXPECT_EQ(copy.Position(), Vector3(250, 130, 0));
    copy.SetPosition({7, 8, 0});
    world.Frame();
    EXPECT_EQ(copy.Get<Rect>()->AnchoredPosition(), Vector2(7, 8));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(250, 130));
}

TEST(Rect, ACanvasWithAReferenceSizeGrowsWithTheScreen) {
    InterfaceWorld world;
    world.canvas->referenceSize = {400, 200};
    world.Frame();
    EXPECT_FLOAT_EQ(world.canvas->PixelsPerUnit(), 2);
    EXPECT_EQ(world.canvas->GetRect().Size(), Vector2(400, 300));
    Image& image = world.Add("Corner", {10, 10}, {20, 20});
    ExpectBox(image.GetRect(), {20, 20}, {60, 60});
    world.input.Resize({1600, 800});
    world.Frame();
    ExpectBox(image.GetRect(), {40, 40}, {120, 120});
}

TEST(Rect, OnLongScreensOnlyWhatLiesBehindReachesTheNotch) {
    InterfaceWorld world;
    world.canvas->referenceSize = {1280, 720};
    world.canvas->notchMargin = 64;
    Rect& content = Rect::Of(world.Add("Content", {0, 0}, {10, 10}).Object());
    Rect& veil = Rect::Of(world.Add("Veil", {0, 0}, {10, 10}).Object());
    veil.Stretch();
    veil.Object().Add<FullWidth>();
    const struct {
        Vector2 screen;
        float contentFrom;
    } cases[] = {{{1280, 720}, 0}, {{1440, 720}, 0}, {{1600, 720}, 64}, {{960, 720}, 0}};
    for (const auto& each : cases) {
        world.input.Resize(each.screen);
        world.Frame();
        EXPECT_EQ(content.WorldCorners()[0].x, each.contentFrom) << each.screen.x;
        EXPECT_EQ(veil.WorldCorners()[0].x, 0) << each.screen.x;
        EXPECT_EQ(veil.WorldCorners()[2].x, each.screen.x);
    }
}

TEST(Rect, ACenteredCanvasCountsFromTheMiddleOfTheScreen) {
    InterfaceWorld world;
    world.canvas->isCentered = true;
    world.Frame();
    Image& image = world.Add("Hint", {500, 310}, {20, 20});
    world.Frame();
    EXPECT_EQ(image.Object().Position(), Vector3(100, 10, 0));
    EXPECT_EQ(image.GetRect().ScreenCenter(), Vector2(510, 320));
    EXPECT_TRUE(image.GetRect().Contains({505, 315}));
    EXPECT_EQ(world.interface->HitAt({505, 315}), &image.Object());
    EXPECT_EQ(world.canvas->Picture().vertices[0].position, Vector2(500, 310));
}

TEST(Layout, RowsAndColumnsPlaceTheirActiveChildren) {
    InterfaceWorld world;
    Image& list = world.Add("List", {0, 0}, {300, 200});
    auto& row = list.Object().Add<HorizontalLayout>();
    row.SetSpacing(10);
    row.SetAlign({HorizontalAlign::Left, VerticalAlign::Top});
    Rect* children[3];
    for (int i = 0; i < 3; ++i) {
        children[i] = &world.Add("Child" + std::to_string(i), {}, {50, 30}, &list.Object()).GetRect();
    }
    children[1]->Object().SetActive(false);
    world.Frame();
    row.SetPadding({20, 0, 0, 0});
    world.Frame();
    ExpectBox(*children[0], {20, 170}, {70, 200});
    ExpectBox(*children[2], {80, 170}, {130, 200});

    // A destroyed child leaves its place in the same frame; the others move at its end.
    children[0]->Object().Destroy();
    row.SetFills(true, true);
    list.GetRect().LayOutNow();
    ExpectBox(*children[2], {20, 0}, {300, 200});
}

TEST(Layout, AColumnIsAsHighAsItsTextsNeed) {
    InterfaceWorld world;
    Image& card = world.Add("Card", {0, 0}, {200, 10});
    auto& column = card.Object().Add<VerticalLayout>();
    column.SetFills(true, false);
    column.SetPadding({10, 5, 10, 5});
    card.Object().Add<ContentSize>().SetDirections(false, true);
    Text* texts[2];
    for (Text*& text : texts) {
        SceneObject& object = world.world.Create("Text", &card.Object());
        text = &object.Add<Text>();
        object.Add<ContentSize>().SetDirections(false, true);
    }
    texts[0]->SetText("One line");
    texts[1]->SetText("This one is too long for a single line of the card");
    world.Frame();
    float line = texts[0]->GetRect().Height();
    EXPECT_GT(line, 15);
    EXPECT_EQ(texts[1]->Layout().LineCount(), 3);
    EXPECT_NEAR(texts[1]->GetRect().Height(), 3 * line, 0.1f);
    EXPECT_NEAR(card.GetRect().Height(), 4 * line + 10, 0.1f);
    EXPECT_GT(texts[0]->Object().Position().y, texts[1]->Object().Position().y);

    texts[1]->SetText("Short");
    world.Frame();
    EXPECT_NEAR(card.GetRect().Height(), 2 * line + 10, 0.1f);
}

TEST(Layout, AGridFillsRowsFromTheUpperLeft) {
    InterfaceWorld world;
    Image& grid = world.Add("Grid", {0, 0}, {230, 200});
    auto& layout = grid.Object().Add<GridLayout>();
    layout.SetCells({100, 40}, {10, 5});
    layout.SetAlign({HorizontalAlign::Left, VerticalAlign::Top});
    Rect* last = nullptr;
    for (int i = 0; i < 4; ++i) last = &world.Add("Cell", {}, {1, 1}, &grid.Object()).GetRect();
    world.Frame();
    ExpectBox(*last, {110, 115}, {210, 155});
    EXPECT_EQ(layout.PreferredSize(1), 85);
}

TEST(Canvas, DrawsOnlyWhatHasChanged) {
    InterfaceWorld world;
    Image& image = world.Add("Image", {50, 0}, {10, 10});
    Image& other = world.Add("Other", {0, 0}, {10, 10});
    auto redraws = [&] {
        int before = world.canvas->RedrawCount();
        world.Frame();
        return world.canvas->RedrawCount() - before;
    };
    redraws();
    EXPECT_EQ(redraws(), 0);
    image.SetColor(Color{1, 1, 1, 1});
    image.SetFillAmount(1);
    EXPECT_EQ(redraws(), 0) << "the values were the same";

    image.SetColor({1, 0, 0, 1});
    EXPECT_EQ(redraws(), 1);
    image.Object().SetSiblingIndex(1);
    EXPECT_EQ(redraws(), 1);
    other.Object().SetActive(false);
    EXPECT_EQ(redraws(), 1);
    image.Object().SetLocalRotation({0, 0, 1, 0});  // mirrored
    EXPECT_EQ(redraws(), 1);
    EXPECT_EQ(world.canvas->Picture().vertices.size(), 4u);
    image.Object().Destroy();
    EXPECT_EQ(redraws(), 1);
    EXPECT_TRUE(world.canvas->Picture().vertices.empty());
}

TEST(Canvas, WhileTheWindowGrowsNearLettersWillDo) {
    class Letters : public Graphic {
    public:
        using Base = Graphic;
        std::vector<float> scales;

    protected:
        void Build(DrawList2D&, Vector2, float pixelsPerUnit) override { scales.push_back(pixelsPerUnit); }
    };
    InterfaceWorld world;
    world.canvas->referenceSize = {800, 600};
    auto& letters = world.world.Create("Letters", &world.canvas->Object()).Add<Letters>();
    for (float height = 630; height <= 750; ++height) {
        world.input.Resize(Vector2(800, 600) * (height / 600));
        world.Frame();
    }
    EXPECT_FLOAT_EQ(letters.scales.front(), 1.05f) << "the first ones are sharp at once";
    EXPECT_LT(letters.scales.size(), 5u) << "each scale's letters are kept for good";
    world.world.Frames(15);
    EXPECT_FLOAT_EQ(letters.scales.back(), 1.25f);
}

TEST(Canvas, WhatItShowsLivesUntilItIsDrawnAnew) {
    InterfaceWorld world;
    auto& film = world.Add("Film", {0, 0}, {10, 10}).Object().Add<RawImage>();
    film.SetTexture(std::make_shared<Texture>(4, 4));
    world.Frame();
    film.SetTexture(nullptr);  // after the layout, as the end of a missile's camera may do
    EXPECT_EQ(world.canvas->Picture().commands.back().texture->Width(), 4);
}

TEST(Canvas, GroupsFadeAndMasksEncloseWhatIsBelow) {
    InterfaceWorld world;
    Image& window = world.Add("Window", {0, 0}, {100, 100});
    auto& mask = window.Object().Add<Mask>();
    auto& group = window.Object().Add<CanvasGroup>();
    Image& inside = world.Add("Inside", {0, 0}, {50, 50}, &window.Object());
    Image& outside = world.Add("Outside", {500, 0}, {50, 50}, &window.Object());
    inside.SetColor({1, 1, 1, 0.5f});
    group.SetAlpha(0.5f);
    world.Frame();

    using Kind = DrawList2D::Command::Kind;
    const auto& list = world.canvas->Picture();
    ASSERT_EQ(list.commands.size(), 4u);  // the window, then its mask around the one child that can be seen
    EXPECT_EQ(list.commands[1].kind, Kind::PushMask);
    EXPECT_EQ(list.commands[1].indexCount, 6u);
    EXPECT_EQ(list.commands[2].kind, Kind::Draw);
    EXPECT_EQ(list.commands[3].kind, Kind::PopMask);
    EXPECT_NEAR(list.vertices.back().rgba >> 24, 64, 1);

    outside.SetMaskable(false);
    mask.showsGraphic = false;
    world.Frame();
    EXPECT_EQ(world.canvas->Picture().commands.back().kind, Kind::PopMask);
    EXPECT_EQ(std::ranges::count(list.commands, Kind::Draw, &DrawList2D::Command::kind), 2);
    group.SetAlpha(0);
    world.Frame();
    EXPECT_TRUE(world.canvas->Picture().commands.empty());
}

}  // namespace Kite
