#include "platform/delivery/WharfRecords.h"

#include "core/serializer/Records.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

/// The local server shares our tables, so it would share our mistakes. Servers elsewhere don't.
TEST(WharfRecords, HaveTheBytesThatTheServiceSends) {
    EXPECT_EQ(core::WriteRecord(CoordResponseModelV2{{}, true, {{"a"}}}).ValueOr(""),
        FromHex("01 0200 0100 13000000 0E00 21000000 08000000"
                "0203 01D1D0 02C8 0303  0301 01D1D0"
                "02 0000 01 0100 0100 61"));
}

}  // namespace
}  // namespace platform
