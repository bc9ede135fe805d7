#include "platform/analytics/QuellMoorAnalytics.h"

#include "engine/data/Json.h"
#include "engine/run/Posted.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"

namespace platform {

namespace {

template <class... A>
void Tell(AndroidModule module, const char* method, const A&... arguments) {
    engine::RunOnMain([=] { AndroidInvoker::CallStatic(module, method, arguments...); });
}

void ReportEmpty(const char* what, const char* caller) {
    WrapperFailures.Report("analytic",
        HandledExceptionReason::invalid_value,
        {},
        std::string(what) + " is empty, caller: " + caller);
}

}  // namespace

QuellMoorAnalytics& QuellMoorAnalytics::Add(std::string_view key, std::string_view json, const char* caller) {
    if (key.empty()) {
        ReportEmpty("key", caller);
        return *this;
    }
    if (_json.size() > 1) _json += ',';
    _json.append(engine::JsonQuote(key)).append(":").append(json);
    return *this;
}

QuellMoorAnalytics& QuellMoorAnalytics::AddParam(std::string_view key, const EventValue& value) {
    return Add(key, value.Json(), "AddParam");
}

QuellMoorAnalytics& QuellMoorAnalytics::AddJson(std::string_view key, std::string_view json) {
    return Add(key, json.empty() ? "{}" : json, "AddJson");
}

QuellMoorAnalytics& QuellMoorAnalytics::AddParamIfNotNull(
    std::string_view key, const std::optional<std::string>& value) {
    return value ? AddParam(key, *value) : *this;
}

bool QuellMoorAnalytics::HasId() const {
    if (_eventId.empty()) ReportEmpty("event_id", "SendEvent");
    return !_eventId.empty();
}

void QuellMoorAnalytics::Send() {
    if (HasId()) Tell(AndroidModule::Analytics, "AnalyticsSendEvent", _eventId, _json + "}");
}

void QuellMoorAnalytics::SendWithConsentParams() {
    if (HasId()) Tell(AndroidModule::Consent, "SendEventWithConsentParams", _eventId);
}

void QuellMoorAnalytics::SendEvent(std::string eventId, const EventParams& params) {
    QuellMoorAnalytics event(std::move(eventId));
    for (const auto& [key, value] : params) event.AddParam(key, value);
    event.Send();
}

void QuellMoorAnalytics::SetCommonParam(const std::string& key, const std::string& value) {
    Tell(AndroidModule::Analytics, "AnalyticsSetProperty", key, value);
}

void QuellMoorAnalytics::RemoveCommonParam(const std::string& key) {
    Tell(AndroidModule::Analytics, "AnalyticsRemoveProperty", key);
}

void QuellMoorAnalytics::LogToFirebase(const std::string& line) {
    Tell(AndroidModule::Crashlytics, "LogToFirebase", line);
}

void QuellMoorAnalytics::SetFirebaseCustomValue(const std::string& key, const std::string& value) {
    Tell(AndroidModule::Crashlytics, "SetFirebaseCustomValue", key, value);
}

}  // namespace platform
