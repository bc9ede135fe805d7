#include "tools/levels/DayPacks.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "dailychallenge/state/Dates.h"
#include "engine/data/Files.h"
#include "platform/packed/RPKDataPacker.h"

#include <algorithm>
#include <string>
#include <vector>

namespace tools {

namespace {

constexpr int leapYear = 2024;  // a level for each day that there can be

std::string ToJson(const gameplay::LevelData& level) {
    std::string json = "{\"width\":" + std::to_string(level.FieldWidth) +
                       ",\"height\":" + std::to_string(level.FieldHeight) + ",\"difficulty\":\"" +
                       std::string(engine::NameOf<gameplay::LevelDifficulty>(level.Difficulty)) +
                       "\",\"arrows\":[";
    const char* between = "";
    for (const gameplay::ArrowData& arrow : level.Arrows) {
        json += std::exchange(between, ",") + std::string("{\"nodalPoints\":[");
        for (std::size_t i = 0; i + 1 < arrow.Positions.size(); i += 2) {
            json += std::string(i > 0 ? "," : "") + "{\"column\":" + std::to_string(arrow.Positions[i]) +
                    ",\"row\":" + std::to_string(arrow.Positions[i + 1]) + "}";
        }
        json += "]}";
    }
    return json + "]}";
}

}  // namespace

engine::Result<void> WriteDayPacks(
    std::span<const gameplay::LevelData> levels, std::int32_t version, const std::filesystem::path& folder) {
    using dailychallenge::DailyCatalog;
    const auto before = core::ReadRecord<DailyCatalog>(engine::Files().Read(folder / "catalog").ValueOr(""));
    DailyCatalog catalog{.IsRepeatable = true};
    for (std::uint32_t month = 1; month <= 12; ++month) {
        std::vector<platform::RpkResource> days;
        for (const gameplay::LevelData& level : levels) {
            if (level.Id / 100 == static_cast<std::int32_t>(month)) {
                days.push_back({std::to_string(level.Id % 100), ToJson(level)});
            }
        }
        const auto pack = platform::WritePackage(days);
        if (!pack) return engine::Fail(pack.Fault());

        dailychallenge::DailyFile file{.FileId = month,
            .Url = std::to_string(month),
            .Crc = core::Crc32Algorithm::Compute(*pack),
            .UpdatedAt = static_cast<std::uint32_t>(version)};
        if (const auto* old = before ? before->FindFile(month) : nullptr) {
            file.UpdatedAt =
                old->Crc == file.Crc ? old->UpdatedAt : std::max(file.UpdatedAt, old->UpdatedAt + 1);
        }
        const auto key = dailychallenge::KeyOf(engine::Date::Of(leapYear, static_cast<int>(month), 1));
        catalog.Content.push_back({key, month, leapYear * 100 + month, file.UpdatedAt});
        if (auto written = engine::Files().Write(folder / file.Url, *pack); !written) return written;
        catalog.Files.push_back(std::move(file));
    }
    const auto bytes = core::WriteRecord(catalog);
    if (!bytes) return engine::Fail(bytes.Fault());
    return engine::Files().Write(folder / "catalog", *bytes);
}

}  // namespace tools
