#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/data/Outside.h"
#include "core/serializer/Records.h"
#include "engine/data/Json.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Tasks.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/levels/DeliveredFiles.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/StorageCare.h"
#include "platform/RegisterTypes.h"
#include "platform/config/IConfigController.h"
#include "platform/packed/RPKDataPacker.h"
#include "servers/ResourceDelivery.h"
#include "tests/core/TestServices.h"
#include "tests/gameplay/MakeLevel.h"
#include "tests/gameplay/TestAppController.h"

#include <gtest/gtest.h>

#include <numeric>

namespace gameplay {
namespace {

std::vector<std::int32_t> UpTo(std::int32_t last) {
    std::vector<std::int32_t> ids(static_cast<std::size_t>(last));
    std::iota(ids.begin(), ids.end(), 1);
    return ids;
}

std::string OrderFile(std::int32_t version, const std::vector<std::int32_t>& ids) {
    std::string bytes;
    core::AppendNumber(bytes, version);
    for (const std::int32_t id : ids) core::AppendNumber(bytes, id);
    return bytes;
}

/// Each level is as wide as the pack's version, so that a test sees which pack it came from.
std::string PackFile(std::int32_t version, const std::vector<std::int32_t>& ids) {
    std::vector<platform::RpkResource> levels;
    for (const std::int32_t id : ids) {
        levels.push_back({std::to_string(id), *core::WriteRecord(MakeLevel(version, 2, {{1, 1, 1, 2}}))});
    }
    std::string bytes;
    core::AppendNumber(bytes, version);
    bytes += *platform::WritePackage(levels);
    core::Crc32Algorithm::ComputeAndWriteToEnd(bytes);
    return bytes;
}

std::string Damaged(std::string file) {
    file[file.size() / 2] = static_cast<char>(file[file.size() / 2] ^ 1);
    return file;
}

class TestConfig final : public platform::IConfigController {
public:
    bool IsConfigLoaded() const override { return true; }
    const std::string& GetParamDictionaryJson() const override { return _json; }

private:
    bool Read(std::string_view, const engine::ValueType&, void*, Missing) const override { return false; }
    std::string _json;
};

/// A server with at most one file for each id.
class TestServer final : public IRemoteFiles {
public:
    std::map<std::string, engine::Path> Files;
    std::string Invalidated;

    void GetResourcePath(const std::string& resourceId,
        std::function<void(engine::Path)> onSuccess,
        std::function<void()> onFailed) override {
        if (Files.contains(resourceId)) {
            onSuccess(Files[resourceId]);
        } else {
            onFailed();
        }
    }
    void InvalidateResource(const std::string& resourceId) override { Invalidated += resourceId; }
};

class CoreLevelsTest : public testing::Test {
protected:
    CoreLevelsTest() {
        engine::Paths().Shipped = _app.Data() + "/assets";
        _services->Bind<platform::IQuellAppController>(_appController);
        _services->Bind(_profile);
        KeepInStepWithApp(_storage);
        _config = *engine::FromJson<LevelDataConfig>(R"({
            "levelsAssetName": "a.pack", "levelsWharfLink": "levels", "checkLevelsForUpdate": true,
            "sequenceAssetName": "a.order", "sequenceWharfLink": "order", "checkSequenceForUpdate": true})");
    }
    ~CoreLevelsTest() override { engine::Tasks().Wait(); }
    /// From a server that has what lies in the folder.
    platform::ResourcesProvider& Deliver(const engine::Path& folder) {
        servers::AddResourceDelivery(_delivery, folder);
        _delivery.Start();
        platform::RegisterTypes();
        platform::StartPlatform();
        _services->Bind<platform::IConfigController>(_remote);
        _services->Bind(std::make_unique<platform::VNetwork>());
        return _services->Bind(std::make_unique<platform::ResourcesProvider>(
            platform::ServerLink{_delivery.Url() + servers::ResourceDeliveryRoot, 0, {30}}));
    }
    static void Put(const engine::Path& file, const std::string& bytes) {
        if (bytes.empty()) return;
        ASSERT_TRUE(engine::Files().Write(file, bytes));
    }
    void Ship(const std::string& pack, const std::string& order) {
        Put(engine::Paths().Shipped / "a.pack", pack);
        Put(engine::Paths().Shipped / "a.order", order);
    }
    engine::Path Local(const char* name) { return core::ApplicationUtils::GameResources() / name; }
    /// Lets files be read and replaced until nothing is left to do.
    void Settle() {
        for (int i = 0; i < 10; ++i) {
            engine::Tasks().Wait();
            _app.Step();
        }
    }
    std::unique_ptr<CoreLevelsWrapper> Start() {
        auto levels = std::make_unique<CoreLevelsWrapper>(
            _config, &_server, _profile, *_progress, _remote, _appController);
        EXPECT_FALSE(levels->IsLevelsLoaded());
        EXPECT_FALSE(levels->LoadNextLevel());
        Settle();
        return levels;
    }

