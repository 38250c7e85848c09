#include "game/dev/Journey.h"

#include <cstdio>
#include <fstream>
#include <iomanip>
#include <map>
#include <set>
#include <sstream>

#include "data/profile/PlayerProfile.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Picture.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"
#include "engine/ui/UserInterface.h"
#include "game/Options.h"
#include "game/dev/ModelPicture.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/UiStateManagersContainer.h"

namespace Corvane::Falvora {

namespace {

/// Keeps the camera in one place, whatever else moves it.
class Viewpoint : public Component {
public:
    Vector3 position{0};
    Quaternion rotation = NoRotation;

    void OnLateFrame() override { Object().SetPose(position, rotation); }
};

}  // namespace

double JourneyClock::Seconds() {
    double real = SystemClock().Seconds();
    _seconds += isFast ? 1.0 / 30 : _lastReal < 0 ? 0 : real - _lastReal;
    _lastReal = real;
    return _seconds;
}

Journey::Journey(GameWorld& game, JourneyClock& clock, const LogCapture& log, const Options& options)
    : _game(game), _clock(clock), _pictures(options.pictures), _isTranslated(!options.language.empty()), _log(log) {
    Read(options.journey);
    DrawIfWatched();
    OnLanguageChanged();
    _game.texts.OnLanguageChanged.Subscribe(this, &Journey::OnLanguageChanged);
    if (!_hasFailed) _game.world.StartRoutine(Run());
}

void Journey::Read(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) Fail("There is no journey " + file.string());
    int number = 0, rounds = 1;
    std::size_t roundStart = 0;
    for (std::string text; std::getline(stream, text);) {
        std::istringstream words(text);
        Line line{++number, {}};
        for (std::string word; words >> std::quoted(word);) line.words.push_back(word);
        if (line.words.empty() || line.words[0][0] == '#' || line.words[0] == "needs") continue;
        if (line.words[0] == "repeat") {
            rounds = int(line.Number(1, 1));
            roundStart = _lines.size();
        } else if (line.words[0] == "again") {
            const std::vector<Line> round(_lines.begin() + roundStart, _lines.end());
            for (; rounds > 1; --rounds) _lines.insert(_lines.end(), round.begin(), round.end());
        } else {
            _lines.push_back(std::move(line));
        }
    }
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
        std::string failure;
        try {
            co_await Do(line);
        } catch (const std::exception& error) {
            failure = error.what();
        }
        if (!failure.empty()) {
            if (_game.window) co_await SavePictureAs("failed");
            Fail(failure);
        }
        if (_hasFailed) co_return;
    }
    _isDone = true;
}

float Journey::Line::Number(std::size_t index, float standard) const {
    return index < words.size() ? std::stof(words[index]) : standard;
}

const std::string& Journey::Line::Word(std::size_t index) const {
    if (index >= words.size()) throw ArgumentError("This step takes more words");
    return words[index];
}

Routine Journey::Do(Line line) {
    // clang-format off
    static const std::map<std::string_view, Routine (Journey::*)(Line)> Steps = {
        {"assets", &Journey::AddAssets},
        {"balances", &Journey::AwaitBalances},
        {"chance", &Journey::PlayByChance},
        {"command", &Journey::SendCommand},
        {"frames", &Journey::MeasureFrames},
        {"graphics", &Journey::SetGraphicsLevel},
        {"gone", &Journey::AwaitGone},
        {"home", &Journey::FindWayHome},
        {"icon", &Journey::TakeIcon},
        {"key", &Journey::HoldKey},
        {"lock", &Journey::AwaitLock},
        {"memory", &Journey::MeasureMemory},
        {"noerrors", &Journey::CheckLog},
        {"pace", &Journey::SetPace},
        {"panel", &Journey::AwaitPanel},
        {"picture", &Journey::TakePicture},
        {"press", &Journey::Press},
        {"scene", &Journey::LoadScene},
        {"screen", &Journey::CheckScreen},
        {"see", &Journey::AwaitSeen},
        {"stored", &Journey::AwaitStored},
        {"server", &Journey::LeaveToScript},
        {"shootdown", &Journey::ShootDown},
        {"swipe", &Journey::Swipe},
        {"text", &Journey::AwaitText},
        {"flies", &Journey::CheckAircraft},
        {"follow", &Journey::FollowPointer},
        {"tilt", &Journey::SimulateTilt},
        {"type", &Journey::TypeText},
        {"threat", &Journey::Threaten},
        {"wait", &Journey::Wait},
        {"autopilot", &Journey::SwitchAutopilot},
        {"clock", &Journey::SetClock},
        {"crash", &Journey::Crash},
        {"kill", &Journey::AwaitKill},
        {"view", &Journey::LookFrom},
        {"wealth", &Journey::CheckWealth},
        {"windows", &Journey::CheckWindows},
    };
    // clang-format on
    auto step = Steps.find(line.words[0]);
    if (step == Steps.end()) throw ArgumentError("There is no step " + line.words[0]);
    co_await (this->*step->second)(line);
}

