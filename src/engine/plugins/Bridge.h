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

/// A plugin class found by its name. Calls block and answer at once; what takes time comes as a message.
class BridgeClass {
public:
    /// R is void, bool, int, std::int64_t, float, std::string, or std::optional<std::string> where the plugin
    /// may answer with none. An argument is any of these, a message handler or an object.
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

/// Leads to the native plugins by their class names. On a desktop stand-ins answer there.
class PluginBridge {
public:
    /// A second plugin of that name takes the first one's place; handles to the first are void then.
    Plugin& Add(std::string className, std::unique_ptr<Plugin> plugin);
    /// Throws BridgeError for a class that nobody registered.
    BridgeClass Open(std::string_view className);
    Plugin* Find(std::string_view className);

    /// The latest calls, oldest first: what the game asked of the device.
    const std::deque<BridgeCall>& Calls() const { return _calls; }

    /// Hands a plugin's message to the game: on the main thread, in a later frame. For any thread.
    void Send(const MessageHandler& to, std::string message, std::string data);

    void SealFrame();  // at a frame's end: what was sent up to now is due in the next one
    void Deliver();
    bool HasMessages();  // on their way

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

/// Attaches messages and notifications to the frame. The engine calls it.
void StartPlugins();

}  // namespace engine
