#include "core/data/FailureReports.h"
#include "engine/data/Paths.h"
#include "engine/run/Posted.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/config/QuellAbController.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/native/QuellDeeplinkProvider.h"
#include "platform/native/QuellTextWithLinks.h"
#include "platform/native/QuellUtils.h"
#include "platform/native/WrapperSaveHelper.h"
#include "tests/platform/PlatformTest.h"

#include <limits>
#include <thread>

namespace {

using namespace platform;

class BridgeTest : public PlatformTest {
protected:
    template <class I, class T>
    T& Start() {
        T& service = Services->Bind<I, T>(std::make_unique<T>());
        App.Run(0.1);
        return service;
    }
    static std::string LastEvent() {
        return engine::Describe(engine::Bridge().Calls().back().Arguments.at(1));
    }
};

TEST_F(BridgeTest, AnEventIsOneLineOfValidJson) {
    QuellMoorAnalytics::Create("level")
        .AddParam("text", "a\"b\\c\td\ne\x08 \xC3\xA4")
        .AddParam("whole", std::uint64_t{5})
        .AddParam("flag", true)
        .AddParam("float", 1234.5678f)
        .AddParam("small", 0.00001)
        .AddParam("odd", std::numeric_limits<double>::quiet_NaN())
        .AddParam("date", engine::Date::Of(2026, 8, 4, 9, 5, 7))
        .AddParam("state", QuellSessionState::may_stop)
        .AddParam("none", std::optional<std::string>())
        .AddParamIfNotNull("left out", {})
        .AddJson("json", R"({"steps":[1,2]})")
        .AddJson("nothing", "")
        .Send();
    EXPECT_EQ(LastEvent(),
        "{\"text\":\"a\\\"b\\\\c\\td\\ne\\u0008 \xC3\xA4\",\"whole\":5,\"flag\":true,\"float\":1234.568,"
        "\"small\":1E-05,\"odd\":null,\"date\":\"08/04/2026 "
        "09:05:07\",\"state\":\"may_stop\",\"none\":\"\",\"json\":{\"steps\":[1,2]},\"nothing\":{}}");

    QuellMoorAnalytics::SendEvent("plain", {});
    std::thread([] { QuellMoorAnalytics::SendEvent("from_afar", {{"n", 1}}); }).join();
    App.Step();
    QuellMoorAnalytics::Create("").Send();
    QuellMoorAnalytics::Create("settings").AddParam("lost", 1).SendWithConsentParams();
    const std::string log = EventLog();
    EXPECT_EQ(log.substr(log.find("plain")),
        "plain\n"
        "from_afar n=1\n"
        "game_handled_exception module=\"wrapper\" version=\"2.13.1\" source=\"analytic\" "
        "reason=\"invalid_value\" message=\"event_id is empty, caller: SendEvent\"\n"
        "settings consent_params=true\n");
}

TEST_F(BridgeTest, FailuresDontTellThePlayersLogin) {
    const std::string file = (engine::Paths().Persistent / "save/a").string();
    constexpr core::FailureReports failures{"test"};
    failures.Report("test", "no_file", file, "no " + file);
    setenv("HOME", "/home/ann", 1);
    failures.Report("test", "no_file", "/home/ann/b");
    App.Step();
    const std::string log = EventLog();
    EXPECT_NE(log.find("object=\"_persistentDataPath/save/a\" message=\"no _persistentDataPath/save/a\""),
        std::string::npos)
        << log;
    EXPECT_NE(log.find("object=\"~/b\""), std::string::npos) << log;
}

struct Zoom {
    void Fields(engine::Visitor& visit) { VISIT(Steps, Speed, Name); }
    std::vector<int> Steps{1, 2};
    int Speed = 7;
    std::string Name = "own";
};

TEST_F(BridgeTest, RemoteValuesAreReadByKind) {
    Answer(AndroidModule::Config, R"({"config":{"delay":5,"on":true,"word":"abc","big":4294967295,
        "list":[3,1],"odd":[1,"soon"],"zoom":{"steps":[2,3],"speed":null,"name":"remote"},
        "typo":{"speed":"fast","name":"remote"}}})");
    auto& config = Services->Bind<IConfigController, QuellConfig>(std::make_unique<QuellConfig>());
    EXPECT_THROW(config.GetConfigValue("delay", 1), QuellInitializationException);
    int updates = 0;
    config.ConfigUpdated.Add(config, [&] { ++updates; });
    App.Run(0.1);

    EXPECT_EQ(config.GetConfigValue("delay", 1), 5);
    EXPECT_EQ(config.GetConfigValue("missing", 20), 20);
    EXPECT_EQ(config.TryGetValue<std::string>("delay"), "5");
    EXPECT_EQ(config.TryGetValue<bool>("on"), true);
    EXPECT_EQ(config.TryGetValue<std::vector<int>>("list"), (std::vector{3, 1}));
    EXPECT_EQ(EventLog(), "") << "all of this was in order";
    EXPECT_EQ(config.TryGetValue<std::vector<int>>("odd"), std::nullopt);
    EXPECT_NE(EventLog().find("reason=\"parse_error\" object=\"odd\""), std::string::npos);
    EXPECT_EQ(config.GetConfigValue("word", 3), 3);
    EXPECT_EQ(config.GetConfigValue("big", 3), 3);
    EXPECT_EQ(config.GetConfigValue("big", 3u), 4294967295u);
    EXPECT_NE(EventLog().find("reason=\"parse_error\" object=\"word\""), std::string::npos);

    const Zoom merged = config.TryGetMergedValue<Zoom>("zoom", {}).value();
    EXPECT_EQ(merged.Steps, (std::vector{1, 2, 3}));
    EXPECT_EQ(merged.Speed, 7);
    EXPECT_EQ(merged.Name, "remote");
    EXPECT_FALSE(config.TryGetMergedValue<Zoom>("delay", {}));
    EXPECT_FALSE(config.TryGetMergedValue<Zoom>("typo", {}));
    EXPECT_EQ(config.GetConfigValue("typo", Zoom()).Name, "own");
    EXPECT_NE(EventLog().find("reason=\"parse_error\" object=\"typo\""), std::string::npos);

    for (const char* unreadable : {R"({"config":"{ not JSON"})", R"({"config":""})"}) {
        Answer(AndroidModule::Config, unreadable);
        App.Run(0.1);
        EXPECT_EQ(config.GetConfigValue("delay", 1), 1) << "nothing stays of the one before";
    }
    EXPECT_EQ(updates, 3);
}

