#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Paths.h"
#include "engine/data/Settings.h"
#include "engine/data/ValueText.h"
#include "engine/data/Zip.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Derived.h"
#include "engine/run/Tasks.h"
#include "tests/FullDisk.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

namespace engine {
namespace {

struct Lamp {
    int Height = 1;
    std::string Name = "old";
    std::vector<Vec2> Spots;
    std::optional<bool> Lit;
    void Fields(Visitor& visit) { VISIT(Height, Name, Spots, Lit); }
};

// However its list is written.
static_assert(std::string_view(FieldNames("_title,Time,  Texts").Text) == "title,time,texts");

TEST(Json, ReadsLenientlyAndKeepsTheOrder) {
    const auto lamp =
        FromJson<Lamp>(R"({"unknown":[{}],"height":7,"name":5,"spots":[[1,2],[3,4.5]],"lit":true})");
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->Height, 7);
    EXPECT_EQ(lamp->Name, "old") << "another kind of value changes nothing";
    EXPECT_EQ(lamp->Spots, (std::vector<Vec2>{{1, 2}, {3, 4.5f}}));
    EXPECT_EQ(ToJson(*lamp), R"({"height":7,"name":"old","spots":[[1,2],[3,4.5]],"lit":true})");
    const char* text = R"({"z":"\"\u00e9\ud83d\ude00\n","a":[1,-2.5,null,true]})";
    EXPECT_EQ(Json::Parse(text)->Write(), "{\"z\":\"\\\"é😀\\n\",\"a\":[1,-2.5,null,true]}");
}

TEST(Json, RefusesWhatIsNone) {
    for (const std::string& bad : {std::string("{"),
             std::string("{\"a\":1,}"),
             std::string("[1 2]"),
             std::string("nul"),
             std::string("\"\\x\""),
             std::string("1 1"),
             std::string(100, '['),
             std::string()}) {
        EXPECT_FALSE(Json::Parse(bad)) << bad;
    }
}

TEST(ValueText, PiecesAreTakenOffOneByOne) {
    std::string_view text = "a;;b";
    EXPECT_EQ(engine::TakeUntil(';', text), "a");
    EXPECT_EQ(engine::TakeUntil(';', text), "");
    EXPECT_EQ(engine::TakeUntil(';', text), "b");
    EXPECT_EQ(engine::TakeUntil(';', text), "");
}

TEST(Files, NamesFromOutsideStayInside) {
    TestApp app;
    const Path folder = Path(app.Data()) / "box";
    std::filesystem::create_directories(folder);
    std::filesystem::create_symlink("/etc", folder / "link");
    EXPECT_EQ(FileStore::Inside(folder, "a/b.txt"), folder / "a/b.txt");
    for (const char* bad : {"", "/etc/passwd", "..", "a/../../b", "a\\b", "./a", "link/passwd"}) {
        EXPECT_FALSE(FileStore::Inside(folder, bad)) << bad;
    }
}

TEST(Paths, AFolderOfTheCallersChoiceIsAbsolute) {
    PathBook paths;
    paths.UseData("my/data");
    EXPECT_EQ(paths.Persistent, std::filesystem::current_path() / "my/data/files");
}

TEST(Paths, TheDataFolderIsThePlayersAlone) {
    const TestApp app;
    const Path others = Path(app.Data()) / "others", own = others / "own";
    ASSERT_TRUE(std::filesystem::create_directory(others));
    const auto before = std::filesystem::status(others).permissions();
    for (const Path& folder : {others, own}) {
        Paths().UseData(folder);
        Paths().MakeDataFolder();
    }
    EXPECT_EQ(std::filesystem::status(others).permissions(), before) << "it may hold other things";
    EXPECT_EQ(std::filesystem::status(own).permissions(), std::filesystem::perms::owner_all);
}

