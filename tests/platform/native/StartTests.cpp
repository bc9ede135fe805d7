#include "engine/base/Log.h"
#include "platform/ads/AdsManager.h"
#include "platform/config/QuellAbController.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/native/QuellDeeplinkProvider.h"
#include "platform/native/QuellUtils.h"
#include "tests/platform/PlatformTest.h"

#include <algorithm>
#include <array>

namespace {

using namespace platform;

struct Start : PlatformApp {
    void BindAll() {
        Services->Bind<IQuellDeeplinkProvider>(std::make_unique<QuellDeeplinkProvider>());
        Services->Bind<IAdsManager>(std::make_unique<AdsManager>());
        Services->Bind<IQuellAbController>(std::make_unique<QuellAbController>());
        Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        Services->Bind<IQuellUtils>(std::make_unique<QuellUtils>());
        Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        core::ProjectContext::AddCallback<IQuellDeeplinkProvider,
            IAdsManager,
            IQuellAbController,
            IConfigController,
            IQuellUtils,
            IQuellAppController>(engine::App::Current(), [this](auto&...) { _isReady = true; });
    }
    bool IsReadyAfter(double seconds) {
        App.Run(seconds);
        return _isReady;
    }

private:
    bool _isReady = false;
};

TEST(Start, AllServicesStartInWhateverOrderThePluginsAnswer) {
    std::array delays{0.1, 0.6, 1.1, 1.6};
    do {
        Start start;
        const auto delay = [](AndroidModule module, const char* message, double seconds) {
            engine::Json delays, answers;
            delays.Set(message, seconds);
            answers.Set("delays", std::move(delays));
            engine::Bridge().Find(engine::NameOf(module))->SetAnswers(answers);
        };
        delay(AndroidModule::Consent, "VConsent", delays[0]);
        delay(AndroidModule::Config, "VConfigReceived", delays[1]);
        delay(AndroidModule::Ab, "VABTestUpdated", delays[2]);
        delay(AndroidModule::Ads, "VASdkInitialized", delays[3]);
        start.BindAll();
        EXPECT_FALSE(start.IsReadyAfter(1.5));
        EXPECT_TRUE(start.IsReadyAfter(0.2));
    } while (std::next_permutation(delays.begin(), delays.end()));
}

TEST(Start, AConfigurationOfAnotherVersionIsHeldBackForThreeSeconds) {
    Start start;
    Start::Answer(AndroidModule::Config, R"({"config":{"config_app_version":"0.9"}})");
    start.BindAll();
    EXPECT_FALSE(start.IsReadyAfter(2.9));
    EXPECT_TRUE(start.IsReadyAfter(0.2));
}

TEST(Start, TheGameGoesOnWithoutAConfigurationThatNeverComes) {
    Start start;
    Start::Answer(AndroidModule::Config, R"({"delays":{"VConfigReceived":"never"}})");
    start.BindAll();
    EXPECT_FALSE(start.IsReadyAfter(9.9));
    EXPECT_TRUE(start.IsReadyAfter(0.2));
    auto* config = core::ProjectContext::GetInstance<IConfigController>();
    EXPECT_EQ(config->GetConfigValue("inter_start_delay", 20), 20);
}

TEST(Start, PluginsThatAnswerWhileThePlayerIsAwayCountAsPrompt) {
    for (const char* before :
        {R"({"delays":{"VConfigReceived":"never"}})", R"({"config":{"config_app_version":"0.9"}})"}) {
        SCOPED_TRACE(before);
        Start start;
        Start::Answer(AndroidModule::Config, before);
        Start::Answer(AndroidModule::Ab, R"({"groups":{"test":"b"},"delays":{"VABTestUpdated":1}})");
        start.BindAll();
        int delay = 0;
        core::ProjectContext::AddCallback<IConfigController>(engine::App::Current(),
            [&](IConfigController& config) { delay = config.GetConfigValue("delay", 1); });
        std::string groups;
        engine::Run(engine::App::Current(), [&groups]() -> engine::Routine {
            auto& ab = *core::ProjectContext::GetInstance<IQuellAbController>();
            co_await ab.Arrival();
            groups = ab.GroupsText();
        });
        start.App.Run(0.5);
        Start::Answer(AndroidModule::Config, R"({"config":{"delay":5},"delays":{"VConfigReceived":1}})");
        start.App.Background(60);
        EXPECT_TRUE(start.IsReadyAfter(0.1));
        EXPECT_EQ(delay, 5) << "the game began with other settings";
        EXPECT_EQ(groups, "b");
    }
}

TEST(Start, WhoWaitsForASilentPluginIsNamed) {
    Start start;
    std::string log;
    engine::Log().Silent = true;
    engine::Log().Message.Add(engine::App::Current(),
        [&](engine::LogKind, const std::string& text, const std::string&) { log += text; });
    Start::Answer(AndroidModule::Consent, R"({"delays":{"VConsent":"never"}})");
    start.BindAll();
    EXPECT_FALSE(start.IsReadyAfter(30));
    EXPECT_NE(log.find("QuellAppController"), std::string::npos) << log;
    // It comes to life after all.
    Start::Answer(AndroidModule::Consent, R"({"delays":{}})");
    AndroidInvoker::CallStatic(AndroidModule::Consent, "SubscribeOnConsentChanges");
    EXPECT_TRUE(start.IsReadyAfter(0.1));
}

}  // namespace