TEST_F(BridgeTest, GroupsChangeAndStay) {
    Answer(AndroidModule::Ab, R"({"groups":{"t1":"a","t2":""}})");
    auto& ab = Services->Bind<IQuellAbController, QuellAbController>(std::make_unique<QuellAbController>());
    std::string story;
    ab.GroupUpdated.Add(
        ab, [&](const std::string& test, const std::string& group) { story += test + "=" + group + " "; });
    ab.ActualGroupsUpdated.Add(
        ab, [&](const std::vector<std::string>& groups) { story += std::to_string(groups.size()) + "; "; });
    EXPECT_THROW((void)ab.TryGetGroup("t1"), QuellInitializationException);
    const auto then = [&](const char* groups) {
        Answer(AndroidModule::Ab, std::string(R"({"groups":)") + groups + "}");
        App.Run(0.1);
    };
    App.Run(0.1);
    then(R"({"t1":"a","t2":""})");
    then(R"({"t1":"b"})");
    EXPECT_EQ(EventLog(), "") << "all of this was in order";
    then(R"("not JSON")");
    EXPECT_EQ(story, "t1=a t2= 1; t1=b 1; ");
    EXPECT_EQ(ab.ActualGroups(), std::vector<std::string>{"b"});
    EXPECT_EQ(ab.TryGetGroup("t2"), "");
    then(R"({"t2":"c\nd"})");
    EXPECT_EQ(ab.GroupsText(), "b,cd") << "servers get it as a header";
}

