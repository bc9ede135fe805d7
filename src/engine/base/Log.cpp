#include "engine/base/Log.h"

#include "engine/base/Singletons.h"

#include <cstdio>
#include <utility>

namespace engine {

Logger& Log() {
    return Singleton<Logger>();
}

Logger::Logger() : _main(std::this_thread::get_id()) {}

void Logger::Once(LogKind kind, std::string_view text) {
    {
        const std::lock_guard guard(_lock);
        if (!_once.emplace(text).second) return;
    }
    Write(kind, text);
}

void Logger::Write(LogKind kind, std::string_view text, std::string_view stack) {
    static constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    {
        const std::lock_guard guard(_lock);
        if (!Silent) {
            std::fprintf(stderr,
                "%s%.*s\n",
                prefixes[static_cast<int>(kind)],
                static_cast<int>(text.size()),
                text.data());
        }
        _waiting.push_back({kind, std::string(text), std::string(stack)});
        // Messages wait here for the next frame. Their number has a limit, in case no frame comes.
        if (_waiting.size() > 10'000) _waiting.erase(_waiting.begin());
    }
    if (std::this_thread::get_id() == _main) RaiseWaiting();
}

void Logger::RaiseWaiting() {
    if (_isRaising) return;  // a subscriber of the log has logged something; the loop below reports that, too
    _isRaising = true;
    while (true) {
        std::vector<Entry> entries;
        {
            const std::lock_guard guard(_lock);
            entries = std::exchange(_waiting, {});
        }
        if (entries.empty()) break;
        for (const Entry& entry : entries) Message.Raise(entry.Kind, entry.Text, entry.Stack);
    }
    _isRaising = false;
}

}  // namespace engine
