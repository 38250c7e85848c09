#pragma once

#include "data/DynamicServer.h"
#include "engine/ui/Control.h"
#include "tests/server/OfflineBattle.h"
#include "ui/battle/BattleUiStateManager.h"

namespace Corvane::Falvora {

/// A battle without computer pilots, seen through its screens. Objects go by paths such as "Scores/Leave/Seconds", of
/// which each part is anywhere below the one before.
class BattleScreensTest : public OfflineBattleTest {
protected:
    using enum UiPanel;
    using Lines = std::vector<std::string>;

    /// Until the respawn menu is open.
    void Enter(VessikRoomType mode = VessikRoomType::DeathMatch) {
        ASSERT_TRUE(Begin({.mode = mode, .map = "Dunes", .bots = 0}));
        ASSERT_TRUE(ComesTo(UiPanel::Dead));
    }
    /// Stops in the frame in which the map stands and the room is known, before anything is shown.
    void Load(const std::function<void()>& whenRoomIsReady) {
        StartGame();
        Room().OnRoomReady.Subscribe(&Room(), [this, whenRoomIsReady] {
            if (!std::exchange(_isLoaded, true)) whenRoomIsReady();
        });
        DevBattle::Order() = {.mode = VessikRoomType::DeathMatch, .map = "Dunes", .bots = 0};
        ASSERT_TRUE(run->Frames([&] { return _isLoaded; }));
    }
    bool ComesTo(UiPanel state) {
        return FlyUntil([&] { return Screens().CurrentState() == state; }, 10, 0.1f);
    }
    void Wait(float seconds) { Fly(seconds, 0.1f); }

    BattleUiStateManager& Screens() { return dynamic_cast<BattleUiStateManager&>(*run->Panels()); }
    template <class T>
    T& Panel(UiPanel id) {
        return *Screens().GetPanel<T>(id);
    }
    SceneObject& Find(const std::string& path) {
        const size_t slash = path.rfind('/');
        SceneObject& above = slash == std::string::npos ? Screens().Object() : Find(path.substr(0, slash));
        if (SceneObject* found = above.FindBelow(path.substr(slash + 1))) return *found;
        throw ArgumentError("There is no " + path);
    }
    bool Sees(const std::string& path) { return Find(path).IsActive(); }
    void Press(const std::string& path) { run->Tap(*Find(path).Get<Button>()); }

    /// All that can be read there, parted by "|".
    static std::string Read(SceneObject& object) {
        std::string words;
        for (Text* text : object.GetAllBelow<Text>()) {
            if (!text->IsActiveAndEnabled()) continue;
            words += (words.empty() ? "" : "|") + ToUtf8(MarkedText::Parse(text->GetText()).characters);
        }
        return words;
    }
    std::string Read(const std::string& path) { return Read(Find(path)); }
    /// The same for each child that is shown.
    Lines ReadEach(const std::string& path) {
        Lines lines;
        for (auto& child : Find(path).Children())
            if (child->IsActive()) lines.push_back(Read(*child));
        return lines;
    }

    /// Somebody who never takes off.
    void Join(int id, const std::string& name, int team) {
        auto user = std::make_shared<RoomUserData>();
        user->Id = id;
        user->Name = name;
        user->Level = 3;
        user->Team = team;
        Get<DynamicServer>().OnUserJoined(user);
    }
    void Credit(int userId, BattleEvent event) { Get<IBattleEventsSyncronizer>().SendBattleEvent(event, userId); }
    std::string ScoreOf(int userId) { return std::to_string(Room().GetPlayerScore(*Room().GetPlayer(userId))); }

    /// That one, and no other so far.
    void ExpectError(const std::string& text) {
        EXPECT_TRUE(run->log.Has(LogLevel::Error, text)) << text;
        for (auto& line : run->log.Lines())
            EXPECT_TRUE(line.level != LogLevel::Error || line.text.starts_with(text)) << line.text;
        run->log.Clear();
    }

private:
    bool _isLoaded = false;
};

}  // namespace Corvane::Falvora