TEST_F(BridgeTest, TheAppControllerTellsWhatHappensToTheApp) {
    auto& app = Start<IQuellAppController, QuellAppController>();
    std::string story;
    app.AppStateChanged.Add(
        app, [&](QuellAppState state) { story += std::string(engine::NameOf(state)) + " "; });
    app.SessionStateChanged.Add(
        app, [&](QuellSessionState state) { story += std::string(engine::NameOf(state)) + " "; });
    app.EngineFocusChanged.Add(app, [&](bool isFocused) { story += isFocused ? "focus " : "blur "; });
    const auto leaveFor = [&](double seconds) {
        App.Device().SetBackground(true);
        App.Step(seconds);
        App.Device().SetBackground(false);
        App.Run(0.1);
    };
    const int session = app.SessionNumber();
    leaveFor(10);
    EXPECT_EQ(story, "blur background may_stop foreground focus merged ");
    story.clear();
    leaveFor(60);
    EXPECT_EQ(story, "blur background may_stop foreground focus stopped started ");
    EXPECT_EQ(app.SessionNumber(), session + 1);
    story.clear();
    App.Time().Advance(3600);
    App.Run(0.1);
    EXPECT_EQ(story, "stopped started ") << "a laptop was closed for an hour";
    story.clear();
    App.Device().Quit();
    EXPECT_EQ(story, "blur background may_stop stopped ") << "no frame follows in which to hear of it";
    EXPECT_EQ(app.Vaid().size(), 36u);
    EXPECT_EQ(app.Vuid(), "player-" + app.Vaid()) << "known a while after the start";
}

TEST_F(BridgeTest, TheConsentCountsAsShownAtEachStart) {
    auto app = std::make_unique<QuellAppController>();
    int shown = 0;
    app->ConsentShown.Add(*app, [&] { ++shown; });
    Services->Bind<IQuellAppController>(std::move(app));
    App.Run(0.1);
    EXPECT_EQ(shown, 1);
}

TEST_F(BridgeTest, AConsentTextMarksItsLinks) {
    const auto text =
        *engine::FromJson<QuellTextWithLinks>(R"({"message":"Read the terms and the rules. The terms!",
        "urls":[{"key":"https://a","value":" terms "},{"key":"https://b","value":"rules"},{"key":"c"}]})");
    EXPECT_EQ(text.Message(), "Read the <a>terms</a> and the <a>rules</a>. The terms!");
    EXPECT_EQ(text.Urls(), (std::vector<std::string>{"https://a", "https://b", "c"}));
    EXPECT_EQ(QuellTextWithLinks("No links").Message(), "No links");
}

TEST_F(BridgeTest, PreferredLanguagesHaveAllTheirParts) {
    Answer(AndroidModule::QuellUtils, R"({"preferredLanguages":{"Languages":[
        {"Code":"ca","Country":"ES","Variant":"VALENCIA"},{"Code":"zh","Country":"CN","Script":"Hans"}]}})");
    const auto languages = Start<IQuellUtils, QuellUtils>().GetDevicePreferredLanguages();
    ASSERT_EQ(languages.size(), 2u);
    EXPECT_EQ(languages[0].Variant, "VALENCIA");
    EXPECT_EQ(languages[0].ToString(), "ca_ES");
    EXPECT_EQ(languages[1].ToString(), "zh_CN_Hans");
}

TEST_F(BridgeTest, AfterANoNothingIsCollected) {
    auto& app = Start<IQuellAppController, QuellAppController>();
    for (const char* choice : {"second", "first"}) {
        app.ShowPrivacyPreferences();
        App.Step();
        App.Tap(std::string("native_screen/card/") + choice);
        QuellMoorAnalytics::Create(choice).Send();
    }
    EXPECT_EQ(EventLog(), "first\n");
}

TEST_F(BridgeTest, ThePluginHearsOnceThatAllDataIsDeleted) {
    auto& app = Start<IQuellAppController, QuellAppController>();
    std::vector<std::function<void()>> erasing;
    for (int i = 0; i < 3; ++i) {
        app.RemoveUserData.Add(app, [&](const std::function<void()>& done) { erasing.push_back(done); });
    }
    app.ShowPrivacyRights();
    App.Step();
    App.Tap("native_screen/card/second");  // the second tap of two on the row that leads here
    App.Run(1);
    ASSERT_EQ(erasing.size(), 0u);
    App.Tap("native_screen/card/second");
    App.Run(0.1);
    ASSERT_EQ(erasing.size(), 3u);
    const auto answered = [] { return engine::Bridge().Calls().back().Method == "DeleteUserDataFinished"; };
    erasing[0]();
    erasing[1]();
    EXPECT_FALSE(answered());
    const std::string vaid = app.Vaid(), vuid = app.Vuid();
    const engine::Date installed = app.InstallDate();
    erasing[2]();
    EXPECT_TRUE(answered());
    EXPECT_EQ(EventLog(), "");
    EXPECT_NE(app.Vaid(), vaid) << "who begins anew is a new player everywhere";
    EXPECT_NE(app.Vuid(), vuid);
    EXPECT_EQ(app.SessionNumber(), 1);
    EXPECT_EQ(app.InstallDate(), installed);
}

