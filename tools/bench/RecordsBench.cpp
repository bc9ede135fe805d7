#include "core/serializer/Records.h"
#include "gameplay/records/LevelData.h"
#include "tools/bench/Benches.h"

namespace tools {

namespace {

gameplay::LevelData BigLevel() {
    gameplay::LevelData level;
    level.FieldWidth = level.FieldHeight = 40;
    for (int i = 0; i < 250; ++i) {
        gameplay::ArrowData& arrow = level.Arrows.emplace_back();
        for (int corner = 0; corner < 2 + i % 5; ++corner) {
            arrow.Positions.push_back(1 + (i + corner) % 40);
            arrow.Positions.push_back(1 + (i / 7 + corner) % 40);
        }
    }
    return level;
}

gameplay::LevelData CopyOf(const gameplay::LevelData& level) {
    gameplay::LevelData copy;
    copy.FieldWidth = level.FieldWidth;
    copy.FieldHeight = level.FieldHeight;
    copy.Difficulty = level.Difficulty;
    copy.Arrows.reserve(level.Arrows.size());
    for (const gameplay::ArrowData& arrow : level.Arrows) {
        gameplay::ArrowData& to = copy.Arrows.emplace_back();
        to.State = arrow.State;
        to.Positions = arrow.Positions;
    }
    return copy;
}

}  // namespace

void BenchRecords() {
    const gameplay::LevelData level = BigLevel();
    const std::string bytes = *core::WriteRecord(level);
    const double copy = SecondsOf([&] { Use(CopyOf(level)); }, 200);
    const double encode = SecondsOf([&] { Use(core::WriteRecord(level)); }, 200);
    const double decode = SecondsOf([&] { Use(core::ReadRecord<gameplay::LevelData>(bytes)); }, 200);
    Figure("records_copy", copy * 1e6, "us");
    Figure("records_encode", encode * 1e6, "us");
    Figure("records_decode", decode * 1e6, "us");
    Figure("records_encode_to_copy", encode / copy, "times");
    Figure("records_decode_to_copy", decode / copy, "times");
}

}  // namespace tools