    servers::LocalServer _delivery;  // ends after the app has closed its connections
    engine::TestApp _app;
    core::TestServices _services;
    TestAppController _appController;
    core::LocalStorage _storage;
    GameProfileManager _profile{_storage};
    std::unique_ptr<CoreGameGameProgress> _progress =
        std::make_unique<CoreGameGameProgress>(_storage, _profile);
    LevelDataConfig _config;
    TestConfig _remote;
    TestServer _server;
};

TEST_F(CoreLevelsTest, TheBestCopyOfTheLevelsIsPlayed) {
    const struct {
        const char* Name;
        std::string Shipped, Local, Remote;
        int Played;  // 0: nothing
    } cases[] = {
        {"the first start", PackFile(5, {1}), "", "", 5},
        {"the local copy is as new", PackFile(5, {1}), PackFile(5, {1}), "", 5},
        {"an update of the game brought newer ones", PackFile(6, {1}), PackFile(5, {1}), "", 6},
        {"an older one is offered", PackFile(4, {1}), PackFile(5, {1}), PackFile(3, {1}), 5},
        {"the local copy is damaged", PackFile(4, {1}), Damaged(PackFile(5, {1})), "", 4},
        {"the local copy is cut", PackFile(4, {1}), PackFile(5, {1}).substr(0, 3), "", 4},
        {"newer ones on the server", PackFile(4, {1}), PackFile(5, {1}), PackFile(6, {1}), 6},
        {"a damaged download", PackFile(4, {1}), "", Damaged(PackFile(6, {1})), 4},
        {"nothing was shipped", "", "", PackFile(6, {1}), 6},
        {"nothing anywhere", "", "", "", 0},
    };
    for (const auto& [name, shipped, local, remote, played] : cases) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(engine::Files().Remove(engine::Paths().Shipped));
        ASSERT_TRUE(engine::Files().Remove(core::ApplicationUtils::GameResources()));
        Ship(shipped, OrderFile(1, {1}));
        Put(Local("a.pack"), local);
        Put(_app.Data() + "/download", remote);
        _server.Files.clear();
        if (!remote.empty()) _server.Files["levels"] = _app.Data() + "/download";
        _server.Invalidated.clear();

        const auto levels = Start();
        const auto level = levels->LoadNextLevel();
        EXPECT_EQ(level ? level->FieldWidth : 0, played);
        EXPECT_EQ(_server.Invalidated, remote == Damaged(PackFile(6, {1})) ? "levels" : "");
    }
}

TEST_F(CoreLevelsTest, AWholeNewSetIsTakenThoughNeitherFileGoesWithAnOlderOne) {
    Ship(PackFile(5, {1, 2}), OrderFile(5, {1, 2}));
    Put(_server.Files["levels"] = _app.Data() + "/new.pack", PackFile(6, {3, 4}));
    const auto levels = Start();
    EXPECT_EQ(levels->LoadNextLevel()->Id, 1) << "half a set waits";
    Put(_server.Files["order"] = _app.Data() + "/new.order", OrderFile(6, {4, 3}));
    _app.Time().Advance(11);
    _appController.EngineFocusChanged.Raise(true);
    Settle();
    EXPECT_EQ(levels->LoadNextLevel()->Id, 4);
    EXPECT_EQ(_server.Invalidated, "");
}

TEST_F(CoreLevelsTest, ADownloadThatIsNotThereIsReportedAndDropped) {
    std::string sent;
    core::TheOutside().SendEvent = [&](const std::string&, const core::EventTexts& texts) {
        for (const auto& [key, value] : texts) sent += value + "|";
    };
    Ship(PackFile(4, {1}), OrderFile(1, {1}));
    Put(_server.Files["levels"] = _app.Data() + "/new.pack", PackFile(5, {1}));
    _server.Files["order"] = _app.Data() + "/cleaned_away";
    const auto levels = Start();
    EXPECT_EQ(levels->LoadNextLevel()->FieldWidth, 5);
    EXPECT_EQ(_server.Invalidated, "order") << "once, though it is tried with the new levels, too";
    EXPECT_NE(
        sent.find("|no_file|a.order|File a.order reported as downloaded but not exist|"), std::string::npos)
        << sent;
}

