#include "platform/standins/StandIn.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/run/Routine.h"

namespace platform {

namespace {

engine::Path LogFile(const char* name) {
    return engine::Paths().Persistent.parent_path() / name;
}

void Remove(const engine::Path& file) {
    if (const auto removed = engine::Files().Remove(file); !removed) engine::Log().Error(removed.Fault());
}

}  // namespace

StandIn::StandIn() {
    engine::Singleton<AmongPlugins>().Forget.Add(*this, [this] { Forget(); });
}

void StandIn::Tell(const std::string& message, const std::string& data) {
    const engine::Json& delay = Answers()["delays"][message];
    if (delay.Text() == "never") return;
    const auto send = [message, data] {
        const auto& handler = engine::Singleton<AmongPlugins>().Game;
        if (handler) engine::Bridge().Send(handler, message, data);
    };
    if (delay.Number() <= 0) return send();
    Later(delay.Number(), send);
}

void StandIn::TellState(const std::string& message, std::string_view state) {
    engine::Json data;
    data.Set("state", state);
    Tell(message, data);
}

void StandIn::Later(double seconds, std::function<void()> action) {
    engine::Run(*this, [seconds, action = std::move(action)]() -> engine::Routine {
        co_await engine::RealSeconds(static_cast<float>(seconds));
        action();
    });
}

engine::Path StandIn::MemoryFile() const {
    return engine::Paths().Persistent.parent_path() / "plugins" / (Name() + ".json");
}

engine::Json& StandIn::Memory() {
    if (!_hasMemory) {
        _hasMemory = true;
        if (const auto text = engine::Files().Read(MemoryFile())) {
            _memory = engine::Json::Parse(*text).ValueOr({});
        }
    }
    return _memory;
}

void StandIn::Remember() {
    const auto written = engine::Files().Write(MemoryFile(), _memory.Write(2));
    if (!written) engine::Log().Error(written.Fault());
}

void StandIn::Forget() {
    _hasMemory = true;
    _memory = {};
    Remove(MemoryFile());
}

void StandIn::DropLog(const char* file) {
    Remove(LogFile(file));
}

void StandIn::WriteLine(const char* file, const std::string& line) {
    const auto written = engine::Files().AppendSpare(
        LogFile(file), engine::Clock().UtcNow().Format("yyyy-MM-dd HH:mm:ss ") + line + "\n");
    if (!written) engine::Log().Once(engine::LogKind::Error, written.Fault());
}

}  // namespace platform
