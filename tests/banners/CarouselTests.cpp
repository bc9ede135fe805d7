#include "banners/RegisterTypes.h"
#include "banners/carousel/BannerCarousel.h"
#include "banners/frame/BannerFrame.h"
#include "engine/base/Random.h"
#include "engine/text/Label.h"
#include "tests/screens/ScreenTest.h"

#include <gtest/gtest.h>

#include <array>
#include <memory>

namespace banners {
namespace {

/// A menu that can be closed and opened, and features that want things of it.
class CarouselTest : public testing::Test, protected screens::ScreenApp {
protected:
    CarouselTest() : ScreenApp({.Device = "narrow"}) {
        RegisterTypes();
        Services->Bind(All);
    }
    void OpenMenu(bool isAnimated = false) {
        const auto menu = engine::ReadTemplate(
            "<Node name='menu'><Rect anchors='0 0 1 1' size='0 0'/><Column align='0 0.5'/>"
            "<Node name='banners' from='banners/strip'/></Node>",
            "test");
        Menu = engine::Instantiate(**menu, &Windows->GetNode());
        Carousel = Menu->Below<BannerCarousel>();
        Carousel->SetTakesInput(true);
        Carousel->Start(isAnimated);
        App.Step();
    }
    void CloseMenu() { engine::Destroy(*Menu); }

    static BannerData Data(const std::string& key, int priority = 3) {
        return {.OrderPriority = priority,
            .Template = engine::FindTemplate("banners/frame"),
            .Fill = [key](BannerFrame& frame) { frame.SetTitle(key); }};
    }
    std::unique_ptr<Banner> Add(BannerData data) {
        auto banner = std::make_unique<Banner>(std::move(data));
        All.Register(*banner);
        return banner;
    }
    /// From one banner to the next. On narrow phones the strip is smaller.
    float Step() const { return 160 * Menu->Below<BannerScroll>()->GetNode().Scale.X; }
    /// The titles from left to right, and whether each stands where it belongs.
    std::string Shown() const {
        std::vector<std::pair<float, std::string>> banners;
        for (const engine::Node* title : engine::FindAllShown("card/title")) {
            banners.emplace_back(engine::MiddleOf(*title).X, title->Get<engine::Label>()->Text);
        }
        std::ranges::sort(banners);
        std::string titles;
        for (std::size_t i = 0; i < banners.size(); ++i) {
            titles += banners[i].second + ";";
            if (i == 0) continue;
            EXPECT_NEAR(banners[i].first - banners[i - 1].first, Step(), 0.5) << titles;
        }
        return titles;
    }

