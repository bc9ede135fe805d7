#include "engine/assets/Assets.h"
#include "engine/run/Posted.h"
#include "engine/run/Tasks.h"
#include "platform/config/QuellAbController.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/native/QuellMetrics.h"
#include "platform/native/QuellUtils.h"
#include "platform/native/QuellZendesk.h"
#include "tests/platform/PlatformTest.h"

#include <algorithm>

namespace {

using namespace platform;

class SupportTest : public PlatformTest {
protected:
    QuellZendesk& Start() {
        Answer(AndroidModule::Ab, R"({"groups":{"t1":"a","t2":"b"}})");
        Services->Bind<IQuellAppController>(std::make_unique<QuellAppController>());
        Services->Bind<IConfigController>(std::make_unique<QuellConfig>());
        Services->Bind<IQuellAbController>(std::make_unique<QuellAbController>());
        Services->Bind<IQuellUtils>(std::make_unique<QuellUtils>());
        auto& desk = Services->Bind<IQuellZendesk, QuellZendesk>(
            std::make_unique<QuellZendesk>(engine::Assets().Copy<TicketFields>("settings/ticket_fields")));
        App.Run(0.1);
        return desk;
    }
    static long Asked() {
        const auto& calls = engine::Bridge().Calls();
        return std::ranges::count_if(
            calls, [](const engine::BridgeCall& call) { return call.Method == "CheckTickets"; });
    }
};

TEST_F(SupportTest, UnreadAnswersAreAskedForWhenTheyMayBeThere) {
    auto& desk = Start();
    int told = -1;
    desk.UpdateMessagesCount.Add(desk, [&](int count) { told = count; });
    const auto askAfter = [&](double seconds) {
        App.Step(seconds);
        const long before = Asked();
        desk.RequestUnreadMessagesCount();
        App.Run(0.1);
        return Asked() > before;
    };
    UnreadMessages unwanted;
    unwanted.DaysAfterTicket = 0;
    EXPECT_FALSE(unwanted.ShouldAsk());
    EXPECT_TRUE(askAfter(0));
    App.Time().Utc = App.Time().Utc - engine::Duration::Days(1);  // the player sets the clock back
    EXPECT_FALSE(askAfter(30));
    EXPECT_TRUE(askAfter(31));
    EXPECT_EQ(told, 0);
    Answer(AndroidModule::Zendesk, R"({"unread":3})");
    EXPECT_TRUE(askAfter(61));
    EXPECT_EQ(told, 3);
    EXPECT_FALSE(askAfter(600)) << "they are known";

    desk.ShowUserTickets();
    App.Step();
    App.Device().SetBackground(true);  // the player looks something up, and comes back to the open desk
    App.Device().SetBackground(false);
    EXPECT_TRUE(askAfter(61));
    Answer(AndroidModule::Zendesk, R"({"unread":0})");
    const long before = Asked();
    App.Tap("native_screen/card/first");
    App.Run(0.1);
    EXPECT_EQ(Asked(), before + 1) << "at once, when the player comes back";
    EXPECT_EQ(told, 0);
    EXPECT_TRUE(askAfter(9 * 86400));
    EXPECT_FALSE(askAfter(2 * 86400)) << "nobody answers after so long";
}

TEST_F(SupportTest, ATicketTellsWhoAndWhere) {
    Answer(AndroidModule::Stability, R"({"freeBytes":1234})");
    Answer(AndroidModule::Id, R"({"vuid":"player"})");
    auto& desk = Start();
    desk.SetCustomParameter(desk.FieldIds().GameplayLanguage, "e\"n\n");
    desk.SendTicketWithoutUI("help");
    const auto& call = engine::Bridge().Calls().back();
    EXPECT_EQ(engine::Describe(call.Arguments[0]),
        R"({"100000000003":"2026-08-13T23:24:00.0000000Z","100000000002":"player","100000000001":"a,b",)"
        R"("100000000005":"en","100000000004":"1234"})");
    EXPECT_EQ(engine::Describe(call.Arguments[1]), "help");
}

TEST_F(SupportTest, ARepeatedExceptionIsReportedTwice) {
    for (int i = 0; i < 5; ++i) {
        engine::Post([] { throw std::runtime_error("boom"); });
        App.Step();
    }
    engine::Tasks().Run([] { throw std::runtime_error("in the background"); }).Wait();
    App.Step();
    std::vector<std::string> reports;
    for (const auto& call : engine::Bridge().Calls()) {
        if (call.Method == "LogJbridgeException") reports.push_back(engine::Describe(call.Arguments[0]));
    }
    ASSERT_EQ(reports.size(), 3u);
    EXPECT_TRUE(reports[0].starts_with("java/lang/Exception(posted call : boom. ")) << reports[0];
    EXPECT_TRUE(reports[1].starts_with("java/lang/Exception([spam] posted call : boom. ")) << reports[1];
    EXPECT_NE(reports[0].find("java/lang/StackTraceElement(engine::FrameLoop, Run, "), std::string::npos)
        << reports[0];
    EXPECT_NE(reports[2].find("java/lang/StackTraceElement(engine::TaskPool, Work, "), std::string::npos)
        << reports[2];
}

TEST_F(SupportTest, MetricsAreValidJson) {
    QuellMetrics::RegisterMetrics(
        {{"levels", 3, MetricType::Lifetime}, {"a \"b\"", true}, {"c", 2.5}, {"f", 3.0}, {"d", "e"}});
    EXPECT_EQ(engine::Describe(engine::Bridge().Calls().back().Arguments[0]),
        R"([{"key":"levels","value":3,"ttl":"lifetime","type":"Int"},)"
        R"({"key":"a \"b\"","value":1,"ttl":"session","type":"Int"},)"
        R"({"key":"c","value":2.5,"ttl":"session","type":"Float"},)"
        R"({"key":"f","value":3,"ttl":"session","type":"Float"},)"
        R"({"key":"d","value":"e","ttl":"session","type":"String"}])");
    QuellMetrics::SetMetric("c", 0.5);
    EXPECT_EQ(engine::Describe(engine::Bridge().Calls().back().Arguments[1]), "0.5");
    EXPECT_FALSE(InAppUpdate::IsUpdateReadyToInstall());
    Answer(AndroidModule::AppUpdatePlugin, R"({"isReady":true})");
    EXPECT_TRUE(InAppUpdate::TryToInstallUpdate());
}

}  // namespace
