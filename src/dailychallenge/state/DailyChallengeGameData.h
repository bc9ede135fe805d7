#pragma once

#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/server/DailyLevels.h"
#include "gameplay/modes/GameData.h"

#include <memory>
#include <string>
#include <utility>

namespace dailychallenge {

inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{2}, "DailyChallenge", "dailychallenge", "daily"};

/// A day's level that is being played.
class DailyChallengeGameData final : public gameplay::IGameData {
public:
    DailyChallengeGameData(
        engine::Date day, PlayClickSource source, std::shared_ptr<gameplay::LevelData> level)
        : Date(day), ClickSource(source), _level(std::move(level)) {}

    std::string LevelId() const override { return DailyLevels::IdOf(Date); }
    gameplay::LevelDifficulty Difficulty() const override { return _level->Difficulty; }
    gameplay::GameMode GameMode() const override { return Mode; }
    std::shared_ptr<gameplay::LevelData> LevelData() const override { return _level; }

    const engine::Date Date;
    const PlayClickSource ClickSource;

private:
    std::shared_ptr<gameplay::LevelData> _level;
};

}  // namespace dailychallenge
