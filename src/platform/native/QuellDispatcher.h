#pragma once

#include "core/data/FailureReports.h"
#include "engine/base/Event.h"

#include <map>
#include <string>
#include <string_view>

namespace platform {

/// Receives the messages of native plugins. A message has a name and a text, usually JSON. Messages arrive on
/// the main thread, in any order, and at least one frame after the call that caused them.
class QuellDispatcher {
public:
    static constexpr std::string_view WrapperVersion = "2.13.1";  // of the game's code around the plugins

    QuellDispatcher();  // tells the plugins where to send their messages

    /// Calls a function for each message with this name, as long as the owner lives:
    ///   NativeMessages().Follow(*this, "VConsent", [this](const std::string& data) { ... });
    template <class F>
    engine::Token Follow(const engine::Tracked& owner, std::string_view message, F listener) {
        return _listeners[std::string(message)].Add(owner, std::move(listener));
    }
    const std::string& ModuleVersion() const { return _moduleVersion; }

private:
    void OnMessage(const std::string& message, const std::string& data);

    std::string _moduleVersion;
    std::map<std::string, engine::Event<const std::string&>, std::less<>> _listeners;
};

/// Reports failures in the game's code around the native plugins.
inline constexpr core::FailureReports WrapperFailures("wrapper", QuellDispatcher::WrapperVersion);

/// The game's only receiver of messages from native plugins. It is made at its first use.
QuellDispatcher& NativeMessages();

}  // namespace platform
