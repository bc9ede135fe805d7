#include "engine/base/Log.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// Keeps counters and values, and saves them at each change.
class Metrics final : public StandIn {
public:
    Metrics() {
        Method("RegisterMetrics", [this](std::string json) {
            const auto metrics = Json::Parse(json);
            if (!metrics) return engine::Log().Error("the metrics can't be read: " + metrics.Fault());
            for (const Json& metric : metrics->Items()) {
                if (Memory()[metric["key"].Text()].IsNull())
                    Memory().Set(metric["key"].Text(), metric["value"]);
            }
            Remember();
        });
        Method("UnregisterMetric", [this](std::string key) { Set(key, {}); });
        Method("IncMetric", [this](std::string key, std::string by) {
            Set(key, Memory()[key].Number() + Json::Parse(by).ValueOr({}).Number());
        });
        Method("SetMetric", [this](std::string key, std::string value) {
            Set(key, Json::Parse(value).ValueOr(value));  // a number can be counted on from there
        });
        Method("ResetMetrics", [this] {
            Memory() = Json::Object();
            Remember();
        });
    }

private:
    void Set(const std::string& key, Json value) {
        Memory().Set(key, std::move(value));
        Remember();
    }
};

std::unique_ptr<engine::Plugin> MakeMetrics() {
    return std::make_unique<Metrics>();
}

}  // namespace platform::standins
