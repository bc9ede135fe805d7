#pragma once

#include "core/data/FailureReports.h"
#include "platform/analytics/EventValue.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform {

using core::FailureReports;
using core::HandledExceptionReason;

/// An event for the analytics plugin:
///   QuellMoorAnalytics::Create("game_start").AddParam("level", 12).AddParam("mode", mode).Send();
/// For any thread. Events of other threads than the main one are sent in the next frame.
class QuellMoorAnalytics {
public:
    static QuellMoorAnalytics Create(std::string eventId) { return QuellMoorAnalytics(std::move(eventId)); }
    template <engine::HasNames E>
    static QuellMoorAnalytics Create(E event) {
        return QuellMoorAnalytics(std::string(engine::NameOf(event)));
    }

    QuellMoorAnalytics& AddParam(std::string_view key, const EventValue& value);
    QuellMoorAnalytics& AddParamIfNotNull(std::string_view key, const std::optional<std::string>& value);
    /// Adds a value that is JSON already. An empty text becomes an empty object.
    QuellMoorAnalytics& AddJson(std::string_view key, std::string_view json);
    void Send();
    /// Sends the event through the consent plugin, which replaces the parameters by its own ones.
    void SendWithConsentParams();

    static void SendEvent(std::string eventId, const EventParams& params);

    /// Adds a parameter to every later event.
    static void SetCommonParam(const std::string& key, const std::string& value);
    static void RemoveCommonParam(const std::string& key);
    /// Adds a line or a named value to crash reports.
    static void LogToFirebase(const std::string& line);
    static void SetFirebaseCustomValue(const std::string& key, const std::string& value);

private:
    explicit QuellMoorAnalytics(std::string eventId) : _eventId(std::move(eventId)) {}
    bool HasId() const;
    QuellMoorAnalytics& Add(std::string_view key, std::string_view json, const char* caller);

    std::string _eventId;
    std::string _json = "{";
};

}  // namespace platform
