#include "engine/base/Singletons.h"
#include "platform/standins/FaultWatch.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

/// Reports at the game's next start that it has crashed or hung.
class Crashlytics final : public StandIn {
public:
    Crashlytics() {
        for (const std::string& fault : engine::Singleton<FaultWatch>().TakeNews()) WriteLine(File, fault);
        Method("LogToFirebase", [](std::string line) { WriteLine(File, "log " + line); });
        Method("SetFirebaseCustomValue",
            [](std::string key, std::string value) { WriteLine(File, "value " + key + "=" + value); });
        Method("LogJbridgeException", [](std::shared_ptr<const engine::BridgeObject> exception) {
            WriteLine(File, engine::Describe(exception));
        });
    }

private:
    static constexpr auto File = "crashes.log";
    void Forget() override { DropLog(File); }
};

std::unique_ptr<engine::Plugin> MakeCrashlytics() {
    return std::make_unique<Crashlytics>();
}

}  // namespace platform::standins
