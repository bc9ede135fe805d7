#include "platform/native/QuellMetrics.h"

#include "engine/data/Json.h"
#include "platform/native/AndroidInvoker.h"

namespace platform {

namespace {

using engine::Json;

/// The plugin stores flags as numbers.
Json Stored(const EventValue& value) {
    const Json json = Json::Parse(value.Json()).ValueOr({});
    return json.IsBool() ? Json(json.Bool() ? 1 : 0) : json;
}

std::string PlainText(const EventValue& value) {
    const Json json = Stored(value);
    return json.IsText() ? json.Text() : json.Write();
}

const char* KindOf(const EventValue& value) {
    return value.IsFraction() ? "Float" : Stored(value).IsText() ? "String" : "Int";
}

}  // namespace

void QuellMetrics::RegisterMetrics(const std::vector<Metric>& metrics) {
    Json list{Json::List()};
    for (const Metric& metric : metrics) {
        Json& entry = list.Append(Json::Object());
        entry.Set("key", metric.Key);
        entry.Set("value", Stored(metric.Value));
        entry.Set("ttl", engine::NameOf(metric.Type));
        entry.Set("type", KindOf(metric.Value));
    }
    AndroidInvoker::CallStatic(AndroidModule::MetricsPlugin, "RegisterMetrics", list.Write());
}

void QuellMetrics::UnregisterMetric(const std::string& key) {
    AndroidInvoker::CallStatic(AndroidModule::MetricsPlugin, "UnregisterMetric", key);
}

void QuellMetrics::IncrementMetric(const std::string& key, const EventValue& increment) {
    AndroidInvoker::CallStatic(AndroidModule::MetricsPlugin, "IncMetric", key, PlainText(increment));
}

void QuellMetrics::SetMetric(const std::string& key, const EventValue& value) {
    AndroidInvoker::CallStatic(AndroidModule::MetricsPlugin, "SetMetric", key, PlainText(value));
}

void QuellMetrics::ResetMetrics() {
    AndroidInvoker::CallStatic(AndroidModule::MetricsPlugin, "ResetMetrics");
}

bool InAppUpdate::IsUpdateReadyToInstall() {
    return AndroidInvoker::CallStatic<bool>(AndroidModule::AppUpdatePlugin, "IsUpdateReadyToInstall");
}

bool InAppUpdate::TryToInstallUpdate() {
    return AndroidInvoker::CallStatic<bool>(AndroidModule::AppUpdatePlugin, "InstallUpdate");
}

}  // namespace platform
