#include "tournaments/state/WonLevels.h"

#include "engine/base/Clock.h"
#include "tournaments/reports/TournamentReports.h"

#include <algorithm>

namespace tournaments {

namespace {

bool IsReady(const TournamentsSavedGameResultData& level, bool evenUndated = false) {
    return level.IsValid() && (evenUndated || level.Result.HasServerTimeStamp);
}

}  // namespace

WonLevels::WonLevels(core::LocalStorage& storage, const TournamentClock& clock)
    : _clock(clock), _levels(storage, ModuleFolder, "saved_game_results") {}

void WonLevels::Add(int score, const std::string& player) {
    auto& levels = _levels->GameResults;
    const engine::Date now = engine::Clock().UtcNow();
    // The time of a win is also its id. Two wins can have the same time, for example if the clock was set
    // back. Then the later one gets a slightly later time, so that both count.
    std::int64_t id = now.Ticks();
    for (const auto& level : levels) id = std::max(id, level.ResultId + 1);
    levels.push_back({id, player, {{_clock.Now(), score}, _clock.IsTold()}});
    _levels.SaveLater();
}

void WonLevels::Adopt(const std::string& player) {
    bool isChanged = false;
    for (auto& level : _levels->GameResults) {
        if (!level.Token.empty()) continue;
        level.Token = player;
        isChanged = true;
    }
    if (isChanged) _levels.SaveLater();
}

void WonLevels::FollowClock() {
    bool isChanged = false;
    for (auto& level : _levels->GameResults) {
        auto& [game, isServerTime] = level.Result;
        if (isServerTime) continue;
        // If the device's clock was set back, the level's date is in the future. Then the present time is
        // used.
        game.Time = std::min(_clock.FromDevice(game.Time), _clock.Now());
        isServerTime = isChanged = true;
    }
    if (isChanged) _levels.SaveLater();
}

WonLevels::Levels WonLevels::ReadyFor(const std::string& player, bool evenUndated) const {
    Levels ready = _levels->GameResults;
    std::erase_if(
        ready, [&](const auto& level) { return level.Token != player || !IsReady(level, evenUndated); });
    return ready;
}

void WonLevels::Forget(const std::vector<std::int64_t>& delivered) {
    const auto count = std::erase_if(_levels->GameResults,
        [&](const auto& level) { return std::ranges::count(delivered, level.ResultId) > 0; });
    if (count > 0) _levels.SaveLater();
}

std::set<std::string> WonLevels::OthersThan(const std::string& player) const {
    std::set<std::string> others;
    for (const auto& level : _levels->GameResults) {
        if (level.Token != player && IsReady(level)) others.insert(level.Token);
    }
    return others;
}

bool WonLevels::HasUndatedFor(const std::string& player) const {
    return std::ranges::any_of(_levels->GameResults, [&](const auto& level) {
        return level.Token == player && level.IsValid() && !level.Result.HasServerTimeStamp;
    });
}

int WonLevels::PointsOf(const std::string& player, const std::function<bool(std::int64_t)>& isWanted) const {
    int points = 0;
    for (const auto& level : _levels->GameResults) {
        const auto& [game, isServerTime] = level.Result;
        if (level.Token != player) continue;
        if (isWanted(isServerTime ? game.Time : _clock.FromDevice(game.Time))) points += game.Score;
    }
    return points;
}

}  // namespace tournaments
