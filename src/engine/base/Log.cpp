/*
 * Writes log lines to stderr and passes them to registered listeners. The logging functions all
 * end in Tell, which prints the line if its level is high enough and then calls the listeners,
 * under one mutex that registration and removal take as well. A Listening keeps its function
 * registered for as long as it lives; LogCapture uses one to collect lines.
 */
#include "engine/base/Log.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <mutex>

namespace Kite {

namespace {

struct ListenerEntry {
    int id;
    Log::Listener call;
    bool busy = false;
    bool ended = false;
};

struct LogState {
    // Recursive, because a listener is called with the lock held and may itself log, or start or
    // end a Listening.
    std::recursive_mutex mutex;
    std::vector<std::shared_ptr<ListenerEntry>> listeners;
    int nextId = 1;
    LogLevel lowestShown = LogLevel::Information;
};

LogState& State() {
    static LogState* state = new LogState;  // outlives every static that may still log
    return *state;
}

// Indexed by the level's number, so the order must match LogLevel.
constexpr const char* LevelMarks[] = {"", "warning: ", "error: "};

}  // namespace

namespace Log {

void Information(std::string_view text) {
    Write(LogLevel::Information, text);
}
void Warning(std::string_view text) {
    Write(LogLevel::Warning, text);
}
void Error(std::string_view text) {
    Write(LogLevel::Error, text);
}

static void Tell(LogLevel level, std::string_view text, bool isException) {
    LogState& state = State();
    std::lock_guard lock(state.mutex);
    if (level >= state.lowestShown) {
        std::fprintf(stderr, "%s%.*s\n", LevelMarks[int(level)], int(text.size()), text.data());
    }
    // The lowest level shown limits stderr only; listeners get lower levels too.
    if (state.listeners.empty()) return;

    LogLine line{level, std::string(text), isException};
    // The copy keeps the loop and its entries valid when a listener adds or removes others; the
    // ended flag stops calls to one removed during this round.
    auto listeners = state.listeners;
    for (auto& listener : listeners) {
        if (listener->busy || listener->ended) continue;
        // A listener that logs isn't called for its own line, which could recurse without end; the
        // others still get it.
        listener->busy = true;
        try {
            listener->call(line);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "error: a listener of the log failed: %s\n", error.what());
        }
        listener->busy = false;
    }
}

void Write(LogLevel level, std::string_view text) {
    Tell(level, text, false);
}
void Exception(std::string_view text) {
    Tell(LogLevel::Error, text, true);
}

Listening::Listening(Listener listener) {
    LogState& state = State();
    std::lock_guard lock(state.mutex);
    _id = state.nextId++;
    state.listeners.push_back(std::make_shared<ListenerEntry>(_id, std::move(listener)));
}

Listening::~Listening() {
    LogState& state = State();
    // Waits for a round that another thread is running, so the listener isn't called by it after
    // this destructor.
    std::lock_guard lock(state.mutex);
    std::erase_if(state.listeners, [this](const auto& entry) {
        if (entry->id != _id) return false;
        entry->ended = true;
        return true;
    });
}

void ShowFrom(LogLevel lowest) {
    LogState& state = State();
    std::lock_guard lock(state.mutex);
    state.lowestShown = lowest;
}

}  // namespace Log

// The listener keeps this object's address, so the object must stay where it was built.
LogCapture::LogCapture() : _listening([this](const LogLine& line) { _lines.push_back(line); }) {}

bool LogCapture::Has(LogLevel level, std::string_view part) const {
    return std::any_of(_lines.begin(), _lines.end(), [&](const LogLine& line) {
        return line.level == level && line.text.find(part) != std::string::npos;
    });
}

int LogCapture::Count(LogLevel level) const {
    return int(std::count_if(_lines.begin(), _lines.end(), [&](const LogLine& line) { return line.level == level; }));
}

}  // namespace Kite
