// The plugins that collect what the game reports and bring what its makers have decided.
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/device/Device.h"
#include "platform/standins/FaultWatch.h"
#include "platform/standins/StandIn.h"
#include "platform/standins/StandIns.h"

#include <map>

namespace platform {

namespace {

using engine::Json;

/// One line an entry, beside the game's files.
void WriteLine(const char* file, const std::string& line) {
    const auto path = engine::Paths().Persistent.parent_path() / file;
    const auto written =
        engine::Files().Append(path, engine::Clock().UtcNow().Format("yyyy-MM-dd HH:mm:ss ") + line + "\n");
    if (!written) engine::Log().Once(engine::LogKind::Error, written.Fault());
}

/// `events.log`: time, event and its parameters, for people to read.
class Analytics final : public StandIn {
public:
    Analytics() {
        Method("AnalyticsSendEvent", [this](std::string id, std::string json) {
            std::string line = id;
            auto read = Json::Parse(json);
            if (!read) engine::Log().Error("the event " + id + " can't be read: " + read.Fault());
            const Json params = std::move(read).ValueOr({});
            for (const auto& [name, value] : params.Members()) line += " " + name + "=" + value.Write();
            for (const auto& [name, value] : _common) line += " " + name + "=" + value;
            WriteLine("events.log", line);
        });
        Method("AnalyticsSetProperty", [this](std::string key, std::string value) { _common[key] = value; });
        Method("AnalyticsRemoveProperty", [this](std::string key) { _common.erase(key); });
    }

private:
    std::map<std::string, std::string> _common;
};

/// `crashes.log`. What ended an earlier run, or made it hang, is reported at the next start.
class Crashlytics final : public StandIn {
public:
    Crashlytics() {
        for (const std::string& fault : engine::Service<FaultWatch>().TakeNews())
            WriteLine("crashes.log", fault);
        Method("LogToFirebase", [](std::string line) { WriteLine("crashes.log", "log " + line); });
        Method("SetFirebaseCustomValue", [](std::string key, std::string value) {
            WriteLine("crashes.log", "value " + key + "=" + value);
        });
        Method("LogJbridgeException", [](std::shared_ptr<const engine::BridgeObject> exception) {
            WriteLine("crashes.log", engine::Describe(exception));
        });
    }
};

/// Brings the configuration for the running version, unless the answers name another.
class Config final : public StandIn {
public:
    Config() {
        Method("ConfigInit", [this] {
            _isStarted = true;
            Send();
        });
    }

private:
    void Send() {
        Json config = Answers()["config"];
        if (config.IsNull()) config = Json::Object();
        if (config.IsObject() && !config.Find("config_app_version")) {
            config.Set("config_app_version", engine::Device().Version());
        }
        Json data;
        data.Set("config", config.IsText() ? config.Text() : config.Write());  // a text goes out as it is
        Tell("VConfigReceived", data);
    }
    void OnAnswers() override {
        if (_isStarted) Send();
    }
    bool _isStarted = false;
};

class AbTest final : public StandIn {
public:
    AbTest() {
        Method("AbTestInit", [this] {
            _isStarted = true;
            Send();
        });
    }

private:
    void Send() {
        const Json& groups = Answers()["groups"];
        Tell("VABTestUpdated", groups.IsNull() ? "{}" : groups.IsText() ? groups.Text() : groups.Write());
    }
    void OnAnswers() override {
        if (_isStarted) Send();
    }
    bool _isStarted = false;
};

/// Keeps counters and values, and writes them down at each change.
class Metrics final : public StandIn {
public:
    Metrics() {
        Method("RegisterMetrics", [this](std::string json) {
            const auto metrics = Json::Parse(json);
            if (!metrics) return engine::Log().Error("the metrics can't be read: " + metrics.Fault());
            for (const Json& metric : metrics->Items()) {
                if (!Memory().Find(metric["key"].Text())) Memory().Set(metric["key"].Text(), metric["value"]);
            }
            Remember();
        });
        Method("UnregisterMetric", [this](std::string key) { Set(key, {}); });
        Method("IncMetric", [this](std::string key, std::string by) {
            Set(key, Memory()[key].Number() + Json::Parse(by).ValueOr({}).Number());
        });
        Method("SetMetric", [this](std::string key, std::string value) { Set(key, std::move(value)); });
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

class AppUpdate final : public StandIn {
public:
    AppUpdate() {
        Method("IsUpdateReadyToInstall", [this] { return Answers()["isReady"].Bool(); });
        Method("InstallUpdate", [this] { return Answers()["isReady"].Bool(); });
    }
};

}  // namespace

std::unique_ptr<engine::Plugin> MakeAnalytics() {
    return std::make_unique<Analytics>();
}
std::unique_ptr<engine::Plugin> MakeCrashlytics() {
    return std::make_unique<Crashlytics>();
}
std::unique_ptr<engine::Plugin> MakeConfig() {
    return std::make_unique<Config>();
}
std::unique_ptr<engine::Plugin> MakeAbTest() {
    return std::make_unique<AbTest>();
}
std::unique_ptr<engine::Plugin> MakeMetrics() {
    return std::make_unique<Metrics>();
}
std::unique_ptr<engine::Plugin> MakeAppUpdate() {
    return std::make_unique<AppUpdate>();
}

}  // namespace platform
