#include "platform/native/QuellCrashlytics.h"

#include "engine/run/App.h"
#include "platform/native/AndroidInvoker.h"

namespace platform {

QuellCrashlytics::QuellCrashlytics() {
    engine::App::Current().Failed.Add(*this, [this](const std::string& where, const std::string& text) {
        if (!ErrorAsNonFatal) LogException(where + ": " + text);  // else it comes with the log
    });
    engine::Log().Message.Add(
        *this, [this](engine::LogKind kind, const std::string& text, const std::string&) {
            if (ErrorAsNonFatal && kind == engine::LogKind::Error) LogException(text);
        });
}

void QuellCrashlytics::LogException(const std::string& text) {
    constexpr std::size_t telling = 100;  // what follows may be a number or a name that changes
    const int count = ++_seen[text.substr(0, telling)];
    if (count > 1 && count != SpamCount) return;
    const std::string message = count > 1 ? "[spam] " + text : text;
    const auto exception = std::make_shared<const engine::BridgeObject>(
        engine::BridgeObject{"java/lang/Exception", {engine::BridgeValue(message)}});
    AndroidInvoker::CallStatic(AndroidModule::Crashlytics, "LogJbridgeException", exception);
}

}  // namespace platform
