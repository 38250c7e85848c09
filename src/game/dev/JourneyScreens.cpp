// The steps of a journey that judge whole screens, and the one that lets chance play.

#include <algorithm>
#include <cstdio>

#include "engine/base/Random.h"
#include "engine/keeping/Localization.h"
#include "game/dev/Journey.h"
#include "game/dev/ScreenReader.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora {
namespace {

constexpr glm::ivec2 ScreenSizes[] = {{1920, 1080}, {2400, 1080}, {1024, 768}, {1280, 720}};
constexpr float PanelsAtRest = 0.8f;  // seconds after they have opened

constexpr Key ChanceKeys[] = {Key::W, Key::A,      Key::S,      Key::D,         Key::Space,       Key::F,    Key::C,
                              Key::Q, Key::Digit1, Key::Digit2, Key::LeftShift, Key::LeftControl, Key::Enter};
constexpr const char* ChanceTexts[] = {"Swallow", " ", "<size=99>", "WWWWWWWWWWWWWW", "طيار", "飞行员", "{0}"};
constexpr float SecondsBetweenWaysHome = 120;
constexpr int MostStepsHome = 150;

}  // namespace

Routine Journey::CheckScreen(Line line) {
    co_await RealSeconds(line.Number(2, PanelsAtRest));
    const glm::ivec2 own(_game.input.ScreenSize());
    for (const glm::ivec2 size : ScreenSizes) {
        co_await Resize(size.x, size.y);
        NoteFlaws();
        const std::string folder = size == own ? "" : std::to_string(size.x) + "x" + std::to_string(size.y) + "/";
        co_await SavePictureAs(folder + line.Word(1));
    }
    co_await Resize(own.x, own.y);
}

/// Nobody wants to read on in the language that he has given up.
void Journey::OnLanguageChanged() {
    std::set<std::string> words;
    for (const auto& [term, english] : _game.texts.EnglishTexts()) words.merge(ScreenReader::WordsOf(Translate(term)));
    _foreignWords.clear();
    std::ranges::set_difference(_knownWords, words, std::inserter(_foreignWords, _foreignWords.end()));
    _knownWords = std::move(words);
}

/// The journey goes on, so that one run shows them all.
void Journey::NoteFlaws() {
    const glm::ivec2 size(_game.input.ScreenSize());
    for (const std::string& flaw : ScreenReader(_game.world).Flaws(_foreignWords)) {
        std::printf("      FAILED at %dx%d: %s\n", size.x, size.y, flaw.c_str());
        _hasFlaws = true;
    }
}

Routine Journey::Resize(int width, int height) {
    if (_game.window) _game.window->Resize(width, height);
    _game.input.Resize(Vector2(width, height));
    co_await NextFrame();
    co_await NextFrame();
}

Routine Journey::PlayByChance(Line line) {
    _chance.Seed(std::uint64_t(line.Number(1, 1)));
    _ignoresQuitting = true;
    const float end = Time::UnscaledNow() + line.Number(2, 60);
    float inBattles = 0;
    for (int round = 0; Time::UnscaledNow() < end; ++round) {
        if (round % 2 == 1 && WhyUnreachable("Battle").empty()) {
            co_await Tap(PointOn(*Find("Battle")));
            const bool hurried = std::exchange(_hurries, false);  // the server searches in real time
            const float patienceEnd = Time::UnscaledNow() + Patience;
            co_await Until([&] { return IsInBattle() || Time::UnscaledNow() > patienceEnd; });
            _hurries = hurried;
        }
        const float pause = std::min(end, Time::UnscaledNow() + SecondsBetweenWaysHome);
        while (Time::UnscaledNow() < pause) {
            const float before = Time::UnscaledNow();
            co_await ActByChance();
            co_await CheckLog(line);
            if (IsInBattle()) inBattles += Time::UnscaledNow() - before;
        }
        co_await FindWayHome(line);
    }
    std::printf("      %.0f seconds of it in battles\n", inBattles);
    _ignoresQuitting = false;
}