TEST_F(BridgeTest, WithoutThePluginsWordTheGameIsAsOldAsItsData) {
    Answer(AndroidModule::QuellUtils, R"({"installDate":-1})");
    App.Time().Utc = engine::Date::Of(2126, 1, 1, 0, 0, 0, engine::DateKind::Utc);
    const engine::Path data = engine::Path(App.Data()) / "files";
    ASSERT_TRUE(engine::Files().Write(data / "older", ""));
    const auto made = engine::Files().Created(data);
    if (!made) GTEST_SKIP() << made.Fault();
    auto& app = Start<IQuellAppController, QuellAppController>();
    EXPECT_EQ(engine::Clock().ToUtc(app.InstallDate()), *made);
}

TEST_F(BridgeTest, DeeplinksAreParsedAndForgottenOutside) {
    const struct {
        const char* Text;
        const char* Parsed;  // empty: not valid
    } cases[] = {
        {"MyGame://Event?EventId=12&Mode=Daily", "mygame://event?eventid=12&mode=daily"},
        {"mygame://event?", "mygame://event"},
        {"mygame://event?a=b&=c&&d=1&e=&f", "mygame://event?a=b&d=1&e=&f="},
        {"https://example.com/x?a=1", ""},
        {"http://example.com", ""},
        {"mygame://", ""},
        {"nothing", ""},
        {"?a://b", ""},
    };
    for (const auto& [text, parsed] : cases) {
        SCOPED_TRACE(text);
        const auto link = QuellDeeplink::TryParseDeeplink(text);
        EXPECT_EQ(link ? link->ToString() : "", parsed);
    }

    Answer(AndroidModule::QuellUtils, R"({"deeplink":"mygame://calendar"})");
    Start<IQuellAppController, QuellAppController>();
    auto& links = Start<IQuellDeeplinkProvider, QuellDeeplinkProvider>();
    EXPECT_EQ(links.GetDeeplink()->Target, "calendar");
    Answer(AndroidModule::QuellUtils, R"({"deeplink":"mygame://awards"})");
    App.Run(0.1);
    EXPECT_EQ(links.GetDeeplinkString(), "mygame://awards");
    App.Device().SetBackground(true);
    App.Run(0.1);
    EXPECT_EQ(links.GetDeeplinkString(), "");
    EXPECT_FALSE(links.GetDeeplink());
}

TEST_F(BridgeTest, ASavedValueOutlivesADamagedCopy) {
    const WrapperSaveHelper store(1);
    const auto folder = engine::Path(App.Data()) / "files/save/com.quellmoor.wrappers/key";
    store.Save("key", "one");
    store.Save("key", "two");
    App.Time().Utc = App.Time().Utc - engine::Duration::Days(1);  // the player sets the clock back
    store.Save("key", "three");
    EXPECT_EQ(engine::Files().List(folder), (std::vector<std::string>{"0.bytes", "1.bytes"}));
    EXPECT_EQ(store.TryToRead("key"), "three");
    (void)engine::Files().Write(folder / "0.bytes", "");
    EXPECT_EQ(store.TryToRead("key"), "two");
    store.Save("key", "");
    EXPECT_EQ(store.TryToRead("key"), std::nullopt);

    App.Time().Offset = engine::Duration::Hours(2);
    for (const engine::DateKind kind :
        {engine::DateKind::None, engine::DateKind::Utc, engine::DateKind::Local}) {
        const auto date = engine::Date::Of(2026, 8, 14, 10, 24, 5, kind);
        store.Save("date", date);
        const auto read = store.TryToReadDate("date");
        EXPECT_EQ(read, date);
        EXPECT_EQ(read->Kind(), kind);
    }
    for (const char* damaged : {"7 bytes", "8 bytes."}) {
        store.Save("date", damaged);
        EXPECT_EQ(store.TryToReadDate("date"), std::nullopt);
    }
}

TEST(AndroidInvoker, FindsTheNumberInAVersion) {
    EXPECT_EQ(AndroidInvoker::VersionNumber("4.20.1-release"), "4.20.1");
    EXPECT_EQ(AndroidInvoker::VersionNumber("abc"), "abc");
    EXPECT_EQ(AndroidInvoker::VersionNumber("12.345"), "12.34");
}

}  // namespace
