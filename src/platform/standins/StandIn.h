#pragma once

#include "engine/base/Event.h"
#include "engine/data/Files.h"
#include "engine/plugins/Bridge.h"

#include <functional>
#include <string>

namespace platform {

/// The desktop's version of a native plugin. Its answers are in `assets/standins/<Class>.json`. A script or a
/// test can change each of them. The member `delays` says for each message how many seconds it takes, or
/// "never": real plugins are also late, silent and out of order.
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

    /// The data that the plugin keeps between two starts of the game.
    Json& Memory();
    void Remember();
    /// Called when the player has deleted all data. From now on this is a new player.
    virtual void Forget();

    /// Adds a line with its time to a log beside the game's files.
    static void WriteLine(const char* file, const std::string& line);
    static void DropLog(const char* file);

private:
    engine::Path MemoryFile() const;

    Json _memory;
    bool _hasMemory = false;
};

/// Data that all plugins share.
struct AmongPlugins {
    engine::MessageHandler Game;  // the receiver of all messages
    std::function<bool()> HasConsent = [] { return true; };
    engine::Event<> Forget;  // raised when the player's data are deleted
};

}  // namespace platform
