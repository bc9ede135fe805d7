#include "core/data/ApplicationUtils.h"
#include "core/serializer/Records.h"
#include "engine/run/Tasks.h"
#include "events/core/config/MasterConfigService.h"
#include "events/core/packages/PackageRecords.h"
#include "platform/config/QuellAbController.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/network/VNetwork.h"
#include "servers/LocalServer.h"
#include "tests/platform/PlatformTest.h"

namespace {

using namespace events;

MasterConfig ConfigWith(std::vector<std::uint32_t> ids) {
    MasterConfig config{.Success = true};
    for (const std::uint32_t id : ids) {
        MasterConfigEvent& event = config.Content.emplace_back();
        event.Meta.EventType = 108;
        event.Meta.EventId = id;
        event.Meta.AnalyticsId = "road";
        event.Packages = {{.PackageId = id, .Url = "road/banner"}};
        event.Awards = {{id, 0}};
        event.SpecificConfigData = {1, 2};
    }
    return config;
}

class MasterConfigTest : public testing::Test {
protected:
    MasterConfigTest() {
        Server.Get("/offers", [this](const httplib::Request& request, httplib::Response& response) {
            Asked = request.headers;
            response.set_content(Body, "application/octet-stream");
        });
        Server.Start();
        Settings.ConfigUrl = Server.Url() + "/offers";
        App = &static_cast<platform::QuellAppController&>(World.Services->Bind<platform::IQuellAppController>(
            std::make_unique<platform::QuellAppController>()));
        World.Services->Bind<platform::IConfigController>(std::make_unique<platform::QuellConfig>());
        World.Answer(platform::AndroidModule::Ab,
            R"({"groups": {"road": "long"}, "delays": {"VABTestUpdated": 0.1}})");
        World.Services->Bind<platform::IQuellAbController>(std::make_unique<platform::QuellAbController>());
        Network = &World.Services->Bind(std::make_unique<platform::VNetwork>());
    }
    /// Each answer as the ids of its events: the stored one first, then the server's.
    std::string Start() {
        Service = std::make_unique<MasterConfigService>(Settings, *Network, *App, [this] {
            return OffersQuestion{Held, Kinds};
        });
        Service->Received.Add(*Network, [this](const MasterConfig& config) {
            for (const auto& event : config.Content) Story += std::to_string(event.Meta.EventId) + " ";
            Story += "; ";
        });
        Service->Start();
        return Wait();
    }
    std::string Wait() {
        for (int i = 0; i < 5; ++i) {
            World.App.Run(0.1);
            engine::Tasks().Wait();
        }
        return std::exchange(Story, {});
    }

    std::string Body;
    httplib::Headers Asked;
    std::vector<std::uint32_t> Held;
    std::string Kinds = "map=1.4.1;postcard=1.4.3";
    EventsSettings Settings;
    servers::LocalServer Server;
    platform::PlatformApp World;
    platform::QuellAppController* App = nullptr;
    platform::VNetwork* Network = nullptr;
    std::unique_ptr<MasterConfigService> Service;
    std::string Story;
};

TEST_F(MasterConfigTest, TheLastGoodAnswerServesDaysWithoutNetwork) {
    Body = *core::WriteRecord(ConfigWith({5, 7}));
    EXPECT_EQ(Start(), "5 7 ; ");
    const engine::Path stored =
        core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core" / "master_config";
    EXPECT_EQ(*engine::Files().Read(stored), Body);

    MasterConfig refused = ConfigWith({9});
    refused.Success = false;
    refused.Errors = {"busy"};
    std::string endless = Body;
    endless[90] = endless[91] = static_cast<char>(0xFF);  // more events than there are bytes
    const std::string faulty[] = {
        "", "<html>", Body.substr(0, Body.size() / 2), endless, *core::WriteRecord(refused)};
    for (const std::string& body : faulty) {
        SCOPED_TRACE(body.size());
        Body = body;
        EXPECT_EQ(Start(), "5 7 ; ");
    }
    EXPECT_NE(World.EventLog().find("response code: 200. parse exception: "), std::string::npos)
        << "a network's own page comes with a good code";
    Server.SetFaults("/offers", {{.Status = 404}}, true);
    EXPECT_EQ(Start(), "5 7 ; ");

    Server.SetFaults("/offers", {});
    Body = *core::WriteRecord(ConfigWith({7, 5}));
    EXPECT_EQ(Start(), "5 7 ; 5 7 ; ") << "the same in another order is nothing new";
    Body = *core::WriteRecord(ConfigWith({}));
    App->SessionStateChanged.Raise(platform::QuellSessionState::started);
    EXPECT_EQ(Wait(), "; ");
}

TEST_F(MasterConfigTest, TheServerHearsWhatTheGameHas) {
    Start();
    const auto header = [&](const char* name) {
        const auto found = Asked.find(name);
        return found == Asked.end() ? "none" : found->second;
    };
    EXPECT_EQ(header("X-Quell-Submodule-Version"), Kinds);
    EXPECT_EQ(header("X-Quell-Module-Version"), "1.14.0");
    EXPECT_EQ(header("X-Quell-AB"), "long");
    EXPECT_EQ(header("X-Quell-Cached"), "none");
    EXPECT_EQ(header("X-Quell-Banner-Type"), "none");
    Held = {297301, 12};
    Settings.BannerType = "wide";
    Start();
    EXPECT_EQ(header("X-Quell-Banner-Type"), "wide");
    EXPECT_EQ(header("X-Quell-Cached"), "297301,12");

    Body = *core::WriteRecord(ConfigWith({5}));
    Service->Ask();
    World.App.Run(0.02);
    Held.push_back(13);
    EXPECT_EQ(Wait(), "5 ; ");
    EXPECT_EQ(header("X-Quell-Cached"), "297301,12,13") << "an event has begun before the answer came";

    Kinds.clear();
    const std::size_t before = Server.Requests().size();
    Start();
    EXPECT_EQ(Server.Requests().size(), before) << "no kind is enabled: nobody asks";
}

/// Whatever bytes come, they are refused or read.
TEST_F(MasterConfigTest, HostileAnswersDoNoHarm) {
    const std::string good = *core::WriteRecord(ConfigWith({5, 7}));
    for (std::size_t at = 0; at < good.size(); ++at) {
        for (const int value : {0, 1, 0x7F, 0xFF}) {
            std::string bad = good;
            bad[at] = static_cast<char>(value);
            (void)core::ReadRecord<MasterConfig>(bad);
        }
        (void)core::ReadRecord<MasterConfig>(std::string_view(good).substr(0, at));
    }
}

/// Older games and the servers know these bytes.
TEST(MasterConfigBytes, AreThoseOfServersAndOlderGames) {
    const std::string config = *core::WriteRecord(MasterConfig{.Success = true});
    EXPECT_EQ(config.size(), 93u);
    EXPECT_EQ(config.substr(0, 29),
        std::string(
            "\x01\x01\0\x01\0\x13\0\0\0\x44\0\x57\0\0\0\x05\0\0\0\x01\x03\x01\xC8\x02\xD1\x02\x03\xD1\xD0",
            29));
    EXPECT_EQ(core::WriteRecord(PackagesCachingControllerData{})->size(), 40u);
}

}  // namespace
