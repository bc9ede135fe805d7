#include "core/localization/TextTable.h"
#include "engine/data/Zip.h"
#include "events/core/packages/PackageContent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/PostcardRecords.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

namespace events::postcard {

TEST(PostcardTexts, TwoMayTakeEachOthersPlace) {
    const EventTypeInfo& kind = PostcardInfo();
    engine::ZipWriter zip;
    zip.Add(kind.LocalizationRoot,
        "<Texts><text key='title'><en>A</en></text><text key='line'><en>B</en></text></Texts>");
    zip.Add(kind.SwapRoot,
        "<Swap><item key='title' value='line'/><item key='line' value='title'/>"
        "<item key='line' value='a text that is not there'/></Swap>");
    PackageContent content(kind, "sea_mail");
    ASSERT_TRUE(content.Take(EventPackageType::Localization, *engine::Pack::Open(zip.Finish())));
    const core::TextTable& texts = *content.Feature()->Texts;
    EXPECT_EQ(*texts.Find("title", "en") + *texts.Find("line", "en"), "BA");
}

/// Games that are out read and write these very bytes.
TEST(PostcardRecords, KeepTheirForm) {
    PostcardEventData progress{.Onboarding = 3, .ProgressData = {}, .StagesCount = 2};
    progress.ProgressData = {
        false, 18, 1, 0, 1, true, {{0, 4, "a", 1, 2, PostcardLevelState::Complete, 4, 5}}};
    EXPECT_EQ(core::WriteRecord(progress).ValueOr(""),
        FromHex("01 0400 0100 13000000 2B00 3E000000 38000000"
                " 14 03 01CD 0215 03CD  15 07 01C8 02CD 03CD 04CD 05CD 06C8 07D216"
                " 16 08 01CD 02CD 03D0 04D5 05CD 06C9 07CD 08CD"
                " 14 03000000 00 12000000 01000000 00000000 01000000 01"
                " 0100 00000000 04000000 0100 61 0000803F 02000000 03 04000000 05000000 02000000"));

    const std::string meta =
        " 0C 0B 0A0D 0BD106 01CD 02CD 03CD 04C9 05CF 06C9 07CD 08D0 09C9  0D 02 01D104 02D204"
        " 04 06 01CD 02CD 03CD 04CD 05D0 06CD  06 02 01CD 02CD";
    CommonEventsData<PostcardEventMetaData> common;
    common.Version = "1.4.3";
    EXPECT_EQ(core::WriteRecord(common).ValueOr(""),
        FromHex("01 0200 0100 13000000 4300 56000000 14000000  0A 05 01D0 02D20C 03D20C 04CF 05C8" + meta +
                " 0A 0500 312E342E33 0000 0000 0000000000000000 00"));

    PostcardEventMetaData event;
    event.EventId = 9;
    event.StartDate = 1;
    event.Duration = 2;
    event.GeneralState = GeneralState::Active;
    event.SetFlag(EventFlag::ScreenShown);
    event.AnalyticsId = "a";
    event.Segment = 4;
    event.Avatars = {{20, 7}};
    event.PackagesData.Current = {{EventPackageType::Levels, 5, 6, 7, "u", 8}};
    EXPECT_EQ(core::WriteRecord(FinishedEventsData<PostcardEventMetaData>{{event}}).ValueOr(""),
        FromHex("01 0300 0100 13000000 3A00 4D000000 45000000  0B 01 01D20C" + meta +
                " 0B 0100 0100 04000000 05000000 06000000 07000000 0100 75 08000000 0000"
                " 0100 14000000 07000000"
                " 09000000 01000000 02000000 01 0000100000000000 00 00000000 0100 61 04"));
}

}  // namespace events::postcard
