#include "engine/draw/Graphic.h"
#include "engine/draw/Masks.h"
#include "gallery/ui/NoteWindow.h"
#include "gallery/ui/PagesGallery.h"
#include "tests/ui/popups/WindowsTest.h"

namespace ui {
namespace {

/// Over a screen lies a page with entries, over that one a second page.
class PageTest : public WindowsTest {
protected:
    explicit PageTest(const std::string& device = "phone") : WindowsTest({.Device = device}) {
        _manager->Open<gallery::NoteWindow>("common_ok"_text);
        _app.Run(0.5);
        OpenPage<gallery::SoundsPage>(*_manager);
        _app.Run(0.5);
    }
    void Tap(const std::string& path) {
        _app.Tap(path);
        _app.Run(0.5);
    }
    std::string Top() const {
        const auto* top = _manager->GetTop();
        return top && top->IsSubscribed() ? top->ScreenId() : "none";
    }
    static bool IsDrawn(const char* window) { return engine::FindShown(window) != nullptr; }
};

class PageOnTabletTest : public PageTest {
protected:
    PageOnTabletTest() : PageTest("tablet") {}
};

TEST_F(PageTest, OnAPhoneEachStepLeadsWhereItSays) {
    EXPECT_EQ(Top(), "gallery_sounds");
    EXPECT_FALSE(IsDrawn("note_window"));
    EXPECT_FALSE(IsDrawn("left/leftArrowBack")) << "there is only Done";
    Tap("messages");
    EXPECT_EQ(Top(), "gallery_lists");
    Tap("left/leftArrowBack");
    EXPECT_EQ(Top(), "gallery_sounds");
    Tap("messages");
    _app.Back();
    _app.Run(0.5);
    EXPECT_EQ(Top(), "gallery_sounds");
    Tap("messages");
    Tap("right/doneText");
    EXPECT_EQ(Top(), "note") << "Done closes all pages";
    EXPECT_FALSE(IsDrawn("sounds_page"));
}

TEST_F(PageTest, NothingIsPressedWhileAPageMoves) {
    const engine::Vec2 row = engine::MiddleOf(*engine::FindShown("messages"));
    Tap("messages");
    ASSERT_EQ(Top(), "gallery_lists");
    _app.Back();
    _app.Run(0.1);
    _app.Back();
    _app.Tap(row);
    _app.Run(1);
    EXPECT_EQ(Top(), "gallery_sounds");
}

TEST_F(PageTest, ItsTemplateNamesFurtherButtonsOfTheBar) {
    Tap("messages");
    const auto& list = *_manager->GetController<gallery::ListsPage>()->GetNode().Below<RecyclingList>();
    const auto isAtTop = [&list] { return list.IsAt(0, RecyclingList::Place::Start); };
    _app.Drag({180, 300}, {180, 600}, 0.3);
    EXPECT_FALSE(isAtTop());
    Tap("right/arrowUp");
    EXPECT_TRUE(isAtTop());
    Tap("right/doneText");
    EXPECT_EQ(Top(), "note");
}

TEST_F(PageTest, ARowWithASwitchIsTappedAnywhere) {
    auto& cards = *_manager->GetController<gallery::SoundsPage>()->Get<EntryCards>();
    std::string story;
    cards.Tapped.Add(
        cards, [&](const std::string& entry) { story += entry + (cards.Row("sound").IsOn() ? "+ " : "- "); });
    Tap("sound/texts");
    Tap("sound/switch/touch");
    Tap("sound");
    EXPECT_EQ(story, "sound- sound+ sound- ");
    Tap("music");
    EXPECT_EQ(story, "sound- sound+ sound- ") << "without sound there is no music to choose";
}

TEST_F(PageTest, ACardGoesWithItsLastRow) {
    auto& cards = *_manager->GetController<gallery::SoundsPage>()->Get<EntryCards>();
    const engine::Node& card = *engine::FindShown("sound")->Parent();
    for (const char* row : {"sound", "music"}) {
        EXPECT_TRUE(card.Active());
        EXPECT_TRUE(cards.SetItemActive(row, false));
        EXPECT_FALSE(IsDrawn(row));
    }
    EXPECT_FALSE(card.Active());
    EXPECT_TRUE(cards.SetItemActive("music", true));
    EXPECT_TRUE(IsDrawn("music"));
    EXPECT_FALSE(cards.SetItemActive("games", true)) << "there is no such row";
}

TEST_F(PageTest, TracksLieOnlyBelowTheLastCard) {
    const auto isDrawn = [](const char* track) {
        return engine::FindShown(std::string("sounds_page/frame/content/background/tracks/") + track)
            ->Get<engine::Image>()
            ->Enabled();
    };
    const auto showRows = [this](std::size_t count) {
        std::vector<EntrySettings> entries(count);
        for (std::size_t i = 0; i < count; ++i) entries[i].Id = std::to_string(i);
        _manager->GetController<gallery::SoundsPage>()->Get<EntryCards>()->SetEntries(std::move(entries));
        _app.Run(0.1);
    };
    showRows(3);
    EXPECT_TRUE(isDrawn("right") && isDrawn("left"));
    showRows(6);
    EXPECT_FALSE(isDrawn("right"));
    EXPECT_TRUE(isDrawn("left"));
}

TEST_F(PageOnTabletTest, PagesShareAPanelOverTheDimmedScreen) {
    EXPECT_TRUE(IsDrawn("note_window"));
    const engine::Rect& panel = engine::RectOf(*engine::FindShown("sounds_page/frame"));
    EXPECT_EQ(panel.Size(), (engine::Vec2{480, 572}));
    EXPECT_EQ(engine::RectOf(*engine::FindShown("sounds_page/frame/content")).Pos, engine::Vec2())
        << "it has slid in";
    const auto* veil = engine::FindShown("sounds_page/veil")->Get<engine::Graphic>();
    EXPECT_NEAR(veil->Color.A, 0.58f, 0.01f) << "the theme's veil, not a wall";
    const auto before = panel.WorldCorners();
    _app.Tap("messages");
    _app.Run(0.1);
    EXPECT_TRUE(IsDrawn("sounds_page")) << "the next page slides over it";
    EXPECT_TRUE(engine::FindShown("lists_page/frame")->Get<engine::ShapeMask>()->Enabled())
        << "and isn't seen beside the panel";
    EXPECT_NE(IsDrawn("sounds_page/veil"), IsDrawn("lists_page/veil")) << "the screen is dimmed once";
    _app.Run(0.4);
    EXPECT_FALSE(IsDrawn("sounds_page"));
    EXPECT_TRUE(IsDrawn("note_window"));
    EXPECT_EQ(engine::RectOf(*engine::FindShown("lists_page/frame")).WorldCorners(), before);
    Tap("left/leftArrowBack");
    EXPECT_EQ(Top(), "gallery_sounds");
    EXPECT_NEAR(engine::FindShown("sounds_page/veil")->Get<engine::Graphic>()->Color.A, 0.58f, 0.01f);
    Tap("messages");
    _app.Tap(engine::Vec2{20, 20});  // beside the panel
    _app.Run(0.5);
    EXPECT_EQ(Top(), "note");
    EXPECT_FALSE(IsDrawn("sounds_page") || IsDrawn("lists_page"));
}

}  // namespace
}  // namespace ui
