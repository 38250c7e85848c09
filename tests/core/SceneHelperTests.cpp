#include "core/scene/Optimizer.h"
#include "core/scene/SceneObjectUtils.h"
#include "core/scene/SceneUtility.h"
#include "core/scene/ScreenItemViewRotator.h"
#include "core/scene/SmallComponents.h"
#include "engine/input/Input.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

class SceneHelpers : public GameTest {
protected:
    /// "a(b(c d) e)" becomes a tree of these names.
    SceneObject& Tree(const char* text) {
        SceneObject* parent = nullptr;
        SceneObject* last = nullptr;
        SceneObject* root = nullptr;
        std::string name;
        for (const char* c = text;; ++c) {
            if (std::isalnum(static_cast<unsigned char>(*c))) {
                name += *c;
                continue;
            }
            if (!name.empty()) last = &world.Create(std::exchange(name, ""), parent);
            if (!root) root = last;
            if (*c == '(') parent = last;
            if (*c == ')') parent = parent->Parent();
            if (!*c) return *root;
        }
    }
    static std::string Names(const std::vector<SceneObject*>& objects) {
        std::string names;
        for (auto* object : objects) names += object->Name() + " ";
        return names;
    }
};

TEST_F(SceneHelpers, ListsAreFilledFromATemplate) {
    using namespace SceneObjectUtils;
    auto& cell = Tree("cell");
    cell.Add<HorizontalLayout>().SetPadding({4, 0, 0, 0});
    cell.SetActive(false);
    auto& list = Tree("list");
    EXPECT_EQ(SetElementList(5, &list, &cell).size(), 5u);
    list.Child(0).SetName("first");
    auto few = SetElementList(2, &list, cell.Get<HorizontalLayout>());
    EXPECT_EQ(list.ChildCount(), 5);
    EXPECT_EQ(few[0]->Object().Name(), "first");
    for (int i = 0; i < 5; ++i) EXPECT_EQ(list.Child(i).IsActive(), i < 2);
    EXPECT_TRUE(SetElementList(0, &list, &cell).empty());

    SetElementList(3, &list, &cell, 10);
    EXPECT_EQ(list.Child(0).Get<HorizontalLayout>()->Padding().left, 4);
    EXPECT_EQ(list.Child(1).Get<HorizontalLayout>()->Padding().left, -6);
    EXPECT_THROW(SetElementList(1, nullptr, &cell), ArgumentError);
    EXPECT_THROW(SetElementList(1, &list, static_cast<SceneObject*>(nullptr)), ArgumentError);
    DestroyElement(list);
    EXPECT_EQ(list.ChildCount(), 4);

    SceneObject& first = list.Child(0);
    for (int count : {0, 6, 2}) {
        SetListElementCount(count, &list, &first);
        EXPECT_EQ(list.ChildCount(), std::max(count, 1));
        EXPECT_EQ(first.IsActive(), count > 0);
    }
}

TEST_F(SceneHelpers, ObjectsAreFoundByName) {
    using namespace SceneObjectUtils;
    auto& plane = Tree("Plane(Body(Cockpit Rocket) Wing(RocketPod) Rock)");
    EXPECT_EQ(Names(FindAll(plane, "rock", false, false)), "Rocket RocketPod Rock ");
    EXPECT_EQ(Names(FindAll(plane, "rock", true, false)), "");
    EXPECT_EQ(Names(FindAll(plane, "pit", false, true)), "");
    EXPECT_EQ(FindFirst(plane, "cock", false, true)->Name(), "Cockpit");
    EXPECT_EQ(FindFirst(plane, "Plane", true, false), nullptr);
    EXPECT_EQ(FindDeepChild(plane, "Plane"), &plane);
    EXPECT_EQ(&GetChildForced(plane, "Wing"), plane.FindChild("Wing"));
    EXPECT_EQ(GetChildForced(plane, "Tail").Parent(), &plane);
}

TEST_F(SceneHelpers, PathsLeadIntoTheProjectAndBack) {
    std::string full = Utility::ProjectToAbsolutePath("assets\\Initial.xml");
    EXPECT_TRUE(std::filesystem::exists(full)) << full;
    EXPECT_EQ(Utility::AbsoluteToProjectPath(full), "assets/Initial.xml");
}

TEST_F(SceneHelpers, LayersAndTagsReachAllBelowButTheIgnored) {
    auto& root = Tree("a(b(c) d)");
    root.FindBelow("b")->SetLayer(7);
    int ignored[] = {7};
    Utility::SetLayerRecursively(&root, 4, ignored);
    EXPECT_EQ(root.Layer(), 4);
    EXPECT_EQ(root.FindBelow("b")->Layer(), 7);
    EXPECT_EQ(root.FindBelow("c")->Layer(), 4);
    Utility::SetTagRecurse(root, "enemy");
    EXPECT_EQ(root.FindBelow("c")->Tag(), "enemy");
}

TEST_F(SceneHelpers, AFillerCoversItsShare) {
    auto& bar = Rect::Of(Tree("bar"));
    bar.SetSize({200, 10});
    auto& filler = Rect::Of(world.Create("filler", &bar.Object()));
    filler.Stretch();
    Utility::SetFillerValue(filler, 0.25f);
    EXPECT_FLOAT_EQ(filler.Width(), 50);
    EXPECT_FLOAT_EQ(filler.Height(), 10);
}

TEST_F(SceneHelpers, AnItemSpinsWithTheMouseAndSettles) {
    input.SetControls(*GameAssets().Load<ControlMap>("settings/Controls"));
    auto& item = world.Create("item");
    ScreenItemViewRotator rotator(5, 0.1f);
    auto turn = [&](int frames, float mouse) {
        for (int i = 0; i < frames; ++i) {
            if (mouse != 0) input.MouseMove({100, 100}, {mouse, 0});
            world.Frame();
            rotator.Rotate(item);
        }
        float before = ToEulerDegrees(item.Rotation()).y;
        if (mouse != 0) input.MouseMove({100, 100}, {mouse, 0});
        world.Frame();
        rotator.Rotate(item);
        return DeltaDegrees(before, ToEulerDegrees(item.Rotation()).y);
    };
    EXPECT_NEAR(turn(100, 0), 0.5f, 0.01f);
    input.MouseDown(MouseButton::Left);
    EXPECT_NEAR(turn(100, -50), 5, 0.01f) << "never faster than the full spin";
    EXPECT_TRUE(rotator.IsRectangleTouched);
    input.MouseUp(MouseButton::Left);
    EXPECT_NEAR(turn(200, 0), 0.5f, 0.01f);
}

TEST_F(SceneHelpers, ABlinkingObjectComesBack) {
    auto& light = world.Create("light");
    light.Add<ToggleOnAndOff>();
    std::string seen;
    for (int second = 0; second < 8; ++second) {
        world.Frames(10, 0.1f);
        seen += light.IsActive() ? '1' : '0';
    }
    EXPECT_NE(seen.find("10"), std::string::npos) << seen;
    EXPECT_NE(seen.find("01"), std::string::npos) << seen;
    light.Destroy();
    world.Frames(20, 0.1f);
}

}  // namespace
}  // namespace Corvane::Falvora
