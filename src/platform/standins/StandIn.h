#pragma once

#include "engine/base/Event.h"
#include "engine/data/Files.h"
#include "engine/plugins/Bridge.h"

#include <functional>
#include <memory>
#include <string>

namespace platform {

/// A native plugin as a desktop has it. Its answers come from `assets/standins/<Class>.json`; a script or a
/// test may exchange any of them. The member `delays` says by message how many seconds it takes to come, or
/// "never": real plugins are late, silent and out of order, too.
class StandIn : public engine::Plugin {
public:
    StandIn();

protected:
    using Json = engine::Json;

    /// Sends a message to the game, after its delay.
    void Tell(const std::string& message, const std::string& data);
    void Tell(const std::string& message, const Json& data) { Tell(message, data.Write()); }
    void TellState(const std::string& message, std::string_view state);
    void Later(double seconds, std::function<void()> action);

    /// What the plugin keeps between two starts of the game.
    Json& Memory();
    void Remember();
    /// The player has deleted their data, and is a new one from now on.
    virtual void Forget();

    /// Adds a line with its time to a log beside the game's files.
    static void WriteLine(const char* file, const std::string& line);
    static void DropLog(const char* file);

private:
    engine::Path MemoryFile() const;

    Json _memory;
    bool _hasMemory = false;
};

/// What the plugins know of one another.
struct AmongPlugins {
    engine::MessageHandler Game;  // where all send their messages
    std::function<bool()> HasConsent = [] { return true; };
    engine::Event<> Forget;  // the player's data are deleted
};

}  // namespace platform
