#include "platform/standins/StandIn.h"
#include "platform/standins/StandIns.h"

namespace platform {

namespace {

class AppUpdate final : public StandIn {
public:
    AppUpdate() {
        Method("IsUpdateReadyToInstall", [this] { return Answers()["isReady"].Bool(); });
        Method("InstallUpdate", [this] { return Answers()["isReady"].Bool(); });
    }
};

}  // namespace

std::unique_ptr<engine::Plugin> MakeAppUpdate() {
    return std::make_unique<AppUpdate>();
}

}  // namespace platform
