#include "services/RegisterTypes.h"

#include "engine/data/Types.h"
#include "services/overlay/GlobalFade.h"
#include "services/overlay/InputLocker.h"

namespace services {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<GlobalFade>("GlobalFade");
    types.Add<InputLocker>("InputLocker");
}

}  // namespace services