TEST_F(CoreLevelsTest, NewerLevelsComeFromTheDeliveryService) {
    const engine::Path folder = _app.Data() + "/resources";
    Put(folder / "levels", PackFile(6, {1}));
    Ship(PackFile(5, {1}), OrderFile(1, {1}));
    DeliveredFiles files(Deliver(folder));

    CoreLevelsWrapper levels(_config, &files, _profile, *_progress, _remote, _appController);
    for (int i = 0; i < 50 && (!levels.IsLevelsLoaded() || levels.LoadNextLevel()->FieldWidth == 5); ++i)
        Settle();
    EXPECT_EQ(levels.LoadNextLevel()->FieldWidth, 6);
}

TEST_F(CoreLevelsTest, WhateverTheServerSendsThePlayerHasRealLevels) {
    const engine::Path folder = _app.Data() + "/resources";
    Ship(PackFile(5, UpTo(60)), OrderFile(5, UpTo(60)));
    DeliveredFiles files(Deliver(folder));
    const auto widthAfter = [&](const std::string& pack, const std::string& order, int looks) {
        Put(folder / "levels", pack);
        Put(folder / "order", order);
        CoreLevelsWrapper levels(_config, &files, _profile, *_progress, _remote, _appController);
        const auto width = [&] {
            const auto level = levels.LoadNextLevel();
            return level ? level->FieldWidth : 0;
        };
        // Each look takes what the one before has fetched, and the newest has 7 dots.
        for (int look = 0; look < looks && width() != 7; ++look) {
            for (int i = 0; i < 2; ++i) Settle();
            _appController.EngineFocusChanged.Raise(false);
            _app.Time().Advance(11);
            _appController.EngineFocusChanged.Raise(true);
        }
        Settle();
        return width();
    };

    std::vector<std::int32_t> foreign(30'000);
    std::iota(foreign.begin(), foreign.end(), 1'000'000);
    const std::string good = PackFile(6, UpTo(60)), order = OrderFile(6, UpTo(60));
    const struct {
        const char* Name;
        std::string Pack, Order;
    } cases[] = {
        {"a pack without levels", PackFile(99, {}), order},
        {"one level only", PackFile(99, {1}), order},
        {"another game's levels", PackFile(99, foreign), order},
        {"a garbled pack", Damaged(PackFile(99, UpTo(60))), order},
        {"text in place of both", "<html>Please log in</html>", "<html>Log in</html>"},
        {"an endless pack", std::string(LargestLevelFile + 1, 'x'), order},
        {"an order of unknown levels", good, OrderFile(99, foreign)},
        {"an empty order", good, OrderFile(99, {})},
        {"an endless order", good, std::string(LargestLevelFile + 4, '\1')},
    };
    for (const auto& [name, pack, orderFile] : cases) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(engine::Files().Remove(core::ApplicationUtils::GameResources()));
        for (const char* id : {"levels", "order"}) files.InvalidateResource(id);
        EXPECT_EQ(widthAfter(pack, orderFile, 3), pack == good ? 6 : 5);
        EXPECT_EQ(widthAfter(PackFile(7, UpTo(60)), OrderFile(7, UpTo(60)), 30), 7) << "well again";
    }
}

TEST_F(CoreLevelsTest, AFullStorageStillHasTheShippedLevels) {
    Ship(PackFile(5, {1}), OrderFile(1, {1}));
    Put(core::ApplicationUtils::GameResources().parent_path(), "a file where the folder should be");
    EXPECT_EQ(Start()->LoadNextLevel()->FieldWidth, 5);
}

TEST_F(CoreLevelsTest, ThePlayerGoesThroughTheOrder) {
    std::vector<std::int32_t> packed = UpTo(9);
    std::erase(packed, 7);
    Ship(PackFile(1, packed), OrderFile(1, {3, 7, 9, 5}));
    const auto levels = Start();
    EXPECT_EQ(levels->SequenceLength(), 4);
    std::string played;
    for (int i = 0; i < 4; ++i) {
        const auto level = levels->LoadNextLevel();
        ASSERT_TRUE(level);
        played += level->Name + ":" + std::to_string(level->Id) + " ";
        _progress->AddCompletedLevel(level->Id);
        _profile.AddLevelsCompleted(GameMode::Default, 1);
    }
    EXPECT_EQ(played, "1:3 2:9 3:5 4:5 ") << "7 is missing; at the end the last one comes again";
}

