#include "game/GameWorld.h"

#include <gtest/gtest.h>

#include "tests/TemporaryFolder.h"

namespace Corvane::Falvora {
namespace {

class GameWorldTest : public FolderTest {};

TEST_F(GameWorldTest, WhatThePlayerHasSetOutlivesAGameThatIsKilledWhileItIsAway) {
    GameWorld game({.assets = "assets", .data = folder});
    for (const float volume : {0.5f, 0.2f}) game.preferences.SetFloat("Volume", volume);
    game.input.Notify(AppNotice::Paused);
    game.Frame();
    EXPECT_EQ(Preferences(folder).GetFloat("Volume"), 0.2f);
}

}  // namespace
}  // namespace Corvane::Falvora
