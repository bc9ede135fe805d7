#include "engine/plugins/Bridge.h"

#include "engine/base/Guarded.h"
#include "engine/base/Singletons.h"
#include "engine/plugins/Notifications.h"
#include "engine/run/Frame.h"

namespace engine {

PluginBridge& Bridge() {
    return Singleton<PluginBridge>();
}

BridgeValue BridgeClass::CallWith(std::string_view method, std::vector<BridgeValue> arguments) const {
    constexpr std::size_t kept = 1000;
    auto& calls = Bridge()._calls;
    if (calls.size() == kept) calls.pop_front();
    calls.push_back({_plugin->Name(), std::string(method), arguments});
    return _plugin->Call(method, arguments);
}

Plugin& PluginBridge::Add(std::string className, std::unique_ptr<Plugin> plugin) {
    plugin->_name = className;
    auto& place = _plugins[std::move(className)];
    place = std::move(plugin);
    return *place;
}

BridgeClass PluginBridge::Open(std::string_view className) {
    if (Plugin* plugin = Find(className)) return BridgeClass(*plugin);
    throw BridgeError("there is no plugin " + std::string(className));
}

Plugin* PluginBridge::Find(std::string_view className) {
    const auto found = _plugins.find(className);
    return found == _plugins.end() ? nullptr : found->second.get();
}

void PluginBridge::Send(const MessageHandler& to, std::string message, std::string data) {
    {
        const std::lock_guard guard(_lock);
        _sent.push_back({to, std::move(message), std::move(data)});
    }
    Frames().Wake();
}

bool PluginBridge::HasMessages() {
    const std::lock_guard guard(_lock);
    return !_sent.empty() || !_due.empty();
}

void PluginBridge::SealFrame() {
    const std::lock_guard guard(_lock);
    std::ranges::move(_sent, std::back_inserter(_due));
    _sent.clear();
}

void PluginBridge::Deliver() {
    std::vector<Message> due;
    {
        const std::lock_guard guard(_lock);
        due.swap(_due);
    }
    for (const Message& message : due) {
        Guarded("message " + message.Name, [&] { (*message.To)(message.Name, message.Data); });
    }
}

void StartPlugins() {
    Frames().Attach(
        Step::Begin,
        "plugin messages",
        [] { Bridge().Deliver(); },
        [] { return Bridge().HasMessages() ? 0 : Forever; });
    Frames().Attach(
        Step::Free, "plugin messages", [] { Bridge().SealFrame(); }, Follows);
    Frames().Attach(
        Step::Begin,
        "notifications",
        [] { (void)Notifications().TakeDue(); },
        [] { return Notifications().SecondsToNext(); });
}

}  // namespace engine
