#include "core/RegisterTypes.h"

#include "core/localization/Language.h"
#include "core/localization/TextTable.h"
#include "core/runtime/CoreDeviceOrientationManager.h"
#include "core/runtime/SafeAreaAnchors.h"
#include "engine/data/Types.h"
#include "engine/scene/Node.h"

namespace core {

void RegisterTypes() {
    engine::Types().Add<CoreDeviceOrientationManager>("CoreDeviceOrientationManager");
    engine::Types().Add<SafeAreaAnchors>("SafeAreaAnchors");
    engine::Types().Add<Languages>("Languages");
    StartTextTables();
}

}  // namespace core
