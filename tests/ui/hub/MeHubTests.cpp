#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/data/Types.h"
#include "gallery/ui/NoteWindow.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/hub/MeWindowController.h"

namespace ui {
namespace {

/// A pane that tells what happens to it.
class TestPane final : public AbstractWindowContent {
public:
    void OnInit(const std::any& settings) override {
        _tell = std::any_cast<std::function<void(char)>>(settings);
    }
    void ShowLogic() override { Tell('+'); }
    void HideLogic() override { Tell('-'); }
    void OnSubscribe() override { Tell('s'); }
    void OnUnsubscribe() override { Tell('u'); }
    void OnOrientationChanged() override {
        WidthAtTurn = engine::RectOf(GetNode()).Width();
        Tell('o');
    }
    void OnUnload() override { Tell('x'); }
    inline static float WidthAtTurn = 0;

private:
    void Tell(char what) { _tell(what); }
    std::function<void(char)> _tell;
};

/// One that comes and goes in its own way; the test says when it stands or is gone.
class TestPaneMotion final : public engine::Component, public IShowAnimation, public IHideAnimation {
public:
    void PlayShow(Callback showLogic, Callback onComplete) override {
        showLogic();
        Finish = std::move(onComplete);
    }
    void PlayHide(Callback hideLogic, Callback onComplete) override {
        Finish = [hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
            hideLogic();
            onComplete();
        };
    }
    inline static Callback Finish;
};

class MeHubTest : public WindowsTest, public IMeWindowAppStateSender {
protected:
    explicit MeHubTest(const std::string& device = "phone") : WindowsTest({.Device = device}) {
        engine::Types().Add<TestPane, TestPaneMotion>();
        _pane = *engine::ReadTemplate("<Node name='pane'><Rect/><TestPane/></Node>", "pane.xml");
    }
    MeWindowElementsSettings GetElementsSettings(MeWindowController&) override { return _elements; }
    void OnTabBarClick(TabBarButtonType type) override { Tell(std::string(engine::NameOf(type)))(); }
    void OnClickSound() override {}
    void OnBack() override { Tell("back")(); }

    /// Its name is its text key; a letter gives it a pane that is told of by that letter.
    MeWindowElementSettingsBase& Add(const std::string& name, int group, int order, char pane = 0) {
        auto element = std::make_shared<MeWindowElementSettingsBase>();
        element->TextKey = name;
        element->GroupId = group;
        element->GroupOrder = order;
        if (pane) {
            element->GetContentTemplateFunc = [this] { return _pane; };
            element->ContentSettings = std::function<void(char)>([this, pane](char what) {
                Tell({pane, what})();
            });
            if (!_elements.DefaultElement) _elements.DefaultElement = element;
        }
        _elements.ElementsList.push_back(element);
        return *element;
    }
    void Open(bool reopens = false) {
        _manager->Open<MeWindowController>({.AppStateSender = this,
            .TabBarButtons = {TabBarButtonType::Main, TabBarButtonType::Me},
            .ShouldReopenContent = reopens});
        _app.Run(0.5);
    }
    void Tap(const std::string& entry) {
        _app.Tap(entry);
        _app.Run(0.5);
    }
    bool IsSelected(const std::string& entry) {
        return engine::FindShown(entry + "/face")->Get<engine::Button>()->Colors.Normal.A > 0;
    }
    static std::string HeightOf(const engine::Node& space) {
        return engine::Format(" {0} ", engine::RectOf(space).Height());
    }
    /// Cards from the top, their shown entries in order; a bar where a line parts two, a number for free
    /// room.
    std::string Cards() {
        std::string cards;
        for (const auto& card : engine::FindShown("list/cards")->Children()) {
            if (!card->Active()) continue;
            if (card->Name == "space") {
                cards += HeightOf(*card);
                continue;
            }
            cards += "[";
            for (const auto& entry : card->Children()) {
                if (!entry->Active()) continue;
                const engine::Node* line = entry->Find("line");
                cards += line ? (line->Active() ? "|" : "") + entry->Name : HeightOf(*entry);
            }
            cards += "]";
        }
        return cards;
    }