// ---- setting up ----

Routine Journey::AddAssets(Line line) {
    _game.assets.AddFolder(line.Word(1));
    co_return;
}

Routine Journey::LoadScene(Line line) {
    if (!_game.world.scenes->CanLoad(line.Word(1))) throw ArgumentError("There is no scene " + line.Word(1));
    co_await Done(_game.world.scenes->Load(line.Word(1)));
    co_await NextFrame();
}

Routine Journey::SetPace(Line line) {
    _hurries = line.Word(1) == "fast";
    DrawIfWatched();
    co_return;
}

void Journey::DrawIfWatched() {
    _game.graphics.isDrawing = !_hurries && _game.window && !_game.window->IsOffscreen();
}

/// It reads what is printed here.
Routine Journey::LeaveToScript(Line) {
    co_return;
}

// ---- looking ----

Routine Journey::Wait(Line line) {
    co_await RealSeconds(std::stof(line.Word(1)));
}

Routine Journey::Await(float seconds, std::function<std::string()> whatIsMissing) {
    // Patience ends when the time has passed for the player and for the game: either may be the slower one.
    constexpr float LongestCountedFrame = 0.05f;
    double end = SystemClock().Seconds() + seconds;
    for (std::string missing = whatIsMissing(); !missing.empty(); missing = whatIsMissing()) {
        if (seconds < 0 && SystemClock().Seconds() > end) throw InvalidOperationError(missing);
        co_await NextFrame();
        seconds -= std::min(Time::UnscaledDelta(), LongestCountedFrame);
    }
}

Routine Journey::AwaitPanel(Line line) {
    auto panel = EnumFromText<UiPanel>(line.Word(1));
    if (!panel) throw ArgumentError("There is no panel " + line.Word(1));
    co_await Await(line.Number(2, 4 * Patience), [this, panel] {
        Context* root = _game.world.rootContext;
        UiStateManager* panels = root ? root->Resolve<UiStateManagersContainer>().ActualStateManager() : nullptr;
        return panels && panels->IsPanelOpenedNow(*panel) ? "" : "The panel is not open";
    });
}

static std::string WithoutMarks(std::string_view text) {
    return ToUtf8(MarkedText::Parse(text).characters);
}

static std::set<std::string> TranslationsOf(std::string_view english) {
    std::set<std::string> translations;
    for (const auto& [term, text] : Localization::Current().EnglishTexts()) {
        const std::string plain = WithoutMarks(text);
        if (plain == english) translations.insert(WithoutMarks(Translate(term)));

        // A sentence around one name, which stays the same.
        const std::size_t gap = plain.find("{0}");
        if (gap == std::string::npos) continue;
        const std::string before = plain.substr(0, gap), after = plain.substr(gap + 3);
        if (before.empty() || after.empty() || !english.starts_with(before) || !english.ends_with(after)) continue;
        const std::string name(english.substr(gap, english.size() - gap - after.size()));
        translations.insert(WithoutMarks(FormatText(Translate(term), name)));
    }
    return translations;
}

static std::string DigitsOf(std::string text) {
    std::erase_if(text, [](char c) { return c < '0' || c > '9'; });
    return text;
}

