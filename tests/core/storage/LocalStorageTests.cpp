#include "core/storage/LocalStorage.h"

#include "core/data/ApplicationUtils.h"
#include "core/data/Outside.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/storage/ChangeQueue.h"
#include "core/storage/Deed.h"
#include "core/storage/LocalStorageLog.h"
#include "core/storage/OldData.h"
#include "core/storage/SavedBytes.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/run/Posted.h"
#include "engine/run/Tasks.h"
#include "tests/FullDisk.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <random>

namespace {

struct Progress {
    std::int32_t Level = 0;
    std::vector<std::int32_t> Moves;
};

}  // namespace

template <>
inline constexpr auto core::StoredForm<Progress> = core::Record(
    {.Container = 4, .Class = 4}, core::Stored(1, &Progress::Level), core::Stored(2, &Progress::Moves));

namespace {

using Save = core::SavedRecord<Progress>;
using Texts = std::vector<std::string>;

class LocalStorageTest : public testing::Test {
protected:
    LocalStorageTest() {
        engine::Paths().Persistent = _folder;
        core::TheOutside().SendEvent = [this](const std::string&, const core::EventTexts& texts) {
            std::string line;
            for (const auto& [key, text] : texts) {
                if (key != "module" && key != "version") line += (line.empty() ? "" : "; ") + text;
            }
            _events.push_back(line);
        };
    }

    /// What has been reported since the last call.
    Texts Events() {
        engine::Singleton<engine::PostedCalls>().RunAll();
        return std::exchange(_events, {});
    }
    Texts FilesNow() { return engine::Files().List(_folder); }
    void Put(const std::string& name, std::string_view content, double age = 0) {
        const auto time = engine::Date::Of(2026, 8, 14) + engine::Duration::Seconds(-age);
        ASSERT_TRUE(engine::Files().Write(_folder / name, content, time));
    }
    static engine::Path DeedFile() { return core::ApplicationUtils::SaveDirectory() / "deed"; }
    static std::string Saved(std::int32_t level) { return *core::WriteRecord(Progress{level, {}}); }
    Save Open(core::LocalStorage& storage) { return Save(storage, _folder, "save"); }

