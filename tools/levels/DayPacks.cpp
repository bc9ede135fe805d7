#include "tools/levels/DayPacks.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "dailychallenge/state/Dates.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "platform/packed/RPKDataPacker.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace tools {

namespace {

// The catalog has months for all these years, because a device's clock may show any year.
constexpr int FirstYear = 1971, LastYear = 2105;

std::string ToJson(const gameplay::LevelData& level) {
    using engine::Json;
    Json::List arrows;
    for (const gameplay::ArrowData& arrow : level.Arrows) {
        Json::List points;
        for (std::size_t i = 0; i + 1 < arrow.Positions.size(); i += 2) {
            points.push_back(Json::Object{{"column", arrow.Positions[i]}, {"row", arrow.Positions[i + 1]}});
        }
        arrows.push_back(Json::Object{{"nodalPoints", std::move(points)}});
    }
    const Json json = Json::Object{{"width", level.FieldWidth},
        {"height", level.FieldHeight},
        {"difficulty", engine::NameOf<gameplay::LevelDifficulty>(level.Difficulty)},
        {"arrows", std::move(arrows)}};
    return json.Write();
}

}  // namespace

engine::Result<void> WriteDayPacks(
    std::span<const gameplay::LevelData> levels, std::int32_t version, const std::filesystem::path& folder) {
    using dailychallenge::DailyCatalog;
    const auto before = core::ReadRecord<DailyCatalog>(engine::Files().Read(folder / "catalog").ValueOr(""));
    std::map<int, std::string> drawings;
    for (const gameplay::LevelData& level : levels) drawings[level.Id] = ToJson(level);
    const auto packMonth = [&](engine::Date month) {
        std::vector<platform::RpkResource> days;
        for (int i = 0; i < dailychallenge::DaysIn(month); ++i) {
            const engine::Date day = month.AddDays(i);
            const auto [ofDate, ofWeekday] = dailychallenge::LevelsFor(day);
            const int levelsOfMonth = 1000 * month.Month();
            auto drawing = drawings.find(levelsOfMonth + ofDate);
            if (drawing == drawings.end()) drawing = drawings.find(levelsOfMonth + ofWeekday);
            if (drawing != drawings.end()) days.push_back({std::to_string(day.Day()), drawing->second});
        }
        return platform::WritePackage(days);
    };

    DailyCatalog catalog;
    const engine::Date end = engine::Date::Of(LastYear + 1, 1, 1);
    for (engine::Date month = engine::Date::Of(FirstYear, 1, 1); month < end; month = month.AddMonths(1)) {
        const auto number = static_cast<std::uint32_t>(month.Month());
        const std::uint32_t id = 100 * number + dailychallenge::LevelsFor(month).OfWeekday % 100;
        const auto cup = static_cast<std::uint32_t>(month.Year()) * 100 + number;
        catalog.Content.push_back({dailychallenge::KeyOf(month), id, cup, 0});
        constexpr int leapYear = 2024;  // this February serves all Februaries that begin on the same weekday
        const bool isWhole =
            dailychallenge::DaysIn(month) == engine::Date::DaysInMonth(leapYear, month.Month());
        if (catalog.FindFile(id) || !isWhole) continue;

        const auto pack = packMonth(month);
        if (!pack) return engine::Fail(pack.Fault());
        dailychallenge::DailyFile file{.FileId = id,
            .Url = std::to_string(id),
            .Crc = core::Crc32Algorithm::Compute(*pack),
            .UpdatedAt = static_cast<std::uint32_t>(version)};
        if (const auto* old = before ? before->FindFile(id) : nullptr) {
            file.UpdatedAt =
                old->Crc == file.Crc ? old->UpdatedAt : std::max(file.UpdatedAt, old->UpdatedAt + 1);
        }
        if (auto written = engine::Files().Write(folder / file.Url, *pack); !written) return written;
        catalog.Files.push_back(std::move(file));
    }
    for (auto& content : catalog.Content) content.UpdatedAt = catalog.FindFile(content.FileId)->UpdatedAt;
    // Packs of an earlier build must be deleted, or they would ship with the game, too.
    for (const std::string& name : engine::Files().List(folder)) {
        const bool isOurs =
            name == "catalog" || std::ranges::count(catalog.Files, name, &dailychallenge::DailyFile::Url);
        if (!isOurs) (void)engine::Files().Remove(folder / name);
    }
    const auto bytes = core::WriteRecord(catalog);
    if (!bytes) return engine::Fail(bytes.Fault());
    return engine::Files().Write(folder / "catalog", *bytes);
}

}  // namespace tools
