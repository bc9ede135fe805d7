#pragma once

#include "engine/base/Date.h"
#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <memory>

namespace dailychallenge {

struct DailyChallengeSettings;
class DailyPacks;
struct DailyFile;

/// The level of a day, out of its month's pack.
class DailyLevels {
public:
    DailyLevels(const DailyChallengeSettings& settings, DailyPacks& packs)
        : _settings(settings), _packs(packs) {}

    /// Whether it can be had without waiting, as far as can be told without reading it.
    bool IsHere(engine::Date day) const;
    /// It has a pack, which may still have to be fetched.
    bool IsKnown(engine::Date day) const;
    bool IsIn(engine::Date day, const DailyFile& pack) const;
    /// None when there is none; why has been reported.
    std::shared_ptr<gameplay::LevelData> Find(engine::Date day) const;

    /// 20260814: names the day's level everywhere, also the save of it.
    static std::string IdOf(engine::Date day) { return day.Format("yyyyMMdd"); }

private:
    engine::Result<gameplay::LevelData> Read(engine::Date day) const;

    const DailyChallengeSettings& _settings;
    DailyPacks& _packs;
};

}  // namespace dailychallenge
