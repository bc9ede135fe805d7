#include "gameplay/levels/CoreLevelsSequence.h"

#include "core/serializer/Bytes.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/levels/PackValidityData.h"

#include <algorithm>
#include <numeric>

namespace gameplay {

namespace {

constexpr std::size_t startIndexInLoop = 49;
constexpr std::size_t dummySequenceLength = 98;

std::vector<std::int32_t> DummySequence() {
    std::vector<std::int32_t> ids(dummySequenceLength);
    std::iota(ids.begin(), ids.end(), 1);
    return ids;
}

void Report(const engine::Path& file, const std::string& message) {
    ErrorAnalytics::SendHandledException(
        "CoreLevelsSequence", platform::HandledExceptionReason::invalid_value, file.string(), message);
}

}  // namespace

void CoreLevelsSequence::LoadData(const engine::Path& file) {
    _sequence = DummySequence();
    if (file.empty() || !engine::Files().Exists(file)) return;
    const auto bytes = engine::Files().Read(file);
    if (!bytes) {
        Report(file, "Error loading sequence: " + bytes.Fault());
        return;
    }
    if (bytes->size() < LevelFileVersionSize + sizeof(std::int32_t)) {
        Report(file, "File too small to contain sequence: " + file.string());
        return;
    }
    core::ByteReader in(std::string_view(*bytes).substr(LevelFileVersionSize));
    _sequence.resize(in.Left() / sizeof(std::int32_t));
    for (std::int32_t& id : _sequence) id = in.Int32();
}

std::int32_t CoreLevelsSequence::GetNextLevelId(
    const std::vector<std::int32_t>& completed, std::uint32_t total, const std::set<std::int32_t>& ignored) {
    if (_sequence.empty()) _sequence = DummySequence();
    std::set<std::int32_t> skipped = ignored;
    skipped.insert(completed.begin(), completed.end());
    for (const std::int32_t id : _sequence) {
        if (!skipped.contains(id)) return id;
    }
    const std::size_t first = std::min(startIndexInLoop, _sequence.size() - 1);
    const std::size_t length = _sequence.size() - first;
    const std::size_t round = total > startIndexInLoop ? total - startIndexInLoop : 0;
    const auto at = [&](std::size_t step) { return _sequence[first + (round + step) % length]; };
    std::size_t step = 0;
    while (step < length && ignored.contains(at(step))) ++step;
    return at(step);
}

}  // namespace gameplay
