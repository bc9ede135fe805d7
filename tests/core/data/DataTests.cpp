#include "TempFolder.h"
#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/data/FileBinaryDataProvider.h"
#include "core/data/GZipUtils.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/data/Version.h"
#include "engine/base/Services.h"
#include "engine/data/Paths.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

using core::Crc32Algorithm;

struct Window {
    std::string Name;
    std::vector<std::int32_t> Sizes;
    static void Fields(Window& self, engine::Visitor& visit) {
        visit("name", self.Name);
        visit("sizes", self.Sizes);
    }
};

class DataTest : public testing::Test {
protected:
    DataTest() { engine::Paths().UseData(_folder); }

    engine::Services _services;
    TempFolder _own;
    const engine::Path _folder = _own.Path();
};

TEST_F(DataTest, SumsAreThoseThatServersPublish) {
    EXPECT_EQ(Crc32Algorithm::Compute("123456789"), 0xCBF43926u);
    EXPECT_EQ(Crc32Algorithm::Append(Crc32Algorithm::Compute("1234"), "56789"), 0xCBF43926u);
    EXPECT_EQ(Crc32Algorithm::Compute(""), 0u);

    std::string bytes = "123456789";
    Crc32Algorithm::ComputeAndWriteToEnd(bytes);
    EXPECT_EQ(bytes.substr(9), "\x26\x39\xF4\xCB");
    EXPECT_TRUE(Crc32Algorithm::IsValidWithCrcAtEnd(bytes));
    for (std::size_t bit = 0; bit < bytes.size() * 8; ++bit) {
        std::string damaged = bytes;
        damaged[bit / 8] = static_cast<char>(damaged[bit / 8] ^ (1 << bit % 8));
        EXPECT_FALSE(Crc32Algorithm::IsValidWithCrcAtEnd(damaged)) << bit;
    }
    EXPECT_FALSE(Crc32Algorithm::IsValidWithCrcAtEnd("abc"));

    for (const std::size_t size : {0, 9, 512 * 1024, 512 * 1024 + 1}) {
        const std::string content(size, 'x');
        ASSERT_TRUE(engine::Files().Write(_folder / "file", content));
        EXPECT_EQ(*core::CrcCalculator::GetCrc(_folder / "file"), Crc32Algorithm::Compute(content)) << size;
    }
    EXPECT_FALSE(core::CrcCalculator::GetCrc(_folder / "none"));
    EXPECT_FALSE(core::CrcCalculator::GetCrc(_folder));
}

TEST_F(DataTest, GZipUnpacksWithinItsLimit) {
    const std::string text(100'000, 'a');
    const std::string packed = core::GZipUtils::Compress(text);
    EXPECT_LT(packed.size(), 1000u);
    EXPECT_EQ(*core::GZipUtils::Decompress(packed), text);
    EXPECT_EQ(*core::GZipUtils::Decompress(packed, text.size()), text);
    EXPECT_FALSE(core::GZipUtils::Decompress(packed, text.size() - 1));
    EXPECT_FALSE(core::GZipUtils::Decompress(packed.substr(0, packed.size() - 1)));
    EXPECT_FALSE(core::GZipUtils::Decompress("no gzip"));
    EXPECT_EQ(*core::GZipUtils::Decompress(core::GZipUtils::Compress("")), "");
    EXPECT_EQ(*core::GZipUtils::Decompress(""), "");
}

TEST_F(DataTest, VersionsAreOrderedByTheirParts) {
    const char* ascending[] = {"0.0", "0.0.0", "1.2", "1.2.0", "1.2.1", "1.2.1.0", "1.10", "2.0"};
    for (std::size_t i = 1; i < std::size(ascending); ++i) {
        EXPECT_LT(core::Version::Parse(ascending[i - 1]), core::Version::Parse(ascending[i])) << ascending[i];
    }
    for (const char* text : {"", "1", "1.", "1.x", "1.-2", "1.2.3.4.5", "1.2 ", "99999999999.1"}) {
        EXPECT_FALSE(core::Version::Parse(text)) << text;
    }
}

TEST_F(DataTest, KeysOfFilesStayInTheirFolder) {
    const core::FileBinaryDataProvider cache(core::FileDataType::OpsContent, "a/b");
    EXPECT_EQ(cache.GetSaveKey("k"), _folder / "QuellmoorData/resources/ops/a/b/k");
    EXPECT_FALSE(cache.GetData("sub/file"));
    EXPECT_TRUE(cache.SaveData("sub/file", "longer"));
    EXPECT_TRUE(cache.SaveData("sub/file", "short"));
    EXPECT_EQ(cache.GetData("sub/file"), "short");
    EXPECT_TRUE(cache.RemoveData("sub/file"));
    EXPECT_TRUE(cache.RemoveData("sub/file"));
    EXPECT_FALSE(cache.GetData("sub/file"));
    for (const char* key : {"../k", "/tmp/k", "sub/../../k", ""}) {
        EXPECT_FALSE(cache.SaveData(key, "x")) << key;
        EXPECT_FALSE(cache.RemoveData(key)) << key;
    }
}

TEST_F(DataTest, SettingsKeepValuesOfAnyKind) {
    core::StoredPrefsDataProvider settings;
    EXPECT_EQ(settings.GetValue("count", 7), 7);
    settings.SetValue("count", 5);
    settings.SetValue("isOn", true);
    settings.SetValue("speed", 0.25f);
    settings.SetValue("window", Window{"main", {3, 4}});
    EXPECT_EQ(settings.GetValue<std::string>("count", ""), "5");
    EXPECT_EQ(settings.GetValue<std::string>("isOn", ""), "True");
    EXPECT_EQ(settings.GetValue("count", 0), 5);
    EXPECT_TRUE(settings.GetValue("isOn", false));
    EXPECT_EQ(settings.GetValue("speed", 0.0f), 0.25f);
    EXPECT_EQ(settings.GetValue("window", Window()).Sizes, (std::vector{3, 4}));
    EXPECT_EQ(settings.GetValue("window", 3), 3) << "a record is no number";
    settings.Delete("count");
    EXPECT_FALSE(settings.HasKey("count"));
}

}  // namespace
