#include "engine/base/Clock.h"
#include "engine/draw/Image.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/effects/Flight.h"
#include "ui/gallery/NoteWindow.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/PromoPopup.h"
#include "ui/popups/RewardPopup.h"

namespace ui {
namespace {

class ContentPopupTest : public WindowsTest {
protected:
    ContentPopupData Popup(const std::string& id) {
        return {.ScreenId = id,
            .TitleKey = "restart_popup_title",
            .TextKey = "restart_popup_body",
            .Button = {"common_ok", Tell(id + ":ok")},
            .OnClosed = Tell(id + ":closed")};
    }
    template <class T>
    void Show(typename T::OpenData data) {
        _manager->Open<T>(std::move(data), {.IsPopup = true});
        _app.Run(0.6);
    }
    void Tap(std::string_view path) {
        _app.Tap(path);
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

    Show<FinishPopup>({Popup("over"), "common_done"});
    EXPECT_EQ(TextOf("time/countdown/text"), "Done");
    EXPECT_EQ(engine::FindShown("frame/plate"), nullptr) << "another popup's content";
    Tap("panel/buttons/first");
    EXPECT_EQ(TakeStory(), "over:ok over:closed");
    EXPECT_EQ(_manager->GetTop(), nullptr);
}

TEST_F(ContentPopupTest, TakesTurnsAndSurvivesAScreenOverIt) {
    Show<PromoPopup>({Popup("first")});
    Show<PromoPopup>({Popup("second")});
    _manager->Open<NoteWindow>("common_ok");
    _app.Run(0.6);
    EXPECT_EQ(TakeStory(), "") << "covered isn't closed";
    _manager->Back(nullptr);
    _app.Run(0.6);
    Tap("panel/buttons/first");
    EXPECT_EQ(TakeStory(), "first:ok first:closed");
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "second");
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
    rewards[1].TitleKey = "common_done";
    Show<RewardPopup>({.Popup = Popup("won"), .Rewards = std::move(rewards), .NextTextKey = "common_back"});
    EXPECT_EQ(TextOf("buttons/first/face/lines/text"), "Back");
    Tap("panel/buttons/first");
    EXPECT_EQ(TextOf("panel/title"), "Done");
    EXPECT_EQ(TextOf("buttons/first/face/lines/text"), "OK");
    for (int i = 0; i < 2; ++i) {
        _app.Back();
        _app.Run(0.6);
    }
    EXPECT_EQ(TextOf("panel/title"), "Start over?") << "back to the first page, and not further";
    EXPECT_EQ(TakeStory(), "take medal");
    Tap("panel/buttons/first");
    Tap("panel/buttons/first");
    EXPECT_EQ(TakeStory(), "take medal take kite won:ok won:closed");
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
    Tap("panel/buttons/first");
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
    const engine::Vec3 start = flight.GetNode().WorldPosition();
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

/// One file: the same window under another name.
struct PackageFiles final : engine::AssetScope {
    bool Contains(std::string_view file) const override { return file == "note.xml"; }
    engine::Result<std::string> Read(std::string_view) const override {
        return std::string("<Node name='event_note' from='gallery/note_window'/>");
    }
};

// A package has its own form of the game's windows, until it goes.
TEST_F(ContentPopupTest, APackageReplacesAWindow) {
    const auto shown = [this] {
        _manager->Open<NoteWindow>("common_ok");
        _app.Run(0.6);
        const bool isOurs = engine::FindShown("note_window") != nullptr;
        _manager->Back(nullptr);
        _app.Run(0.6);
        return isOurs;
    };
    EXPECT_TRUE(shown());
    struct Package final : UiSceneSettings {
        std::shared_ptr<PackageFiles> Files = std::make_shared<PackageFiles>();
        WindowTemplate Note{"NoteWindow", engine::Lazy<engine::Template>("note", Files.get())};
        const WindowTemplate* Find(
            const engine::ComponentClass& type, bool, QuellScreenOrientation) const override {
            return type.Type == typeid(NoteWindow) ? &Note : nullptr;
        }
    };
    const auto package = std::make_shared<const Package>();
    _manager->AddUiSceneSettings(package, SettingsPlace::First);
    EXPECT_FALSE(shown());
    _manager->RemoveSceneSettings(package);
    EXPECT_TRUE(shown());
}

}  // namespace
}  // namespace ui
