#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/data/CryptoProvider.h"
#include "core/data/FileBinaryDataProvider.h"
#include "core/data/FileDataProvider.h"
#include "core/data/HashUtils.h"
#include "core/data/ObjectText.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/data/Version.h"
#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "tests/TempFolder.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

namespace {

using core::Crc32Algorithm;

struct Window {
    std::string Name;
    std::vector<std::int32_t> Sizes;
    void Fields(engine::Visitor& visit) { VISIT(Name, Sizes); }
};

class DataTest : public testing::Test {
protected:
    DataTest() { engine::Paths().UseData(_folder); }

    engine::Singletons _singletons;
    TempFolder _own;
    const engine::Path _folder = _own.Path();
};

TEST_F(DataTest, SumsAreThoseThatServersPublish) {
    EXPECT_EQ(Crc32Algorithm::Compute("123456789"), 0xCBF43926u);
    EXPECT_EQ(Crc32Algorithm::Append(Crc32Algorithm::Compute("1234"), "56789"), 0xCBF43926u);
    EXPECT_EQ(Crc32Algorithm::Compute(""), 0u);

    EXPECT_EQ(Crc32Algorithm::HashFinal(0xCBF43926), "\xCB\xF4\x39\x26");
    EXPECT_EQ(Crc32Algorithm::HashFinal(0xCBF43926, false), "\x26\x39\xF4\xCB");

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

    EXPECT_EQ(core::CalculateChecksum("\xFF\x02"), 1);
    EXPECT_EQ(core::CalculateChecksum(U"Zo\u00EB \U0001F3F9"), 193);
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

TEST_F(DataTest, VersionsOfAnyLengthAreCompared) {
    const struct {
        const char *First, *Second;
        int Higher;
    } cases[] = {{"1.2", "1.2.1", 1},
        {"1.2.0", "1.2", 0},
        {"2", "10", 1},
        {"1.10", "1.9", -1},
        {"1.a", "1.2", 1},
        {"1.a.5", "1.b.3", 0},
        {"1.2.3.4.5", "1.2.3.4.4", -1},
        {"", "0", 1},
        {"0", "", -1},
        {"", "", 0}};
    for (const auto& [first, second, higher] : cases) {
        EXPECT_EQ(core::CompareVersions(first, second), higher) << first << " and " << second;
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

TEST_F(DataTest, DigestsAreThePublishedOnes) {
    using enum core::HashAlgorithmType;
    EXPECT_EQ(core::HashUtils::GetHash("abc", MD5), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(core::HashUtils::GetHash("abc", SHA1), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(core::HashUtils::GetHash("abc", SHA256),
        "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(core::HashUtils::GetHash("", SHA512).size(), 128u);
    EXPECT_EQ(core::HashUtils::GetHashUnicodeEncoding("Zo\u00EB \U0001F3F9", MD5),
        "aa0111fbd03cb5ce0e091b3d265eddb2");
    for (const char* name : {"a", "b", "inner/c"}) ASSERT_TRUE(engine::Files().Write(_folder / name, "abc"));
    EXPECT_EQ(core::HashUtils::GetHashAllFilesInDirectory(_folder, SHA384).size(), 2u);
    EXPECT_TRUE(core::HashUtils::CompareFilesByHash(_folder / "a", _folder / "inner/c", MD5));
    EXPECT_FALSE(core::HashUtils::CompareFilesByHash(_folder / "none", _folder / "none", MD5));
}

TEST_F(DataTest, OnlyThePasswordOpensWhatItClosed) {
    const core::CryptoProvider crypto("open sesame", "salt");
    for (const std::string text : {"", "a", "sixteen letters.", "Zoë, and more than a block of text"}) {
        const std::string closed = crypto.Encrypt(text);
        EXPECT_EQ(closed, core::CryptoProvider("open sesame", "salt").Encrypt(text))
            << "keys are found again";
        EXPECT_EQ(*crypto.Decrypt(closed), text);
        EXPECT_EQ(*crypto.GetDecryptedString(crypto.GetEncryptedString(text)), text);
        EXPECT_NE(core::CryptoProvider("open sesame", "pepper").Decrypt(closed).ValueOr("-"), text);
        EXPECT_FALSE(crypto.Decrypt(closed.substr(1)));
    }
    EXPECT_EQ(core::CryptoProvider("open sesame").GetEncryptedString("Zoë, and more than a block of text"),
        "PVI7BzApN2P17AHFb1AfOTKM7KPUvrHKwwFfZSNrywWpiQz09o/GI6EC34RtBhD2")
        << "other builds can read it";
    EXPECT_FALSE(crypto.GetDecryptedString("no Base64!"));
    EXPECT_FALSE(crypto.GetDecryptedString(""));
    EXPECT_THROW(core::CryptoProvider("", "salt"), std::invalid_argument);
    EXPECT_THROW(core::CryptoProvider("word", ""), std::invalid_argument);
    EXPECT_NE(core::CryptoProvider::GetSalt(13), core::CryptoProvider::GetSalt(13));
}

TEST_F(DataTest, AServersKeyOpensWhatTheServerClosed) {
    std::string key, vector;
    for (char i = 0; i < 32; ++i) key += i;
    for (char i = 100; i < 116; ++i) vector += i;
    const std::string closed = FromHex("a9632651f758c634c3220fbcbb8dc4ad94a9b463d4a599aa48022deba751a7c8");
    using core::CryptoProvider;
    EXPECT_EQ(*CryptoProvider::EncryptBytes("sixteen letters.", key, vector), closed);
    EXPECT_EQ(*CryptoProvider::DecryptBytes(closed, key, vector), "sixteen letters.");
    EXPECT_FALSE(CryptoProvider::DecryptBytes(closed, key, key)) << "too long";
    EXPECT_FALSE(CryptoProvider::EncryptBytes("text", "short", vector));
}

TEST_F(DataTest, TextsAreObjectRecordsOfOtherSystems) {
    const std::string record = FromHex("00 01000000 FFFFFFFF 01000000 00000000 06 01000000 02 4869 0B");
    EXPECT_EQ(core::WriteObjectText("Hi"), record);
    EXPECT_EQ(*core::ReadObjectText(record), "Hi");
    const std::string text(100'000, 'x');
    EXPECT_EQ(*core::ReadObjectText(core::WriteObjectText(text)), text);
    for (std::size_t i = 0; i < record.size(); ++i)
        EXPECT_FALSE(core::ReadObjectText(record.substr(0, i))) << i;
    std::string other = record;
    other[17] = 5;
    EXPECT_EQ(core::ReadObjectText(other).Fault(), "the object is no text") << "whatever class it names";
}

TEST_F(DataTest, FilesKeepValuesOfAnyKindInAnyCoding) {
    engine::Log().Silent = true;
    const auto crypto = std::make_shared<const core::CryptoProvider>("open sesame", "salt");
    const struct {
        const char* Name;
        core::TextCoding Coding;
        bool IsReadable;
    } cases[] = {
        {"plain", core::TextCoding::Plain(), true},
        {"gzip", core::TextCoding::GZip(), false},
        {"object record", core::TextCoding::ObjectRecord(), true},
        {"zipped object record", core::TextCoding::ZippedObjectRecord(), false},
        {"encrypted", core::TextCoding::Encrypted(crypto), false},
    };
    for (const auto& [name, coding, isReadable] : cases) {
        SCOPED_TRACE(name);
        const engine::Path folder = _folder / name;
        core::FileDataProvider files(folder, coding, "dat");
        files.SetValue("count", 5);
        files.SetValue("window", Window{"main", {3, 4}});
        EXPECT_EQ(files.GetValue("count", 0), 5);
        EXPECT_EQ(files.GetValue("window", Window()).Sizes, (std::vector{3, 4}));
        EXPECT_EQ(files.GetValue("other", 7), 7);
        const std::string stored = *engine::Files().Read(folder / "window.dat");
        EXPECT_EQ(stored.find("main") != stored.npos, isReadable);
        ASSERT_TRUE(engine::Files().Write(folder / "count.dat", "damage"));
        EXPECT_EQ(files.GetValue("count", 7), 7);
        files.SetValue("../count", 5);
        EXPECT_FALSE(files.HasKey("../count"));
        files.DeleteAll();
        EXPECT_FALSE(files.HasKey("window"));
    }
    core::StoredPrefsDataProvider hidden(crypto);
    hidden.SetValue("count", 5);
    EXPECT_EQ(hidden.GetValue("count", 0), 5);
    EXPECT_FALSE(core::StoredPrefsDataProvider().HasKey("count"));
}

}  // namespace
