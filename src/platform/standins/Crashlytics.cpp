#include "engine/base/Services.h"
#include "platform/standins/FaultWatch.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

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

std::unique_ptr<engine::Plugin> MakeCrashlytics() {
    return std::make_unique<Crashlytics>();
}

}  // namespace platform::standins
