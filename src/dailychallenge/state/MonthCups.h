#pragma once

#include "engine/base/Date.h"
#include "engine/base/Ref.h"

namespace awards {
class AwardsManager;
}

namespace dailychallenge {

class DailyPacks;
class DailyProgress;

/// Keeps the awards' shelf up to date: how many days of each month are done. A game without awards has none.
class MonthCups final : public engine::Tracked {
public:
    MonthCups(DailyProgress& progress, DailyPacks& packs);

    /// Tells of each month that there is by now.
    void TellAll();
    /// Downloads a newer picture of the cup than the game has, before a page or a window asks for it.
    void FetchPicture(engine::Date month) const;

private:
    void Tell(engine::Date month);

    const DailyProgress& _progress;
    const DailyPacks& _packs;
    engine::Ref<awards::AwardsManager> _awards;
};

}  // namespace dailychallenge
