#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Types.h"
#include "engine/draw/Image.h"
#include "gallery/ui/NoteWindow.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/effects/Flight.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/QuellPopup.h"
#include "ui/popups/RewardPopup.h"
#include "ui/themes/ThemeManager.h"

#include <map>
#include <stdexcept>

namespace ui {
namespace {

class ContentPopupTest : public WindowsTest {
protected:
    ContentPopupData Popup(const std::string& id) {
        return {.ScreenId = id,
            .TitleKey = "restart_popup_title"_text,
            .TextKey = "restart_popup_body"_text,
            .Button = {"common_ok"_text, Tell(id + ":ok")},
            .OnClosed = Tell(id + ":closed")};
    }
    template <class T>
    void Show(typename T::OpenData data) {
        _manager->Open<T>(std::move(data), {.IsPopup = true});
        _app.Run(0.6);
    }
    void TapButton() {
        _app.Tap("panel/buttons/first");
        _app.Run(0.6);
    }
};

TEST_F(ContentPopupTest, ShowsWhatItIsGivenAndSaysHowItEnded) {
    auto promo = Popup("promo");
    promo.Content = engine::FindTemplate("gallery/popups/plate");
    promo.End = engine::Clock().UtcNow() + engine::Duration::Hours(53.4);
    promo.Cross = Tell("cross");
    Show<PromoPopup>({promo});
    EXPECT_EQ(TextOf("panel/title"), "Start over?");
    EXPECT_EQ(TextOf("time/countdown/text"), "2d 05h");
    EXPECT_NE(engine::FindShown("frame/plate"), nullptr);
    EXPECT_EQ(engine::FindShown("buttons/second"), nullptr);
    _app.Back();
    _app.Run(0.6);
    EXPECT_EQ(TakeStory(), "cross promo:closed") << "the back key does what the cross does";

    Show<FinishPopup>({Popup("over"), "common_done"_text});
    EXPECT_EQ(TextOf("time/countdown/text"), "Done");
    EXPECT_EQ(engine::FindShown("frame/plate"), nullptr) << "another popup's content";
    EXPECT_EQ(engine::FindShown("panel/cross"), nullptr);
    TapButton();
    EXPECT_EQ(TakeStory(), "over:ok over:closed");
    EXPECT_EQ(_manager->GetTop(), nullptr);
}

TEST_F(ContentPopupTest, AnInvitationKeepsNothingOfTheOneBefore) {
    std::string told;
    engine::Log().Message.Add(
        _app.Device(), [&](engine::LogKind, const std::string& text, const auto&) { told += text + "\n"; });
    const auto invitation = [this](const char* color) {
        auto popup = Popup(color);
        auto package = std::make_shared<core::FeatureContent>();
        package->Colors[color]["day"] = engine::Color::White();
        popup.Feature = package;
        return popup;
    };
    const engine::ColorKey kite("kite");
    Show<PromoPopup>({.Popup = invitation("kite"),
        .Gradient = {{.Position = 0, .ColorKey = kite}, {.Position = 1, .ColorKey = kite}},
        .Background = engine::FindTemplate("gallery/popups/head")});
    TapButton();
    auto next = invitation("lantern");
    next.Content = engine::FindTemplate("gallery/popups/plate");
    Show<PromoPopup>({next});
    EXPECT_LT(engine::MiddleOf(*engine::FindShown("frame/plate")).Y,
        engine::MiddleOf(*engine::FindShown("panel/title")).Y);
    EXPECT_EQ(told, "");
}

TEST_F(ContentPopupTest, TakesTurnsAndSurvivesAScreenOverIt) {
    Show<PromoPopup>({Popup("first")});
    Show<PromoPopup>({Popup("second")});
    _manager->Open<gallery::NoteWindow>("common_ok"_text);
    _app.Run(0.6);
    EXPECT_EQ(TakeStory(), "") << "covered isn't closed";
    _manager->Back(nullptr);
    _app.Run(0.6);
    TapButton();
    EXPECT_EQ(TakeStory(), "first:ok first:closed");
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "second");
}

TEST_F(ContentPopupTest, OneThatComesWhileTheLastStillClosesDoesNotSilenceIt) {
    Show<PromoPopup>({Popup("first")});
    _app.Tap("panel/buttons/first");
    _app.Run(0.1);
    Show<PromoPopup>({Popup("second")});
    TapButton();
    EXPECT_EQ(TakeStory(), "first:ok second:ok first:closed second:closed");
}

TEST_F(ContentPopupTest, OneThatFollowsAtOnceDimsTheScreenAsWell) {
    auto first = Popup("first");
    first.OnClosed = [this] { _manager->Open<PromoPopup>({Popup("second")}, {.IsPopup = true}); };
    Show<PromoPopup>({first});
    const auto dimmed = [] { return engine::FindShown("promo_popup/veil")->Get<engine::Image>()->Color.A; };
    const float usual = dimmed();
    EXPECT_GT(usual, 0.3f);
    TapButton();
    _app.Run(0.6);
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "second");
    EXPECT_EQ(dimmed(), usual);
}

