#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"
#include "core/UiPanel.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "game/GameWorld.h"

namespace Corvane::Falvora {

struct Options;

/// Runs with the wall's clock, or in steps of its own when a journey is in a hurry.
class JourneyClock : public IClock {
public:
    double Seconds() override;
    std::int64_t UnixTicks() override { return SystemClock().UnixTicks(); }

    bool isFast = false;

private:
    double _seconds = 0, _lastReal = -1;
};

/// Plays the game from a text file as a person would, one step a line:
///
///     assets FOLDER                    more scenes and templates, from the folder in which the game was started
///     scene PATH                       loads a scene
///     panel NAME [20]                  waits so many seconds until that panel is open
///     press OBJECT                     with a finger, where the object is on the screen
///     follow                           presses where the tutorial points
///     type OBJECT "text"
///     key NAME [seconds]               A, Space, Escape ...
///     tilt                             the device can feel tilt from now on; the keys J, L, I and K lean it
///     swipe x1 y1 x2 y2 [seconds]      in fractions of the screen, from its lower left corner
///     command NAME                     to the server: TestMatch, TestFinish; it needs `--test-commands on`
///     server stops                     tools/play-journey ends the server, and brings it back with `server starts`
///     wealth note                      and later `wealth grown`: the player has more money and experience; or
///                                      `wealth 700`: he has exactly so many credits more
///     balances                         the credits, gold and event points on the screen are what the server has in
///                                      its books; it needs `--test-commands on`
///     wait 2
///     text OBJECT "expected"           what a player reads there
///     see OBJECT                       it can be seen on the screen
///     gone OBJECT
///     stored KEY NUMBER                the device keeps that whole number among its settings
///     view 0 900 -3000 [10 180]        from there, so many degrees down and to the right; the interface is hidden
///     picture NAME                     into the folder of pictures
///     screen NAME [0.8]                after so many seconds, a picture in each of four sizes; fails where a text
///                                      outgrows its place or lies on another, or something leaves the screen
///     chance SEED SECONDS              presses, swipes and types at random; no error may come, and a way to the hub
///     home                             to the hub, past whatever stands in the way
///     windows 4                        no more than so many panels and popups have stood between the last battle and
///                                      the hub, on which nothing more opens
///     icon MODEL                       the same of a model alone, with nothing behind it
///     noerrors                         none in the log so far
///     pace fast                        game time runs as fast as the machine can; `pace real` again
///     graphics High                    Low, Medium or High, for the scenes that are loaded from now on
///     frames 60                        draws so many seconds of the game at 30 frames each, as fast as it can, and
///                                      prints the median, the 95th percentile and the worst time of a frame
///     memory [400]                     prints the megabytes that the game holds, and fails if they are more
///     repeat 20                        the steps from here to `again`, so many times
///
/// And in a battle:
///
///     autopilot on                     a computer pilot flies the player's aircraft, until `autopilot off`
///     kill GunKill [60]                waits so many seconds for somebody's death of that KillType
///     lock [60]                        offline: keeps an enemy before the player's nose until his missiles have it
///     threat [60]                      offline: an enemy's missile comes from behind. After either of the two,
///                                      those who take part come to no harm
///     shootdown                        the player's gun destroys an enemy's aircraft, wherever it is
///     crash                            the player's aircraft, if he has one, is destroyed
///     flies Finch                      the player sits in that aircraft
///     clock 3                          so many seconds remain of an offline battle
///
/// `text`, `see`, `gone` and `balances` may take five seconds to come true, or as many as their last word says. Off
/// screen and at the fast pace nothing is drawn but the pictures. Lines that begin with # are notes; `needs` and
/// `restart` belong to tools/play-journey, which tells of them. A term without a text fails every journey. A step that
/// fails leaves the picture "failed".
///
/// After a change of the language `picture` does so, too, and both fail where a text stays in the old one.
///
/// With `--language` the same steps look at a translation: `text` then takes that of the expected words, or any text
/// with the same digits where they are put together, and `picture` checks the screen as `screen` does.
class Journey : public Tracked {
public:
    static constexpr int MostWidth = 2400, MostHeight = 1080;  // of the screens that it tries

