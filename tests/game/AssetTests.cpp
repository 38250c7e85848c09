#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/HeightMap.h"
#include "engine/graphics/Shapes.h"
#include "engine/graphics/Texture3D.h"
#include "engine/scene/Template.h"
#include "engine/scene/TemplateBuilder.h"
#include "engine/sound/SoundClip.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

/// A part that needs values from whoever uses it can't stand alone.
bool NeedsValues(const AuthoredFile& file) {
    return std::ranges::any_of(file.root.children,
                               [](const Element& child) { return child.name == "Param" && !child.Find("default"); });
}

template <class T>
bool CanLoad(Assets& assets, std::string_view path) {
    return assets.Load<T>(path) != nullptr;
}

TEST_F(GameTest, EveryFileCanBeLoaded) {
    Open("Initial");
    LogCapture log;
    auto loaders = Assets::Records();  // whatever the game reads, by how the file begins
    loaders["ColorMood"] = &CanLoad<Texture3D>;
    loaders["Land"] = &CanLoad<HeightMap>;
    loaders["RenderTexture"] = &CanLoad<RenderTexture>;
    loaders["Shapes"] = &CanLoad<Mesh>;
    loaders["Sound"] = &CanLoad<SoundClip>;
    loaders["Sprite"] = &CanLoad<Sprite>;
    loaders["UiStyle"] = &CanLoad<UiStyle>;

    int scenes = 0, templates = 0;
    for (const std::string& path : GameAssets().Paths()) {
        if (GameAssets().Has(path, ".png")) EXPECT_TRUE(GameAssets().Load<Sprite>(path)) << path;
        if (GameAssets().Has(path, ".wav")) EXPECT_TRUE(GameAssets().Load<SoundClip>(path)) << path;
        auto file = GameAssets().Load<AuthoredFile>(path);
        if (!file) continue;
        if (file->root.name == "Scene") {
            if (path == "Initial") continue;
            Open(path);
            world.Frame();
            ++scenes;
        } else if (file->root.name == "Object") {
            if (NeedsValues(*file)) continue;
            EXPECT_TRUE(GameAssets().Load<Template>(path)) << path;
            ++templates;
        } else {
            auto loader = loaders.find(file->root.name);
            ASSERT_NE(loader, loaders.end()) << path << ": nobody reads <" << file->root.name << ">";
            EXPECT_TRUE(loader->second(GameAssets(), path)) << path;
        }
    }
    EXPECT_GT(scenes, 1);
    EXPECT_GT(templates, 5);
    Localization everyText("assets/texts");
    for (auto& line : log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

TEST(GameAssets, PaleTipsCanBeReadOnTheLoadingScreenOfEveryHoliday) {
    Assets assets("assets");
    for (const std::string& path : assets.Paths()) {
        if (!path.starts_with("ui/splash/")) continue;
        const Texture& picture = *assets.Load<Sprite>(path)->texture;
        for (const float down : {0.68f, 0.7f, 0.72f, 0.74f}) {
            for (float across = 0.26f; across < 0.74f; across += 0.02f) {
                const Color color = picture.Pixel(int(across * picture.Width()), int(down * picture.Height()));
                EXPECT_LT((color.r + color.g + color.b) / 3, 0.6f) << path << " at " << across << ", " << down;
            }
        }
    }
}

TEST(GameAssets, EverySoundCanBeHeard) {
    Assets assets("assets");
    for (const std::string& path : assets.Paths()) {
        if (!path.starts_with("sounds/")) continue;
        auto [quietest, loudest] = std::ranges::minmax(assets.Load<SoundClip>(path)->Samples());
        EXPECT_GT(loudest - quietest, 1000) << path;
    }
}

TEST(GameAssets, LongMusicIsMadeFromTheStartOn) {
    Assets assets("assets");
    const std::string start = assets.File("Initial", ".xml").ReadAll();
    for (const std::string& path : assets.Paths()) {
        if (!path.starts_with("sounds/music/") || assets.Load<SoundClip>(path)->Seconds() < 10) continue;
        EXPECT_NE(start.find('"' + path + '"'), std::string::npos) << "Whoever plays " << path << " waits for it";
    }
}

TEST(GameAssets, EverySoundAndEffectIsUsed) {
    Assets assets("assets");
    std::string authored;
    for (const std::string& path : assets.Paths())
        if (assets.Has(path)) authored += assets.File(path, ".xml").ReadAll();
    for (const std::string& path : assets.Paths()) {
        if (!path.starts_with("sounds/") && !path.starts_with("Effects/")) continue;
        EXPECT_TRUE(authored.find(path + '"') != std::string::npos || authored.find(path + ',') != std::string::npos)
            << path;
    }
}

}  // namespace
}  // namespace Corvane::Falvora
