#pragma once

#include "engine/base/Date.h"
#include "engine/base/Ref.h"

namespace awards {
class AwardsManager;
}

namespace dailychallenge {

class DailyPacks;
class DailyProgress;

/// Tells the awards how many days of each month are done, for the month's cup. A game without awards has no
/// cups.
class MonthCups final : public engine::Tracked {
public:
    MonthCups(DailyProgress& progress, DailyPacks& packs);

    /// Updates the cups of all months.
    void TellAll();

private:
    void Tell(engine::Date month);
    void FetchPicture(engine::Date month) const;

    const DailyProgress& _progress;
    const DailyPacks& _packs;
    engine::Ref<awards::AwardsManager> _awards;
};

}  // namespace dailychallenge
