#include "game/Journey.h"

#include <cstdio>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Picture.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"
#include "engine/ui/UserInterface.h"
#include "game/ModelPicture.h"

namespace Corvane::Falvora {

double JourneyClock::Seconds() {
    double real = SystemClock().Seconds();
    _seconds += isFast ? 1.0 / 30 : _lastReal < 0 ? 0 : real - _lastReal;
    _lastReal = real;
    return _seconds;
}

Journey::Journey(GameWorld& game, JourneyClock& clock, const LogCapture& log, const std::filesystem::path& file,
                 std::filesystem::path pictures)
    : _game(game), _clock(clock), _pictures(std::move(pictures)), _log(log) {
    std::ifstream stream(file);
    if (!stream) Fail("There is no journey " + file.string());
    int number = 0;
    for (std::string text; std::getline(stream, text);) {
        ++number;
        std::istringstream words(text);
        Line line{number, {}};
        for (std::string word; words >> std::quoted(word);) line.words.push_back(word);
        if (!line.words.empty() && line.words[0][0] != '#') _lines.push_back(std::move(line));
    }
    if (!_hasFailed) _game.world.StartRoutine(Run());
}

void Journey::Fail(std::string_view reason) {
    std::printf("      FAILED: %.*s\n", int(reason.size()), reason.data());
    std::fflush(stdout);
    _hasFailed = _isDone = true;
}

Routine Journey::Run() {
    for (const Line& line : _lines) {
        std::string text;
        for (const std::string& word : line.words) text += " " + word;
        std::printf("%4d %s\n", line.number, text.c_str());
        std::fflush(stdout);
        try {
            co_await Do(line);
        } catch (const std::exception& error) {
            Fail(error.what());
        }
        if (_hasFailed) co_return;
    }
    _isDone = true;
}

static float JourneyNumber(const std::vector<std::string>& words, std::size_t index, float standard) {
    return index < words.size() ? std::stof(words[index]) : standard;
}

Routine Journey::Do(Line line) {
    const std::vector<std::string>& words = line.words;
    const std::string& verb = words[0];
    std::string name = words.size() > 1 ? words[1] : "";
    constexpr float patience = 5;

    if (verb == "assets") {
        _game.assets.AddFolder(name);
    } else if (verb == "scene") {
        if (!_game.world.scenes->CanLoad(name)) throw ArgumentError("There is no scene " + name);
        co_await Done(_game.world.scenes->Load(name));
        co_await NextFrame();
    } else if (verb == "panel") {
        co_await Await(JourneyNumber(words, 2, 20), [name] {
            return isPanelOpen && isPanelOpen(name) ? "" : "The panel is not open";
        });
    } else if (verb == "press") {
        co_await Press(name);
    } else if (verb == "type") {
        co_await Press(name);
        _game.input.TypeText(words.at(2));
        co_await NextFrame();
        _game.input.KeyDown(Key::Enter);
        co_await NextFrame();
        _game.input.KeyUp(Key::Enter);
        co_await NextFrame();
    } else if (verb == "key") {
        auto key = EnumFromText<Key>(name);
        if (!key) throw ArgumentError("There is no key " + name);
        _game.input.KeyDown(*key);
        co_await RealSeconds(JourneyNumber(words, 2, 0));
        _game.input.KeyUp(*key);
        co_await NextFrame();
    } else if (verb == "swipe") {
        Vector2 screen = _game.input.ScreenSize();
        Vector2 from = Vector2(std::stof(words.at(1)), std::stof(words.at(2))) * screen;
        Vector2 to = Vector2(std::stof(words.at(3)), std::stof(words.at(4))) * screen;
        float seconds = JourneyNumber(words, 5, 0.5f);
        _game.input.FingerDown(1, from);
        co_await NextFrame();
        for (float time = 0; time < seconds; time += Time::UnscaledDelta()) {
            _game.input.FingerMove(1, from + (to - from) * (time / seconds));
            co_await NextFrame();
        }
        _game.input.FingerMove(1, to);
        co_await NextFrame();
        _game.input.FingerUp(1, to);
        co_await NextFrame();
    } else if (verb == "wait") {
        co_await RealSeconds(std::stof(name));
    } else if (verb == "text") {
        std::string expected = words.at(2);
        co_await Await(patience, [this, name, expected]() -> std::string {
            SceneObject* object = Find(name);
            Text* text = object ? object->GetBelow<Text>() : nullptr;
            if (!text) return "There is no text " + name;
            std::string shown = ToUtf8(MarkedText::Parse(text->GetText()).characters);
            return shown == expected ? "" : "It says \"" + shown + "\"";
        });
    } else if (verb == "see") {
        co_await Await(patience, [this, name] { return WhyUnseen(name); });
    } else if (verb == "gone") {
        co_await Await(patience, [this, name] { return WhyUnseen(name).empty() ? "It can still be seen" : ""; });
    } else if (verb == "picture") {
        co_await TakePicture(name);
    } else if (verb == "icon") {
        co_await TakeIcon(name);
    } else if (verb == "noerrors") {
        for (const LogLine& logged : _log.Lines())
            if (logged.level == LogLevel::Error) throw InvalidOperationError("The log says: " + logged.text);
    } else if (verb == "pace") {
        _clock.isFast = name == "fast";
    } else {
        throw ArgumentError("There is no step " + verb);
    }
}

Routine Journey::Await(float seconds, std::function<std::string()> whatIsMissing) {
    double end = SystemClock().Seconds() + seconds;  // patience is the player's, not the game's
    std::string missing = whatIsMissing();
    while (!missing.empty()) {
        if (SystemClock().Seconds() > end) throw InvalidOperationError(missing);
        co_await NextFrame();
        missing = whatIsMissing();
    }
}

Routine Journey::Press(std::string name) {
    co_await Await(5, [this, name] { return WhyUnseen(name); });
    SceneObject& object = *Find(name);
    Vector2 point = PointOn(object);
    SceneObject* hit = UserInterface::Of(_game.world).HitAt(point);
    if (object.Get<Rect>() && (!hit || !hit->IsChildOf(object)))
        throw InvalidOperationError(hit ? "It is covered by " + hit->Name() : "No finger can reach it");
    _game.input.FingerDown(1, point);
    co_await NextFrame();
    co_await NextFrame();
    _game.input.FingerUp(1, point);
    co_await NextFrame();
    co_await NextFrame();
}

SceneObject* Journey::Find(std::string_view name) const {
    SceneObject* hidden = nullptr;
    std::size_t slash = name.find('/');
    auto look = [&](const Scene& scene) -> SceneObject* {
        std::vector<SceneObject*> all;
        for (auto& object : scene.Objects()) all.push_back(object.get());
        for (std::size_t i = 0; i < all.size(); ++i) {
            if (all[i]->Name() == name.substr(0, slash)) {
                SceneObject* found = slash == std::string_view::npos ? all[i] : all[i]->FindChild(name.substr(slash + 1));
                if (found && found->IsActive()) return found;
                if (found) hidden = found;
            }
            for (auto& child : all[i]->Children()) all.push_back(child.get());
        }
        return nullptr;
    };
    for (auto& scene : _game.world.scenes->All())
        if (SceneObject* found = look(*scene)) return found;
    SceneObject* kept = look(_game.world.scenes->Keeper());
    return kept ? kept : hidden;
}

Vector2 Journey::PointOn(SceneObject& object) const {
    if (Rect* rect = object.Get<Rect>()) return rect->ScreenCenter();
    Camera* camera = Camera::Main();
    Vector3 point = camera ? camera->WorldToScreen(object.Position()) : Vector3(0, 0, -1);
    return point.z > 0 ? Vector2(point) : Vector2(-1);
}

std::string Journey::WhyUnseen(std::string_view name) const {
    SceneObject* object = Find(name);
    if (!object) return "There is no " + std::string(name);
    if (!object->IsActive()) return "It is switched off";
    for (SceneObject* above = object; above; above = above->Parent()) {
        if (auto* group = above->Get<CanvasGroup>(); group && group->Alpha() < 0.01f) return "It is transparent";
    }
    Vector2 point = PointOn(*object), screen = _game.input.ScreenSize();
    bool isInside = point.x >= 0 && point.y >= 0 && point.x <= screen.x && point.y <= screen.y;
    return isInside ? "" : "It is outside the screen";
}

Routine Journey::TakePicture(std::string name) {
    _wantsPicture = true;
    co_await Until([this] { return !_wantsPicture; });
    if (name.empty()) co_return;
    std::filesystem::create_directories(_pictures);
    if (!_picture || !SavePicture(_pictures / (name + ".png"), *_picture))
        throw InvalidOperationError("The picture could not be taken");
}

Routine Journey::TakeIcon(std::string model) {
    ModelPicture studio(_game, model);
    constexpr float UntilGearIsUp = 2;
    co_await Seconds(UntilGearIsUp);
    std::unique_ptr<Texture> taken[2];
    for (int i = 0; i < 2; ++i) {
        studio.SetBackground(i == 0 ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
        co_await NextFrame();
        co_await TakePicture("");
        taken[i] = std::move(_picture);
    }
    std::filesystem::create_directories(_pictures);
    std::filesystem::path file = _pictures / (std::filesystem::path(model).filename().string() + ".png");
    if (!taken[0] || !taken[1] || !SavePicture(file, *ModelPicture::CutOut(*taken[0], *taken[1]), true))
        throw InvalidOperationError("The picture could not be taken");
}

void Journey::AfterFrame() {
    if (std::exchange(_wantsPicture, false)) _picture = _game.graphics.ReadPicture();
}

}  // namespace Corvane::Falvora
