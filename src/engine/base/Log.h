#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Kite {

enum class LogLevel { Information, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
    bool isException = false;
};

/// The one log of the process. Lines go to the terminal and to whoever listens:
/// the journeys and tests read them, analytics reports errors. Any thread may
/// write; listeners are called on the thread that wrote. Never log a secret.
namespace Log {

void Information(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
/// An error that was thrown, and that only the engine caught.
void Exception(std::string_view text);
void Write(LogLevel level, std::string_view text);

using Listener = std::function<void(const LogLine&)>;

/// Listens as long as it lives. A line written by a listener reaches the others, not itself.
class Listening {
public:
    explicit Listening(Listener listener);
    ~Listening();
    Listening(const Listening&) = delete;
    Listening& operator=(const Listening&) = delete;

private:
    int _id;
};

/// Which lines reach the terminal; listeners always get all of them.
void ShowFrom(LogLevel lowest);

}  // namespace Log

/// Collects what is logged while it lives, so that a test can read it.
class LogCapture {
public:
    LogCapture();

    const std::vector<LogLine>& Lines() const { return _lines; }
    bool Has(LogLevel level, std::string_view part) const;
    int Count(LogLevel level) const;
    void Clear() { _lines.clear(); }

private:
    std::vector<LogLine> _lines;
    Log::Listening _listening;
};

}  // namespace Kite