TEST(Files, AKilledWriterLeavesTheOldOrTheNewContent) {
    TestApp app;
    const Path file = Path(app.Data()) / "a" / "save";
    ASSERT_TRUE(
        Files().Write(file, std::string(20'000, 'a')));  // a busy machine may kill every writer too soon
    for (int round = 0; round < 20; ++round) {
        const pid_t writer = fork();
        if (writer == 0) {
            for (int i = 0;; ++i)
                (void)FileStore().Write(file, std::string(20'000, static_cast<char>('a' + i % 26)));
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(3 + round));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        const auto content = Files().Read(file);
        ASSERT_TRUE(content);
        ASSERT_EQ(content->size(), 20'000u);
        ASSERT_EQ(content->find_first_not_of((*content)[0]), std::string::npos);
    }
    EXPECT_TRUE(Files().Remove(Path(app.Data()) / "nothing"));
}

/// Whatever else fills the disk, and also if only the player's share of it is full.
TEST(Files, TheLastRoomOnTheDiskIsForSaves) {
    TestApp app;
    const Path folder(app.Data()), save = folder / "save", download = folder / "download";
    const Path reserve = folder / "reserve";
    const auto keepsDrawing = [&] {
        Derived().Keep("drawing", "a circle");
        app.Step();
        Tasks().Wait();
        return Derived().Find("drawing").has_value();
    };
    const auto makeReserveOn = [&](const char* disk) {
        ASSERT_TRUE(Files().Remove(reserve));
        std::filesystem::create_directory(reserve);
        std::filesystem::create_symlink(disk, reserve / "0");
    };
    makeReserveOn("/dev/full");
    const auto refused = Files().WriteSpare(download, "1");
    EXPECT_TRUE(!refused && FileStore::IsWantOfRoom(refused.Fault()));
    EXPECT_FALSE(keepsDrawing());
    EXPECT_TRUE(Files().Write(save, "1"));

    ASSERT_TRUE(Files().Remove(reserve));
    EXPECT_TRUE(Files().WriteSpare(download, "2"));
    EXPECT_TRUE(keepsDrawing()) << "there is room again";
    const auto pieces = [&] { return Files().List(reserve, "*").size(); };
    const std::size_t all = pieces();
    ASSERT_TRUE(Files().Remove(reserve / "63"));
    std::filesystem::create_hard_link(reserve / "62", reserve / "63");
    EXPECT_TRUE(Files().HasReserve());
    EXPECT_EQ(std::filesystem::hard_link_count(reserve / "63"), 1U) << "two saves would share their content";
    const FullDisk full(save);
    EXPECT_TRUE(Files().Write(save, "2"));
    EXPECT_EQ(Files().Read(save).ValueOr(""), "2");
    EXPECT_EQ(pieces(), all - 1) << "other programs can't take the rest";
    EXPECT_TRUE(Files().AddToReserve(download));
    EXPECT_EQ(pieces(), all) << "the next save has its room again";
    EXPECT_FALSE(Files().AddToReserve(save));
    EXPECT_TRUE(Files().Exists(save));

    makeReserveOn("/dev/null/none");
    EXPECT_TRUE(Files().WriteSpare(download, "3")) << "where nothing can be saved, no room is kept";
}

TEST(Settings, OutliveTheProgram) {
    TestApp first;
    const std::string data = first.Data();
    Settings().Set("volume", "0.5");
    EXPECT_TRUE(Settings().Save());
    {
        TestApp second({.Data = data});
        EXPECT_EQ(Settings().Get("volume"), "0.5");
        EXPECT_EQ(Settings().Get("other", "none"), "none");
    }
}

TEST(Zip, KeepsWhatWasPutInAndRefusesDamage) {
    ZipWriter writer;
    writer.Add("a.txt", "hello");
    writer.Add("folder/b.bin", std::string(100'000, 'x'));
    writer.Add("../evil", "no");
    writer.Add("/etc/evil", "no");
    const std::string archive = writer.Finish();
    const auto zip = ZipReader::Open(archive);
    ASSERT_TRUE(zip) << zip.Fault();
    EXPECT_EQ(zip->Names(), (std::vector<std::string>{"a.txt", "folder/b.bin"}));
    EXPECT_EQ(*zip->Read("a.txt"), "hello");
    EXPECT_EQ(zip->Read("folder/b.bin")->size(), 100'000u);
    EXPECT_FALSE(zip->Read("c"));
    // Other tools may store small files as they are, and add a comment.
    constexpr char stored[] =
        "PK\3\4\24\0\0\0\0\0\0\0!\0\206\246\0206\5\0\0\0\5\0\0\0\5\0\0\0a.txthello"
        "PK\1\2\24\3\24\0\0\0\0\0\0\0!\0\206\246\0206\5\0\0\0\5\0\0\0\5\0\0\0\0\0\0\0\0\0\0\0\200\1"
        "\0\0\0\0a.txtPK\5\6\0\0\0\0\1\0\1\0003\0\0\0(\0\0\0\7\0by hand";
    const auto others = ZipReader::Open(std::string(stored, sizeof(stored) - 1));
    ASSERT_TRUE(others) << others.Fault();
    EXPECT_EQ(*others->Read("a.txt"), "hello");
    // Whatever byte is wrong or missing: a refusal or the right content, never anything else.
    for (std::size_t i = 0; i < archive.size(); ++i) {
        std::string damaged = archive;
        damaged[i] = static_cast<char>(damaged[i] ^ 0x55);
        for (const std::string& bad : {damaged, archive.substr(0, i)}) {
            const auto opened = ZipReader::Open(bad);
            if (!opened || !opened->Contains("a.txt")) continue;
            const auto text = opened->Read("a.txt");
            EXPECT_TRUE(!text || *text == "hello") << i;
        }
    }
}

TEST(Zip, RefusesEntriesThatShareTheirBytes) {
    RandomSource random(1);
    std::string noise(1000, '\0');
    for (char& byte : noise) byte = static_cast<char>(random.Next());
    ZipWriter writer;
    writer.Add("a", noise);
    std::string archive = writer.Finish();
    const std::size_t entry = archive.rfind("PK\1\2"), end = archive.rfind("PK\5\6");
    archive[end + 10] = 2;
    archive.insert(entry, archive.substr(entry, end - entry));
    EXPECT_EQ(ZipReader::Open(archive).Fault(), "the archive's entries overlap");
}

TEST(Gzip, UnpacksWithinItsLimit) {
    const std::string text(100'000, 'a');
    const std::string packed = GzipPack(text);
    EXPECT_LT(packed.size(), 1000u);
    EXPECT_EQ(*GzipUnpack(packed, text.size()), text);
    EXPECT_FALSE(GzipUnpack(packed, text.size() - 1));
    EXPECT_FALSE(GzipUnpack(packed.substr(0, packed.size() - 1)));
    EXPECT_FALSE(GzipUnpack("no gzip"));
    EXPECT_EQ(*GzipUnpack(GzipPack("")), "");
    EXPECT_EQ(*GzipUnpack(""), "");
}

}  // namespace
}  // namespace engine
