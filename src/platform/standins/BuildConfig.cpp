#include "platform/standins/StandIn.h"
#include "platform/standins/StandIns.h"

namespace platform {

namespace {

class BuildConfig final : public StandIn {
public:
    BuildConfig() {
#ifdef NDEBUG
        Constant("DEBUG", false);
#else
        Constant("DEBUG", true);
#endif
    }
};

}  // namespace

std::unique_ptr<engine::Plugin> MakeBuildConfig() {
    return std::make_unique<BuildConfig>();
}

}  // namespace platform
