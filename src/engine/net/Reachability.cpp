#include "engine/net/Reachability.h"

#include "engine/base/Services.h"

namespace engine {

namespace {
struct Network {
    Reach Now = Reach::Local;
};
}  // namespace

Reach Reachability() {
    return Service<Network>().Now;
}

void SetReachability(Reach reach) {
    Service<Network>().Now = reach;
}

}  // namespace engine