TEST_F(CoreLevelsTest, ANewOrderIsFetchedAfterAWhileInTheBackground) {
    Ship(PackFile(1, {1, 2}), OrderFile(1, {1, 2}));
    const auto levels = Start();
    Put(_app.Data() + "/download", OrderFile(2, {2, 1}));
    _server.Files["order"] = _app.Data() + "/download";
    for (const auto& [seconds, id] : {std::pair(9, 1), std::pair(10, 2)}) {
        _appController.EngineFocusChanged.Raise(false);
        _app.Time().Advance(seconds);
        _appController.EngineFocusChanged.Raise(true);
        Settle();
        EXPECT_EQ(levels->LoadNextLevel()->Id, id) << seconds;
    }
    EXPECT_EQ(_profile.CurrentSequenceName(), "order");

    Ship(PackFile(2, {1, 2}), OrderFile(2, {1, 2}));
    EXPECT_EQ(Start()->LoadNextLevel()->Id, 2) << "an update of the game brought another order, no newer one";
}

TEST_F(CoreLevelsTest, WhoHasPlayedAllGoesOnInACircle) {
    const struct {
        const char* Name;
        std::int32_t Length;
        std::uint32_t Total;
        std::size_t Place;
        std::int32_t Id;
    } cases[] = {
        {"all of 120", 120, 49, 0, 50},
        {"once round", 120, 120, 0, 50},
        {"and on", 120, 121, 0, 51},
        {"the third choice, if the first two are damaged", 120, 120, 2, 52},
        {"a short order", 30, 200, 0, 30},
        {"one more than the circle's start", 50, 200, 0, 50},
    };
    for (const auto& [name, length, total, place, id] : cases) {
        Put(_app.Data() + "/order", OrderFile(1, UpTo(length)));
        CoreLevelsSequence sequence;
        sequence.LoadData(_app.Data() + "/order");
        EXPECT_EQ(sequence.Upcoming(UpTo(length), total)[place], id) << name;
    }
    Put(_app.Data() + "/order", OrderFile(1, UpTo(52)));
    CoreLevelsSequence nearlyPlayed;
    nearlyPlayed.LoadData(_app.Data() + "/order");
    for (const auto& [later, id] : {std::pair(0, 51), std::pair(1, 52), std::pair(2, 50), std::pair(4, 52)})
        EXPECT_EQ(nearlyPlayed.Upcoming(UpTo(50), 50, later).front(), id) << later << " levels later";
    for (const char* bytes : {"", "1234", "1234567"}) {
        ASSERT_TRUE(engine::Files().Write(_app.Data() + "/order", bytes));
        CoreLevelsSequence sequence;
        sequence.LoadData(_app.Data() + "/order");
        EXPECT_EQ(sequence.Length(), 98) << bytes;
    }
}

TEST_F(CoreLevelsTest, CompletedLevelsAreRemembered) {
    const engine::Path file = core::ApplicationUtils::SaveDirectory() / "progress.dat";
    const auto restart = [&] {
        engine::Tasks().Wait();
        _progress = std::make_unique<CoreGameGameProgress>(_storage, _profile);
        return _progress->CompletedLevelsIds();
    };
    using Ids = std::vector<std::int32_t>;
    _progress->AddCompletedLevel(9);
    _progress->AddCompletedLevel(2);
    _progress->AddCompletedLevel(9);
    _profile.SetLevelsCompleted(GameMode::Default, 3);
    EXPECT_EQ(restart(), (Ids{2, 9})) << "the file is right, whatever the profile counts";
    _profile.SetLevelsCompleted(GameMode::Default, 1);
    restart();
    EXPECT_EQ(_profile.NextLevelNumber(), 2u) << "so is the profile: older games listed more than was won";
    _profile.SetLevelsCompleted(GameMode::Default, 3);
    ASSERT_TRUE(engine::Files().Append(file, "xy"));
    EXPECT_EQ(restart(), (Ids{2, 9}));
    ASSERT_TRUE(engine::Files().Move(file, file.string() + ".tmp"));
    EXPECT_EQ(restart(), (Ids{2, 9})) << "an older version was killed between removing and renaming";
    engine::Tasks().Wait();
    EXPECT_FALSE(engine::Files().Exists(file.string() + ".tmp"));
    for (const std::string& left : {std::string(), std::string(8, '\0')}) {
        engine::Tasks().Wait();
        ASSERT_TRUE(engine::Files().Write(file, left));
        EXPECT_EQ(restart(), (Ids{1, 2, 3})) << "the device lost its power while an older version saved";
    }
    ASSERT_TRUE(engine::Files().Remove(file));
    EXPECT_EQ(restart(), (Ids{1, 2, 3})) << "a player of a version without this file";
    engine::Tasks().Wait();
    EXPECT_EQ(*engine::Files().Size(file), 12u);
    _profile.SetLevelsCompleted(GameMode::Default, 0);
    restart();
    EXPECT_EQ(_profile.NextLevelNumber(), 4u) << "the profile was lost, the list wasn't";
    _appController.RemoveUserData.Raise([] {});
    EXPECT_EQ(restart(), Ids{});
}

}  // namespace
}  // namespace gameplay
