#include "gameplay/levels/CoreLevelsSequence.h"

#include "gameplay/ErrorAnalytics.h"
#include "gameplay/levels/LevelFiles.h"

#include <algorithm>
#include <numeric>
#include <unordered_set>

namespace gameplay {

namespace {

constexpr std::size_t StartIndexInLoop = 49;
constexpr std::size_t DummySequenceLength = 98;

std::vector<std::int32_t> DummySequence() {
    std::vector<std::int32_t> ids(DummySequenceLength);
    std::iota(ids.begin(), ids.end(), 1);
    return ids;
}

}  // namespace

void CoreLevelsSequence::LoadData(const engine::Path& file) {
    _sequence = DummySequence();
    if (file.empty() || !engine::Files().Exists(file)) return;
    const auto bytes = ReadLevelFile(file);
    auto ids = bytes ? LevelsInOrder(*bytes) : std::vector<std::int32_t>();
    if (!ids.empty()) {
        _sequence = std::move(ids);
        return;
    }
    ErrorAnalytics::SendHandledException("CoreLevelsSequence",
        platform::HandledExceptionReason::invalid_value,
        file.string(),
        bytes ? "File too small to contain sequence: " + file.string()
              : "Error loading sequence: " + bytes.Fault());
}

std::vector<std::int32_t> CoreLevelsSequence::Upcoming(
    std::span<const std::int32_t> completed, std::uint32_t total, std::uint32_t later) const {
    const std::unordered_set<std::int32_t> done(completed.begin(), completed.end());
    std::vector<std::int32_t> ids;
    std::uint32_t passed = 0;
    for (const std::int32_t id : _sequence) {
        if (!done.contains(id) && ++passed > later) ids.push_back(id);
    }
    if (_sequence.empty()) return ids;
    const std::size_t first = std::min(StartIndexInLoop, _sequence.size() - 1);
    const std::size_t length = _sequence.size() - first;
    const std::size_t before = std::size_t{total} + later;
    const std::size_t round = before > StartIndexInLoop ? before - StartIndexInLoop : 0;
    for (std::size_t step = 0; step < length; ++step) {
        ids.push_back(_sequence[first + (round + step) % length]);
    }
    return ids;
}

}  // namespace gameplay
