#include "engine/keeping/Localization.h"

#include "engine/base/Log.h"
#include "engine/keeping/KeptFile.h"
#include "tests/TemporaryFolder.h"

using namespace Kite;

namespace {

class LocalizationTest : public FolderTest {
protected:
    LocalizationTest() {
        ReplaceFile(folder / "en.txt",
                    "# greeting\n\n@date = M/d/yyyy\nHello = Hello, {0}!\\nWelcome = home\nTip = Fly\n");
        ReplaceFile(folder / "ar.txt", "@name = العربية\n@direction = right-to-left\nHello = مرحبا\n");
        ReplaceFile(folder / "ar.menu.txt", "Exit = خروج\r\n");
    }
};

}  // namespace

TEST_F(LocalizationTest, TextsFollowTheLanguage) {
    LogCapture log;
    Localization texts(folder);
    EXPECT_EQ(texts.CurrentLanguage(), "English");
    EXPECT_EQ(texts.Translate("Hello"), "Hello, {0}!\nWelcome = home");
    EXPECT_EQ(texts.Find("Exit"), nullptr);
    EXPECT_EQ(texts.ShortDate(DateTime(2026, 12, 6)), "12/6/2026");
    EXPECT_EQ(log.Count(LogLevel::Warning), 0);
    EXPECT_EQ(texts.Translate("Exit"), "Exit");
    texts.Translate("Exit");
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);

    std::string heard;
    Tracked listener;
    texts.OnLanguageChanged.Subscribe(&listener, [&] { heard += Translate("Exit"); });
    texts.SetCurrentLanguage("Klingon");
    texts.SetCurrentLanguage(texts.LanguageName("ar"));
    texts.SetCurrentLanguage("العربية");
    EXPECT_EQ(heard, "خروج");
    EXPECT_TRUE(texts.IsRightToLeft());
    EXPECT_EQ(texts.Translate("Tip"), "Fly");  // not translated yet
    EXPECT_EQ(Localization(folder, "ar").CurrentCode(), "ar");
    EXPECT_EQ(Localization(folder, "xx").CurrentCode(), "en");
}

TEST_F(LocalizationTest, FaultyLinesAreNamedAndLeftOut) {
    ReplaceFile(folder / "de.txt", "A = 1\nno text\nA = 2\nB = a\\tb\n@colour = red\n@direction = down\n = x\nC = 3");
    LogCapture log;
    Localization texts(folder, "de");
    for (int line = 2; line <= 7; line++) {
        EXPECT_TRUE(log.Has(LogLevel::Error, "de.txt, line " + std::to_string(line) + ": ")) << line;
    }
    EXPECT_EQ(log.Count(LogLevel::Error), 6);
    EXPECT_EQ(texts.Translate("A") + texts.Translate("C"), "13");

    Localization none(folder / "missing");
    EXPECT_TRUE(log.Has(LogLevel::Error, "No texts in"));
    EXPECT_EQ(none.Translate("A"), "A");
}
