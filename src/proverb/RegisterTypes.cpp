#include "proverb/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "proverb/ProverbData.h"
#include "proverb/ProverbWindow.h"

namespace proverb {

void RegisterTypes() {
    engine::Types().Add<ProverbSettings, ProverbWindow>();
    core::KnownRecords().Add<ProverbData>();
}

}  // namespace proverb