Routine Journey::ActByChance() {
    const auto share = [this] { return std::to_string(_chance.Value()); };
    const float draw = _chance.Value();
    if (IsInBattle() && WhyUnreachable("No").empty() && draw < 0.98f) {
        co_await Tap(PointOn(*Find("No")));  // or he would leave each battle within seconds
    } else if (draw < 0.6f) {
        co_await PressAnyControl();
    } else if (draw < 0.68f) {
        co_await Tap(Vector2(_chance.Value(), _chance.Value()) * _game.input.ScreenSize());
    } else if (draw < 0.78f) {
        co_await Swipe({0, {"swipe", share(), share(), share(), share(), share()}});
    } else if (draw < 0.86f) {
        co_await HoldKey({0, {"key", "Escape"}});
    } else if (_game.input.IsTextWanted()) {
        _game.input.TypeText(ChanceTexts[_chance.Range(0, int(std::size(ChanceTexts)))]);
    } else {
        co_await HoldKey({0, {"key", EnumToText(ChanceKeys[_chance.Range(0, int(std::size(ChanceKeys)))]), share()}});
    }
    const float haste = _chance.Value();
    co_await RealSeconds(haste * haste * haste);  // mostly at once, while the screen still moves
}

Routine Journey::PressAnyControl() {
    std::vector<Vector2> controls = ScreenReader(_game.world).Controls();
    if (!controls.empty()) co_await Tap(_chance.Element(controls));
}

void Journey::CountWindows() {
    constexpr float NoticeableSeconds = 0.3f;
    Context* root = _game.world.rootContext;
    UiStateManager* panels = root ? root->Resolve<UiStateManagersContainer>().ActualStateManager() : nullptr;
    if (!panels || IsInBattle()) {
        _windows = {};
        return;
    }
    const auto& popups = root->Resolve<UIPopupsManager>();
    const UiPanel open = popups.AnyActivePopups() ? popups.CurrentPopup()->Type : panels->CurrentState();
    if (std::exchange(_windows.panel, open) != open) _windows.seconds = 0;
    const bool wasNoticed = _windows.seconds >= NoticeableSeconds;
    _windows.seconds += Time::UnscaledDelta();
    const bool isInTheWay = open != UiPanel::Undefined && open != UiPanel::Initializing && open != UiPanel::MainMenu;
    if (isInTheWay && !wasNoticed && _windows.seconds >= NoticeableSeconds) ++_windows.count;
}

Routine Journey::CheckWindows(Line line) {
    constexpr float CalmSeconds = 4;
    co_await Await(Patience, [this] { return _windows.panel == UiPanel::MainMenu ? "" : "He isn't on the hub"; });
    co_await RealSeconds(CalmSeconds);
    if (_windows.panel != UiPanel::MainMenu) throw InvalidOperationError("One more has opened");
    std::printf("      %d windows\n", _windows.count);
    if (_windows.count > int(line.Number(1, 0))) throw InvalidOperationError("These are too many");
}

/// From wherever chance has led: with Back where that helps, with any button where it doesn't.
Routine Journey::FindWayHome(Line) {
    for (int step = 0; step < MostStepsHome; ++step) {
        Context* root = _game.world.rootContext;
        UiStateManager* panels = root ? root->Resolve<UiStateManagersContainer>().ActualStateManager() : nullptr;
        const bool isAtHub = panels && panels->CurrentState() == UiPanel::MainMenu;
        if (isAtHub && !root->Resolve<UIPopupsManager>().AnyActivePopups()) co_return;
        if (!isAtHub && WhyUnreachable("Yes").empty()) {
            co_await Tap(PointOn(*Find("Yes")));
        } else if (step % 4 == 1 && WhyUnreachable("Back").empty()) {
            co_await Tap(PointOn(*Find("Back")));  // the key rests until the tutorial is over
        } else if (step % 4 == 3) {
            co_await PressAnyControl();
        } else {
            co_await HoldKey({0, {"key", "Escape"}});
        }
        co_await RealSeconds(1);
    }
    co_await SavePictureAs("stuck");
    throw InvalidOperationError("No way leads from here to the hub");
}

}  // namespace Corvane::Falvora
