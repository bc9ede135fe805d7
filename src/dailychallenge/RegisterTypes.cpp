#include "dailychallenge/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "dailychallenge/DailyChallengeSettings.h"
#include "dailychallenge/ResultStar.h"
#include "dailychallenge/state/DailyChallengeGameData.h"
#include "dailychallenge/state/DailyRecords.h"
#include "dailychallenge/ui/CalendarEntrance.h"
#include "dailychallenge/ui/CalendarWindow.h"
#include "dailychallenge/ui/CupAndDays.h"
#include "dailychallenge/ui/CupWindow.h"
#include "dailychallenge/ui/DailyBanner.h"
#include "dailychallenge/ui/DailyTutorial.h"
#include "dailychallenge/ui/DayCell.h"
#include "engine/data/Types.h"

namespace dailychallenge {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<DailyChallengeSettings>("DailyChallengeSettings");
    types.Add<ResultStar>("ResultStar");
    types.Add<CalendarEntrance>("CalendarEntrance");
    types.Add<CalendarWindow>("CalendarWindow");
    types.Add<CupAndDays>("CupAndDays");
    types.Add<DayGrid>("DayGrid");
    types.Add<CupToast>("CupToast");
    types.Add<CupWindow>("CupWindow");
    types.Add<DailyTutorial>("DailyTutorial");
    types.Add<DayCell>("DayCell");
    types.Add<MonthPage>("MonthPage");
    types.Add<ScaledContent>("ScaledContent");
    types.Add<TodayArt>("TodayArt");

    gameplay::AddMode(Mode);
    auto& records = core::KnownRecords();
    records.Add<DailyModuleData>();
    records.Add<DailyCatalog>();
    records.Add<StoredCatalog>();
    records.Add<PackRecord>();
}

}  // namespace dailychallenge
