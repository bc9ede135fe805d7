#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class Stability final : public StandIn {
public:
    Stability() {
        Method("GetAvailableDiskMemoryBytes", [this] {
            if (const Json* bytes = Answers().Find("freeBytes")) return std::int64_t{bytes->Whole()};
            return static_cast<std::int64_t>(engine::Files().FreeBytes(engine::Paths().Persistent));
        });
    }
};

std::unique_ptr<engine::Plugin> MakeStability() {
    return std::make_unique<Stability>();
}

}  // namespace platform::standins
