#include "dailychallenge/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "dailychallenge/DailyChallengeSetup.h"
#include "dailychallenge/ResultStar.h"
#include "dailychallenge/state/DailyRecords.h"
#include "dailychallenge/ui/CalendarWindow.h"
#include "engine/data/Types.h"

namespace dailychallenge {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<DailyChallengeSettings>("DailyChallengeSettings");
    types.Add<ResultStar>("ResultStar");
    types.Add<CalendarWindow>("CalendarWindow");

    auto& records = core::KnownRecords();
    records.Add<DailyModuleData>();
    records.Add<DailyCatalog>();
    records.Add<StoredCatalog>();
    records.Add<PackRecord>();
}

}  // namespace dailychallenge
