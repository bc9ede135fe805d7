#include "core/serializer/Records.h"
#include "engine/net/Reachability.h"
#include "engine/run/Tasks.h"
#include "platform/config/QuellConfig.h"
#include "platform/delivery/CacheMigration.h"
#include "platform/delivery/ResourcesProvider.h"
#include "platform/native/QuellAppController.h"
#include "servers/ResourceDelivery.h"
#include "tests/FullDisk.h"
#include "tests/platform/PlatformTest.h"

#include <algorithm>

namespace {

using namespace platform;
using servers::Fault;

class DeliveryTest : public testing::Test {
protected:
    DeliveryTest() {
        Put("levels.rpk", "first levels");
        servers::AddResourceDelivery(Server, Folder());
        Server.Start();
    }
    void Put(const std::string& id, const std::string& content) const {
        ASSERT_TRUE(engine::Files().Write(Folder() / id, content));
    }
    engine::Path Folder() const { return engine::Path(World.App.Data()) / "server"; }
    engine::Path Cache() const { return engine::Path(World.App.Data()) / "files/wharf_cache"; }

    ResourcesProvider& Start(int timeout = 0) { return StartWith(Server, timeout); }
    ResourcesProvider& StartWith(
        const servers::LocalServer& server, int timeout = 0, const WharfBuild& build = {}) {
        World.Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        World.Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        World.Services->Bind(std::make_unique<VNetwork>());
        const ServerLink link{server.Url() + servers::ResourceDeliveryRoot, timeout, {30, 60}};
        auto& provider = World.Services->Bind(std::make_unique<ResourcesProvider>(link, build));
        World.App.Run(0.1);
        return provider;
    }
    /// What the caller hears: the content, "failed", or "later: " and the content.
    void Ask(ResourcesProvider& provider, const std::string& id) {
        const auto tell = [this](const char* how) {
            return
                [this, how](const engine::Path& path) { Story += how + *engine::Files().Read(path) + "; "; };
        };
        provider.GetResourcePathAsync(
            id, tell(""), [this] { Story += "failed; "; }, tell("later: "));
    }
    std::string After(double seconds) {
        // Files are written by threads, which know nothing of the test's clock.
        for (double left = seconds; left > 0; left -= 0.1) {
            World.App.Run(0.1);
            engine::Tasks().Wait();
        }
        World.App.Step();
        return std::exchange(Story, {});
    }
    long Requests(const std::string& start) const {
        const auto all = Server.Requests();
        return std::ranges::count_if(all, [&](const std::string& r) { return r.starts_with(start); });
    }

