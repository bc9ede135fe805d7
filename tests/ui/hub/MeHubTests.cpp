#include "engine/data/Types.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/gallery/NoteWindow.h"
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
    void OnOrientationChanged() override { Tell('o'); }
    void OnUnload() override { Tell('x'); }

private:
    void Tell(char what) { _tell(what); }
    std::function<void(char)> _tell;
};

class MeHubTest : public WindowsTest, public IMeWindowAppStateSender {
protected:
    explicit MeHubTest(const std::string& device = "phone") : WindowsTest({.Device = device}) {
        engine::Types().Add<TestPane>("TestPane");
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
    /// Cards from the top, their shown entries in order; a bar where a line parts two.
    std::string Cards() {
        std::string cards;
        for (const auto& card : engine::FindShown("list/cards")->Children()) {
            if (!card->Active()) continue;
            cards += "[";
            for (const auto& entry : card->Children()) {
                if (entry->Active()) cards += (entry->Find("line")->Active() ? "|" : "") + entry->Name;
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
}

TEST_F(MeHubTest, OnAPhoneAPaneSlidesOverTheEntriesAndTheBackKeyClosesIt) {
    Add("settings", 1, 0, 'a');
    Add("about", 1, 1, 'b').PressActionContentBack = Tell("left");
    Open();
    EXPECT_EQ(TakeStory(), "");
    _app.Tap("about");
    _app.Run(0.1);
    EXPECT_EQ(TakeStory(), "b+") << "it takes input when it stands";
    _app.Back();
    _app.Run(0.4);
    EXPECT_EQ(TakeStory(), "bs") << "a key during the slide does nothing";
    _app.Back();
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "left bu b-");
    Tap("settings");
    EXPECT_EQ(TakeStory(), "a+ as");
    Tap("header/back");
    EXPECT_EQ(TakeStory(), "au a-");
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
    _manager->Open<NoteWindow>("restart_popup_body");
    _app.Run(1);
    EXPECT_EQ(TakeStory(), "bu b-") << "the window is gone for now, and its pane with it";
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "b+ bs");
    _manager->Open<NoteWindow>("restart_popup_body", {.IsPopup = true});
    _app.Run(0.5);
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "bu bs") << "it was only covered";
    const float narrow = engine::RectOf(*engine::FindShown("safe/body/entries")).Width();
    _app.Device().Turn();
    _app.Step();
    EXPECT_EQ(TakeStory(), "bo");
    EXPECT_NEAR(narrow, 800 * 0.413, 0.1);
    EXPECT_NEAR(engine::RectOf(*engine::FindShown("safe/body/entries")).Width(), 1280 * 0.313, 0.1);
    _app.Back();
    EXPECT_EQ(TakeStory(), "back");
    _manager->Back(nullptr);
    _app.Run(0.5);
    _elements = {};
    Add("awards", 1, 0);
    TakeStory();
    Open();
    EXPECT_EQ(TakeStory(), "ax bx") << "opened again it asks for its entries anew";
    EXPECT_EQ(Cards(), "[awards]");
}

}  // namespace
}  // namespace ui