    std::shared_ptr<const engine::Template> _pane;
    MeWindowElementsSettings _elements;
};

class MeHubOnTabletTest : public MeHubTest {
protected:
    MeHubOnTabletTest() : MeHubTest("tablet") {}
};

TEST_F(MeHubTest, GroupsAreCardsWithLinesBetweenWhatIsThere) {
    bool hasQuestions = false;
    int news = 0;
    Add("awards", 0, 0);
    Add("about", 2, 4).NewsCount = [&] { return news; };
    Add("help", 2, 0);
    Add("questions", 2, 2).IsAvailable = [&] { return hasQuestions; };
    Add("late", 3, 0).IsAvailable = [&] { return hasQuestions; };
    Open();
    EXPECT_EQ(Cards(), "[awards][help|about]");
    hasQuestions = true;
    news = 3;
    RequestUpdate.Raise();
    _app.Step();
    EXPECT_EQ(Cards(), "[awards][help|questions|about][late]");
    EXPECT_EQ(TextOf("about/badge/text"), "3");
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text, {.IsPopup = true});
    _app.Run(0.5);
    news = 4;
    RequestUpdate.Raise();
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TextOf("about/badge/text"), "4") << "what came under a popup";
}

TEST_F(MeHubTest, ARowOfAnyKindMayStandInIt) {
    for (const char* row : {"kit/link_row", "kit/switch_row", "kit/row"}) {
        Add(row + 4, 1, 0).Row = engine::Assets().Get<engine::Template>(row);
    }
    Open();
    EXPECT_EQ(Cards(), "[link_row|switch_row|row]");
}

TEST_F(MeHubTest, EntriesMayBeFreeRoom) {
    bool hasMiddle = true;
    const auto addSpace = [this](float height, int group, int order) -> auto& {
        MeWindowElementSettingsBase& space = Add("", group, order);
        space.Height = height;
        return space;
    };
    Add("awards", 0, 0);
    addSpace(24, 0, 0).IsAvailable = [&] { return hasMiddle; };
    Add("help", 1, 0);
    addSpace(8, 1, 1);
    Add("questions", 1, 2).IsAvailable = [&] { return hasMiddle; };
    addSpace(9, 1, 3);
    Add("about", 1, 4);
    addSpace(10, 1, 5);
    Open();
    EXPECT_EQ(Cards(), "[awards] 24 [help 8 questions 9 about]") << "in a card it only parts rows";
    hasMiddle = false;
    RequestUpdate.Raise();
    _app.Step();
    EXPECT_EQ(Cards(), "[awards][help 8 about]");
}

TEST_F(MeHubTest, OnAPhoneAPaneSlidesOverTheEntriesAndTheBackKeyClosesIt) {
    Add("settings", 1, 0, 'a');
    Add("about", 1, 1, 'b').PressActionContentBack = Tell("left");
    Add("help", 1, 2).PressActionDefault = Tell("help");
    Open();
    EXPECT_EQ(TakeStory(), "");
    _app.Tap("about");
    _app.Run(0.05);
    _app.Tap("help");
    _app.Run(0.05);
    EXPECT_EQ(TakeStory(), "b+ help") << "it takes input when it stands, and until then the entries act";
    _app.Back();
    _app.Run(0.4);
    EXPECT_EQ(TakeStory(), "bs") << "a key does as little as the arrow while it slides";
    _app.Back();
    _app.Back();
    _app.Run(0.4);
    EXPECT_EQ(TakeStory(), "left bu b-")
        << "the second key came while it slid away, and doesn't leave the hub";
    Tap("about");
    _app.Tap("header/back");
    _app.Run(0.2);
    Tap("settings");
    EXPECT_EQ(TakeStory(), "b+ bs left bu b- a+ as") << "who taps another entry by then needn't wait";
    _app.Tap("header/back");
    _app.Run(0.1);
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text);
    _app.Run(1);
    EXPECT_EQ(TakeStory(), "au a-") << "also if another window comes while it slides away";
    _manager->Back(nullptr);
    _app.Run(1);
    _app.Tap("about");
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text);
    _app.Run(1);
    _manager->Back(nullptr);
    _app.Run(1);
    EXPECT_EQ(TakeStory(), "b+ b-") << "or while it slides in";
    EXPECT_FALSE(engine::FindShown("pane")) << "the entries are whole again";
    _app.Back();
    EXPECT_EQ(TakeStory(), "back") << "the game decides where that leads";
    _app.Tap("tab_bar/buttons/main");
    EXPECT_EQ(TakeStory(), "main");
}