    /// `log` holds what was logged since the start of the game.
    Journey(GameWorld& game, JourneyClock& clock, const LogCapture& log, const Options& options);

    /// After each frame, while its picture can still be read.
    void AfterFrame();
    bool IsDone() const { return _isDone; }
    bool HasFailed() const { return _hasFailed || _hasFlaws; }

private:
    struct Line {
        int number;
        std::vector<std::string> words;

        const std::string& Word(std::size_t index) const;
        float Number(std::size_t index, float standard) const;
    };
    struct Wealth {
        int money = 0;
        std::pair<int, int> levelAndExperience;
    };
    static constexpr float Patience = 5;  // seconds

    void Read(const std::filesystem::path& file);
    Routine Run();
    Routine Do(Line line);

    Routine AddAssets(Line line);
    Routine LoadScene(Line line);
    Routine SetPace(Line line);
    Routine SendCommand(Line line);
    Routine LeaveToScript(Line line);
    Routine CheckWealth(Line line);
    Routine AwaitBalances(Line line);
    Routine Wait(Line line);
    Routine AwaitPanel(Line line);
    Routine AwaitText(Line line);
    Routine AwaitSeen(Line line);
    Routine AwaitGone(Line line);
    Routine AwaitStored(Line line);
    Routine CheckLog(Line line);
    Routine Press(Line line);
    Routine FollowPointer(Line line);
    Routine TypeText(Line line);
    Routine HoldKey(Line line);
    Routine Swipe(Line line);
    Routine SimulateTilt(Line line);
    Routine LookFrom(Line line);
    Routine TakePicture(Line line);
    Routine TakeIcon(Line line);
    Routine CheckScreen(Line line);
    Routine PlayByChance(Line line);
    Routine FindWayHome(Line line);
    Routine CheckWindows(Line line);
    Routine SetGraphicsLevel(Line line);
    Routine MeasureFrames(Line line);
    Routine MeasureMemory(Line line);

    Routine SwitchAutopilot(Line line);
    Routine AwaitKill(Line line);
    Routine AwaitLock(Line line);
    Routine Threaten(Line line);
    Routine ShootDown(Line line);
    Routine Crash(Line line);
    Routine CheckAircraft(Line line);
    Routine SetClock(Line line);
    bool IsInBattle() const;
    /// Throws InvalidOperationError outside of a battle.
    Context& BattleContext() const;

    Routine Await(float seconds, std::function<std::string()> whatIsMissing);
    Routine Tap(Vector2 point);
    Routine Resize(int width, int height);
    Routine ActByChance();
    Routine PressAnyControl();
    Routine Expose();
    Routine SavePictureAs(std::string name);
    void NoteFlaws();
    void OnLanguageChanged();
    void CountWindows();
    void DrawIfWatched();
    bool IsSigningIn() const;
    void Fail(std::string_view reason);

    SceneObject* Find(std::string_view name) const;
    std::string WhyUnseen(std::string_view name) const;
    std::string WhyUnreachable(std::string_view name) const;
    std::string WhyNotShown(const Json& balances) const;
    Vector2 PointOn(SceneObject& object) const;

    GameWorld& _game;
    JourneyClock& _clock;
    std::filesystem::path _pictures;
    bool _isTranslated;
    std::set<std::string> _knownWords, _foreignWords;  // of the player's language, and only of the one before
    std::vector<Line> _lines;
    Wealth _wealth;  // as it was noted
    struct {
        UiPanel panel = UiPanel::Undefined;  // that is open
        float seconds = 0;
        int count = 0;  // since the last battle
    } _windows;
    bool _wantsPicture = false;
    std::unique_ptr<Texture> _picture;  // the last one
    const LogCapture& _log;
    std::size_t _linesRead = 0;  // of the log: an exception there ends the journey
    Random _chance;
    bool _hurries = false, _ignoresQuitting = false;
    bool _isDone = false, _hasFailed = false, _hasFlaws = false;
};

}  // namespace Corvane::Falvora
