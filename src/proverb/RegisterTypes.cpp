#include "proverb/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "proverb/ProverbData.h"
#include "proverb/ProverbWindow.h"

namespace proverb {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<ProverbSettings>("ProverbSettings");
    types.Add<ProverbWindow>("ProverbWindow");
    core::KnownRecords().Add<ProverbData>();
}

}  // namespace proverb
