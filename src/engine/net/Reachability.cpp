#include "engine/net/Reachability.h"

#include "engine/base/Singletons.h"

namespace engine {

namespace {
struct Network {
    Reach Now = Reach::Local;
};
}  // namespace

Reach Reachability() {
    return Singleton<Network>().Now;
}

void SetReachability(Reach reach) {
    Singleton<Network>().Now = reach;
}

}  // namespace engine
