#pragma once

#include "engine/base/Event.h"

#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <unordered_set>
#include <vector>

namespace engine {

enum class LogKind { Info, Warning, Error };

/// The log, which people read. Any thread may write to it.
class Logger {
public:
    Logger();

    void Info(std::string_view text) { Write(LogKind::Info, text); }
    void Warning(std::string_view text) { Write(LogKind::Warning, text); }
    void Error(std::string_view text) { Write(LogKind::Error, text); }
    /// Logs a text only once while the game runs: for faults that return in every frame.
    void Once(LogKind kind, std::string_view text);
    void Write(LogKind kind, std::string_view text, std::string_view stack = {});

    /// An event for each logged message, with kind, text and stack. It is raised on the main thread; messages
    /// of other threads follow in the next frame.
    engine::Event<LogKind, const std::string&, const std::string&> Message;
    void RaiseWaiting();

    bool Silent = false;  // set by tests that expect errors, so that the terminal stays clean

private:
    struct Entry {
        LogKind Kind;
        std::string Text;
        std::string Stack;
    };
    std::thread::id _main;
    std::mutex _lock;
    std::vector<Entry> _waiting;
    std::unordered_set<std::string> _once;
    bool _isRaising = false;
};

Logger& Log();

}  // namespace engine
