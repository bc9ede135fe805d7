#include "platform/native/QuellCrashlytics.h"

#include "core/data/FailureReports.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/run/App.h"
#include "platform/native/AndroidInvoker.h"

#include <exception>
#include <string_view>
#include <utility>

namespace platform {

namespace {

std::string Written(const std::vector<StackFrame>& stack) {
    std::string lines;
    for (const StackFrame& frame : stack) lines += frame.Class + "." + frame.Method + " ()\n";
    return lines;
}

/// Turns the text "where: what" into the name and the reason of an exception.
std::string Described(const std::string& text, const std::string& stack) {
    const std::size_t colon = text.find(':');
    const bool hasName = colon != text.npos;
    const std::string_view name =
        hasName ? engine::Trim(std::string_view(text).substr(0, colon)) : "Exception";
    const std::string_view reason = engine::Trim(std::string_view(text).substr(hasName ? colon + 1 : 0));
    return engine::Format("{0} : {1}. {2}", name, reason, stack);
}

}  // namespace

QuellCrashlytics::QuellCrashlytics() {
    constexpr auto settings = "settings/crash_reports";
    // Exceptions must be reported even if the settings for crash reports are missing.
    if (engine::Assets().Exists(std::string(settings) + ".xml")) {
        _settings = *engine::Assets().Get<CrashReportSettings>(settings);
    }
    engine::App::Current().Failed.Add(*this, [this](const std::string& where, const std::string& text) {
        LogException(where + ": " + text, ThrownStack());
    });
    if (!_settings.ErrorAsNonFatal) return;
    engine::Log().Message.Add(
        *this, [this](engine::LogKind kind, const std::string& text, const std::string&) {
            // Exceptions are logged, too, but they have already been reported with their stack.
            const bool isException = std::current_exception() != nullptr;
            if (kind == engine::LogKind::Error && !isException) LogException(text, {});
        });
}

void QuellCrashlytics::LogException(const std::string& text, const std::vector<StackFrame>& stack) {
    // Bytes that identify a fault; the rest of its text may contain changing numbers or names.
    constexpr std::size_t telling = 100;
    const std::string lines = Written(stack);
    const int count = ++_seen[(lines.empty() ? text : lines).substr(0, telling)];
    if (count > 1 && count != _settings.SpamCount) return;
    const auto make = [](const char* type, std::vector<engine::BridgeValue> parts) {
        return std::make_shared<const engine::BridgeObject>(engine::BridgeObject{type, std::move(parts)});
    };
    const std::string told = core::WithoutLogin(count > 1 ? "[spam] " + text : text);
    std::vector<engine::BridgeValue> parts{Described(told, lines)};
    for (const StackFrame& frame : stack) {
        // The plugin wants a file name for each function of the stack. It isn't known, so the plugin gets the
        // name of the class instead.
        parts.push_back(make("java/lang/StackTraceElement", {frame.Class, frame.Method, frame.Class, 0}));
    }
    AndroidInvoker::CallStatic(
        AndroidModule::Crashlytics, "LogJbridgeException", make("java/lang/Exception", std::move(parts)));
}

}  // namespace platform
