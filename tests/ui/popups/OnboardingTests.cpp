#include "gallery/ui/NoteWindow.h"
#include "gallery/ui/WindowsGallery.h"
#include "tests/ui/popups/WindowsTest.h"

namespace ui {
namespace {

class OnboardingTest : public WindowsTest {
protected:
    void Open(const std::vector<int>& pages) {
        const auto all = engine::Assets().Get<SlidedPages>("gallery/onboarding_pages");
        auto shown = std::make_shared<SlidedPages>();
        for (const int page : pages) shown->Pages.push_back(all->Pages.at(page));
        _manager->Open<gallery::GalleryOnboarding>({shown}, {.IsPopup = true});
        _app.Run(0.5);
    }
    void Close() {
        _manager->Back(nullptr);
        _app.Run(0.5);
    }
    void Press() {
        _app.Tap("panel/bottom/next");
        _app.Run(0.5);
    }
    void Swipe(float distance) {
        const engine::Vec2 middle = engine::MiddleOf(*engine::FindShown("panel/slides"));
        _app.Drag(middle, middle + engine::Vec2{distance, 0});
        _app.Run(0.5);
    }
    /// The page that stands in the middle, the lit dot's place, how many dots there are, and what the button
    /// says.
    static std::string Look() {
        const engine::Node& slides = *engine::FindShown("panel/slides");
        std::string page = "none";
        for (const auto& place : slides.Find("pages")->Children()) {
            if (std::abs(engine::MiddleOf(*place).X - engine::MiddleOf(slides).X) > 0.5f) continue;
            page = place->Children().front()->Name;
        }
        std::string dots;
        if (const engine::Node* row = engine::FindShown("panel/dots")) {
            for (const auto& dot : row->Children()) {
                if (dot->Active()) dots += dot->Name == "active" ? "O" : ".";
            }
        }
        return page + " " + dots + " " + TextOf("next/face/lines/text");
    }
};

TEST_F(OnboardingTest, PagesTurnByButtonFingerAndBackKey) {
    Open({0, 1, 2});
    EXPECT_EQ(Look(), "release O.. Continue");
    Press();
    EXPECT_EQ(Look(), "zoom .O. Continue");
    Swipe(-60);
    EXPECT_EQ(Look(), "hint ..O Done");
    Swipe(-200);
    EXPECT_EQ(Look(), "hint ..O Done") << "nothing lies behind the last page";
    _app.Back();
    _app.Run(0.1);
    Swipe(60);
    EXPECT_EQ(Look(), "release O.. Continue") << "a finger may catch a page on its way";
    _app.Back();
    _app.Run(0.5);
    EXPECT_EQ(Look(), "release O.. Continue") << "the back key never closes it";
    for (const char* look :
        {"zoom .O. Continue", "hint ..O Done", "zoom .O. Continue", "release O.. Continue"}) {
        _app.Tap("panel/dots");
        _app.Run(0.5);
        EXPECT_EQ(Look(), look) << "the dots lead to the last page and back";
    }
    engine::FindFirst<gallery::GalleryOnboarding>()->Snap(1);
    _app.Step();
    EXPECT_EQ(Look(), "zoom .O. Continue") << "code may show a page at once";
    Press();
    Press();
    EXPECT_EQ(_manager->GetTop(), nullptr);
}

/// Features ask for them with each page that is turned.
TEST_F(OnboardingTest, KeepsItsSettingsWhileItIsCovered) {
    Open({0, 1, 2});
    const auto& tutorial = *engine::FindFirst<gallery::GalleryOnboarding>();
    for (const bool isPopup : {true, false}) {
        SCOPED_TRACE(isPopup ? "by a message" : "by a screen");
        _manager->Open<gallery::NoteWindow>("common_ok"_text, {.IsPopup = isPopup});
        _app.Run(1);
        EXPECT_TRUE(tutorial.Settings());
        _manager->Back(nullptr);
        _app.Run(1);
        EXPECT_TRUE(tutorial.Settings());
        Press();
    }
    Close();
    EXPECT_FALSE(tutorial.Settings());
}

TEST_F(OnboardingTest, OpenedAgainItHasThePagesOfThatTime) {
    Open({0, 1, 2});
    Press();
    Close();
    Open({2, 0});
    EXPECT_EQ(Look(), "hint O. Continue");
    Press();
    EXPECT_EQ(Look(), "release .O Done");
    Close();
    Open({1});
    EXPECT_EQ(Look(), "zoom  Done") << "no dots for a single page";
    Close();
    Open({});
    EXPECT_EQ(Look(), "none  Done") << "without pages it can still be closed";
    Press();
    EXPECT_EQ(_manager->GetTop(), nullptr);
}

}  // namespace
}  // namespace ui
