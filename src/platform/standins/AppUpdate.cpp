#include "platform/standins/StandIn.h"

namespace platform::standins {

class AppUpdate final : public StandIn {
public:
    AppUpdate() {
        Method("IsUpdateReadyToInstall", [this] { return Answers()["isReady"].Bool(); });
        Method("InstallUpdate", [this] { return Answers()["isReady"].Bool(); });
    }
};

std::unique_ptr<engine::Plugin> MakeAppUpdate() {
    return std::make_unique<AppUpdate>();
}

}  // namespace platform::standins
