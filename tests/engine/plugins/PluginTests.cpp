#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "engine/plugins/Bridge.h"
#include "engine/plugins/Notifications.h"
#include "engine/run/Posted.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

namespace {

using namespace engine;

/// Says the time when asked, and later by message.
class Watch final : public Plugin {
public:
    Watch() {
        Method("Now", [this] { return Answers()["now"].Text("noon"); });
        Method("Now", [this](int hours) { return static_cast<int>(Answers()["hour"].Whole(12)) + hours; });
        Method("Owner", [] { return std::optional<std::string>(); });
        Method("Ring", [](std::string what, bool isLoud, MessageHandler to) {
            Bridge().Send(to, isLoud ? "RING" : "ring", what);
        });
        Method("Keep", [this](std::shared_ptr<const BridgeObject> kept) { Kept = kept; });
        Constant("Debug", true);
    }
    std::shared_ptr<const BridgeObject> Kept;
};

class BridgeTest : public testing::Test {
protected:
    BridgeTest()
        : Clock(dynamic_cast<Watch&>(Bridge().Add("com.example.Watch", std::make_unique<Watch>()))) {}
    MessageHandler Listen() {
        return std::make_shared<std::function<void(const std::string&, const std::string&)>>(
            [this](const std::string& message, const std::string& data) {
                Heard.push_back(message + " " + data);
            });
    }

    TestApp App;
    Watch& Clock;
    std::vector<std::string> Heard;
};

TEST_F(BridgeTest, MethodsAreToldApartByNameAndArguments) {
    const BridgeClass watch = Bridge().Open("com.example.Watch");
    EXPECT_EQ(watch.Call<std::string>("Now"), "noon");
    EXPECT_EQ(watch.Call<int>("Now", 2), 14);
    EXPECT_EQ(watch.Call<std::optional<std::string>>("Owner"), std::nullopt);
    EXPECT_TRUE(watch.Field<bool>("Debug"));
    Clock.SetAnswers(*Json::Parse(R"({"hour": 3})"));
    Clock.SetAnswers(*Json::Parse(R"({"now": "dusk"})"));
    EXPECT_EQ(watch.Call<int>("Now", 1), 4);
    EXPECT_EQ(watch.Call<std::string>("Now"), "dusk");

    EXPECT_THROW(Bridge().Open("com.example.Clock"), BridgeError);
    EXPECT_THROW(watch.Call<void>("Then"), BridgeError);
    EXPECT_THROW(watch.Call<void>("Now", "text"), BridgeError);
    EXPECT_THROW(watch.Call<int>("Now"), BridgeError);  // it gives a text
    EXPECT_THROW(watch.Field<bool>("Release"), BridgeError);

    const auto date = std::make_shared<BridgeObject>(BridgeObject{"java/util/Date", {BridgeValue(7)}});
    watch.Call<void>("Keep", std::shared_ptr<const BridgeObject>(date));
    EXPECT_EQ(Describe(Clock.Kept), "java/util/Date(7)");
    EXPECT_EQ(Bridge().Calls().back().Method, "Keep");
}

TEST_F(BridgeTest, MessagesArriveInALaterFrameWhereverTheyComeFrom) {
    const BridgeClass watch = Bridge().Open("com.example.Watch");
    App.Step();
    watch.Call<void>("Ring", "tea", false, Listen());
    EXPECT_TRUE(Heard.empty());
    std::thread([&] { Bridge().Send(Listen(), "thread", "1"); }).join();
    App.Step();
    App.Step();
    EXPECT_EQ(Heard, (std::vector<std::string>{"ring tea", "thread 1"}));

    // Asked in the first step of a frame, a plugin doesn't answer in that very frame either.
    Heard.clear();
    Post([&] { watch.Call<void>("Ring", "eggs", true, Listen()); });
    App.Step();
    EXPECT_TRUE(Heard.empty());
    App.Step();
    EXPECT_EQ(Heard, std::vector<std::string>{"RING eggs"});
}

TEST(Notifications, WaitInAFileUntilTheyAreDue) {
    const TempFolder own;
    const std::string& folder = own.Path();
    std::vector<std::string> shown;
    const auto play = [&](auto&& what) {
        TestApp app({.Data = folder});
        Log().Message.Add(App::Current(), [&](LogKind, const std::string& text, const std::string&) {
            if (text.starts_with("notification")) shown.push_back(text);
        });
        Notifications().Channel({.Id = "play"});
        what(app);
    };
    play([&](TestApp& app) {
        const auto at = [&](double minutes) { return Clock().Now() + Duration::Minutes(minutes); };
        EXPECT_THROW(Notifications().Send("work", {}), std::invalid_argument);
        const int dropped = Notifications().Send("play", {.Title = "A", .Text = "a", .At = at(1)});
        Notifications().Send("play", {.Title = "B", .Text = "b", .At = at(2)});
        Notifications().Send("play", {.Title = "C", .Text = "c", .At = at(60)});
        Notifications().Cancel(dropped);
        app.Step(119);
        app.Step(0);
        EXPECT_TRUE(shown.empty());
        app.Step(1);
        app.Step(0);
        EXPECT_EQ(shown, std::vector<std::string>{"notification: B - b"});
    });
    play([&](TestApp&) {
        EXPECT_EQ(Notifications().Waiting().size(), 1u) << "the device remembers while the game is away";
        Notifications().CancelAll();
    });
    play([&](TestApp&) { EXPECT_TRUE(Notifications().Waiting().empty()); });
}

}  // namespace