    engine::Singletons _singletons;
    TempFolder _own;
    const engine::Path _folder = engine::Path(_own.Path()) / "files";
    std::vector<std::string> _events;
};

TEST_F(LocalStorageTest, KeepsTheLastCopiesUnderTurningNames) {
    core::LocalStorage storage;
    Save save = Open(storage);
    EXPECT_FALSE(save.IsOnDisk());
    const Texts expected[] = {{"save_back00"},
        {"save_back00", "save_back01"},
        {"save_back00", "save_back01", "save_back02"},
        {"save_back01", "save_back02", "save_back03"},
        {"save_back00", "save_back02", "save_back03"},
        {"save_back00", "save_back01", "save_back03"}};
    for (std::int32_t level = 0; level < 6; ++level) {
        save->Level = level;
        EXPECT_TRUE(save.Save());
        EXPECT_EQ(FilesNow(), expected[level]);
        EXPECT_EQ(Open(storage)->Level, level);
    }
    save.Remove();
    EXPECT_FALSE(save.IsOnDisk());
    EXPECT_TRUE(storage.Finish());
    EXPECT_EQ(FilesNow(), Texts());
    EXPECT_EQ(save->Level, 0);
    EXPECT_EQ(Events(), Texts());
}

TEST_F(LocalStorageTest, FindsTheNewestCopyAndTheNextName) {
    const struct {
        std::vector<int> Found;
        std::vector<int> ByAge;
        int Next;
    } cases[] = {
        {{}, {}, 0},
        {{7}, {7}, 0},
        {{1, 2, 3}, {1, 2, 3}, 0},
        {{0, 2, 3}, {2, 3, 0}, 1},
        {{0, 1, 3}, {3, 0, 1}, 2},
        {{0, 1, 2, 5, 6}, {5, 6, 0, 1, 2}, 3},
        {{1, 4, 7}, {4, 7, 1}, 2},
    };
    for (const auto& [found, byAge, next] : cases) {
        EXPECT_EQ(core::SortByAge(found), byAge);
        EXPECT_EQ(core::NextWriteIndex(byAge, 3), next) << testing::PrintToString(found);
    }
}

TEST_F(LocalStorageTest, TheNewestCopyStaysTheNewestWhenAnUpdateKeepsMoreOrFewer) {
    std::int32_t level = 0;
    for (const int older : {2, 5, 1, 3, 10, 0, 4}) {
        SCOPED_TRACE(older);
        core::LocalStorage storage({.BackupsToKeep = older});
        for (int i = 0; i < 2 * older + 3; ++i) {
            Save save = Open(storage);
            ASSERT_EQ(save->Level, level);
            save->Level = ++level;
            EXPECT_TRUE(save.Save());
        }
    }
}

TEST_F(LocalStorageTest, TellsTheNewestByTimeWhenADeletionWasMissed) {
    // The ring had gone round: 02, 03, 00, and then 01 was written.
    Put("save_back02", Saved(12), 30);
    Put("save_back03", Saved(13), 20);
    Put("save_back00", Saved(14), 10);
    Put("save_back01", Saved(15), 0);
    core::LocalStorage storage;
    EXPECT_EQ(Open(storage)->Level, 15);
    EXPECT_EQ(FilesNow(), (Texts{"save_back00", "save_back01", "save_back03"}));
}

TEST_F(LocalStorageTest, PassesOverCopiesThatCantBeRead) {
    const struct {
        const char* Name;
        std::vector<std::string> Copies;  // the oldest first
        std::int32_t Level;
        Texts Events;
    } cases[] = {
        {"all well", {Saved(1), Saved(2)}, 2, {}},
        {"the newest is damaged",
            {Saved(1), "?"},
            1,
            {"save; deserialization_failure", "save; restore_backup_success; main failure: None  | "}},
        {"the newest is empty",
            {Saved(1), ""},
            1,
            {"save; read_failure; failure: FileIsEmpty | backups: 2 | ",
                "save; restore_backup_success; main failure: FileIsEmpty  | "}},
        {"none can be read",
            {"", "?", "?"},
            0,
            {"save; deserialization_failure",
                "save; restore_backup_failure; failure: None  | ",
                "save; restore_backup_failure; failure: FileIsEmpty  | ",
                "save; all_backups_restore_failure"}},
    };
    for (const auto& [name, copies, level, events] : cases) {
        SCOPED_TRACE(name);
        for (std::size_t i = 0; i < copies.size(); ++i) Put("save_back0" + std::to_string(i), copies[i]);
        core::LocalStorage storage;
        Save save = Open(storage);
        EXPECT_EQ(save->Level, level);
        EXPECT_EQ(Events(), events);
        save.Remove();
        storage.Finish();
    }
}

TEST_F(LocalStorageTest, ARecordReadAheadIsTheOneThatItsFirstUseWouldRead) {
    const auto nothing = [](Save&, Save&) {};
    const auto begin = [] { return Progress{50, {}}; };
    const auto mend = [](Progress& old) { old.Moves.push_back(7); };
    const struct {
        const char* Name;
        std::vector<std::string> Copies;  // the oldest first
        std::function<void(Save& save, Save& other)> Meanwhile;
        std::int32_t Level;
    } cases[] = {
        {"all well", {Saved(1), Saved(2)}, nothing, 2},
        {"there is none", {}, nothing, 50},
        {"the newest is damaged", {Saved(1), "?"}, nothing, 1},
        {"the newest is empty", {Saved(1), ""}, nothing, 1},
        {"all are damaged", {"?", "?"}, nothing, 50},
        {"there are too many", {Saved(1), Saved(2), Saved(3), Saved(4), Saved(5)}, nothing, 5},
        {"it is removed", {Saved(1)}, [](Save& save, Save&) { save.Remove(); }, 50},
        {"somebody else saves it", {Saved(1)}, [](Save&, Save& other) { ++other->Level, other.Save(); }, 2},
        {"somebody else begins anew",
            {Saved(1)},
            [](Save&, Save& other) { other.Remove(), other.Save(); },
            0},
    };
    for (const auto& [name, copies, meanwhile, level] : cases) {
        SCOPED_TRACE(name);
        std::vector<std::pair<Texts, Texts>> results;
        for (const bool isReadAhead : {false, true}) {
            std::filesystem::remove_all(_folder);
            for (std::size_t i = 0; i < copies.size(); ++i) Put("save_back0" + std::to_string(i), copies[i]);
            core::LocalStorage storage;
            Save save(storage, _folder, "save", {.Begin = begin, .Mend = mend, .IsReadAhead = isReadAhead});
            engine::Tasks().Wait();
            Save other = Open(storage);
            meanwhile(save, other);
            EXPECT_EQ(save->Level, level);
            EXPECT_EQ(save->Moves.size(), level == 50 ? 0u : 1u);
            storage.Finish();
            results.emplace_back(Events(), FilesNow());
        }
        EXPECT_EQ(results[0], results[1]) << "the same reports and files";
    }
}

TEST_F(LocalStorageTest, ReadingAheadKeepsNobodyWaiting) {
    Put("save_back00", Saved(1));
    std::atomic<bool> mayGoOn = false;
    {
        core::LocalStorage storage;
        const auto open = [&] { return Save(storage, _folder, "save", {.IsReadAhead = true}); };
        Save early = open();
        engine::Tasks().Wait();
        Put("save_back00", Saved(2));  // with the time of the old one
        EXPECT_EQ(early->Level, 1) << "it was read before";

        for (int thread = 0; thread < 4; ++thread) {  // there are no more
            engine::Tasks().Run([&] {
                while (!mayGoOn) ::usleep(100);
            });
        }
        EXPECT_EQ(open()->Level, 2) << "no thread has time for it";
        open();  // never used, and gone before a thread comes to it
    }
    mayGoOn = true;
    engine::Tasks().Wait();
}

TEST_F(LocalStorageTest, AFieldIsSavedWhenItsValueChanges) {
    core::LocalStorage storage;
    Save save = Open(storage);
    Texts changed;
    save.PropertyChanged.Add(storage, [&](core::SavedRecordBase& record, const std::string& name) {
        EXPECT_EQ(&record, &save);
        changed.push_back(name + " " + std::to_string(save->Level));
    });
    EXPECT_FALSE(save.SetField(&Progress::Level, 0, "Level"));
    EXPECT_FALSE(save.IsOnDisk());
    EXPECT_TRUE(save.SetField(&Progress::Level, 5, "Level"));
    EXPECT_FALSE(save.SetField(&Progress::Level, 5, "Level"));
    EXPECT_TRUE(save.SetField(&Progress::Moves, {1, 2}));
    EXPECT_EQ(changed, Texts{"Level 5"});
    EXPECT_EQ(Open(storage)->Level, 5);
    EXPECT_EQ(Open(storage)->Moves.size(), 2u);
}

TEST_F(LocalStorageTest, AFolderThatCantBeReadKeepsNobodyOutAndLosesNothing) {
    const engine::Path folder = _folder / "player", away = _folder / "away";
    const auto hide = [&] {
        std::filesystem::rename(folder, away);
        std::filesystem::create_symlink(folder, folder);  // can't even be asked what it is
    };
    const auto bringBack = [&] {
        std::filesystem::remove(folder);
        std::filesystem::rename(away, folder);
    };
    Put("player/save_back00", Saved(7));
    Put("player/list", "1 2 3");
    hide();
    core::LocalStorage storage;
    Save save(storage, folder, "save");
    EXPECT_EQ(save->Level, 0);
    EXPECT_TRUE(save.IsOnDisk()) << "nobody knows, so nothing older may take its place";

    bringBack();
    core::SavedBytes list(storage, folder, "list", [](auto) {});
    list.SaveLater("1");
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(save.Save());
    EXPECT_EQ(Save(storage, folder, "save")->Level, 7);
    EXPECT_EQ(list.Read().ValueOr(""), "1 2 3");

    core::LocalStorage later;  // the next start
    Save level(later, folder, "save"), other(later, folder, "other");
    level->Level = 8;
    hide();
    EXPECT_EQ(other->Level, 0);
    bringBack();
    EXPECT_TRUE(level.Save()) << "what fails for a moment costs no later win";
    EXPECT_FALSE(other.Save());
}

TEST_F(LocalStorageTest, ListsItsFilesForDevelopers) {
    for (int i = 0; i < 3; ++i) Put("save_back0" + std::to_string((i + 2) % 4), Saved(i), 60 - i);
    Put("deep/game_back07", Saved(1));
    Put("notes", "");
    EXPECT_EQ(core::FilesInfo(_folder), R"(Captured Files: 

file: deep/game - backups from early to late:
 -- game_back07 - last write time: 2026-08-14 00:00:00

file: save - backups from early to late:
 -- save_back02 - last write time: 2026-08-13 23:59:00
 -- save_back03 - last write time: 2026-08-13 23:59:01
 -- save_back00 - last write time: 2026-08-13 23:59:02

Other Files: 

 - notes
)");
}

TEST_F(LocalStorageTest, LeavesFilesAloneThatOnlyLookLikeCopies) {
    Put("save_backxy", "mine");
    Put("save_back00", Saved(3));
    Put("save_back01.77_0.tmp", "half a sa");  // its writer was killed
    core::LocalStorage storage;
    EXPECT_EQ(Open(storage)->Level, 3);
    engine::Tasks().Wait();
    EXPECT_EQ(FilesNow(), (Texts{"save_back00", "save_backxy"}));
    EXPECT_EQ(Events(), Texts{"save_backxy; incorrect_backup_naming_failure"});
}

TEST_F(LocalStorageTest, WritesInTheOrderOfTheCallsWhoeverDoesIt) {
    core::LocalStorage storage({.BackupsToKeep = 0});
    Save save = Open(storage);
    for (std::int32_t level = 1; level <= 60; ++level) {
        save->Level = level;
        if (level % 3 == 0) {
            EXPECT_TRUE(save.Save());
        } else {
            save.SaveLater();
        }
        save->Level = -1;  // not part of any write
        if (level % 7 != 0) continue;
        EXPECT_EQ(Open(storage)->Level, level);
    }
    engine::Tasks().Wait();
    EXPECT_EQ(Open(storage)->Level, 60);
    EXPECT_EQ(FilesNow().size(), 1u);
}

TEST_F(LocalStorageTest, TellsOfWritesThatFail) {
    Put("file", "a file where the folder should be");
    core::TheOutside().FreeDiskBytes = [] { return std::int64_t{12}; };
    core::LocalStorage storage;
    std::string failures;
    Save save(storage, _folder, "file/save", {.Report = [&](const core::SavedRecordFault& fault) {
        failures += fault.Why + " ";
    }});

    EXPECT_FALSE(save.Save());
    ASSERT_TRUE(engine::Files().Remove(_folder / "file"));
    const FullDisk full(_folder / "file/save_back00");
    EXPECT_FALSE(save.Save());
    save.SaveLater();
    engine::Tasks().Wait();
    const auto events = Events();
    EXPECT_EQ(failures, "Undefined ") << "on a full disk a save only waits";
    ASSERT_EQ(events.size(), 2u) << "a full disk is reported once";
    EXPECT_EQ(events[1],
        "file/save; write_failure; failure: OutOfDiskSpace | available: 0.01 KB | file size: 0.03 KB | ");
}

TEST_F(LocalStorageTest, AFolderThatCantBeReadCostsNoOtherFileOfItsDeed) {
    core::LocalStorage storage;
    Save odd(storage, _folder, "loop/save"), save = Open(storage);
    std::filesystem::create_directories(_folder);
    std::filesystem::create_symlink(_folder / "loop", _folder / "loop");  // can't even be asked what it is
    {
        const core::Deed both(storage);
        save->Level = 1;
        save.SaveLater();
        odd.Remove();
    }
    EXPECT_TRUE(storage.Finish());
    ASSERT_TRUE(engine::Files().Remove(_folder / "loop"));
    core::LocalStorage later;
    EXPECT_EQ(Open(later)->Level, 1);
}

TEST_F(LocalStorageTest, AFaultThatNobodyForesawKeepsNoLaterSaveFromTheDisk) {
    core::LocalStorage storage;
    Save odd(storage, _folder, "loop/save"), save = Open(storage);
    std::filesystem::create_directories(_folder);
    std::filesystem::create_symlink(_folder / "loop", _folder / "loop");
    {
        // So older copies are searched, which throws in the folder that can't be read.
        const FullDisk full(_folder / "save_back00");
        {
            const core::Deed both(storage);
            save->Level = 1;
            save.SaveLater();
            odd.Remove();
        }
        EXPECT_TRUE(storage.Finish());
    }
    const auto events = Events();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_TRUE(events[0].starts_with("unexpected_task_exception; ")) << events[0];
    save->Level = 2;
    EXPECT_TRUE(save.Save());
    ASSERT_TRUE(engine::Files().Remove(_folder / "loop"));
    EXPECT_EQ(FilesNow(), (Texts{"save", "save_back00"}));
    EXPECT_FALSE(engine::Files().Exists(DeedFile())) << "the refused deed would come back";
}

TEST_F(LocalStorageTest, RefusesNamesThatLeaveTheFolder) {
    core::LocalStorage storage;
    for (const char* name : {"", "../save", "/tmp/save"}) {
        EXPECT_THROW(Save(storage, _folder, name), std::invalid_argument) << name;
        EXPECT_EQ(Events().size(), 1u) << name;
    }
}

TEST_F(LocalStorageTest, TakesOverTheFilesOfOlderVersions) {
    for (int i = 1; i <= 5; ++i) Put("old" + std::to_string(i), Saved(i));
    core::MigrationInfo info{"save", _folder, {}};
    core::LocalStorage storage;
    EXPECT_FALSE(core::OldData(storage).TryMigrate(info));
    for (int i = 1; i <= 5; ++i)
        info.FullPathsFromEarlyToLate.push_back(_folder / ("old" + std::to_string(i)));
    EXPECT_TRUE(core::OldData(storage).TryMigrate(info));
    EXPECT_EQ(FilesNow(), (Texts{"save_back00", "save_back01", "save_back02"}));
    EXPECT_EQ(Open(storage)->Level, 5) << "the newest are the ones to keep";

    Put("save", Saved(9));
    EXPECT_FALSE(core::OldData(storage).TryMigrate({"save", _folder, {_folder / "save"}}));
    EXPECT_EQ(FilesNow().size(), 4u) << "nothing was moved";
    EXPECT_EQ(Events().back(),
        "save; migration_failure; failure: DataAlreadyExists\u041EnDisk | target file name: save | target "
        "directory: . | ");
}

TEST_F(LocalStorageTest, ShortensItsReportsUnlessToldOtherwise) {
    core::LocalStorage storage;
    std::string name;
    for (int i = 0; i < 100; ++i) name += "\U0001F3F9";  // counts as two
    const std::string start = "null; migration_failure; failure: InvalidMigrationInfo | target file name: ";
    EXPECT_FALSE(core::OldData(storage).TryMigrate({name, "relative", {}}));
    const std::size_t before = start.size() - std::string("null; migration_failure; ").size();
    EXPECT_EQ(Events(), Texts{start + name.substr(0, (128 - before) / 2 * 4)});

    core::TheOutside().RemoteNumber = [](const std::string& key, std::int32_t otherwise) {
        return key == "lds_limit_logs" ? 0 : otherwise;
    };
    EXPECT_FALSE(core::OldData(storage).TryMigrate({name, "relative", {}}));
    EXPECT_TRUE(Events()[0].starts_with(start + name));
}

TEST_F(LocalStorageTest, ADeedWaitsForRoomOnTheDisk) {
    core::LocalStorage storage;
    const engine::Tracked owner;
    Save level = Open(storage);
    Save gift(storage, "com.quellmoor.gifts", "gifts");
    core::SavedBytes list(storage, core::ApplicationUtils::SaveDirectory(), "list.dat", [](auto) {});
    level.Save();

    std::optional<FullDisk> full(DeedFile());
    bool isSafe = false;
    {
        const core::Deed win(storage);
        win.WhenSafe(owner, [&] { isSafe = true; });
        level.Remove();
        list.SaveLater("5");
        gift->Level = 7;
        EXPECT_TRUE(gift.Save());
    }
    EXPECT_FALSE(storage.Finish());
    EXPECT_TRUE(engine::Files().Exists(_folder / "save_back00")) << "nothing has happened yet";
    EXPECT_EQ(Save(storage, "com.quellmoor.gifts", "gifts")->Level, 7) << "but the game goes on as if it had";
    EXPECT_FALSE(level.IsOnDisk());
    EXPECT_EQ(*list.Read(), "5");

    full.reset();
    Save(storage, _folder, "other").SaveLater();  // whatever is saved next brings it along
    engine::Tasks().Wait();
    Events();
    EXPECT_TRUE(isSafe);
    EXPECT_EQ(FilesNow(), (Texts{"other_back00", "save"}));
    EXPECT_EQ(engine::Files().List(_folder / "save"), (Texts{"list.dat", "ops"}));
}

TEST_F(LocalStorageTest, ASingleSaveWaitsForRoomOnTheDisk) {
    core::LocalStorage storage({.BackupsToKeep = 0});
    Save save = Open(storage);
    core::SavedBytes bytes(storage, _folder, "bytes", [](auto) { FAIL() << "it only waits"; });
    std::optional<FullDisk> full(_folder / "save_back00");
    for (const std::int32_t level : {1, 2, 3}) {
        save->Level = level;
        EXPECT_FALSE(save.Save());
        engine::Tasks().Wait();  // one that is being tried isn't replaced: there would be two files
    }
    bytes.SaveLater("4");
    engine::Tasks().Wait();
    EXPECT_TRUE(engine::Files().Exists(_folder / "bytes")) << "what fits doesn't wait for what doesn't";
    EXPECT_EQ(Open(storage)->Level, 3);

    full.reset();
    EXPECT_TRUE(storage.Finish());
    EXPECT_EQ(FilesNow(), (Texts{"bytes", "save_back00"}));
    EXPECT_EQ(core::ReadRecord<Progress>(*engine::Files().Read(_folder / "save_back00"))->Level, 3);
}

TEST_F(LocalStorageTest, OlderCopiesOnlyGoWhenTheNewOneThenFits) {
    core::LocalStorage storage;
    Save save = Open(storage);
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(save.Save());
    const FullDisk full(_folder / "save_back02");
    const auto copies = [this] { return engine::Files().List(_folder, "save_back??"); };
    save->Moves.resize(10'000);
    EXPECT_FALSE(save.Save());
    EXPECT_EQ(copies().size(), 2u);
    *save = {.Level = 1, .Moves = {}};
    EXPECT_FALSE(save.Save());
    EXPECT_EQ(copies(), Texts{"save_back01"});

    Save level(storage, _folder, "level");
    for (int i = 0; i < 3; ++i) level.Save();
    {
        const core::Deed win(storage);
        save.SaveLater();
        level.Remove();
    }
    EXPECT_FALSE(storage.Finish());
    EXPECT_EQ(engine::Files().List(_folder, "level_back??"), Texts{"level_back02"}) << "it will go anyway";
}

TEST_F(LocalStorageTest, WhatWaitedForRoomIsWrittenWithTheNextSave) {
    core::LocalStorage storage({.BackupsToKeep = 0});
    Save save = Open(storage);
    std::optional<FullDisk> full(_folder / "save_back00");
    save.SaveLater();
    engine::Tasks().Wait();
    full.reset();
    save->Level = 5;
    save.SaveLater();  // of the same record, and nobody asks for all to be finished
    engine::Tasks().Wait();
    const auto written = engine::Files().Read(_folder / "save_back00");
    ASSERT_TRUE(written);
    EXPECT_EQ(core::ReadRecord<Progress>(*written)->Level, 5);
}

TEST_F(LocalStorageTest, TheGameHearsOnceOfEachSaveThatFindsNoRoom) {
    const struct {
        const char* Name;
        engine::Path Full;
        bool IsDeed;
        int ToldFirst, ToldInAll;
    } cases[] = {
        {"a single save", _folder / "first_back00", false, 1, 2},
        {"a deed whose list doesn't fit", DeedFile(), true, 1, 2},
        {"a begun deed, for which the next save waits", _folder / "second_back00", true, 1, 1},
        {"a download, which never waits", core::ApplicationUtils::Resources() / "catalog", false, 0, 0},
    };
    for (const auto& [name, file, isDeed, toldFirst, toldInAll] : cases) {
        SCOPED_TRACE(name);
        std::filesystem::remove_all(_folder);
        core::LocalStorage storage;
        int told = 0;
        storage.OutOfDiskSpace.Add(storage, [&] { ++told; });
        std::optional<FullDisk> full(file);
        const auto save = [&] {
            std::optional<core::Deed> deed;
            if (isDeed) deed.emplace(storage);
            Save(storage, _folder, "first").SaveLater();
            if (isDeed) Save(storage, _folder, "second").SaveLater();
            if (toldInAll == 0) storage.Disk().Change({core::FileChange::Kind::Replace, file, "123"});
        };
        save();
        engine::Tasks().Wait();
        EXPECT_EQ(told, 0) << "another thread doesn't call the game";
        for (int again = 0; again < 3; ++again) {
            EXPECT_EQ(storage.Finish(), toldInAll == 0);
            Events();
            EXPECT_EQ(told, toldFirst);
        }
        save();
        storage.Finish();
        Events();
        EXPECT_EQ(told, toldInAll);

        full.reset();
        EXPECT_TRUE(storage.Finish());
        Events();
        EXPECT_EQ(told, toldInAll);
        EXPECT_TRUE(Save(storage, _folder, "first").IsOnDisk());
    }
}

/// Each file takes a block of 4 KB, and the list of a deed one more.
TEST_F(LocalStorageTest, AFullDiskTakesThePlayersSmallSavesFirst) {
    std::atomic<std::uint64_t> room = 0;
    Texts done, refused;
    const auto queue = std::make_shared<core::ChangeQueue>([&](core::ChangeGroup& group) {
        if (group.Room() > room) return core::ChangeQueue::Outcome::NoRoom;
        room -= group.Room();
        std::string names;
        for (const core::FileChange& change : group.Changes)
            names += change.File.filename().string() + change.Bytes.substr(0, 1) + " ";
        done.push_back(names);
        return core::ChangeQueue::Outcome::Done;
    });
    const auto add = [&](const std::vector<std::pair<engine::Path, std::string>>& files) {
        core::ChangeGroup group;
        for (const auto& [file, bytes] : files) {
            group.Add({core::FileChange::Kind::Replace, file, bytes, [&, file = file](auto) {
                           refused.push_back(file.filename().string());
                       }});
        }
        queue->Add(std::move(group));
        engine::Tasks().Wait();
    };
    const engine::Path catalog = core::ApplicationUtils::Resources() / "catalog";
    add({{_folder / "large", std::string(30'000, 'a')}});
    add({{_folder / "profile", "1"}, {_folder / "level", "1"}});
    add({{catalog, "1"}, {_folder / "tag", "1"}});
    add({{_folder / "profile", "2"}, {_folder / "cup", "2"}});
    EXPECT_FALSE(queue->Finish());
    EXPECT_EQ(refused, (Texts{"catalog", "tag"})) << "it can be had again";
    EXPECT_EQ(queue->Pending(catalog, false)->Bytes, "1") << "but this run still has it";

    room = 20'000;
    EXPECT_FALSE(queue->Finish());
    EXPECT_EQ(done, Texts{"level1 profile2 cup2 "}) << "an earlier profile must not come after a later one";
    room = 1'000'000;
    EXPECT_TRUE(queue->Finish());
    EXPECT_EQ(done.back(), "largea ");
    add({{catalog, "2"}});
    EXPECT_FALSE(queue->Pending(catalog, false)) << "the disk has a newer one";
}

TEST_F(LocalStorageTest, ARefusedDownloadIsReadUntilALaterChangeOfItsFile) {
    using Kind = core::FileChange::Kind;
    const engine::Path save = _folder / "save", catalog = core::ApplicationUtils::Resources() / "catalog";
    const struct {
        const char* Name;
        std::vector<core::FileChange> Changes;  // only short ones find room
        const char* Read;                       // nothing: the disk has the latest
    } cases[] = {
        {"a shorter one follows",
            {{Kind::Replace, catalog, "long"}, {Kind::Remove, save}, {Kind::Replace, catalog, "2"}},
            ""},
        {"it is removed",
            {{Kind::Replace, catalog, "long"}, {Kind::Remove, save}, {Kind::Remove, catalog}},
            ""},
        {"it follows a removal",
            {{Kind::Replace, save, "long"}, {Kind::Remove, catalog}, {Kind::Replace, catalog, "3"}},
            "3"},
    };
    for (const auto& [name, changes, read] : cases) {
        SCOPED_TRACE(name);
        std::atomic<bool> areAllThere = false;
        const auto queue = std::make_shared<core::ChangeQueue>([&](core::ChangeGroup& group) {
            while (!areAllThere) ::usleep(100);
            const bool fits = group.Changes[0].Bytes.size() < 4;
            return fits ? core::ChangeQueue::Outcome::Done : core::ChangeQueue::Outcome::NoRoom;
        });
        for (const core::FileChange& change : changes) queue->Add({.Changes = {change}});
        areAllThere = true;
        engine::Tasks().Wait();
        EXPECT_EQ(queue->Pending(catalog, false).value_or(core::FileChange()).Bytes, read);
    }
}

TEST_F(LocalStorageTest, AFaultThatPassesBreaksNoDeedThatHadToWait) {
    for (const engine::Path& file : {DeedFile(), _folder / "first_back00", _folder / "second_back00"}) {
        SCOPED_TRACE(file);
        std::filesystem::remove_all(_folder);
        core::LocalStorage storage;
        Save first(storage, _folder, "first"), second(storage, _folder, "second");
        std::optional<FullDisk> full(file), faulty;
        {
            const core::Deed both(storage);
            first.SaveLater();
            second.SaveLater();
        }
        engine::Tasks().Wait();
        full.reset();
        faulty.emplace(_folder / "second_back00", "/no/disk");
        EXPECT_FALSE(storage.Finish()) << "one of them can't be written yet";
        faulty.reset();
        EXPECT_TRUE(storage.Finish());
        EXPECT_EQ(FilesNow(), (Texts{"first_back00", "save", "second_back00"}));
    }
}

TEST_F(LocalStorageTest, AFaultThatPassesKeepsNothingFromTheDisk) {
    const char* nowhere = "/no/disk";
    for (const engine::Path& file : {DeedFile(), _folder / "second_back00"}) {
        SCOPED_TRACE(file);
        std::filesystem::remove_all(_folder);
        core::LocalStorage storage;
        Save first(storage, _folder, "first"), second(storage, _folder, "second");
        std::optional<FullDisk> faulty(std::in_place, file, nowhere);
        {
            const core::Deed both(storage);
            first.SaveLater();
            second.SaveLater();
        }
        engine::Tasks().Wait();
        faulty.reset();
        EXPECT_TRUE(storage.Finish());
        EXPECT_EQ(FilesNow(), (Texts{"first_back00", "save", "second_back00"}));
    }
    core::LocalStorage storage;
    const FullDisk once(_folder / "save_back00", nowhere, 1);
    EXPECT_TRUE(Open(storage).Save());

    const FullDisk first(_folder / "first_back01", nowhere), second(_folder / "second_back01", nowhere);
    {
        const core::Deed both(storage);
        Save(storage, _folder, "first").SaveLater();
        Save(storage, _folder, "second").SaveLater();
    }
    engine::Tasks().Wait();
    EXPECT_TRUE(storage.Finish()) << "faults that stay keep only their own files from it";

    Put("file", "in the way");
    // The first five are for trying out both folders, twice, and for the list of changes.
    const FullDisk third(_folder / "third_back00", nowhere, 6);
    {
        const core::Deed both(storage);
        Save(storage, _folder, "third").SaveLater();
        Save(storage, _folder, "file/hopeless").SaveLater();
    }
    EXPECT_TRUE(storage.Finish());
    EXPECT_TRUE(engine::Files().Exists(_folder / "third_back00")) << "it failed only once";
}

TEST_F(LocalStorageTest, ADiskThatTakesNothingMoreLeavesNoHalfDeed) {
    std::optional<FullDisk> second(std::in_place, _folder / "second_back00", "/no/disk"), list;
    {
        core::LocalStorage storage;
        {
            const core::Deed both(storage);
            Save(storage, _folder, "first").SaveLater();
            Save(storage, _folder, "second").SaveLater();
        }
        engine::Tasks().Wait();
        list.emplace(DeedFile(), "/no/disk");
        EXPECT_FALSE(storage.Finish());
    }
    EXPECT_FALSE(engine::Files().Exists(_folder / "second_back00"));
    list.reset();
    second.emplace(_folder / "second_back00", "/no/disk", 1);  // once more
    core::LocalStorage storage;
    EXPECT_TRUE(storage.Finish());
    EXPECT_EQ(FilesNow(), (Texts{"first_back00", "save", "second_back00"}));
}

TEST_F(LocalStorageTest, ADownloadThatFoundNoRoomKeepsNothingFromTheDisk) {
    const engine::Path download = core::ApplicationUtils::Resources() / "catalog";
    using Kind = core::FileChange::Kind;
    const std::string list =
        core::WriteChanges({{Kind::Replace, download, "123"}, {Kind::AddCopy, _folder / "save", Saved(7)}});
    std::optional<FullDisk> full(download);
    for (const bool isFull : {true, false}) {
        SCOPED_TRACE(isFull);
        if (!isFull) full.reset();
        ASSERT_TRUE(engine::Files().Write(DeedFile(), list));  // an earlier run was killed, or gave up
        core::LocalStorage storage;
        EXPECT_FALSE(engine::Files().Exists(DeedFile()));
        EXPECT_EQ(engine::Files().Exists(download), !isFull);
        EXPECT_EQ(Open(storage).IsOnDisk(), !isFull);
        EXPECT_TRUE(Save(storage, _folder, "other").Save()) << "nothing waits for it";
    }
}

TEST_F(LocalStorageTest, WhatCouldNotBeSavedHasNoConsequences) {
    Put("file", "where the folder should be");
    Put("old_moves", "123");
    const FullDisk full(_folder / "full/save_back00");
    core::StoredPrefsDataProvider values;
    values.SetValue("OldLevel", 12);
    for (const char* file : {"file/save", "full/save"}) {
        core::LocalStorage storage;
        Save save(storage, _folder, file);
        {
            core::OldData old(storage);
            save->Level = old.Value<int>(values, "OldLevel").value_or(0);
            EXPECT_TRUE(old.File(_folder / "old_moves"));
            save.SaveLater();
        }
        storage.Finish();
        Events();
        EXPECT_TRUE(values.HasKey("OldLevel")) << "it is in no other place";
        EXPECT_TRUE(engine::Files().Exists(_folder / "old_moves"));
    }
}

TEST_F(LocalStorageTest, AFileThatCannotBeWrittenCostsNoOtherOfItsDeed) {
    const struct {
        const char* Name;
        const char* File;  // where a file stands in the way
        std::size_t Moves;
        const char* Why;  // nothing when the whole deed is done
    } cases[] = {
        {"all is well", "elsewhere", 1, ""},
        {"a folder that can't be written", "deeper", 1, "Undefined"},
        {"the list of changes can't be written", "save", 1, ""},
        {"a record that can't be stored", "elsewhere", 70'000, "DataIsEmpty"},
    };
    for (const auto& [name, file, moves, why] : cases) {
        SCOPED_TRACE(name);
        std::filesystem::remove_all(_folder);
        core::LocalStorage storage;
        Texts told;
        const auto owner = [&](const std::string& record) {
            return core::SavedRecordCare<Progress>{
                .Report = [&, record](const core::SavedRecordFault& fault) {
                    if (fault.What == core::SavedRecordFault::Kind::NotWritten)
                        told.push_back(record + fault.Why);
                }};
        };
        Save first(storage, _folder, "first", owner("first: "));
        Save second(storage, _folder, "deeper/second", owner("second: "));
        Save gone(storage, _folder, "gone");
        first->Level = gone->Level = 1;
        EXPECT_TRUE(first.Save() && gone.Save());
        Put(file, "in the way");

        const engine::Tracked watch;
        bool isSafe = false;
        {
            const core::Deed all(storage);
            all.WhenSafe(watch, [&] { isSafe = true; });
            first->Level = 2;
            first.SaveLater();
            gone.Remove();
            second->Moves.resize(moves);
            second.SaveLater();
        }
        engine::Tasks().Wait();  // a fault has a second chance
        EXPECT_TRUE(storage.Finish()) << "nothing waits for better times";
        Events();
        const bool isDone = std::string_view(why).empty();
        EXPECT_EQ(isSafe, isDone);
        EXPECT_EQ(Save(storage, _folder, "first")->Level, 2);
        EXPECT_EQ(Save(storage, _folder, "deeper/second").IsOnDisk(), isDone);
        EXPECT_FALSE(gone.IsOnDisk());
        EXPECT_EQ(told, isDone ? Texts() : Texts{std::string("second: ") + why});
    }
}

TEST_F(LocalStorageTest, AFileAndTheCopiesOfARecordMayShareAName) {
    Put("level", "123");
    core::LocalStorage storage;
    const auto open = [&] { return Save(storage, _folder, "level"); };
    Save save = open();
    {
        const core::Deed both(storage);
        save->Level = 3;
        save.SaveLater();
        storage.Disk().Change({core::FileChange::Kind::Remove, _folder / "level", {}});
        EXPECT_EQ(open()->Level, 3);
    }
    EXPECT_EQ(open()->Level, 3) << "before the disk has it";
    EXPECT_TRUE(storage.Finish());
    EXPECT_EQ(FilesNow(), (Texts{"level_back00", "save"})) << "the old file has gone";
}

TEST_F(LocalStorageTest, NothingIsWrittenAfterItsEnd) {
    std::optional<FullDisk> full(DeedFile());
    std::atomic<bool> mayGoOn = false;
    engine::Tasks().Queue("saved files").Run([&] {
        while (!mayGoOn) ::usleep(100);
    });
    {
        core::LocalStorage storage;
        const core::Deed both(storage);
        Save(storage, _folder, "one").SaveLater();
        Save(storage, _folder, "two").SaveLater();
    }
    full.reset();
    mayGoOn = true;
    engine::Tasks().Wait();
    EXPECT_EQ(FilesNow(), Texts{"save"}) << "a folder";
}

TEST_F(LocalStorageTest, TakesOldDataOnceAndRemovesIt) {
    core::StoredPrefsDataProvider values;
    values.SetValue("OldLevel", 12);
    Put("old_moves", "123");
    for (const int level : {12, 0}) {
        core::LocalStorage storage;
        Save save = Open(storage);
        {
            core::OldData old(storage);
            EXPECT_EQ(old.Value<int>(values, "OldLevel").value_or(0), level);
            EXPECT_EQ(old.File(_folder / "old_moves").has_value(), level != 0);
            EXPECT_FALSE(old.Value<int>(values, "OldMoves"));
            if (level != 0) save->Level = level, save.SaveLater();
        }
        EXPECT_TRUE(storage.Finish());
        Events();
        EXPECT_EQ(save->Level, 12);
        EXPECT_FALSE(values.HasKey("OldLevel"));
    }
    EXPECT_EQ(engine::Files().List(_folder, "old*"), Texts());
}

TEST_F(LocalStorageTest, AllRecordsGoWithThePlayersData) {
    core::LocalStorage storage;
    Save save = Open(storage);
    core::SavedBytes bytes(storage, _folder, "bytes", [](auto) {});
    save->Level = 3;
    save.SaveLater();
    bytes.SaveLater("3");
    const auto oldEvent = [&] { return Save(storage, "com.quellmoor.events", "old"); };
    oldEvent().SaveLater();
    storage.RemoveUserData();
    EXPECT_EQ(save->Level, 0);
    EXPECT_FALSE(oldEvent().IsOnDisk()) << "though nobody had opened it";
    EXPECT_EQ(FilesNow(), Texts{"save"}) << "a folder";
}

TEST_F(LocalStorageTest, ThePlayersDataGoEvenWhenTheDiskIsFull) {
    core::LocalStorage storage;
    Save save = Open(storage), other(storage, _folder, "other");
    save.Save();
    other.Save();
    std::optional<FullDisk> full(DeedFile());
    {
        const core::Deed waiting(storage);
        save.SaveLater();
        other.SaveLater();
    }
    EXPECT_FALSE(storage.Finish());
    storage.RemoveUserData();
    EXPECT_EQ(FilesNow(), Texts{"save"}) << "a folder";
    full.reset();
    EXPECT_TRUE(storage.Finish());
    EXPECT_EQ(FilesNow(), Texts{"save"}) << "and they don't come back";
}

/// What the killed and the test know of each other.
struct Shared {
    std::atomic<std::int32_t> Confirmed = 0;
    std::int32_t Level = 0;
    std::int32_t Copy = 0;
    bool HasMark = false;
    int Reports = 0;
};

/// Records that are saved together: a number, the same number, one that is there when it is even, and one
/// that can't be written if a file stands where its folder should be.
struct Saves {
    Saves(const engine::Path& folder, int backups)
        : Storage({.BackupsToKeep = backups}), Level(Storage, folder, "save"),
          Copy(Storage, folder, "deeper/copy"), Mark(Storage, folder, "mark"),
          Hopeless(Storage, folder, "file/hopeless") {}
    core::LocalStorage Storage;
    Save Level, Copy, Mark, Hopeless;
};

/// Saves higher and higher levels until it is killed.
[[noreturn]] void SaveUntilTheEnd(const engine::Path& folder, int backups, Shared& shared) {
    Saves saves(folder, backups);
    saves.Level->Moves.resize(1000);
    while (true) {
        {
            const core::Deed all(saves.Storage);
            saves.Copy->Level = ++saves.Level->Level;
            saves.Copy.SaveLater();
            saves.Hopeless.SaveLater();
            saves.Mark.Remove();
            if (saves.Level->Level % 2 == 0) saves.Mark.SaveLater();
            saves.Level.SaveLater();
        }
        shared.Confirmed = saves.Storage.Finish() ? saves.Level->Level : -1;
    }
}

void ReadAll(const engine::Path& folder, int backups, Shared& shared) {
    core::TheOutside().SendEvent = [&](const std::string&, const core::EventTexts&) { ++shared.Reports; };
    Saves saves(folder, backups);
    shared.Level = saves.Level->Level;
    shared.Copy = saves.Copy->Level;
    shared.HasMark = saves.Mark.IsOnDisk();
    engine::Singleton<engine::PostedCalls>().RunAll();
}

/// In a process of its own. This one has no workers, which a fork would lose.
template <class F>
pid_t Start(const engine::Path& folder, F work) {
    const pid_t process = ::fork();
    if (process != 0) return process;
    {
        const engine::Singletons own;
        engine::Paths().Persistent = folder;
        work();
    }
    ::_exit(0);
}

TEST_F(LocalStorageTest, NeverLosesASaveNorDoesHalfADeedWhenTheProgramIsKilled) {
    void* memory = ::mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Shared& shared = *new (memory) Shared();
    std::mt19937 random(11);
    for (const auto& [backups, isOneHopeless] : {std::pair(0, false), {2, false}, {2, true}}) {
        SCOPED_TRACE(testing::Message() << backups << " " << isOneHopeless);
        if (isOneHopeless) Put("file", "in the way");
        shared.Confirmed = 0;
        for (int round = 0; round < 50; ++round) {
            SCOPED_TRACE(round);
            const std::int32_t before = shared.Confirmed;
            const pid_t writer = Start(_folder, [&] { SaveUntilTheEnd(_folder, backups, shared); });
            while (shared.Confirmed == before) ::usleep(20);
            ::usleep(random() % 3000);
            ::kill(writer, SIGKILL);
            int state = 0;
            ::waitpid(writer, &state, 0);
            ASSERT_TRUE(WIFSIGNALED(state));
            ::waitpid(Start(_folder, [&] { ReadAll(_folder, backups, shared); }), &state, 0);
            ASSERT_EQ(state, 0);

            const std::int32_t level = shared.Level;
            ASSERT_EQ(shared.Copy, level) << "half a deed";
            ASSERT_EQ(shared.HasMark, level % 2 == 0) << "half a deed";
            ASSERT_GE(level, shared.Confirmed);
            ASSERT_LE(level, shared.Confirmed + 1);
            shared.Confirmed = level;
            if (round % 10 != 0) continue;
            // As after the device's clock was set back by a day: all copies come from the future.
            for (const std::string& name : engine::Files().List(_folder, "*_back*")) {
                const auto time = std::filesystem::last_write_time(_folder / name);
                std::filesystem::last_write_time(_folder / name, time + std::chrono::hours(24));
            }
        }
        EXPECT_GT(shared.Confirmed, 50) << "the writer got nowhere";
        EXPECT_EQ(isOneHopeless ? 0 : shared.Reports, 0) << "no copy was ever unreadable";
        std::filesystem::remove_all(_folder);
    }
    ::munmap(memory, 4096);
}

}  // namespace