TEST_F(MeHubOnTabletTest, TheChosenPaneStandsBesideTheEntries) {
    Add("settings", 1, 0, 'a');
    Add("about", 1, 1, 'b');
    Add("help", 1, 2).PressActionDefault = Tell("help");
    Open(true);
    EXPECT_EQ(TakeStory(), "a+ as");
    Tap("about");
    Tap("about");
    Tap("help");
    EXPECT_EQ(TakeStory(), "au a- b+ bs help");
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text);
    _app.Run(1);
    EXPECT_EQ(TakeStory(), "bu b-") << "the window is gone for now, and its pane with it";
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "b+ bs");
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text, {.IsPopup = true});
    _app.Run(0.5);
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "bu bs") << "it was only covered";
    const float narrow = engine::RectOf(*engine::FindShown("safe/body/entries")).Width();
    _app.Device().Turn();
    _app.Step();
    EXPECT_EQ(TakeStory(), "bo");
    EXPECT_NEAR(TestPane::WidthAtTurn, 1280 * (1 - 0.313) - 2 * 56, 0.1) << "it has its new size by then";
    EXPECT_NEAR(narrow, 800 * 0.413, 0.1);
    EXPECT_NEAR(engine::RectOf(*engine::FindShown("safe/body/entries")).Width(), 1280 * 0.313, 0.1);
    _app.Back();
    EXPECT_EQ(TakeStory(), "back");
    _manager->Back(nullptr);
    _app.Run(0.5);
    std::erase(_elements.ElementsList, _elements.DefaultElement);
    Add("awards", 1, 0);
    TakeStory();
    Open(true);
    EXPECT_EQ(TakeStory(), "ax b+ bs") << "opened again it asks for its entries; known ones keep their panes";
    EXPECT_EQ(Cards(), "[awards|about|help]");
    EXPECT_TRUE(IsSelected("about"));
}

TEST_F(MeHubOnTabletTest, PanesMayComeAndGoInTheirOwnWay) {
    _pane = *engine::ReadTemplate("<Node name='pane'><Rect/><TestPane/><TestPaneMotion/></Node>", "pane.xml");
    Add("settings", 1, 0, 'a');
    Add("about", 1, 1, 'b').ShowContentHeaderSeparator = false;
    Add("help", 1, 2, 'c');
    const auto finish = [] { std::exchange(TestPaneMotion::Finish, {})(); };
    Open(true);
    EXPECT_EQ(TakeStory(), "a+") << "it takes input when it stands";
    finish();
    EXPECT_EQ(TakeStory(), "as");
    EXPECT_TRUE(engine::FindShown("header/separator"));
    Tap("help");
    Tap("about");
    EXPECT_EQ(TakeStory(), "au") << "the next one waits until it is gone";
    finish();
    finish();
    EXPECT_EQ(TakeStory(), "a- b+ bs") << "the last choice counts";
    EXPECT_FALSE(engine::FindShown("header/separator"));
    Tap("help");
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text);
    _app.Run(1);
    EXPECT_EQ(TakeStory(), "bu b-");
    finish();
    EXPECT_EQ(TakeStory(), "") << "it was hidden with the window meanwhile";
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "c+ cs");
}

TEST_F(MeHubOnTabletTest, TheListReturnsToItsTopWhenTheDeviceIsTurnedAndWhenItIsOpenedAgain) {
    for (int i = 0; i < 30; ++i) Add("about" + std::to_string(i), 1, i);
    Open();
    auto& list = *engine::FindShown("entries/list")->Get<engine::ScrollView>();
    const auto scrollDown = [&] {
        list.SetPosition({0, 0});
        _app.Step();
        ASSERT_FLOAT_EQ(list.Position().Y, 0);
    };
    scrollDown();
    _app.Device().Turn();
    _app.Run(0.1);
    EXPECT_FLOAT_EQ(list.Position().Y, 1);
    scrollDown();
    _manager->Back(nullptr);
    _app.Run(0.5);
    Open();
    EXPECT_FLOAT_EQ(list.Position().Y, 1);
}

}  // namespace
}  // namespace ui
