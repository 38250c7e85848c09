#include <algorithm>

#include "engine/scene/Template.h"
#include "engine/scene/TemplateBuilder.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

/// A part that needs values from whoever uses it can't stand alone.
bool NeedsValues(const AuthoredFile& file) {
    return std::ranges::any_of(file.root.children,
                               [](const Element& child) { return child.name == "Param" && !child.Find("default"); });
}

TEST_F(GameTest, EverySceneAndTemplateCanBeLoaded) {
    Open("Initial");
    LogCapture log;
    int scenes = 0, templates = 0;
    for (const std::string& path : GameAssets().Paths()) {
        auto file = GameAssets().Load<AuthoredFile>(path);
        if (!file) continue;
        if (file->root.name == "Scene" && path != "Initial") {
            Open(path);
            world.Frame();
            ++scenes;
        } else if (file->root.name == "Object" && !NeedsValues(*file)) {
            EXPECT_TRUE(GameAssets().Load<Template>(path)) << path;
            ++templates;
        }
    }
    EXPECT_GT(scenes, 1);
    EXPECT_GT(templates, 5);
    for (auto& line : log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

}  // namespace
}  // namespace Corvane::Falvora