    // These end after the app has closed its connections.
    servers::LocalServer Server;
    servers::LocalServer Evil;
    PlatformApp World;
    std::string Story;
};

TEST_F(DeliveryTest, ANewVersionIsThereTheNextTime) {
    auto& provider = Start();
    Ask(provider, "levels.rpk");
    EXPECT_EQ(After(0.5), "first levels; ");
    EXPECT_EQ(Requests("GET /cdn1"), 1);

    Put("levels.rpk", "second levels");
    {
        const FullDisk full(Cache() / "levels.rpk");
        Ask(provider, "levels.rpk");
        After(0.5);
    }
    Ask(provider, "levels.rpk");
    EXPECT_EQ(Story, "first levels; ") << "at once, before the new one is fetched";
    After(0.5);
    Ask(provider, "levels.rpk");
    EXPECT_EQ(Story, "second levels; ");
    After(0.5);
    EXPECT_EQ(Requests("GET /cdn1"), 3) << "the current one isn't fetched again";
    EXPECT_EQ(provider.GetResourcePath("levels.rpk"), Cache() / "levels.rpk");
}

TEST_F(DeliveryTest, SeveralComeTogether) {
    Put("order", "1 2 3");
    auto& provider = Start();
    const WharfCallbacks<std::string> tell{
        [this](const auto& found) {
            for (const auto& [id, bytes] : found) Story += bytes + ", ";
        },
        [this](const auto& failed) { Story += "without " + failed.front() + "; "; },
    };
    const auto handle = provider.GetResourcesAsBytesArrays({"order", "levels.rpk", "order", "none"}, tell);
    EXPECT_FALSE(handle->IsFinished);
    const std::string story = After(1);
    EXPECT_TRUE(story.ends_with("first levels, 1 2 3, without none; ")) << story;
    EXPECT_TRUE(handle->IsFinished);
    EXPECT_EQ(Requests("POST"), 1 + Requests("POST /wharf/coord"));

    std::size_t count = 0;
    provider.GetResourcesPathsAsync(
        {"order", "levels.rpk"}, {[&](const auto& paths) { count = paths.size(); }, {}, {}});
    EXPECT_EQ(count, 2u) << "at once, from the cache";
    EXPECT_TRUE(provider.GetResourcesAsBytesArrays({}, {})->IsFinished) << "nothing is wanted";

    Put("late", "4");
    provider.GetResourcesAsBytesArrays({"order", "late"}, tell);
    EXPECT_EQ(After(1), "1 2 3, 4, 1 2 3, ") << "first what is there, then all";
}

TEST_F(DeliveryTest, TheNextStartKeepsWhatThisOneFetched) {
    auto& provider = Start();
    EXPECT_FALSE(provider.GetResourcePath("levels.rpk")) << "it comes for the next time";
    After(0.5);
    MigrateCacheToRecords(Cache());  // as each start does
    const engine::Path about = Cache() / "levels.rpk.vbm";
    EXPECT_TRUE(engine::Files().Exists(about));
    ASSERT_TRUE(engine::Files().Remove(Cache() / "levels.rpk"));
    const CacheController nextStart;
    engine::Tasks().Wait();
    EXPECT_FALSE(engine::Files().Exists(about)) << "it tells of a file that is gone";
}

TEST_F(DeliveryTest, FaultsOnTheWay) {
    const struct {
        const char* Name;
        const char* Path;
        std::vector<Fault> Faults;
        const char* Story;  // within 32 seconds: the first quiet attempt comes after 30
    } cases[] = {
        {"first network down", "/cdn1", {{503}}, "content; "},
        {"damaged on its way", "/cdn1", {{.IsWrong = true}}, "content; "},
        {"cut off", "/cdn1", {{.IsCut = true}}, "content; "},
        {"gone from the first network", "/cdn1", {{404}}, "content; "},
        {"one down, not yet at the other", "/cdn", {{503}, {404}}, "failed; later: content; "},
        {"service busy", "/api/v2/content", {{503}}, "failed; later: content; "},
        {"line lost amid the answer", "/api/v2/content", {{.IsCut = true}}, "failed; later: content; "},
        {"service says no", "/api/v2/content", {{404}}, "failed; "},
        {"nonsense", "/api/v2/content", {{.IsWrong = true}}, "failed; "},
    };
    auto& provider = Start();
    for (const auto& [name, path, faults, story] : cases) {
        SCOPED_TRACE(name);
        Put(name, "content");
        Server.SetFaults(path, faults);
        Ask(provider, name);
        EXPECT_EQ(After(32), story);
    }
    EXPECT_NE(World.EventLog().find(R"(reason="parse_error" object="nonsense")"), std::string::npos)
        << "the makers learn what they must mend";
    const long before = Requests("POST /api/v2/content");
    Server.SetFaults("/api/v2/content", {{503}, {404}});
    Ask(provider, "gone meanwhile");
    EXPECT_EQ(After(100), "failed; ");
    EXPECT_EQ(Requests("POST /api/v2/content") - before, 2) << "a clear no ends the attempts";
    Put("late", "content");
    Server.SetFaults("/api/v2/content", {{503}, {.IsWrong = true}});
    Ask(provider, "late");
    EXPECT_EQ(After(100), "failed; later: content; ") << "one that is unreadable doesn't";
    Ask(provider, "what nobody has");
    EXPECT_EQ(After(100), "failed; ");
}

TEST_F(DeliveryTest, ASlowNetworkGivesWayToTheNext) {
    auto& provider = Start(1);
    Server.SetFaults("/cdn1", {{.Seconds = 60}});
    Ask(provider, "levels.rpk");
    EXPECT_EQ(After(1.5), "first levels; ");
    EXPECT_EQ(Requests("GET /cdn2"), 1);
}

TEST_F(DeliveryTest, OfflineAndBack) {
    engine::SetReachability(engine::Reach::None);
    auto& provider = Start();
    Ask(provider, "levels.rpk");
    EXPECT_EQ(After(20), "failed; ");
    engine::SetReachability(engine::Reach::Local);
    EXPECT_EQ(After(12), "later: first levels; ");
    engine::SetReachability(engine::Reach::None);
    Ask(provider, "levels.rpk");
    EXPECT_EQ(Story, "first levels; ");
}

TEST_F(DeliveryTest, ADamagedFileIsFetchedAgain) {
    auto& provider = Start();
    Ask(provider, "levels.rpk");
    After(0.5);
    ASSERT_TRUE(engine::Files().Write(Cache() / "levels.rpk", "broken"));
    provider.GetResourceAsBytesArray(
        "levels.rpk", [this](const std::string& bytes) { Story += bytes; }, [this] { Story += "failed"; });
    EXPECT_EQ(After(0.5), "first levels");
    provider.InvalidateResource("levels.rpk");
    EXPECT_FALSE(provider.IsResourceCached("levels.rpk"));
}

TEST_F(DeliveryTest, WhoDeletesAUselessFileHearsOfTheNextOne) {
    auto& provider = Start();
    Ask(provider, "levels.rpk");
    After(0.5);
    Server.SetFaults("/cdn", {{503}}, true);
    const auto refuse = [&](const engine::Path&) {
        provider.InvalidateResource("levels.rpk");
        Ask(provider, "levels.rpk");
    };
    provider.GetResourcePathAsync("levels.rpk", refuse, {});
    EXPECT_EQ(After(1), "failed; ");
    Server.SetFaults("/cdn", {});
    EXPECT_EQ(After(31), "later: first levels; ");
}

TEST_F(DeliveryTest, NoIdLeavesTheCache) {
    auto& provider = Start();
    const engine::Path victim = engine::Path(World.App.Data()) / "files/victim";
    ASSERT_TRUE(engine::Files().Write(victim, "precious"));
    Put("x.vbm", "what the cache notes of x");
    for (const char* id :
        {"", "..", "../victim", "a/../../victim", "/etc/passwd", "coord", "./coord", "x.vbm"}) {
        SCOPED_TRACE(id);
        EXPECT_FALSE(provider.IsResourceCached(id));
        provider.InvalidateResource(id);
        Ask(provider, id);
        EXPECT_EQ(After(0.3), "failed; ");
    }
    EXPECT_EQ(*engine::Files().Read(victim), "precious");
}

TEST_F(DeliveryTest, TheServiceCannotSlipInOtherFiles) {
    const auto answer = [](auto record) {
        return [bytes = *core::WriteRecord(record)](const httplib::Request&, httplib::Response& response) {
            response.set_content(bytes, "application/octet-stream");
        };
    };
    const std::string root = servers::ResourceDeliveryRoot;
    Evil.Get(root + "coord", answer(CoordResponseModelV2{{}, true, {{Evil.Url() + "/cdn"}}}));
    Evil.Post(root + "content",
        answer(ResourcesResponseModelV2{
            {{"../victim", "", "x", 0, 0}, {"other", "", "x", 0, 0}, {"levels.rpk", "", "../../x", -7, 0}}}));
    Evil.Get("/.*", [](const httplib::Request&, httplib::Response& response) {
        response.set_content("poison", "text/plain");
    });
    Evil.Start();
    Ask(StartWith(Evil), "levels.rpk");
    EXPECT_EQ(After(0.5), "poison; ") << "what was asked for, and nothing else";
    EXPECT_EQ(engine::Files().List(Cache()),
        (std::vector<std::string>{"coord", "levels.rpk", "levels.rpk.vbm", "migrated_to_binary.vbm"}));
    EXPECT_FALSE(engine::Files().Exists(Cache().parent_path() / "victim"));
}

TEST_F(DeliveryTest, ATestBuildGetsWhatIsNotPublishedYet) {
    const std::string root = servers::ResourceDeliveryRoot;
    Evil.Get(root + "coord", [](const httplib::Request&, httplib::Response& response) {
        response.set_content(*core::WriteRecord(CoordResponseModelV2{{}, true, {{"http://cdn"}}}), "a/b");
    });
    std::string asked;
    Evil.Post(root + "content", [&asked](const httplib::Request& request, httplib::Response& response) {
        asked =
            request.get_header_value("x-quell-status") + " " + request.get_header_value("x-quell-platform");
        response.status = 404;
    });
    Evil.Start();
    Ask(StartWith(Evil, 0, {.Status = StatusEnum::testing}), "levels.rpk");
    EXPECT_EQ(After(0.5), "failed; ");
    EXPECT_EQ(asked, "testing android");
}

TEST_F(DeliveryTest, AnEmptyListOfNetworksStopsDownloadsUntilTheNextStart) {
    const std::string root = servers::ResourceDeliveryRoot;
    std::vector<std::string> named;
    Evil.Get(root + "coord", [&named](const httplib::Request&, httplib::Response& response) {
        response.set_content(*core::WriteRecord(CoordResponseModelV2{{}, true, {named}}), "a/b");
    });
    Evil.Start();
    const std::string known = *core::WriteRecord(CoordContentResponseModelV2{{Server.Url() + "/cdn2"}});
    ASSERT_TRUE(engine::Files().Write(Cache() / "migrated_to_binary.vbm", ""));
    ASSERT_TRUE(engine::Files().Write(Cache() / "coord", known));
    World.Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
    World.Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
    auto& network = World.Services->Bind(std::make_unique<VNetwork>());
    CacheController cache;
    const ServerLink link{Evil.Url() + root, 0, {30}};
    CoordController coord(link, cache, network);
    int updates = 0;
    coord.OnCDNsUpdated.Add(coord, [&updates] { ++updates; });
    After(1);
    EXPECT_EQ(Evil.Requests().size(), 1u);
    EXPECT_TRUE(coord.CDNs().empty());
    EXPECT_EQ(cache.GetCachedCdns(), std::vector{Server.Url() + "/cdn2"});
    EXPECT_EQ(updates, 0);

    named = {"http://cdn"};
    coord.RefreshCDNs();
    After(1);
    EXPECT_EQ(Evil.Requests().size(), 2u) << "it asks at once";
    EXPECT_EQ(coord.CDNs(), named);
    EXPECT_EQ(updates, 1);
}

TEST_F(DeliveryTest, WhatOlderVersionsLeftIsKept) {
    const auto leave = [this](const char* name, const std::string& text) {
        ASSERT_TRUE(engine::Files().Write(Cache() / name, text));
    };
    const std::string hourLong = R"({"ETag":"old","ExpirationSeconds":3600,"LastAccessTimeUtc":")";
    leave("fresh", "fresh");
    leave("fresh.vbm", hourLong + "08/13/2026 23:00:00\"}");
    leave("other", "other");
    leave("other.vbm", R"({"etag":"in small letters"})");
    leave("done", "done");
    leave("done.vbm", *core::WriteRecord(CachedResourceMetaV2{"new"}));
    leave("stale", "stale");
    leave("stale.vbm", hourLong + "08/13/2026 21:00:00\"}");
    leave("odd.vbm", "not JSON");
    leave("coord", R"({"cdn":["http://old"]})");
    PlatformApp::Answer(AndroidModule::Config,
        R"({"config": {"wharf_dev_analytics_enabled": 1}, "delays": {"VConfigReceived": 0.2}})");
    auto& provider = Start();
    After(0.3);
    EXPECT_TRUE(provider.IsResourceCached("fresh"));
    EXPECT_FALSE(provider.IsResourceCached("stale")) << "not used for more than an hour";
    Ask(provider, "levels.rpk");
    After(0.5);
    for (const char* state : {R"("stale" state="deleted_expired")", R"("levels.rpk" state="downloaded")"}) {
        EXPECT_NE(World.EventLog().find(state), std::string::npos) << state;
    }
    const auto tagOf = [this](const char* meta) {
        return core::ReadRecord<CachedResourceMetaV2>(*engine::Files().Read(Cache() / meta))->ETag;
    };
    EXPECT_EQ(tagOf("fresh.vbm"), "old");
    EXPECT_EQ(tagOf("other.vbm"), "in small letters");
    EXPECT_EQ(tagOf("done.vbm"), "new") << "the game was killed while it converted them";
    EXPECT_FALSE(engine::Files().Exists(Cache() / "odd.vbm"));

    engine::SetReachability(engine::Reach::None);
    provider.GetResourceAsBytesArray("fresh", {}, {});
    After(0.3);
    World.App.Time().Advance(50 * 60);
    const CacheController nextStart;
    engine::Tasks().Wait();
    EXPECT_TRUE(nextStart.IsResourceCached("fresh")) << "its hour began anew when it was used";
}

TEST(WharfRecords, DescribeThemselvesAsTheServiceExpects) {
    constexpr std::size_t descriptionLengthAt = 9;
    const auto length = [](const auto& record) {
        return static_cast<int>(core::WriteRecord(record)->at(descriptionLengthAt));
    };
    EXPECT_EQ(length(CachedResourceMetaV2()), 10);
    EXPECT_EQ(length(CoordResponseModelV2()), 14);
    EXPECT_EQ(length(CoordContentResponseModelV2()), 5);
    EXPECT_EQ(length(ResourcesResponseModelV2()), 17);
    EXPECT_EQ(length(ResourcesRequest()), 6);
}

}  // namespace
