#include "dailychallenge/server/DailyLevels.h"

#include "dailychallenge/DailyChallengeSettings.h"
#include "dailychallenge/server/DailyPacks.h"
#include "dailychallenge/state/Dates.h"
#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/levels/JsonToSerializedBinaryConverter.h"
#include "gameplay/levels/LevelText.h"

namespace dailychallenge {

bool DailyLevels::IsHere(engine::Date day) const {
    return !_settings.LevelFolder.empty() || _packs.IsHere(day);
}

bool DailyLevels::IsKnown(engine::Date day) const {
    return !_settings.LevelFolder.empty() || _packs.Find(day);
}

bool DailyLevels::IsIn(engine::Date day, const DailyFile& pack) const {
    const DailyFile* own = _packs.Find(day);
    return own && own->FileId == pack.FileId;
}

engine::Result<gameplay::LevelData> DailyLevels::Read(engine::Date day) const {
    using gameplay::JsonToSerializedBinaryConverter;
    if (!_settings.LevelFolder.empty()) {
        const engine::Path month = engine::Path(_settings.LevelFolder) / day.Format("MM");
        const auto [ofDate, ofWeekday] = LevelsFor(day);
        for (const int level : {ofDate, ofWeekday}) {
            const auto drawing = engine::Files().Read(month / engine::Format("{0:000}.txt", level));
            if (drawing) return gameplay::ReadLevelText(*drawing);
        }
        const auto json = engine::Files().Read(month / day.Format("dd"));
        return JsonToSerializedBinaryConverter::ConvertToLevelData(json ? *json : "");
    }
    const std::string name = std::to_string(day.Day());
    auto text = _packs.GetResourceString(day, name);
    // If a pack is damaged, the one that ships with the game has replaced it now.
    if (!text) text = _packs.GetResourceString(day, name);
    return JsonToSerializedBinaryConverter::ConvertToLevelData(text.value_or(""));
}

std::shared_ptr<gameplay::LevelData> DailyLevels::Find(engine::Date day) const {
    auto level = Read(day);
    if (!level) {
        gameplay::ErrorAnalytics::SendHandledException("dc_levels_provider",
            core::HandledExceptionReason::invalid_value,
            {},
            "Failed to convert DC level for " + day.Format("dd-MM-yyyy") + ", exception: " + level.Fault());
        return nullptr;
    }
    level->Name = IdOf(day);
    return std::make_shared<gameplay::LevelData>(std::move(*level));
}

}  // namespace dailychallenge
