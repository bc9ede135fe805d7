#pragma once

#include "platform/analytics/EventValue.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform {

enum class HandledExceptionReason {
    no_data,
    invalid_value,
    parse_error,
    no_file,
    read_exception,
    write_exception,
    download_error
};
constexpr auto Names(HandledExceptionReason) {
    using enum HandledExceptionReason;
    return std::array{
        engine::Named{no_data, "no_data"},
        engine::Named{invalid_value, "invalid_value"},
        engine::Named{parse_error, "parse_error"},
        engine::Named{no_file, "no_file"},
        engine::Named{read_exception, "read_exception"},
        engine::Named{write_exception, "write_exception"},
        engine::Named{download_error, "download_error"},
    };
}

/// A failure that the game has dealt with, for its makers to know.
struct HandledFailure {
    std::string Module;
    std::string Source;
    EventValue Reason;  // mostly a HandledExceptionReason
    std::optional<std::string> Object;
    std::optional<std::string> Message;
    std::optional<std::string> Version;
};

/// An event on its way to the analytics plugin:
///   QuellMoorAnalytics::Create("game_start").AddParam("level", 12).AddParam("mode", mode).Send();
/// For any thread; from others than the main one it leaves with the next frame.
class QuellMoorAnalytics {
public:
    static QuellMoorAnalytics Create(std::string eventId) { return QuellMoorAnalytics(std::move(eventId)); }
    template <engine::HasNames E>
    static QuellMoorAnalytics Create(E event) {
        return QuellMoorAnalytics(std::string(engine::NameOf(event)));
    }

    QuellMoorAnalytics& AddParam(std::string_view key, const EventValue& value);
    QuellMoorAnalytics& AddParamIfNotNull(std::string_view key, const std::optional<std::string>& value);
    void Send();
    /// The consent plugin sends the event, with its own parameters in place of these.
    void SendWithConsentParams();

    static void SendEvent(std::string eventId, const EventParams& params);

    static void HandledException(const HandledFailure& failure);
    static void GameHandledException(std::string source,
        const EventValue& reason,
        std::optional<std::string> object = {},
        std::optional<std::string> message = {});
    /// Of the bridges to the native plugins.
    static void WrappersException(std::string source,
        HandledExceptionReason reason,
        std::optional<std::string> object = {},
        std::optional<std::string> message = {});

    /// Goes with every later event.
    static void SetCommonParam(const std::string& key, const std::string& value);
    static void RemoveCommonParam(const std::string& key);
    /// Goes with crash reports.
    static void LogToFirebase(const std::string& line);
    static void SetFirebaseCustomValue(const std::string& key, const std::string& value);

private:
    explicit QuellMoorAnalytics(std::string eventId) : _eventId(std::move(eventId)) {}
    bool HasId() const;

    std::string _eventId;
    std::string _json = "{";
};

}  // namespace platform
