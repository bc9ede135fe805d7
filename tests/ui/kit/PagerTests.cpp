#include "ui/kit/Pager.h"

#include "tests/ui/kit/KitTest.h"

namespace ui {
namespace {

/// Four pages on the whole screen.
class PagerTest : public KitTest {
protected:
    PagerTest() {
        _pager = Make<Pager>("kit/pager");
        _pager->Turned.Add(*_pager,
            [this](int page, int from) { _turns += std::to_string(from) + std::to_string(page) + " "; });
        _pager->SetPages(4, [this](int page, engine::Node& parent) {
            _made += std::to_string(page);
            parent.Name = std::to_string(page);
        });
        _app.Run(0.1);
    }
    void Swipe(float way) {
        const engine::Vec2 middle = engine::MiddleOf(_pager->GetNode());
        _app.Drag(middle, middle + engine::Vec2{way, 0});
        _app.Run(0.5);
    }
    /// The page that fills the screen.
    std::string Shown() const {
        for (const auto& page : _pager->Get<engine::ScrollView>()->Content->GetNode().Children()) {
            if (std::abs(engine::MiddleOf(*page).X - engine::MiddleOf(_pager->GetNode()).X) < 0.1f) {
                return page->Name;
            }
        }
        return "between two";
    }
    engine::Ref<Pager> _pager;
    std::string _made, _turns;
};

TEST_F(PagerTest, PagesAreMadeWhenTheyComeNear) {
    EXPECT_EQ(_made, "01");
    _pager->TurnTo(3);
    EXPECT_EQ(_made, "013") << "at once, or the slide would show an empty one";
    _app.Run(0.5);
    EXPECT_EQ(_made, "0132");
    EXPECT_EQ(Shown(), "3");
    EXPECT_FALSE(_pager->TurnTo(4));
    for (const char* way : {"to landscape", "back: now the pages were too far for an instant"}) {
        _app.Device().Turn();
        _app.Run(0.5);
        EXPECT_EQ(Shown(), "3") << "it stays when the device turns " << way;
    }
    EXPECT_EQ(_turns, "") << "only the player's own turns are told";
}

TEST_F(PagerTest, APageThatSlidesInWhileTheDeviceTurnsHasItsNeighbour) {
    _pager->TurnTo(1);
    _app.Run(0.1);
    _app.Device().Turn();
    _app.Run(0.5);
    EXPECT_EQ(Shown(), "1");
    EXPECT_EQ(_made, "012");
}

TEST_F(PagerTest, AThumbThatRestsOnThePageWhileTheDeviceTurnsIsNoSwipe) {
    _pager->TurnTo(1, false);
    const engine::Vec2 thumb{200, 200};
    _app.Press(thumb);
    for (const float way : {30.0f, 20.0f}) _app.Move(thumb + engine::Vec2{way, 0});
    _app.Device().Turn();
    _app.Run(0.1);
    _app.Release(thumb);
    _app.Run(0.5);
    EXPECT_EQ(Shown(), "1");
}

TEST_F(PagerTest, AButtonTurnsOnePageThoughAThumbHoldsTheOldOne) {
    const engine::Vec2 thumb{200, 200};
    for (const double held : {0.1, 0.5}) {
        SCOPED_TRACE(held);
        _pager->TurnTo(1, false);
        _app.Press(thumb);
        for (const float way : {-30.0f, -25.0f}) _app.Move(thumb + engine::Vec2{way, 0});
        _pager->TurnTo(2);
        _app.Run(held);
        _app.Move(thumb + engine::Vec2{-20, 0});
        _app.Release(thumb + engine::Vec2{-20, 0});
        _app.Run(0.5);
        EXPECT_EQ(Shown(), "2");
    }
}

TEST_F(PagerTest, SwipesTurnOnePageOrNone) {
    Swipe(-60);
    EXPECT_EQ(Shown(), "1");
    Swipe(-13);
    EXPECT_EQ(Shown(), "1") << "that was hardly a swipe";
    const engine::Vec2 thumb{200, 200};
    for (const int page : {0, 1}) {
        _pager->TurnTo(page, false);
        _app.Press(thumb);
        for (const float way : {-60.0f, 0.0f}) _app.Move(thumb + engine::Vec2{way, 0});
        _app.Run(0.2);
        _app.Release(thumb);
        _app.Run(0.5);
        EXPECT_EQ(Shown(), std::to_string(page)) << "a swipe that was taken back";
    }
    _app.Wheel(engine::MiddleOf(_pager->GetNode()), -1);
    EXPECT_EQ(Shown(), "1") << "a mouse wheel leaves no page between two places";
    Swipe(60);
    Swipe(60);
    EXPECT_EQ(Shown(), "0") << "nothing lies before the first";
    EXPECT_EQ(_turns, "01 10 ");
    _pager->SetIsSwipeable(false);
    Swipe(-100);
    EXPECT_EQ(Shown(), "0");
    _pager->TurnTo(2);
    _app.Run(0.5);
    EXPECT_EQ(Shown(), "2");
    _pager->SetIsSwipeable(true);
    _pager->TurnTo(3);
    _app.Run(0.2);
    Swipe(-200);
    _app.Run(1);
    EXPECT_EQ(Shown(), "3") << "stopped on its way and pulled beyond its place, it comes back all the way";
}

}  // namespace
}  // namespace ui
