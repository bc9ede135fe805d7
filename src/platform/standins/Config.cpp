#include "engine/device/Device.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// Sends the remote configuration to the game. It is for the present version, unless the stand-in's answers
/// name another one.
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
        data.Set("config", config.IsText() ? config.Text() : config.Write());  // a text is sent as it is
        Tell("VConfigReceived", data);
    }
    void OnAnswers() override {
        if (_isStarted) Send();
    }
    bool _isStarted = false;
};

std::unique_ptr<engine::Plugin> MakeConfig() {
    return std::make_unique<Config>();
}

}  // namespace platform::standins