TEST_F(ContentPopupTest, RewardsAreTakenOneByOne) {
    std::vector<Reward> rewards;
    for (const char* name : {"medal", "kite"}) {
        rewards.push_back({.Show =
                               [](RewardPage& page) {
                                   page.ShowPicture(engine::Assets().Get<engine::Sprite>("icons/star.svg"));
                               },
            .Count = "+3",
            .Take = Tell(std::string("take ") + name)});
    }
    rewards[1].TitleKey = "common_done"_text;
    Show<RewardPopup>(
        {.Popup = Popup("won"), .Rewards = std::move(rewards), .NextTextKey = "common_cancel"_text});
    EXPECT_EQ(TextOf("buttons/first/face/lines/text"), "Cancel");
    TapButton();
    EXPECT_EQ(TextOf("panel/title"), "Done");
    EXPECT_EQ(TextOf("buttons/first/face/lines/text"), "OK");
    for (int i = 0; i < 2; ++i) {
        _app.Back();
        _app.Run(0.6);
    }
    EXPECT_EQ(TextOf("panel/title"), "Start over?") << "back to the first page, and not further";
    EXPECT_EQ(TakeStory(), "take medal");
    TapButton();
    TapButton();
    EXPECT_EQ(TakeStory(), "take medal take kite won:ok won:closed");

    auto choice = Popup("choice");
    choice.SecondButton = {"common_cancel"_text};
    Show<RewardPopup>(
        {.Popup = choice, .Rewards = {{.Leave = Tell("leave medal")}, {.Leave = Tell("leave kite")}}});
    for (int page = 0; page < 2; ++page) {
        for (int tap = 0; tap < 2; ++tap) _app.Tap("panel/buttons/second");
        _app.Run(0.6);
    }
    EXPECT_EQ(TakeStory(), "leave medal leave kite choice:closed");

    Show<RewardPopup>({.Popup = Popup("won"),
        .Rewards = {{.TitleKey = "common_ok"_text}, {.TitleKey = "common_done"_text}},
        .StartIndex = 1});
    EXPECT_EQ(TextOf("panel/title"), "Done") << "the first page may be another one";
}

TEST_F(ContentPopupTest, AFeatureSpeaksAndLooksAsItsPackageSays) {
    auto package = std::make_shared<core::FeatureContent>();
    package->Texts = std::make_shared<core::TextTable>(*core::TextTable::Read(
        "<Texts><text key=\"restart_popup_title\"><en>Once more?</en></text></Texts>", "package.xml"));
    package->Colors = {{"popup_title", {{"day", {1, 0, 0, 1}}}}};
    auto popup = Popup("event");
    popup.Feature = package;
    Show<PromoPopup>({popup});
    const auto color = [] { return engine::FindShown("panel/title")->Get<engine::Label>()->Color.ToHex(); };
    EXPECT_EQ(TextOf("panel/title"), "Once more?");
    EXPECT_EQ(color(), "#FF0000");
    Themes().SetTheme(1);
    EXPECT_EQ(color(), "#F1F4FC") << "the package has this color for the day only";
    Themes().SetTheme(0);
    TapButton();
    Show<PromoPopup>({Popup("ours")});
    EXPECT_EQ(TextOf("panel/title"), "Start over?");
    EXPECT_EQ(color(), "#051242");
}

