#include "core/data/ApplicationUtils.h"
#include "core/data/Crc32Algorithm.h"
#include "core/localization/TextTable.h"
#include "core/serializer/Records.h"
#include "engine/base/Log.h"
#include "engine/data/Zip.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "events/core/RegisterTypes.h"
#include "events/core/life/EventType.h"
#include "events/core/packages/InstalledPackages.h"
#include "events/core/packages/PackageContent.h"
#include "events/core/packages/PackageRecords.h"
#include "events/core/packages/PackagesRegistry.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/native/QuellUtils.h"
#include "platform/network/VNetwork.h"
#include "platform/packed/RPKDataPacker.h"
#include "servers/LocalServer.h"
#include "tests/FullDisk.h"
#include "tests/platform/PlatformTest.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

using namespace events;
using enum EventPackageType;

const EventPart Parts[] = {EventPart::Of<std::string>(Banner, "note", "NotePath")};
const EventTypeInfo SampleKind{.Id = 7,
    .Name = "sample",
    .Packages = {Banner, Levels},
    .BannerRoot = "data",
    .LocalizationRoot = "texts",
    .Parts = Parts};
const AnalyticsEventMeta SampleMeta{"fair", 12, "sample", "1.0"};

std::string BannerWith(const std::string& note, const std::string& root = "data") {
    engine::ZipWriter zip;
    zip.Add(root, R"(<data NotePath="note.txt" LocalizationsPath="texts" ThemesPath="colors"/>)");
    zip.Add("note.txt", note);
    zip.Add("texts.xml", R"(<Texts><text key="play"><en>Play</en></text></Texts>)");
    zip.Add("colors.xml",
        "<EventColors defaultTheme='evening'><colors><item key='sky' day='#0000FF' evening='#000000'>"
        "<others><item key='dawn'>#FF0000</item></others></item></colors></EventColors>");
    return zip.Finish();
}

std::string LevelsWith(const std::string& level) {
    return *platform::WritePackage(std::vector<platform::RpkResource>{{"1", level}});
}

/// One event with two packages, from two content networks.
class PackagesTest : public testing::Test {
protected:
    PackagesTest() {
        Server.Get("/coord", [this](const httplib::Request&, httplib::Response& response) {
            std::vector<std::string> networks{Server.Url() + "/one/", Server.Url() + "/two"};
            if (!OddNetwork.empty()) networks.push_back(OddNetwork);
            const CdnResponse answer{true, {networks}, {}};
            response.set_content(*core::WriteRecord(answer), "application/octet-stream");
        });
        Server.Get("/(one|two)/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
            response.set_content(Files[request.matches[2]], "application/octet-stream");
        });
        Server.Start();
        Settings.NetworksUrl = Server.Url() + "/coord";
        core::StartTextTables();
        events::RegisterTypes();
        App = &static_cast<platform::QuellAppController&>(World.Services->Bind<platform::IQuellAppController>(
            std::make_unique<platform::QuellAppController>()));
        World.Services->Bind<platform::IConfigController>(std::make_unique<platform::QuellConfig>());
        World.Services->Bind<platform::IQuellUtils>(std::make_unique<platform::QuellUtils>());
        Network = &World.Services->Bind(std::make_unique<platform::VNetwork>());
        Put(Banner, BannerWith("first"));
        Put(Levels, LevelsWith("easy"));
    }

    /// What the server offers from now on.
    void Put(EventPackageType type, const std::string& bytes) {
        const std::uint32_t crc = core::Crc32Algorithm::Compute(bytes);
        const std::string url = std::string(engine::NameOf(type)) + std::to_string(crc);
        Files[url] = bytes;
        std::erase_if(Offered, [&](const auto& package) { return package.PackageType == type; });
        Offered.push_back({type, 5, crc, static_cast<std::uint32_t>(bytes.size()), url, crc});
    }
    /// The game starts anew, with what it has stored.
    void Start() {
        Event.reset();
        Registry.reset();
        Registry = std::make_unique<PackagesRegistry>(Settings, *Network, *App);
        Event = Registry->Open(Kind, SampleMeta, Stored, Offered, [] {});
        Event->Ready.Add(*Network, [this](EventPackageType type) { Story.emplace(engine::NameOf(type)); });
        Event->Start();
        Event->Open();
    }
    void Wait(double seconds = 1) {
        for (double passed = 0; passed < seconds; passed += 0.1) {
            World.App.Run(0.1);
            engine::Tasks().Wait();
            const auto trouble = Event->Trouble();
            const std::string name(trouble ? engine::NameOf(*trouble) : "");
            if (trouble && !Story.contains(name)) Story.insert(name);
        }
    }
    /// What has come since and what stood in the way, then what the player would see: the banner's note and
    /// the first level.
    std::string Told(double seconds = 1) {
        Wait(seconds);
        const auto note = Event->Content().Get<std::string>("note");
        const auto* levels = Event->Levels();
        std::string told;
        for (const std::string& word : std::exchange(Story, {})) told += word + " ";
        return told + "| " + (note ? *note : "none") + ", " +
               (levels ? levels->Read("1").value_or("unreadable") : "none");
    }
    std::string Log() {
        const std::string all = World.EventLog();
        return all.substr(std::exchange(_logged, all.size()));
    }
    std::size_t Downloads() {
        return static_cast<std::size_t>(std::ranges::count_if(
            Server.Requests(), [](const std::string& request) { return request != "GET /coord"; }));
    }

    std::map<std::string, std::string> Files;
    EventTypeInfo Kind = SampleKind;
    std::string OddNetwork;  // one more, at the end of the list
    PackageList Offered;
    EventPackagesData Stored;
    EventsSettings Settings;
    servers::LocalServer Server;
    platform::PlatformApp World;
    platform::QuellAppController* App = nullptr;
    platform::VNetwork* Network = nullptr;
    std::unique_ptr<PackagesRegistry> Registry;
    std::unique_ptr<EventPackages> Event;
    std::multiset<std::string> Story;  // in no order: they come as the networks please

