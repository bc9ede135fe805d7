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
    engine::Types()
        .Add<DailyChallengeSettings,
            ResultStar,
            CalendarEntrance,
            CalendarWindow,
            CupAndDays,
            DayGrid,
            CupToast,
            CupWindow,
            DailyTutorial,
            DayCell,
            MonthPage,
            ScaledContent,
            TodayArt>();

    core::KnownRecords().Add<DailyModuleData, DailyCatalog, StoredCatalog, PackRecord>();
    gameplay::AddMode(Mode);
}

}  // namespace dailychallenge
