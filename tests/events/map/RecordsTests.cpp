#include "events/map/MapRecords.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

namespace events::map {

/// Games that are out read and write these very bytes.
TEST(MapRecords, KeepTheirForm) {
    const MapSimpleEventData progress{3, {false, {7, 8}, 1, 0, 1, 0.5f, true}};
    EXPECT_EQ(core::WriteRecord(progress).ValueOr(""),
        FromHex("01 0400 0100 13000000 1700 2A000000 20000000"
                " 14 02 01CD 0215  15 07 01C8 02D1CD 03CD 04CD 05CD 06D5 07C8"
                " 14 03000000 00 0200 07000000 08000000 01000000 00000000 01000000 0000003F 01"));

    const std::string meta = " 0C 0A 01CD 02CD 03CD 04C9 05CF 06C9 07CD 08D0 09C9 0A0D  0D 02 01D104 02D204"
                             " 04 06 01CD 02CD 03CD 04CD 05D0 06CD";
    CommonEventsData<MapSimpleEventMetaData> common;
    common.Version = "1.4.1";
    common.Flags = 1;
    EXPECT_EQ(core::WriteRecord(common).ValueOr(""),
        FromHex("01 0200 0100 13000000 3A00 4D000000 14000000  0A 05 01D0 02D20C 03D20C 04CF 05C8" + meta +
                " 0A 0500 312E342E31 0000 0000 0100000000000000 00"));

    MapSimpleEventMetaData event;
    event.EventId = 9;
    event.StartDate = 1;
    event.Duration = 2;
    event.GeneralState = GeneralState::Finished;
    event.FinishReason = FinishReason::Timeout;
    event.MarkedFinishedDate = 3;
    event.SetFlag(EventFlag::FinishPopupShown);
    event.AnalyticsId = "a";
    event.Segment = 4;
    event.PackagesData.Current = {{EventPackageType::Levels, 5, 6, 7, "u", 8}};
    EXPECT_EQ(core::WriteRecord(FinishedEventsData<MapSimpleEventMetaData>{{event}}).ValueOr(""),
        FromHex("01 0300 0100 13000000 3100 44000000 3B000000  0B 01 01D20C" + meta +
                " 0B 0100 09000000 01000000 02000000 02 0000200000000000 01 03000000 0100 61 04"
                " 0100 04000000 05000000 06000000 07000000 0100 75 08000000 0000"));
}

}  // namespace events::map
