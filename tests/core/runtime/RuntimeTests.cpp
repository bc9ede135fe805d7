#include "core/RegisterTypes.h"
#include "core/runtime/ComponentPool.h"
#include "core/runtime/CoreDeviceOrientationManager.h"
#include "core/runtime/DateNumbers.h"
#include "core/runtime/Delays.h"
#include "core/runtime/DeviceType.h"
#include "core/runtime/FallbackData.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace core {
namespace {

TEST(ScreenUtils, TellsTabletsFromPhones) {
    using enum TypeOfMobileDevice;
    const struct {
        const char* Name;
        engine::Vec2 Size;
        float Dpi;
        TypeOfMobileDevice Type;
    } cases[] = {
        {"a long phone", {1080, 2400}, 400, PhoneX},
        {"the same on its side", {2400, 1080}, 400, PhoneX},
        {"a shorter one", {1080, 2040}, 400, Phone},
        {"just not long", {1000, 1900}, 400, Phone},
        {"an old phone", {720, 1280}, 320, Phone5},
        {"7.1 inches", {800, 1280}, 213, Phone5},
        {"9.4 inches", {1200, 1920}, 240, Tablet},
        {"exactly 3:2", {1280, 1920}, 600, Tablet},
    };
    for (const auto& [name, size, dpi, type] : cases) {
        EXPECT_EQ(DeviceTypeOf(size, dpi), type) << name;
    }
}

TEST(ScreenUtils, TheSafeAreaStaysWhenTheStatusBarHides) {
    engine::TestApp app;
    RegisterTypes();
    const auto screen = engine::ReadTemplate("<Node><Rect/><CanvasScaler/><CoreDeviceOrientationManager>"
                                             "<phone portrait='true' landscapeLeft='true'/>"
                                             "</CoreDeviceOrientationManager><Node name='safe'><Rect/>"
                                             "<SafeAreaAnchors/></Node></Node>",
        "test");
    ASSERT_TRUE(screen) << screen.Fault();
    engine::Node& root = engine::Instantiate(**screen);
    const auto edges = [&] {
        app.Step();
        const engine::Rect& rect = engine::RectOf(*root.Find("safe"));
        return engine::Vec2{
            rect.Anchors.Min.Y * app.Device().Size().Y, rect.Anchors.Max.Y * app.Device().Size().Y};
    };
    EXPECT_EQ(edges(), (engine::Vec2{48, 2436 - 132}));
    app.Device().ShowsStatusBar = false;
    app.Device().Resized.Raise();
    EXPECT_EQ(edges(), (engine::Vec2{48, 2436 - 132}));
    app.Device().Turn();
    EXPECT_TRUE(ScreenUtils::IsLandscape());
    EXPECT_EQ(edges(), (engine::Vec2{48, 1125}));
}

TEST(ScreenUtils, TheSafeAreaCanBeHeldAndItsLowerMarginSet) {
    const engine::TestApp app;
    const auto edges = [](engine::Box area) { return engine::Vec2{area.Y, area.Y + area.Height}; };
    EXPECT_EQ(edges(ScreenUtils::SafeArea()), (engine::Vec2{48, 2436 - 132}));

    ScreenUtils::SetAndroidBottomSafeArea(20);
    EXPECT_EQ(edges(ScreenUtils::SafeArea()), (engine::Vec2{60, 2436 - 132}));
    ScreenUtils::SetPauseSafeAreaUpdate(true);
    engine::Device().ShowsStatusBar = false;
    EXPECT_EQ(edges(ScreenUtils::SafeArea()), (engine::Vec2{60, 2436 - 132}));
    EXPECT_EQ(edges(ScreenUtils::SafeAreaForce()), (engine::Vec2{60, 2436})) << "it may grow now";
    EXPECT_EQ(edges(ScreenUtils::SafeArea()), (engine::Vec2{60, 2436}));
    engine::Device().ShowsStatusBar = true;
    ScreenUtils::SetPauseSafeAreaUpdate(false);
    EXPECT_EQ(edges(ScreenUtils::SafeArea()), (engine::Vec2{60, 2436 - 132}));
    ScreenUtils::SetPauseSafeAreaUpdate(true);
    ScreenUtils::SetAndroidBottomSafeArea(0);
    EXPECT_FALSE(ScreenUtils::PauseSafeAreaUpdate());
}

TEST(ScreenUtils, ATurnDuringAPauseLeavesNoOldMargins) {
    engine::TestApp app;
    const engine::Box upright = ScreenUtils::SafeArea();
    ScreenUtils::SetPauseSafeAreaUpdate(true);
    app.Device().Turn();
    app.Device().ShowsStatusBar = false;  // as on most phones that lie
    EXPECT_EQ(ScreenUtils::SafeArea().Height, upright.Height - 2436 + 1125) << "the margins stay";
    ScreenUtils::SetPauseSafeAreaUpdate(false);
    EXPECT_EQ(ScreenUtils::SafeArea(), engine::Device().SafeArea());
}

TEST(CoreDeviceOrientationManager, AfterALockTheScreenTurnsAsTheDeviceIsHeld) {
    engine::TestApp app;
    RegisterTypes();
    const auto node = engine::ReadTemplate("<Node><CoreDeviceOrientationManager>"
                                           "<phone portrait='true' landscapeLeft='true'/>"
                                           "</CoreDeviceOrientationManager></Node>",
        "test");
    ASSERT_TRUE(node) << node.Fault();
    auto& screen = *engine::Instantiate(**node).Get<CoreDeviceOrientationManager>();
    screen.LockOrientation(screen);
    app.Device().Turn();
    EXPECT_FALSE(ScreenUtils::IsLandscape());
    screen.UnlockOrientation(screen);
    EXPECT_TRUE(ScreenUtils::IsLandscape());

    auto settings = screen.CurrentSettings();
    EXPECT_TRUE(settings.IsAnyRotations());
    EXPECT_EQ(settings.ToString(), R"({"p":True,"pud":False,"le":True,"lr":False})");
    settings.LandscapeLeft = false;
    EXPECT_FALSE(settings.IsAnyRotations());
    screen.LockOrientation(screen);
    screen.SetCurrentSettings(settings);
    EXPECT_TRUE(ScreenUtils::IsLandscape()) << "the lock still counts";
    screen.UnlockOrientation(screen);
    EXPECT_FALSE(ScreenUtils::IsLandscape());
}

TEST(Delays, CountFramesFromThisOne) {
    engine::TestApp app;
    std::string story;
    const auto tell = [&story](const char* what) { return [&story, what] { story += what; }; };
    engine::Tracked owner;
    DelayFrames(owner, tell("0"), 0);
    DelayFrames(owner, tell("2"), 2);
    DelayFrames(owner, tell("1"), 1);
    InvokeAction(owner, tell("n"), 0);
    InvokeAction(owner, tell("s"), 0.5f);
    EXPECT_EQ(story, "0");
    app.Step();
    EXPECT_EQ(story, "0n1");
    app.Step();
    EXPECT_EQ(story, "0n12");
    app.Run(0.6);
    EXPECT_EQ(story, "0n12s");
}

/// A row of a list.
class Row final : public engine::Component {};

TEST(ComponentPool, UsesItsObjectsAgain) {
    engine::TestApp app;
    engine::Node& list = engine::Scenes().Top().Add("list");
    Row& original = list.Add("row").Add<Row>();
    original.GetNode().SetActive(false);
    ComponentPool<Row> pool(original, list, true);
    Row& first = pool.GetObject();
    EXPECT_EQ(&first, &original);
    Row& second = pool.GetObject();
    Row& third = pool.GetObject();
    EXPECT_TRUE(second.Effective() && third.Effective());
    pool.ReturnToPool(1);
    EXPECT_FALSE(second.Effective() || third.Effective());
    pool.ReturnToPool(third);
    EXPECT_EQ(&pool.GetObject(), &second) << "returned last";
    engine::Destroy(third.GetNode());
    engine::Destroy(second.GetNode());
    EXPECT_EQ(pool.Active().size(), 1u);
    EXPECT_TRUE(pool.GetObject().Effective());
    EXPECT_EQ(list.Children().size(), 2u);
}

TEST(FallbackData, IsALineOfValidJson) {
    StorageFallbackData storage;
    storage.RequiredStorageSpace = 5'000'000'000;
    storage.AvailableSpace = -1;
    ServerFallbackData server;
    server.Url = "x";
    server.ServerCode = 404;
    const struct {
        const IFallbackData& Data;
        const char* Text;
    } cases[] = {
        {storage, R"({"Code": 10001,"Available":-1,"Required":5000000000})"},
        {NetworkFallbackData(), R"({"Code": 10002})"},
        {ExceptionFallbackData("cut short"), R"({"Code": 10003,"Message":"cut short"})"},
        {MessageFallbackData("say \"no\""), R"({"Code": 10004,"Message":"say \"no\""})"},
        {server, R"({"Code": 10005,"Message":"","ServerCode":404,"Url":"x"})"},
    };
    for (const auto& [data, text] : cases) EXPECT_EQ(data.ToString(), text);
}