Routine Journey::AwaitText(Line line) {
    const std::string name = line.Word(1), expected = line.Word(2);
    const auto translations = _isTranslated ? TranslationsOf(expected) : std::set<std::string>();
    co_await Await(line.Number(3, Patience), [&]() -> std::string {
        SceneObject* object = Find(name);
        Text* text = object ? object->GetBelow<Text>() : nullptr;
        if (!text) return "There is no text " + name;
        const std::string shown = WithoutMarks(text->GetText());
        if (shown == expected || translations.contains(shown)) return "";
        if (_isTranslated && translations.empty() && DigitsOf(shown) == DigitsOf(expected)) return "";
        return "It says \"" + shown + "\"";
    });
}

Routine Journey::AwaitSeen(Line line) {
    co_await Await(line.Number(2, Patience), [this, name = line.Word(1)] { return WhyUnseen(name); });
}

Routine Journey::AwaitGone(Line line) {
    co_await Await(line.Number(2, Patience),
                   [this, name = line.Word(1)] { return WhyUnseen(name).empty() ? "It can still be seen" : ""; });
}

Routine Journey::AwaitStored(Line line) {
    co_await Await(Patience, [this, key = line.Word(1), expected = line.Word(2)] {
        std::string stored = std::to_string(_game.preferences.GetInt(key, -1));
        return stored == expected ? "" : "It is " + stored;
    });
}

Routine Journey::CheckLog(Line) {
    for (const LogLine& logged : _log.Lines())
        if (logged.level == LogLevel::Error) throw InvalidOperationError("The log says: " + logged.text);
    co_return;
}

// ---- acting ----

Routine Journey::FollowPointer(Line) {
    static constexpr const char* Pointer = "TutorialMessage/Pointer";
    co_await Await(Patience, [this] { return WhyUnseen(Pointer); });
    co_await Tap(PointOn(*Find(Pointer)));
}

Routine Journey::TypeText(Line line) {
    co_await Press(line);
    _game.input.TypeText(line.Word(2));
    co_await NextFrame();
    _game.input.KeyDown(Key::Enter);
    co_await NextFrame();
    _game.input.KeyUp(Key::Enter);
    co_await NextFrame();
}

Routine Journey::HoldKey(Line line) {
    auto key = EnumFromText<Key>(line.Word(1));
    if (!key) throw ArgumentError("There is no key " + line.Word(1));
    _game.input.KeyDown(*key);
    co_await RealSeconds(line.Number(2, 0));
    _game.input.KeyUp(*key);
    co_await NextFrame();
}

Routine Journey::SimulateTilt(Line) {
    _game.input.SimulateTilt(true);
    co_return;
}

Routine Journey::Swipe(Line line) {
    Vector2 screen = _game.input.ScreenSize();
    Vector2 from = Vector2(std::stof(line.Word(1)), std::stof(line.Word(2))) * screen;
    Vector2 to = Vector2(std::stof(line.Word(3)), std::stof(line.Word(4))) * screen;
    float seconds = line.Number(5, 0.5f);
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
}

Routine Journey::Press(Line line) {
    constexpr float Still = 30;  // pixels a second at most; in a short frame nothing moves far
    co_await Await(Patience, [this, name = line.Word(1), before = Vector2(-1), time = 0.0f]() mutable -> std::string {
        if (std::string reason = WhyUnreachable(name); !reason.empty()) return reason;
        const Vector2 point = PointOn(*Find(name));
        const float way = Distance(std::exchange(before, point), point);
        return way < Still * std::exchange(time, Time::UnscaledDelta()) ? "" : "It doesn't stand still";
    });
    co_await Tap(PointOn(*Find(line.Word(1))));
}

Routine Journey::Tap(Vector2 point) {
    _game.input.FingerDown(1, point);
    co_await NextFrame();
    co_await NextFrame();
    _game.input.FingerUp(1, point);
    co_await NextFrame();
    co_await NextFrame();
}

// ---- finding ----

