#pragma once

#include "engine/base/Log.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"
#include "engine/ui/UserInterface.h"
#include "game/GameWorld.h"
#include "net/NetworkSettings.h"
#include "tests/server/LocalServer.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::Server {

/// The game as a player starts it, without a window.
class GameRun {
public:
    GameRun(const std::filesystem::path& device, const std::filesystem::path& serverFolder, int gatewayPort,
            const char* scene = "Initial")
        : game({.assets = "assets", .data = device, .clock = clock, .window = nullptr}) {
        auto network = game.assets.Load<NetworkSettings>("settings/Network");
        network->DevelopmentProxies = {"https://127.0.0.1:" + std::to_string(gatewayPort) + "/"};
        network->GatewayCertificate = serverFolder / "gateway.crt";
        game.input.Resize({1280, 720});
        game.world.scenes->Load(scene);
        Frame();
    }
    ~GameRun() { EXPECT_FALSE(log.Has(Kite::LogLevel::Warning, "No text for the term")) << "a raw term was shown"; }

    void Frame(float seconds = 0.02f) {
        clock->seconds += seconds;
        game.Frame();
    }
    /// False if it takes too long. Real sockets have time to do their work.
    bool Frames(const std::function<bool()>& isTrue, float seconds = 0.02f) {
        for (int i = 0; i < 5000; ++i) {
            if (isTrue()) return true;
            Frame(seconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    bool ComesTo(UiPanel panel) {
        return Frames([&] { return Panels() && Panels()->CurrentState() == panel; });
    }
    /// The next message to the player; empty if none comes.
    std::string Message() {
        return Frames([&] { return Popups().AnyActivePopups(); }) ? Read("Message") : "";
    }
    void Wait(float seconds) {
        for (int i = 0; i < int(seconds * 10); ++i) Frame(0.1f);
    }
    void Press(Kite::Key key) {
        game.input.KeyDown(key);
        Frame();
        game.input.KeyUp(key);
        Frame();
    }
    void PressBack() { Press(Kite::Key::Escape); }
    /// As a finger does, which waits until nothing else takes the tap. No frame passes if it can be tapped at once.
    void Tap(Kite::Button& button) {
        constexpr int Patience = 50;  // frames
        const auto& rect = Kite::Rect::Of(button.Object());
        if (auto* list = button.Object().GetAbove<Kite::ScrollView>()) list->ScrollTo(rect);
        const auto isInReach = [&] {
            const Kite::SceneObject* hit = Kite::UserInterface::Of(game.world).HitAt(rect.ScreenCenter());
            return hit && hit->GetAbove<Kite::IPointerClick>() == &button;
        };
        for (int frame = 0; frame < Patience && !isInReach(); ++frame) Frame();
        EXPECT_TRUE(isInReach()) << "no finger can tap " << button.Object().Name();
        button.Click();
    }
    /// With a finger, whatever is there now.
    void Tap(Kite::Vector2 place) {
        game.input.FingerDown(1, place);
        Frame();
        game.input.FingerUp(1, place);
        Frame();
    }

    UiStateManager* Panels() { return Get<UiStateManagersContainer>().ActualStateManager(); }
    UIPopupsManager& Popups() { return Get<UIPopupsManager>(); }
    /// What a player reads there.
    std::string Read(const char* object) {
        auto* text = Panels()->Object().FindBelow(object)->GetBelow<Kite::Text>();
        return Kite::ToUtf8(Kite::MarkedText::Parse(text->GetText()).characters);
    }
    template <class T>
    T& Get() {
        return game.world.rootContext->Resolve<T>();
    }

    std::shared_ptr<Kite::ManualClock> clock = std::make_shared<Kite::ManualClock>();
    GameWorld game;
    Kite::LogCapture log;
};

}  // namespace Corvane::Falvora::Server