    BannersProviderController All;
    engine::Ref<engine::Node> Menu;
    engine::Ref<BannerCarousel> Carousel;
};

// Texts of the game, so that they are found again.
constexpr const char *Ok = "common_ok", *Done = "common_done", *Cancel = "common_cancel";

TEST_F(CarouselTest, StandInOrderAndComeBackToTheirPlaces) {
    const auto date = [](int day) { return engine::Date::Of(2026, 12, day); };
    BannerData late = Data(Cancel), early = Data(Done);
    late.StartDate = date(20);
    early.StartDate = date(10);
    const auto second = Add(late), first = Add(early), own = Add(Data(Ok, 1));
    for (const auto* banner : {&second, &first, &own}) (*banner)->Show();
    OpenMenu();
    EXPECT_EQ(Shown(), "OK;Done;Cancel;");
    first->Hide();
    App.Run(2);
    EXPECT_EQ(Shown(), "OK;Cancel;");
    first->Show();
    App.Run(3);
    EXPECT_EQ(Shown(), "OK;Done;Cancel;");
}

/// Packages bring banners, too.
TEST_F(CarouselTest, NoneCoversAnother) {
    const auto huge = engine::ReadTemplate(
        "<Node name='huge' from='banners/frame'><Node scale='60 60'><Rect/><Image/></Node></Node>", "huge");
    BannerData beside = Data(Ok, 1), above = Data(Done);
    int taps = 0;
    beside.Click = [&] { ++taps; };
    above.Template = *huge;
    const auto first = Add(beside), second = Add(above);
    first->Show();
    second->Show();
    OpenMenu();
    App.Tap(*engine::FindAllShown("card/title").front());
    EXPECT_EQ(taps, 1);
}

TEST_F(CarouselTest, ThoseThatGoTogetherComeBackInTheirOrder) {
    const auto right = Add(Data(Done)), left = Add(Data(Ok));
    OpenMenu();
    right->Show();
    left->Show();
    App.Run(4);
    EXPECT_EQ(Shown(), "OK;Done;") << "a new one stands before its equals";
    for (const auto* banner : {&left, &right}) (*banner)->Hide();
    App.Run(4);
    EXPECT_EQ(Shown(), "");
    for (const auto* banner : {&left, &right}) (*banner)->Show();
    App.Run(4);
    EXPECT_EQ(Shown(), "OK;Done;");
}

TEST_F(CarouselTest, TheOthersGlideThoughOneGoesAtOnce) {
    const auto left = Add(Data(Ok, 1)), right = Add(Data(Done));
    left->Show();
    right->Show();
    OpenMenu();
    const auto place = [] { return engine::MiddleOf(*engine::FindAllShown("card/title").back()).X; };
    const float before = place();
    left->Hide(false);
    App.Run(0.1);
    EXPECT_EQ(engine::FindAllShown("card/title").size(), 1u);
    const float between = place();
    App.Run(1);
    EXPECT_LT(between, before);
    EXPECT_LT(place(), between);
}

TEST_F(CarouselTest, TheNewestWishWinsAndEachIsReported) {
    const auto banner = Add(Data(Ok)), other = Add(Data(Done));
    std::string told;
    const auto tell = [&](const char* what) { return [&told, what] { told += what; }; };
    banner->Show(true, tell("shown at once, without a menu;"));
    EXPECT_EQ(told, "shown at once, without a menu;");
    OpenMenu();
    told.clear();

    other->Show(true, tell("other;"));
    banner->Hide(true, tell("hide;"));
    banner->Show(true, tell("show;"));
    EXPECT_EQ(told, "hide;show;") << "it stands already";
    App.Run(3);
    EXPECT_EQ(told, "hide;show;other;");
    EXPECT_EQ(Shown(), "Done;OK;");

    told.clear();
    other->Hide(true, tell("other;"));
    banner->Hide(true, tell("menu closed;"));
    CloseMenu();
    EXPECT_EQ(told, "menu closed;other;");
}

TEST_F(CarouselTest, WhoeverHearsOfATapOrThatTheMenuClosesMayEndBanners) {
    std::unique_ptr<Banner> tapped, other;
    const auto end = [this](std::unique_ptr<Banner>& banner) {
        All.Unregister(*banner);
        banner.reset();
    };
    BannerData data = Data(Ok);
    std::string told;
    data.Click = [&tapped, &told, end] {
        end(tapped);
        told = "tapped";
    };
    tapped = Add(data);
    tapped->Show();
    OpenMenu();
    App.Tap("card/title");
    EXPECT_EQ(told, "tapped");

    const auto banner = Add(Data(Ok));
    other = Add(Data(Done));
    banner->Show(true, [&] { end(other); });
    CloseMenu();
    EXPECT_EQ(other, nullptr);
}

TEST_F(CarouselTest, AMistakeOfOneFeatureKeepsNoOtherBannerAway) {
    BannerData data = Data(Ok, 1);
    data.Fill = [](BannerFrame&) { throw std::logic_error("a mistake"); };
    const auto faulty = Add(std::move(data)), early = Add(Data(Ok)), late = Add(Data(Done, 4));
    faulty->Show();
    early->Show();
    OpenMenu();
    late->Show();
    App.Run(2);
    EXPECT_EQ(Shown(), "OK;Done;");
}

TEST_F(CarouselTest, ACountdownGoesWhenItsTimeHasCome) {
    const engine::Date end = App.Time().Utc + engine::Duration::Seconds(5);
    BannerData data = Data(Ok);
    data.Fill = [end](BannerFrame& frame) { frame.SetEnd(end); };
    const auto banner = Add(std::move(data));
    banner->Show();
    OpenMenu();
    const auto countdowns = [] { return engine::FindAllShown("card/time").size(); };
    EXPECT_EQ(countdowns(), 1u);
    EXPECT_EQ(engine::FindShown("card/time/text")->Get<engine::Label>()->Text, "0m 04s");
    App.Run(6);
    EXPECT_EQ(countdowns(), 0u);
    banner->Refresh();
    EXPECT_EQ(countdowns(), 0u);
}

TEST_F(CarouselTest, AFirstVisitComesAloneAndIsSought) {
    std::vector<std::unique_ptr<Banner>> banners;
    for (int i = 0; i < 4; ++i) banners.push_back(Add(Data(Done, i)));
    BannerData fresh = Data(Ok, 9);
    fresh.WasShownBefore = false;
    banners.push_back(Add(fresh));
    for (const auto& banner : banners) banner->Show();
    OpenMenu(true);
    App.Run(0.35);
    EXPECT_EQ(Shown(), "Done;Done;Done;Done;");
    EXPECT_TRUE(banners[0]->HasFocus());
    EXPECT_FALSE(banners.back()->HasFocus());
    App.Run(4);
    EXPECT_EQ(Shown(), "Done;Done;Done;Done;OK;");
    EXPECT_TRUE(banners.back()->HasFocus()) << "the strip went there";
    EXPECT_FALSE(banners[0]->HasFocus());
    Carousel->Stop();
    EXPECT_FALSE(banners.back()->HasFocus()) << "the menu is hidden";
    banners[0]->Hide();
    Carousel->Start(false);
    App.Run(0.05);
    EXPECT_EQ(Shown(), "Done;Done;Done;OK;") << "one that left meanwhile isn't seen leaving";

    CloseMenu();
    OpenMenu(true);
    App.Run(0.35);
    EXPECT_EQ(Shown(), "Done;Done;Done;OK;") << "the second time it comes with the others";
}

TEST_F(CarouselTest, TheStripGlidesToANewOneThoughAFingerHasPulledItAway) {
    std::vector<std::unique_ptr<Banner>> banners;
    for (int i = 0; i < 5; ++i) banners.push_back(Add(Data(Done, i)));
    BannerData fresh = Data(Ok, 9);
    fresh.WasShownBefore = false;
    banners.push_back(Add(fresh));
    for (const auto& banner : banners) banner->Show();
    OpenMenu(true);
    App.Run(1.15);  // the strip has reached its end, and the new banner slides in there
    const auto first = [] { return engine::MiddleOf(*engine::FindShown("card/title")); };
    App.Drag({200, first().Y}, {170, first().Y}, 0.4);
    float widest = 0;
    for (int frame = 0; frame < 180; ++frame) {
        const float before = first().X;
        App.Step();
        widest = std::max(widest, std::abs(first().X - before));
    }
    EXPECT_LT(widest, 50);
    EXPECT_TRUE(banners.back()->HasFocus());
}

TEST_F(CarouselTest, NewOnesComeOneByOneAndTheStripStaysAtTheLast) {
    std::vector<std::unique_ptr<Banner>> banners;
    for (int i = 0; i < 5; ++i) {
        BannerData data = Data(Done, i);
        if (i > 2) data.WasShownBefore = false;
        banners.push_back(Add(data));
    }
    for (const auto& banner : banners) banner->Show();
    OpenMenu(true);
    std::vector<std::size_t> counts;
    for (int i = 0; i < 100; ++i, App.Run(0.1)) {
        const std::size_t count = engine::FindAllShown("card/title").size();
        if (counts.empty() || counts.back() != count) counts.push_back(count);
    }
    EXPECT_EQ(counts, (std::vector<std::size_t>{0, 3, 4, 5}));
    EXPECT_TRUE(banners[4]->HasFocus());
    EXPECT_FALSE(banners[0]->HasFocus());
    banners[4]->Hide(false);
    App.Run(2);
    banners[4]->Show(false);
    App.Run(2);
    EXPECT_FALSE(banners[4]->HasFocus()) << "one that is simply there isn't sought";
}

TEST_F(CarouselTest, AFingerHasTheFirstWordAndTheStripComesToRestInOrder) {
    std::vector<std::unique_ptr<Banner>> banners;
    for (int i = 0; i < 5; ++i) banners.push_back(Add(Data(Done, i)));
    for (const auto& banner : banners) banner->Show();
    OpenMenu();
    const auto first = [] { return engine::MiddleOf(*engine::FindShown("card/title")).X; };
    const float start = first();
    const float height = engine::MiddleOf(*engine::FindShown("card/title")).Y;
    const struct {
        float Way;
        double Seconds;
        bool IsLeft = false;  // the player leaves the menu while the strip is still moving
    } drags[] = {{-30, 0.4}, {-100, 0.4}, {-250, 0.4}, {90, 0.4}, {-30, 0.1, true}};
    for (const auto& [way, seconds, isLeft] : drags) {
        SCOPED_TRACE(way);
        App.Drag({200, height}, {200 + way, height}, seconds);
        if (isLeft) {
            Carousel->Stop();
            App.Run(1);
            Carousel->Start(false);
        }
        App.Run(4);
        const float moved = (start - first()) / Step();
        EXPECT_NEAR(moved, std::round(moved), 0.01) << "two banners stand in the middle";
    }
    App.Drag({300, height}, {50, height}, 0.1);
    App.Run(4);
    banners[1]->Hide();
    App.Run(2);
    EXPECT_NEAR(start - first(), 2 * Step(), 0.5) << "the strip is shorter, and still at its end";
    for (const float steps : {1.0f, -1.0f}) {
        const float before = first();
        App.Wheel({200, height}, steps);
        App.Run(1);
        EXPECT_NEAR(first() - before, Step() * steps, 0.5) << "the mouse wheel goes on by one banner";
    }
}

TEST_F(CarouselTest, EveryRequestReportsItsEndOnceWhateverHappens) {
    constexpr int requests = 1000;
    auto& random = engine::Random();
    random.Seed(78);  // banners are turned around while others leave
    std::array<std::unique_ptr<Banner>, 6> banners;
    std::array<bool, 6> wanted{};
    std::vector<int> reports;
    reports.reserve(requests);
    OpenMenu();
    while (reports.size() < requests) {
        const auto at = static_cast<std::size_t>(random.Int(0, 6));
        auto& banner = banners[at];
        const int what = random.Int(0, 40);
        if (!banner) {
            BannerData data = Data(Ok, random.Int(0, 3));
            if (random.Int(0, 2)) data.WasShownBefore = random.Int(0, 2) == 1;
            banner = Add(std::move(data));
            wanted[at] = false;
        } else if (what == 0) {
            All.Unregister(*banner);
            banner.reset();
            wanted[at] = false;
        } else if (what == 1) {
            banner->Finish();
            wanted[at] = banner->IsWanted();
        } else if (what == 2) {
            App.Device().Turn();
        } else if (what == 3) {
            if (Menu) {
                CloseMenu();
            } else {
                OpenMenu(random.Int(0, 2) == 1);
            }
        } else if (what == 4 && Menu) {
            if (random.Int(0, 2)) {
                Carousel->Stop();
            } else {
                Carousel->Start(true);
            }
        } else {
            const std::size_t number = reports.size();
            reports.push_back(0);
            wanted[at] = random.Int(0, 2) == 1;
            const auto report = [&reports, number] { ++reports[number]; };
            if (wanted[at]) {
                banner->Show(random.Int(0, 4) > 0, report);
            } else {
                banner->Hide(random.Int(0, 4) > 0, report);
            }
        }
        if (random.Int(0, 3) == 0) App.Run(random.Range(0, 0.7f));
    }
    if (!Menu) OpenMenu();
    Carousel->Start(false);
    App.Run(20);
    EXPECT_EQ(std::ranges::count(reports, 1), requests);
    EXPECT_EQ(engine::FindAllShown("card/title").size(),
        static_cast<std::size_t>(std::ranges::count(wanted, true)));
    Shown();
}

}  // namespace
}  // namespace banners