private:
    std::size_t _logged = 0;
};

TEST_F(PackagesTest, TheyComeOnceAndStayWithoutNetwork) {
    Start();
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
    EXPECT_TRUE(Event->IsReady());
    EXPECT_EQ(Downloads(), 2u);
    Server.SetFaults("/", {{.Status = 503}}, true);
    Start();
    EXPECT_TRUE(Event->IsDownloaded()) << "within the call";
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
    EXPECT_EQ(Downloads(), 2u);
}

TEST_F(PackagesTest, ANetworkThatFailsCostsNothingWhileAnotherOneIsThere) {
    const struct {
        const char* Name;
        servers::Fault First;
    } cases[] = {
        {"dead", {.Status = 503}},
        {"gone", {.Status = 404}},
        {"cut", {.IsCut = true}},
        {"damaged", {.IsWrong = true}},
    };
    Server.SetFaults("/two", {{.Seconds = 0.2}}, true);
    int version = 0;
    for (const auto& [name, fault] : cases) {
        SCOPED_TRACE(name);
        Server.SetFaults("/one", {fault}, true);
        Put(Banner, BannerWith(std::to_string(++version)));
        Stored = {};
        Start();
        const std::string told = Told(3);
        EXPECT_EQ(told.substr(told.find('|')), "| " + std::to_string(version) + ", easy");
        EXPECT_EQ(told.find("Error"), told.npos) << "the player hears nothing of it";
        EXPECT_NE(Log().find("lo_download_error"), std::string::npos);
    }
}

TEST_F(PackagesTest, WhatFailsEverywhereIsTriedAgain) {
    const struct {
        const char* Name;
        servers::Fault Both;
    } cases[] = {{"dead", {.Status = 503}}, {"swapped", {.IsWrong = true}}};
    for (const auto& [name, fault] : cases) {
        SCOPED_TRACE(name);
        Server.SetFaults("/one/Banner", {fault}, true);
        Server.SetFaults("/two/Banner", {fault}, true);
        Put(Banner, BannerWith(name));
        Stored = {};
        Start();
        EXPECT_EQ(Told(3), "Error Levels | none, easy") << "another try may help";
        EXPECT_EQ(Log().find("File has wrong crc after download. has: ") != std::string::npos, fault.IsWrong);
        EXPECT_FALSE(Event->IsBusy());

        Server.SetFaults("/one/Banner", {});
        Event->Hurry();
        EXPECT_TRUE(Event->IsBusy());
        EXPECT_EQ(Event->Trouble(), std::nullopt);
        EXPECT_EQ(Told(), "Banner | " + std::string(name) + ", easy");
    }
}

TEST_F(PackagesTest, TapsDontEndTheTriesThatGoOnByThemselves) {
    constexpr int taps = 6;
    Server.SetFaults("/coord", std::vector<servers::Fault>(1 + taps, {.Status = 503}));
    Start();
    EXPECT_EQ(Told(), "Error | none, none");
    for (int tap = 1; tap <= taps; ++tap) {
        SCOPED_TRACE(tap);
        Event->Hurry();
        EXPECT_EQ(Told(), "Error | none, none") << "each tap asks at once";
    }
    Wait(60);
    EXPECT_TRUE(Event->IsReady());
}