TEST(DateNumbers, AreTheDigitsOfTheDate) {
    engine::TestApp app;
    const auto date = engine::Date::Of(2024, 3, 5, 7, 8, 9);
    EXPECT_EQ(ToSecondsPrecision(date + engine::Duration::Seconds(0.9)), 20240305070809);
    EXPECT_EQ(FromSecondsPrecision(20240305070809, {}), date);
    for (const std::int64_t wrong : {20230229120000LL, 0LL, -20240305070809LL, 20240305076009LL}) {
        EXPECT_EQ(FromSecondsPrecision(wrong, date), date) << wrong;
    }
}

TEST(DateNumbers, ServersCountFrom1601) {
    engine::TestApp app;
    app.Time().Offset = engine::Duration::Hours(2);
    const auto date = engine::Date::Of(2024, 3, 5, 7, 8, 9, engine::DateKind::Utc);
    const auto local = engine::Date::Of(2024, 3, 5, 9, 8, 9);
    EXPECT_EQ(ToFileTimeUtcString(date), "133540960890000000");
    EXPECT_EQ(ToFileTimeUtcString(local.As(engine::DateKind::Local)), "133540960890000000");
    EXPECT_EQ(ToFileTimeString(local), "133540960890000000");
    EXPECT_EQ(GetDateTimeFromFileUtc("133540960890000000", {}), date);
    EXPECT_EQ(FromFileTimeString("133540960890000000", {}), local);
    const auto first = engine::Date::Of(1601, 1, 1);
    EXPECT_EQ(ToFileTimeUtcString(first), "0");
    EXPECT_EQ(GetDateTimeFromFileUtc("abc", date), first);
    for (const char* text : {"", "-1"}) EXPECT_EQ(GetDateTimeFromFileUtc(text, date), date) << text;
}

TEST(DateNumbers, AnEveningStaysTheSameEveningInEveryTimeZone) {
    engine::TestApp app;
    const engine::Date evening = engine::Date::Of(2026, 8, 14, 21, 30, 5, engine::DateKind::Local);
    EXPECT_EQ(ToLocalSeconds(evening), 1786743005);
    app.Time().Offset = engine::Duration::Hours(9);
    EXPECT_EQ(FromLocalSeconds(1786743005), evening);
    EXPECT_EQ(FromLocalSeconds(-1).Format("yyyy-MM-dd HH:mm:ss"), "1969-12-31 23:59:59");
}

}  // namespace
}  // namespace core
