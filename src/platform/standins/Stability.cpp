#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "platform/standins/StandIn.h"
#include "platform/standins/StandIns.h"

namespace platform {

namespace {

using engine::Json;

class Stability final : public StandIn {
public:
    Stability() {
        Method("GetAvailableDiskMemoryBytes", [this] {
            if (const Json* bytes = Answers().Find("freeBytes")) return std::int64_t{bytes->Whole()};
            return static_cast<std::int64_t>(engine::Files().FreeBytes(engine::Paths().Persistent));
        });
    }
};

}  // namespace

std::unique_ptr<engine::Plugin> MakeStability() {
    return std::make_unique<Stability>();
}

}  // namespace platform
