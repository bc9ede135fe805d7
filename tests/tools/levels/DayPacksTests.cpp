#include "tools/levels/DayPacks.h"

#include "core/serializer/Records.h"
#include "dailychallenge/state/Dates.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "gameplay/levels/JsonToSerializedBinaryConverter.h"
#include "platform/packed/RPKPackageParser.h"
#include "tests/TempFolder.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/Year.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace tools {
namespace {

std::string Source(const char* file) {
    return engine::Files().Read(engine::Paths().Shipped.parent_path() / file).Value();
}

TEST(DayPacks, HaveALevelForEachDayOfAnyYearAndAHiddenPictureForItsSundays) {
    engine::Singletons singletons;  // for the files
    const TempFolder temp;
    const engine::Path folder = temp.Path();
    const auto levels = LevelFolder{engine::Paths().Shipped / "dailychallenge/levels", true}.Read().Value();
    const auto shapes = ReadShapes(Source("tools/levels/shapes.txt")).Value();
    const auto plan = ReadYear(Source("tools/levels/daily.txt"), shapes).Value();
    ASSERT_TRUE(WriteDayPacks(levels, 1, folder));
    const auto catalog =
        core::ReadRecord<dailychallenge::DailyCatalog>(engine::Files().Read(folder / "catalog").Value());
    ASSERT_TRUE(catalog);

    for (const int year : {1971, 2027, 2028, 2030, 2105}) {
        platform::RPKPackageParser pack;
        for (auto day = engine::Date::Of(year, 1, 1); day.Year() == year; day = day.AddDays(1)) {
            SCOPED_TRACE(day.Format("yyyy-MM-dd"));
            if (day.Day() == 1) {
                const auto month = std::ranges::find(
                    catalog->Content, dailychallenge::KeyOf(day), &dailychallenge::DailyContent::Date);
                ASSERT_NE(month, catalog->Content.end());
                pack = {};
                ASSERT_TRUE(pack.Initialize(
                    engine::Files().Read(folder / catalog->FindFile(month->FileId)->Url).Value()));
            }
            const auto level = gameplay::JsonToSerializedBinaryConverter::ConvertToLevelData(
                pack.ResourceBytes(std::to_string(day.Day())).value_or(""));
            ASSERT_TRUE(level);
            const auto drawn = std::ranges::find(levels, level->Arrows, &gameplay::LevelData::Arrows);
            ASSERT_NE(drawn, levels.end());
            const auto recipe = std::ranges::find(plan, drawn->Id, &Recipe::Level);
            ASSERT_NE(recipe, plan.end());
            EXPECT_TRUE(recipe->Dots.HasCore() || day.WeekDay() != 0);
        }
    }
}

TEST(Year, SaysWhatItCantRead) {
    const std::string weekdays = "monday 38 9x9\ntuesday 38 9x9\nwednesday 38 9x9\nthursday 38 9x9\n"
                                 "friday 38 9x9\nsaturday 38 9x9\nsunday 38 9x9:picture\n";
    const struct {
        std::string Text;
        const char* Fault;
    } cases[] = {
        {"monday 38\n", "line 1: expected a difficulty and a field"},
        {"# months\nmay sun plain calm steps rays duck\n",
            "line 2: expected an outline, four styles and five pictures"},
        {"4203 seed x\n", "line 1: expected a number after seed"},
        {"tusday 38 9x9\n", "line 1: 'tusday' is no weekday, month or level; did you mean 'tuesday'?"},
        {weekdays + "sunday 38 9x9\n", "line 8: an earlier row is for sunday, too"},
        {"4203 seed 1\n4203 seed 2\n", "line 2: an earlier row is for 4203, too"},
        {weekdays, "january has no row"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(ReadYear(text, {}).Fault(), fault);
}

}  // namespace
}  // namespace tools
