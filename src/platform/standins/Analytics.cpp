#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "platform/standins/StandIn.h"

#include <map>

namespace platform::standins {

/// Writes each event with its time and parameters to a readable log, if the player allows it.
class Analytics final : public StandIn {
public:
    Analytics() {
        Method("AnalyticsSendEvent", [this](std::string id, std::string json) {
            if (!engine::Singleton<AmongPlugins>().HasConsent()) return;
            std::string line = id;
            auto read = Json::Parse(json);
            if (!read) engine::Log().Error("the event " + id + " can't be read: " + read.Fault());
            const Json params = std::move(read).ValueOr({});
            for (const auto& [name, value] : params.Members()) line += " " + name + "=" + value.Write();
            for (const auto& [name, value] : _common) line += " " + name + "=" + value;
            WriteLine(File, line);
        });
        Method("AnalyticsSetProperty", [this](std::string key, std::string value) { _common[key] = value; });
        Method("AnalyticsRemoveProperty", [this](std::string key) { _common.erase(key); });
    }

private:
    static constexpr auto File = "events.log";
    void Forget() override { DropLog(File); }

    std::map<std::string, std::string> _common;
};

std::unique_ptr<engine::Plugin> MakeAnalytics() {
    return std::make_unique<Analytics>();
}

}  // namespace platform::standins