SceneObject* Journey::Find(std::string_view name) const {
    SceneObject* hidden = nullptr;
    std::size_t slash = name.find('/');
    auto look = [&](const Scene& scene) -> SceneObject* {
        std::vector<SceneObject*> all;
        for (auto& object : scene.Objects()) all.push_back(object.get());
        for (std::size_t i = 0; i < all.size(); ++i) {
            if (all[i]->Name() == name.substr(0, slash)) {
                SceneObject* found =
                    slash == std::string_view::npos ? all[i] : all[i]->FindChild(name.substr(slash + 1));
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

std::string Journey::WhyUnreachable(std::string_view name) const {
    if (std::string why = WhyUnseen(name); !why.empty()) return why;
    SceneObject& object = *Find(name);
    SceneObject* hit = UserInterface::Of(_game.world).HitAt(PointOn(object));
    bool isPartOfControl = hit && hit->Get<Control>() && object.IsChildOf(*hit);
    if (!object.Get<Rect>() || isPartOfControl || (hit && hit->IsChildOf(object))) return "";
    return hit ? "It is covered by " + hit->Name() : "No finger can reach it";
}

// ---- pictures ----

Routine Journey::Expose() {
    _game.graphics.isDrawing = _wantsPicture = true;
    co_await Until([this] { return !_wantsPicture; });
    DrawIfWatched();
}

Routine Journey::LookFrom(Line line) {
    Camera* camera = Camera::Main();
    if (!camera) throw InvalidOperationError("There is no camera");
    auto& viewpoint = camera->Object().GetOrAdd<Viewpoint>();
    viewpoint.position = {line.Number(1, 0), line.Number(2, 0), line.Number(3, 0)};
    viewpoint.rotation = FromEulerDegrees(line.Number(4, 0), line.Number(5, 0), 0);
    _game.graphics.canvases = nullptr;
    co_await NextFrame();
}

Routine Journey::TakePicture(Line line) {
    if (_isTranslated || !_foreignWords.empty()) NoteFlaws();
    co_await SavePictureAs(line.Word(1));
}

Routine Journey::SavePictureAs(std::string name) {
    const std::filesystem::path file = _pictures / (name + ".png");
    co_await Expose();
    std::filesystem::create_directories(file.parent_path());
    if (!_picture || !SavePicture(file, *_picture)) throw InvalidOperationError("The picture could not be taken");
}

Routine Journey::TakeIcon(Line line) {
    const std::string& model = line.Word(1);
    ModelPicture studio(_game, model);
    constexpr float UntilGearIsUp = 2;
    co_await Seconds(UntilGearIsUp);
    std::unique_ptr<Texture> taken[2];
    for (int i = 0; i < 2; ++i) {
        studio.SetBackground(i == 0 ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
        co_await NextFrame();
        co_await Expose();
        taken[i] = std::move(_picture);
    }
    std::filesystem::create_directories(_pictures);
    std::filesystem::path file = _pictures / (std::filesystem::path(model).filename().string() + ".png");
    if (!taken[0] || !taken[1] || !SavePicture(file, *ModelPicture::CutOut(*taken[0], *taken[1]), true))
        throw InvalidOperationError("The picture could not be taken");
}

/// The server answers in real time, so a start that hurried would take it for silent.
bool Journey::IsSigningIn() const {
    Context* root = _game.world.rootContext;
    return root && !root->Resolve<PlayerProfile>().Initialized();
}

void Journey::AfterFrame() {
    _clock.isFast = _hurries && !IsSigningIn();
    if (_ignoresQuitting) _game.world.application.isQuitting = false;
    for (; _linesRead < _log.Lines().size() && !_hasFailed; ++_linesRead) {
        const LogLine& logged = _log.Lines()[_linesRead];
        constexpr std::string_view Mistakes[] = {"No text for the term", "is not the path of a"};  // in an asset
        const auto tells = [&](std::string_view mistake) { return logged.text.find(mistake) != std::string::npos; };
        if (logged.isException || std::ranges::any_of(Mistakes, tells)) Fail(logged.text);
    }
    CountWindows();
    if (std::exchange(_wantsPicture, false)) _picture = _game.graphics.ReadPicture();
}

}  // namespace Corvane::Falvora
