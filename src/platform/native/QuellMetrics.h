#pragma once

#include "engine/base/EnumNames.h"
#include "platform/analytics/EventValue.h"

#include <string>
#include <vector>

namespace platform {

/// For how long the metrics plugin keeps a value.
enum class MetricType { Session, SessionNs, Lifetime };
engine::InCamelCase Names(MetricType);

struct Metric {
    std::string Key;
    EventValue Value;
    MetricType Type = MetricType::Session;
};

/// Named counters and values that the metrics plugin keeps for the makers.
class QuellMetrics {
public:
    static void RegisterMetrics(const std::vector<Metric>& metrics);
    static void UnregisterMetric(const std::string& key);
    static void IncrementMetric(const std::string& key, const EventValue& increment);
    static void SetMetric(const std::string& key, const EventValue& value);
    static void ResetMetrics();
};

/// Whether the device has downloaded a newer version of the game.
class InAppUpdate {
public:
    static bool IsUpdateReadyToInstall();
    static bool TryToInstallUpdate();  // returns whether the update has begun
};

}  // namespace platform
