#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Json.h"
#include "platform/packed/RPKDataPacker.h"
#include "platform/packed/RPKPackageParser.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

class PackedTest : public testing::Test {
protected:
    PackedTest() { engine::Log().Silent = true; }
    void Write(const std::string& name, std::string_view content) {
        ASSERT_TRUE(engine::Files().Write(_folder / name, content));
    }

    engine::Singletons _singletons;
    TempFolder _own;
    const engine::Path _folder = _own.Path();
};

std::string MakePackage(RPKDataType type = RPKDataType::Compressed) {
    const std::vector<RpkResource> resources{
        {"12", "twelve"}, {"7", std::string(50'000, 'x')}, {"8", "eight"}};
    const std::vector<RpkContentCategory> categories{{"days", 3}, {"empty", 0}};
    return *WritePackage(resources, categories, type);
}

TEST(HashValue, IsTheOneThatPackagesWereMadeWith) {
    const std::pair<const char*, std::uint32_t> cases[] = {
        {"", 0xBD49D10D},
        {"a", 0x29EEC818},
        {"abc", 0x251E4793},
        {"levels/twelv", 0x0BF61EE6},
        {"a name of twenty-four ch", 0x83AEDAF5},
        {"пазл", 0x0636E22F},
        {"🧩17", 0xD3708F47},
    };
    for (const auto& [name, hash] : cases) EXPECT_EQ(HashValue::Hash(name), hash) << name;
}

TEST_F(PackedTest, AFolderBecomesAPackageAndFilesAgain) {
    Write("data/rpk_content.json", "an old list");
    Write("data/.gitignore", "*");
    Write("data/7.bytes", std::string("\0\1seven", 7));
    Write("data/a/x.txt", "x");
    Write("data/a/rpk_content.json", "somebody's");
    Write("data/art.png.old/b.png", "b");
    ASSERT_TRUE(RPKDataPacker().PackData(_folder / "data", _folder / "out.rpk"));

    RPKPackageParser package;
    ASSERT_TRUE(package.Initialize(_folder / "out.rpk"));
    const auto content = package.FindContent();
    ASSERT_TRUE(content);
    EXPECT_EQ(content->PackageName, "data");
    std::string names;
    for (const auto& [name, path] : content->Resources) names += name + "=" + path + " ";
    EXPECT_EQ(names,
        "rpk_content=/rpk_content.json 7=/7.bytes a/rpk_content=/a/rpk_content.json a/x=/a/x.txt "
        "art.old/b=/art.png.old/b.png ");
    EXPECT_EQ(package.CategoryCount(HashValue::Hash("")), 2) << "with .gitignore, without the list";
    EXPECT_EQ(package.CategoryCount(HashValue::Hash("a")), 2);
    EXPECT_EQ(package.CategoryCount(HashValue::Hash("b")), -1);

    ASSERT_TRUE(package.UnpackByContentFile(_folder / "files"));
    EXPECT_EQ(*engine::Files().Read(_folder / "files/7.bytes"), std::string("\0\1seven", 7));
    EXPECT_EQ(*engine::Files().Read(_folder / "files/art.png.old/b.png"), "b");
    ASSERT_TRUE(package.UnpackByHashes(_folder / "hashes"));
    EXPECT_EQ(*engine::Files().Read(_folder / "hashes" / std::to_string(HashValue::Hash("a/x"))), "x");

    Write("twins/a.txt", "1");
    Write("twins/a.png", "2");
    EXPECT_FALSE(RPKDataPacker().PackData(_folder / "twins", _folder / "twins.rpk"));
    EXPECT_EQ(
        RPKDataPacker().PackData(_folder / "nowhere", _folder / "x").Fault(), "Wrong RpkData Directory");
}

TEST_F(PackedTest, NoPackageWritesOutsideTheFolder) {
    for (const char* path : {"/../away", "/a/../../away", "//tmp/away", "away/.."}) {
        RpkContentData content;
        content.Resources = {{"loot", path}};
        RPKPackageParser package;
        ASSERT_TRUE(package.Initialize(*WritePackage(
            std::vector<RpkResource>{{"rpk_content", engine::ToJson(content)}, {"loot", "!"}})));
        EXPECT_FALSE(package.UnpackByContentFile(_folder / "inner")) << path;
    }
    EXPECT_TRUE(engine::Files().List(_folder).empty());
}

std::string WhatItKnows(const std::string& bytes) {
    RPKPackageParser package;
    if (!package.Initialize(bytes)) return "closed";
    return package.ResourceBytes("12").value_or("none") + " " + package.ResourceBytes("8").value_or("none") +
           " " + std::to_string(package.CategoryCount(HashValue::Hash("days"))) + " " +
           std::to_string(package.CategoryCount(HashValue::Hash("empty")));
}

TEST_F(PackedTest, AReaderKnowsAllTables) {
    for (const RPKDataType type : {RPKDataType{0}, RPKDataType::Uncompressed, RPKDataType::Compressed}) {
        EXPECT_EQ(WhatItKnows(MakePackage(type)), "twelve eight 3 0");
    }
    std::string twins = MakePackage(RPKDataType::Uncompressed);
    constexpr std::size_t table = 13 + 2 * 6;
    twins.replace(table + 24, 4, twins, table, 4);  // the third has the first one's hash
    EXPECT_EQ(WhatItKnows(twins), "twelve none 3 0");
    EXPECT_EQ(WhatItKnows(MakePackage().substr(0, table + 3 * 12)), "none none 3 0");
}

TEST_F(PackedTest, AReaderTellsWhatIsWrong) {
    const std::string good = MakePackage(RPKDataType::Uncompressed);
    const auto with = [&](std::size_t at, std::string_view bytes) {
        return std::string(good).replace(at, bytes.size(), bytes);
    };
    constexpr std::size_t table = 13 + 2 * 6;
    const struct {
        const char* Name;
        std::string Package;
        RpkKey Key;
        const char* Message;
    } cases[] = {
        {"all is well", good, "12", ""},
        {"no name", good, "", "InvalidResourceName"},
        {"no bytes", "", "12", "PackageBytesAreNull"},
        {"not in it", good, "13", "ResourceNotFound"},
        {"12 bytes", good.substr(0, 12), "12", "provided stream is too small to contain a valid header"},
        {"another file",
            with(0, "\xE5"),
            "12",
            "provided stream is not a valid RPK file. header.resource_definition. has: 2021, valid: 2020"},
        {"another format",
            with(2, "\xE9"),
            "12",
            "provided stream is not a valid RPK file. header.format_version. has: 1001, valid: 1000"},
        {"too many categories",
            with(5, "\xFF\xFF\xFF\xFF"),
            "12",
            "provided stream is too small to contain declared categories count"},
        {"too many resources",
            with(9, "\xFF\xFF\xFF\xFF"),
            "12",
            "provided stream is too small to contain declared resources count"},
        {"a place behind the end",
            with(table + 4, "\xFF\xFF\xFF\xFF"),
            "12",
            "provided stream is too small to contain declared resource"},
        {"4 GB claimed",
            with(table + 8, "\xFF\xFF\xFF\xFF"),
            "12",
            "read bytes count not equals to required for resource. read: 50011, req: 4294967295"},
        {"more than it claims",
            MakePackage().replace(table + 8, 1, "\3"),
            "12",
            "unpacks to more than 3 bytes"},
    };
    for (const auto& [name, bytes, key, message] : cases) {
        SCOPED_TRACE(name);
        RPKPackageParser reader;
        const auto opened = reader.Initialize(bytes);
        const auto read = reader.Read(key);
        const auto failure = opened ? read ? RpkFailMessage() : read.Fault() : opened.Fault();
        EXPECT_EQ(failure.GetAsStringMessage().value_or(""), message);
        if (read) {
            EXPECT_EQ(*read, "twelve");
        }
    }
    const auto open = [](const engine::Path& file) {
        return RPKPackageParser().Initialize(file).Fault().Reason;
    };
    EXPECT_EQ(open({}), RpkFailReason::InvalidPackageName);
    EXPECT_EQ(open(_folder / "no"), RpkFailReason::PackageNotFound);
}

TEST_F(PackedTest, DamagedPackagesGiveNothingWrong) {
    const std::string good = MakePackage();
    int read = 0;
    for (std::size_t at = 0; at < good.size(); ++at) {
        std::string flipped = good;
        flipped[at] = static_cast<char>(flipped[at] ^ 0x81);
        for (const std::string& bytes : {flipped, good.substr(0, at)}) {
            RPKPackageParser package;
            if (!package.Initialize(bytes)) continue;
            const auto level = package.ResourceBytes("7");
            read += level == std::string(50'000, 'x');
            if (level) {
                EXPECT_LE(level->size(), 50'000u);
            }
        }
    }
    EXPECT_GT(read, 0);
}

}  // namespace
}  // namespace platform