TEST_F(PackagesTest, ANewSessionDoesntWaitForTheNextTry) {
    Server.SetFaults("/coord", {{.Status = 503}});
    Start();
    EXPECT_EQ(Told(), "Error | none, none");
    App->SessionStateChanged.Raise(platform::QuellSessionState::started);
    Wait();
    EXPECT_TRUE(Event->IsReady());
}

TEST_F(PackagesTest, ANetworkWithoutAnAddressOfTheWebIsPassedOver) {
    OddNetwork = "ftp://elsewhere.test";
    Server.SetFaults("/one", {{.Status = 404}}, true);
    Server.SetFaults("/two", {{.Status = 404}}, true);
    Start();
    EXPECT_EQ(Told(), "Error | none, none") << "who waits must hear of it";
}

/// A file lies where the folder of the installed packages belongs.
TEST_F(PackagesTest, WhatCouldNotBeInstalledIsFetchedAgain) {
    const engine::Path place =
        core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core" / "packages-save";
    ASSERT_TRUE(engine::Files().Write(place, "in the way"));
    Start();
    EXPECT_EQ(Told(), "Error | none, none");
    ASSERT_TRUE(engine::Files().Remove(place));
    Event->Hurry();
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
}

/// After an update the banner may be a version ahead of the other texts.
TEST_F(PackagesTest, TheBannerKeepsATextThatTheOthersLack) {
    PackageContent content(SampleKind, "fair");
    ASSERT_TRUE(content.Take(Banner, *engine::Pack::Open(BannerWith("first"))));
    engine::ZipWriter texts;
    texts.Add("texts", R"(<Texts><text key="title"><en>Fair</en></text></Texts>)");
    ASSERT_TRUE(content.Take(Localization, *engine::Pack::Open(texts.Finish())));
    for (const char* key : {"play", "title"}) EXPECT_TRUE(content.Feature()->FindText(key, "en")) << key;
}

TEST_F(PackagesTest, ItsColorsServeInThemesThatTheGameGetsLater) {
    PackageContent content(SampleKind, "fair");
    ASSERT_TRUE(content.Take(Banner, *engine::Pack::Open(BannerWith("first"))));
    core::FeatureScope& scope = engine::Scenes().Top().Add("banner").Add<core::FeatureScope>();
    scope.Use(content.Feature());
    EXPECT_EQ(scope.FindColor("sky", "dawn"), (engine::Color{1, 0, 0, 1}));
    EXPECT_EQ(scope.FindColor("sky", "midnight"), (engine::Color{0, 0, 0, 1}));
}

TEST_F(PackagesTest, ASoundOfTheGameMayReplaceTheEventsClick) {
    EventTypeInfo kind = SampleKind;
    kind.ClickSound = "fair_click";
    for (const std::string click : {"", "arrow_click"}) {
        const auto sounds = PackageContent(kind, "fair", click).Feature()->Sounds;
        EXPECT_EQ(sounds.at("button_click"), click.empty() ? "fair_click" : click);
        EXPECT_EQ(sounds.contains("fair_click"), !click.empty()) << "the event's screen asks for this one";
    }
}

