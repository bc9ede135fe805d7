#pragma once

#include "engine/plugins/Plugin.h"

#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A native plugin, found by its class name. Each call waits until the plugin's method returns. Results that
/// take longer arrive later as messages.
class BridgeClass {
public:
    /// Calls a method. R is void, bool, int, std::int64_t, float, std::string, or std::optional<std::string>
    /// if the plugin may return none. Arguments can be any of these, a message handler or an object.
    template <class R, class... A>
    R Call(std::string_view method, A&&... arguments) const {
        return FromBridge<R>(CallWith(method, {BridgeValue(ToBridge(std::forward<A>(arguments)))...}));
    }
    BridgeValue CallWith(std::string_view method, std::vector<BridgeValue> arguments) const;
    template <class R>
    R Field(std::string_view name) const {
        return FromBridge<R>(_plugin->Field(name));
    }

private:
    friend class PluginBridge;
    explicit BridgeClass(Plugin& plugin) : _plugin(&plugin) {}
    Plugin* _plugin;
};

struct BridgeCall {
    std::string Class;
    std::string Method;
    std::vector<BridgeValue> Arguments;
};

/// Finds native plugins by their class names. On a desktop, stand-ins for them are registered here.
class PluginBridge {
public:
    /// Adds a plugin. It replaces an older one of the same name, whose `BridgeClass` objects must not be used
    /// any more.
    Plugin& Add(std::string className, std::unique_ptr<Plugin> plugin);
    /// Finds a plugin by its class name. Throws `BridgeError` if there is none.
    BridgeClass Open(std::string_view className);
    Plugin* Find(std::string_view className);

    /// The last calls of the game to plugins, the oldest first.
    const std::deque<BridgeCall>& Calls() const { return _calls; }

    /// Sends a plugin's message to the game. It arrives on the main thread, in a later frame. For any thread.
    void Send(const MessageHandler& to, std::string message, std::string data);

    void SealFrame();  // at the end of a frame: all messages sent until now will arrive in the next one
    void Deliver();
    bool HasMessages();  // whether messages wait for the next frame

private:
    friend class BridgeClass;
    struct Message {
        MessageHandler To;
        std::string Name;
        std::string Data;
    };
    std::map<std::string, std::unique_ptr<Plugin>, std::less<>> _plugins;
    std::deque<BridgeCall> _calls;
    std::mutex _lock;
    std::vector<Message> _sent;
    std::vector<Message> _due;
};

PluginBridge& Bridge();

/// Adds messages and notifications to the frame. Called once at the start.
void StartPlugins();

}  // namespace engine
