#pragma once

#include "engine/base/Date.h"
#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <memory>

namespace dailychallenge {

struct DailyChallengeSettings;
class DailyPacks;
struct DailyFile;

/// Reads the level of a day from its month's pack.
class DailyLevels {
public:
    DailyLevels(const DailyChallengeSettings& settings, DailyPacks& packs)
        : _settings(settings), _packs(packs) {}

    /// Whether the level can be read without a download. Doesn't check whether the pack is damaged.
    bool IsHere(engine::Date day) const;
    /// Whether there is a pack for this day, even if it must still be downloaded.
    bool IsKnown(engine::Date day) const;
    bool IsIn(engine::Date day, const DailyFile& pack) const;
    /// The level of this day. None if it can't be read; the reason has been reported.
    std::shared_ptr<gameplay::LevelData> Find(engine::Date day) const;

    /// The id of the day's level, such as 20260814. Its save has the same name.
    static std::string IdOf(engine::Date day) { return day.Format("yyyyMMdd"); }

private:
    engine::Result<gameplay::LevelData> Read(engine::Date day) const;

    const DailyChallengeSettings& _settings;
    DailyPacks& _packs;
};

}  // namespace dailychallenge