// It is seen all the way, above whatever opens and closes below.
TEST_F(ContentPopupTest, APictureFliesOnWhileItsWindowCloses) {
    engine::Node& goal = _screen.Add("goal");
    auto& place = goal.Add<engine::Rect>();
    place.SizeDelta = {20, 20};
    place.Pos = {100, -200};
    Show<PromoPopup>({Popup("first")});
    Flight& flight = Flight::Lift(*engine::FindShown("panel/buttons/first"));
    const engine::Ref<Flight> star = flight;
    const engine::Vec2 start = flight.GetNode().WorldPosition();
    _manager->Back(nullptr);
    _app.Run(0.5);
    ASSERT_TRUE(star);
    EXPECT_EQ(star->GetNode().WorldPosition(), start) << "it waits for its way";
    star->To(place, {.Seconds = 1, .Ease = engine::Ease::Linear}, Tell("landed"));
    _app.Run(0.5);
    place.Pos = {-100, 200};  // the list scrolls on
    _app.Run(0.49);
    EXPECT_NEAR((star->GetNode().WorldPosition() - goal.WorldPosition()).Length(), 0, 0.1);
    _app.Run(0.1);
    EXPECT_EQ(TakeStory(), "first:closed landed");
    EXPECT_FALSE(star);
}

/// The same windows under other names.
struct PackageFiles final : engine::AssetScope {
    bool Contains(std::string_view file) const override { return _files.contains(file); }
    engine::Result<std::string> Read(std::string_view file) const override {
        return std::string(_files.find(file)->second);
    }

private:
    const std::map<std::string_view, std::string_view> _files{
        {"note.xml", "<Node name='event_note' from='gallery/note_window'/>"},
        {"question.xml", "<Node name='event_question' from='popups/popup'/>"},
        {"promo.xml", "<Node name='event_promo' from='popups/promo_popup'/>"},
        {"windows.xml",
            "<UiSceneSettings><phone><item type='NoteWindow' template='note'/>"
            "<item type='QuellPopupView' template='question'/>"
            "<item type='PromoPopup' template='promo'/></phone></UiSceneSettings>"},
    };
};

TEST_F(ContentPopupTest, WhoOpensAWindowMayBringAFormOfItsOwn) {
    engine::Types().AllowInPackages({"gallery/note_window"});
    const auto files = std::make_shared<PackageFiles>();
    const auto own = engine::Assets().Get<UiSceneSettings>("windows", files.get());
    const auto shown = [this](const auto& windows) {
        auto& window = *_manager->Open<gallery::NoteWindow>("common_ok"_text, {.Windows = windows});
        _app.Run(0.6);
        const std::string name = window.GetView()->Name;
        _manager->Back(nullptr);
        _app.Run(0.6);
        return name;
    };
    EXPECT_EQ(shown(nullptr), "note_window");
    EXPECT_EQ(shown(own), "event_note");
    EXPECT_EQ(shown(nullptr), "note_window");
    _manager->Open<LoadingScreen>(QuellLoadingScreenData(), {.Windows = own});
    EXPECT_TRUE(_manager->IsOpened<LoadingScreen>()) << "it has no form of its own for that";
    _manager->Open<QuellPopupController>({.TitleKey = "common_ok"_text}, {.Windows = own});
    _app.Run(0.6);
    _app.Device().Turn();
    _app.Run(0.6);
    EXPECT_EQ(_manager->GetTop()->GetView()->Name, "event_question") << "after the device was turned, too";
}

TEST_F(ContentPopupTest, ThoseThatWaitKeepTheirForm) {
    engine::Types().AllowInPackages({"popups/promo_popup"});
    const auto files = std::make_shared<PackageFiles>();
    const auto own = engine::Assets().Get<UiSceneSettings>("windows", files.get());
    auto first = Popup("first");
    first.OnClosed = [this] { _manager->Open<PromoPopup>({Popup("its own next one")}, {.IsPopup = true}); };
    auto broken = Popup("broken");
    broken.Content = engine::FindTemplate("gallery/popups/plate");
    broken.FillContent = [](engine::Node&) { throw std::runtime_error("a package without its picture"); };
    for (const auto& popup : {first, broken, Popup("second"), Popup("third")}) {
        _manager->Open<PromoPopup>({popup}, {.IsPopup = true, .Windows = own});
    }
    _manager->Open<PromoPopup>({Popup("last")}, {.IsPopup = true});
    _app.Run(0.6);
    std::string shown;
    while (const IWindowController* top = _manager->GetTop()) {
        shown += top->ScreenId() + " " + top->GetView()->Name + "\n";
        TapButton();
    }
    EXPECT_EQ(shown,
        "first event_promo\nits own next one promo_popup\nsecond event_promo\nthird event_promo\n"
        "last promo_popup\n");
}

}  // namespace
}  // namespace ui
