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

/// What happened, for people. May be called from any thread.
class Logger {
public:
    Logger();

    void Info(std::string_view text) { Write(LogKind::Info, text); }
    void Warning(std::string_view text) { Write(LogKind::Warning, text); }
    void Error(std::string_view text) { Write(LogKind::Error, text); }
    /// The same text is logged once in a run: for faults that every frame would repeat.
    void Once(LogKind kind, std::string_view text);
    void Write(LogKind kind, std::string_view text, std::string_view stack = {});

    /// Kind, text and stack, on the main thread. Messages of other threads follow with the next frame.
    engine::Event<LogKind, const std::string&, const std::string&> Message;
    void RaiseWaiting();

    bool Silent = false;  // tests that expect errors keep them out of the terminal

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
