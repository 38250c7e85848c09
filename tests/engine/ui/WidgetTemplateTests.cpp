/*
 * Builds widgets from template text and checks the sizes, colours, errors and toggle states that
 * come out, then how a text follows the language, and last how vector paths are filled. The
 * template tests parse a string as if it were Page.xml, build it against the assets folder and
 * place a copy under the canvas of an InterfaceWorld. The language test writes its own small word
 * lists instead.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/keeping/Localization.h"
#include "engine/scene/TemplateBuilder.h"
#include "engine/ui/VectorPicture.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/ui/InterfaceWorld.h"

namespace Kite {

class WidgetTemplateTest : public testing::Test {
protected:
    // The widget types must be known before a template that names them is built.
    WidgetTemplateTest() { AddWidgetTypes(); }

    std::unique_ptr<SceneObject> Build(std::string_view text) {
        return TemplateBuilder(assets).BuildTemplate({"Page.xml", ParseXml(text, "Page.xml")});
    }
    // Returns an empty string when the template builds without an error, so a search for the
    // expected words then fails.
    std::string ErrorOf(std::string_view text) {
        try {
            Build(text);
        } catch (const AssetError& error) {
            return error.what();
        }
        return "";
    }

    Assets assets{"assets"};
};

TEST_F(WidgetTemplateTest, WordsAndNamesOfTheStyleBecomeNumbers) {
    InterfaceWorld world;
    auto page = Build(R"(<Object>
        <Rect stretch="all" margin="10 20"/>
        <Object name="Title">
            <Rect stretch="horizontal" anchor="top" size="-8 ButtonHeight" position="0 -4"/>
            <Text size="17" look="Title" text="Hello"/>
        </Object>
    </Object>)");
    SceneObject& copy = world.world.Instantiate(*page, {.parent = &world.canvas->Object()});
    // The canvas is 800 by 600; margins of 10 and 20 on both sides leave 780 by 560.
    EXPECT_EQ(copy.Get<Rect>()->Size(), Vector2(780, 560));
    SceneObject& title = copy.Child(0);
    // A negative size on a stretched side is taken off the parent's: 780 - 8 = 772. ButtonHeight
    // is a number of the style, here 56.
    EXPECT_EQ(title.Get<Rect>()->Size(), Vector2(772, 56));
    // The page's top edge is at 600 - 20 = 580, and the title hangs 4 below it, centred at 400.
    EXPECT_EQ(title.Position(), Vector3(400, 576, 0));
    // The size given in the template wins over that of the look, which still supplies the colour.
    EXPECT_EQ(title.Get<Text>()->FontSize(), 17);
    EXPECT_EQ(title.Get<Text>()->GetColor(), UiStyle::Of(&assets).FindColor("Text"));
}

TEST_F(WidgetTemplateTest, MistakesAreNamedWithTheirPlace) {
    struct Case {
        const char *text, *expected;
    };
    // An unknown name is answered with the names that exist, and the place includes the line, here
    // 2, as the text starts after a line break.
    for (const Case& each : {Case{"<Object>\n<Text look='Titel'/></Object>", "Page.xml:2"},
                             {"<Object><Text look='Titel'/></Object>", "there are AccentButton, "},
                             {"<Object><Image color='Blau'/></Object>", "\"Blau\" is not a colour"},
                             {"<Object><Rect anchor='upper'/></Object>", "\"upper\" is not made of left"},
                             {"<Object><Rect size='Huge'/></Object>", "\"Huge\" is not 2 numbers"}}) {
        EXPECT_NE(ErrorOf(each.text).find(each.expected), std::string::npos) << ErrorOf(each.text);
    }
}

TEST_F(WidgetTemplateTest, ATabChosenWhileThePageIsHiddenStaysTheOnlyOne) {
    auto page = Build(R"(<Object name="Bank" active="false">
        <ToggleGroup/>
        <Object name="Packs"><Toggle on="true" group="Bank"/></Object>
        <Object name="Chests"><Toggle group="Bank"/></Object>
    </Object>)");
    InterfaceWorld world;
    SceneObject& bank = world.world.Instantiate(*page, {.parent = &world.canvas->Object()});
    auto* chests = bank.FindChild("Chests")->Get<Toggle>();
    // Packs is on from the template and Chests is switched on while the group is inactive. Once
    // the page is shown, the later choice must be the one that remains.
    chests->SetOn(true);
    bank.SetActive(true);
    EXPECT_EQ(bank.Get<ToggleGroup>()->ActiveToggles(), std::vector{chests});
}

class TranslatedTextTest : public FolderTest {};

TEST_F(TranslatedTextTest, FollowsTheLanguageUntilTheCodeWritesIntoIt) {
    std::ofstream(folder / "en.txt") << "@name = English\nUILaunch = Launch\n";
    std::ofstream(folder / "de.txt") << "@name = Deutsch\nUILaunch = Starten\n";
    // Made before the world, which is given a pointer to it and so must be destroyed first.
    Localization localization(folder);
    InterfaceWorld world;
    world.interface->localization = &localization;
    auto& text = world.world.Create("Caption", &world.canvas->Object()).Add<Text>();
    text.SetTerm("UILaunch");
    EXPECT_EQ(text.GetText(), "Launch");
    localization.SetCurrentLanguage("Deutsch");
    EXPECT_EQ(text.GetText(), "Starten");
    // Text written by code cuts the tie to the term, so the next change of language leaves it
    // alone.
    text.SetText("25");
    localization.SetCurrentLanguage("English");
    EXPECT_EQ(text.GetText(), "25");
}

TEST(VectorPicture, FillsShapesWithTheirHolesAndRefusesNonsense) {
    VectorPicture picture({20, 10}, 2);
    // The second square runs the other way round inside the first. After Z the pen is back at 0 0,
    // so "m 2 2" starts the hole at 2 2 and it reaches to 8 8.
    picture.Path("M 0 0 H 10 V 10 H 0 Z m 2 2 v 6 h 6 v -6 z", {1, 0, 0, 1});
    picture.Circle({15, 5}, 4, {0, 0, 1, 0.5f});
    auto texture = picture.Finish();
    EXPECT_EQ(texture->Width(), 40);
    EXPECT_EQ(texture->Pixel(1, 1), (Color{1, 0, 0, 1}));
    // With two pixels to a unit this is the point 5 5, in the middle of the hole.
    EXPECT_EQ(texture->Pixel(10, 10).a, 0);
    // Filtering mixes neighbouring pixels, so another colour here would show as a rim around the
    // shape.
    EXPECT_EQ(texture->Pixel(10, 10).r, 1) << "what can't be seen has its neighbour's colour";
    EXPECT_NEAR(texture->Pixel(30, 10).a, 0.5f, 0.01f);
    EXPECT_EQ(texture->Pixel(39, 19).a, 0);
    // Refused are a number without a command, a missing number, a word in place of one, an arc and
    // a coordinate far out of range.
    for (const char* path : {"10 10", "M 1", "M 1 x", "M 1 1 A 3 3", "M 99999999 0"}) {
        EXPECT_THROW(VectorPicture({8, 8}, 1).Path(path, {}), ArgumentError) << path;
    }
}

}  // namespace Kite
