#include "engine/device/Device.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class Jbridge final : public StandIn {
public:
    Jbridge() {
        Method("GetModuleVersion", [] { return std::string("4.20.1-release"); });
        Method("ShowStatusBar", [] { engine::Device().ShowsStatusBar = true; });
        Method("HideStatusBar", [] { engine::Device().ShowsStatusBar = false; });
        Method("isStreamMute", [this](int) { return Answers()["volume"].Whole(7) == 0; });
        Method("getStreamVolume", [this](int) { return static_cast<int>(Answers()["volume"].Whole(7)); });
    }
};

std::unique_ptr<engine::Plugin> MakeJbridge() {
    return std::make_unique<Jbridge>();
}

}  // namespace platform::standins
