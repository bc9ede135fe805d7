#include "platform/standins/StandIn.h"

namespace platform::standins {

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

std::unique_ptr<engine::Plugin> MakeBuildConfig() {
    return std::make_unique<BuildConfig>();
}

}  // namespace platform::standins