/// The levels say what a won one leads to, also while a picture is missing.
TEST_F(PackagesTest, WhatIsOnTheDiskServesAlthoughAnotherPackageIsMissing) {
    Kind.ArePackagesOneByOne = true;
    Start();
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
    Server.SetFaults("/one", {{.Status = 404}}, true);
    Server.SetFaults("/two", {{.Status = 404}}, true);
    ASSERT_TRUE(engine::Files().Remove(
        core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core" / "packages-save/1_5"));
    Start();
    EXPECT_EQ(Told(), "Error Levels | none, easy");
}

TEST_F(PackagesTest, AnUpdateOfAnotherNumberIsFetchedOnce) {
    Start();
    Wait();
    Put(Banner, BannerWith("second"));
    Offered.back().PackageId = 6;
    Event->Offer(Offered);
    Wait();
    EXPECT_EQ(Downloads(), 3u);
    Put(Levels, LevelsWith("hard"));
    Event->Offer(Offered);
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
    EXPECT_EQ(Downloads(), 4u);
    Start();
    EXPECT_EQ(Told(), "Banner Levels | second, hard");
    EXPECT_EQ(Downloads(), 4u);
}

TEST_F(PackagesTest, NothingStaysOfANumberThatIsNoLongerOffered) {
    Start();
    Wait();
    const auto offer = [&](const char* level, std::uint32_t number) {
        Put(Levels, LevelsWith(level));
        Offered.back().PackageId = number;
        Event->Offer(Offered);
        Wait();
    };
    offer("hard", 6);
    Server.SetFaults("/", {{.Status = 404}}, true);
    offer("harder", 6);
    Start();
    Wait();
    Server.SetFaults("/", {});
    offer("hardest", 7);
    const auto folder =
        core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core" / "packages-save";
    EXPECT_EQ(engine::Files().List(folder), (std::vector<std::string>{"1_5", "4_7"}));
}

TEST_F(PackagesTest, AFullDiskIsSaidOnceAndEndsWithRoom) {
    World.Answer(platform::AndroidModule::Stability, R"({"freeBytes":10})");
    Start();
    EXPECT_EQ(Told(), "NoSpace | none, none");
    EXPECT_FALSE(Event->IsHaveSpaceToDownload());
    Log();
    EXPECT_EQ(Told(300), "NoSpace | none, none");
    EXPECT_EQ(Log().find("lo_download_error"), std::string::npos);
    World.Answer(platform::AndroidModule::Stability, R"({"freeBytes":100000})");
    Event->Hurry();
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
}

TEST_F(PackagesTest, ANewVersionWaitsForTheNextStart) {
    Start();
    Wait();
    Put(Banner, BannerWith("second"));
    Put(Levels, LevelsWith("hard"));
    Event->Offer(Offered);
    EXPECT_EQ(Told(), "Banner Levels | first, easy");
    EXPECT_EQ(Downloads(), 4u);
    Start();
    EXPECT_EQ(Told(), "Banner Levels | second, hard");
    EXPECT_EQ(Downloads(), 4u);
    EXPECT_TRUE(Stored.Update.empty());

    // It comes at once if the present one turns out to be broken.
    Put(Levels, LevelsWith("harder"));
    Event->Offer(Offered);
    Wait();
    Event->ReDownload(Levels, "");
    Event->ReDownload(Levels, "");  // the player taps again
    EXPECT_EQ(Told(), "Levels | second, harder");
    EXPECT_EQ(Downloads(), 5u);

    // One that can't be had leaves the event as it is.
    Server.SetFaults("/one", {{.Status = 404}}, true);
    Server.SetFaults("/two", {{.Status = 404}}, true);
    Put(Banner, BannerWith("third"));
    Start();
    EXPECT_EQ(Told(), "Banner Levels | second, harder");
}

TEST_F(PackagesTest, APackageOfAnotherEventIsFetchedAgainInTheNextSession) {
    Put(Banner, BannerWith("strange", "another_root"));
    Start();
    EXPECT_EQ(Told(), "BadFile Levels | none, easy");
    EXPECT_EQ(Downloads(), 2u);
    const std::string log = Log();
    EXPECT_NE(log.find(R"(lo_validation_error id="fair")"), log.npos) << log;
    EXPECT_NE(log.find(R"(object="package_banner_5" message="Has no BannerData")"), log.npos) << log;
    App->SessionStateChanged.Raise(platform::QuellSessionState::started);
    EXPECT_EQ(Told(), "BadFile | none, easy");
    EXPECT_EQ(Downloads(), 3u);

    Kind.ArePackagesOneByOne = Kind.AreBrokenPackagesFailures = true;
    Start();
    EXPECT_EQ(Told(), "Error Levels | none, easy");
    EXPECT_EQ(Downloads(), 4u);
    const std::string failure = Log();
    EXPECT_NE(failure.find(R"(message="event_id:12 error:Has no BannerData")"), failure.npos) << failure;
    Event->Hurry();
    EXPECT_EQ(Told(), "Error | none, easy") << "the player has asked for the event";
    EXPECT_EQ(Downloads(), 5u);
}

TEST_F(PackagesTest, AFileThatHasChangedOnTheDiskComesAnew) {
    Start();
    Wait();
    const engine::Path folder =
        core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core" / "packages-save";
    for (const char* file : {"1_5", "4_5"}) {
        std::string bytes = *engine::Files().Read(folder / file);
        bytes[bytes.size() / 2] ^= 1;
        ASSERT_TRUE(engine::Files().Write(folder / file, bytes));
    }
    Start();
    const std::string told = Told();
    EXPECT_EQ(told.substr(told.find('|')), "| first, easy");
    EXPECT_EQ(Downloads(), 4u);
    const std::string log = Log();
    for (const char* package : {"package_12_1_5", "package_4_5"})
        EXPECT_NE(log.find("reason=\"read_exception\" object=\"" + std::string(package)), log.npos) << log;
}

TEST_F(PackagesTest, FilesGoWhenNoEventNamesThem) {
    Start();
    Wait();
    auto other = EventPackagesData{};
    const auto neighbour = Registry->Open(SampleKind, SampleMeta, other, {Offered.front()}, [] {});
    Event->Remove();
    Wait();
    const auto folder =
        core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core" / "packages-save";
    EXPECT_EQ(engine::Files().List(folder), (std::vector<std::string>{"1_5"}));
    neighbour->Remove();
    Wait();
    EXPECT_TRUE(engine::Files().List(folder).empty());
}

/// Offers come from outside: nothing that they say leads out of the game's folders or to other servers.
TEST_F(PackagesTest, HostileOffersAreRefused) {
    for (const char* url : {"../../victim", "/etc/passwd", "http://elsewhere.test/x", "a/../../b"}) {
        SCOPED_TRACE(url);
        for (MasterConfigEventPackage& package : Offered) package.Url = url;
        Stored = {};
        const std::size_t before = Downloads();
        Start();
        EXPECT_EQ(Told(), "Error | none, none");
        EXPECT_EQ(Downloads(), before);
    }
    // Far more than it says.
    Put(Banner, BannerWith(std::string(100'000, 'x')));
    Offered.back().SizeBytes = 100;
    Stored = {};
    Start();
    Wait();
    EXPECT_FALSE(Event->IsDownloaded(Banner));
}

/// Whatever the package holds, it is refused or read, and nothing is written.
TEST_F(PackagesTest, BrokenPackagesAreRefused) {
    engine::Log().Silent = true;
    const std::string banner = BannerWith("first"), levels = LevelsWith("easy");
    for (std::size_t at = 0; at < std::max(banner.size(), levels.size()); at += 7) {
        SCOPED_TRACE(at);
        const auto broken = [&](std::string bytes) {
            const std::size_t place = at % bytes.size();
            if (at % 2) {
                bytes.resize(place);
            } else {
                bytes[place] = static_cast<char>(0xFF);
            }
            return bytes;
        };
        Put(Banner, broken(banner));
        Put(Levels, broken(levels));
        Stored = {};
        Start();
        Wait(0.3);
        if (const auto* read = Event->Levels()) (void)read->Read("1");
    }
    EXPECT_NE(Log().find(R"(reason="read_exception" object="package_4_5")"), std::string::npos);
    const auto outside = engine::Files().List(core::ApplicationUtils::OpsResources());
    EXPECT_EQ(outside, (std::vector<std::string>{"com.quellmoor.events.core"}));
}

/// The game may be killed between any two steps of an update.
TEST_F(PackagesTest, AKilledUpdateNeverPassesForAnotherVersion) {
    const MasterConfigEventPackage older{Levels, 5, 1}, newer{Levels, 5, 2};
    const auto folder = core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core";
    const struct {
        const char* Name;
        bool IsOldListed;
        const char* Update;  // its file, if it is still there
        bool HasOld, HasNew;
        bool IsFull = false;
    } cases[] = {
        {"before anything", true, "4_5_2", false, true},
        {"the old one is struck off", false, "4_5_2", false, true},
        {"the file has moved", false, "", false, true},
        {"the new file was lost", true, "", true, false},
        {"the new file can't be moved", true, "4_5_2/folder", true, false},
        {"the disk is full", true, "4_5_2", true, false, true},
    };
    for (const auto& [name, isOldListed, update, hasOld, hasNew, isFull] : cases) {
        SCOPED_TRACE(name);
        PackagesCachingControllerData data{.Registry = {}, .ToUpdate = {{Levels, 5, 2}}};
        if (isOldListed) data.Registry.push_back({Levels, 5, 1});
        ASSERT_TRUE(engine::Files().Write(folder / "packages", *core::WriteRecord(data)));
        ASSERT_TRUE(engine::Files().Write(folder / "packages-save/4_5", "levels"));
        if (*update) {
            ASSERT_TRUE(engine::Files().Write(folder / "packages-update" / update, "new levels"));
        }
        std::optional<FullDisk> full;
        if (isFull) full.emplace(folder / "packages");
        const InstalledPackages installed;
        EXPECT_EQ(installed.Has(older), hasOld);
        EXPECT_EQ(installed.Has(newer), hasNew);
        EXPECT_EQ(engine::Files().Read(folder / "packages-save/4_5").ValueOr(""),
            hasNew && *update ? "new levels" : "levels");
        EXPECT_FALSE(engine::Files().Exists(folder / "packages-update"));
        engine::Tasks().Wait();  // the list is written by a worker
    }
}

}  // namespace
