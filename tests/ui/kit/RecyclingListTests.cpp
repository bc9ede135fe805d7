#include "ui/kit/RecyclingList.h"

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/text/Label.h"
#include "tests/ui/kit/KitTest.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace ui {
namespace {

/// Ten thousand numbers in a view of 600: headings of 52, and each seventh a text that is as high as it
/// needs.
class RecyclingListTest : public KitTest, public IRowSource {
protected:
    void Make(const std::string& attributes = "") {
        const auto box =
            engine::ReadTemplate("<Node name='box'><Rect size='300 600'/><Node name='list' from='kit/list'>"
                                 "<RecyclingList kinds='gallery/list_heading; gallery/list_text' " +
                                     attributes + "/></Node></Node>",
                "test");
        _list = engine::Instantiate(**box, &_screen).Below<RecyclingList>();
        _numbers.resize(10'000);
        std::iota(_numbers.begin(), _numbers.end(), 0);
        _app.Step();
        _list->SetSource(this);
        _app.Step();
    }
    int RowCount() const override { return static_cast<int>(_numbers.size()); }
    int KindOf(int row) const override { return _numbers.at(row) % 7 == 6 ? 1 : 0; }
    void FillRow(int row, engine::Node& node) override {
        node.Below<core::LocalizedSdfTextField>()->SetText(std::to_string(_numbers.at(row)));
    }

    /// Number and upper edge, from the view's, of each row that exists, from above.
    std::vector<std::pair<int, float>> Rows() const {
        const float top = engine::MiddleOf(_list->GetNode()).Y + 300;
        std::vector<std::pair<int, float>> rows;
        for (const auto& row : _list->Get<engine::ScrollView>()->Content->GetNode().Children()) {
            if (!row->Active()) continue;
            const float edge = engine::MiddleOf(*row).Y + engine::RectOf(*row).Height() / 2;
            rows.emplace_back(std::stoi(row->Below<engine::Label>()->Text), top - edge);
        }
        std::ranges::sort(rows, [](const auto& a, const auto& b) { return a.second < b.second; });
        return rows;
    }
    float TopOf(int number) const {
        for (const auto& [shown, top] : Rows()) {
            if (shown == number) return top;
        }
        return 1e9f;  // it doesn't exist
    }
    /// What is seen has no holes, and what isn't doesn't exist.
    void ExpectWhole(const char* when) const {
        const auto rows = Rows();
        ASSERT_FALSE(rows.empty()) << when;
        EXPECT_LE(rows.front().second, 0.01f) << when;
        EXPECT_GE(rows.front().second, -200) << when;
        EXPECT_GE(rows.back().second, 400) << when;
        EXPECT_LE(rows.back().second, 700) << when;
        for (std::size_t i = 1; i < rows.size(); ++i) {
            const float height = rows[i].second - rows[i - 1].second;
            EXPECT_GE(height, 51.9f) << when << ", row " << rows[i].first;
            EXPECT_LE(height, 200) << when << ", row " << rows[i].first;
        }
    }

    engine::Ref<RecyclingList> _list;
    std::vector<int> _numbers;
};

TEST_F(RecyclingListTest, OnlyWhatIsSeenExistsWhereverItGoes) {
    Make();
    EXPECT_EQ(TopOf(0), 0);
    ExpectWhole("at first");
    const engine::Vec2 middle = engine::MiddleOf(_list->GetNode());
    for (int i = 0; i < 5; ++i) {
        _app.Drag(middle, middle + engine::Vec2{0, 250}, 0.05);  // flung
        for (int frame = 0; frame < 10; ++frame) {
            _app.Step();
            ExpectWhole("while it runs");
        }
    }
    EXPECT_GT(Rows().front().first, 20);

    _list->GoTo(5000, RecyclingList::Place::Start);
    EXPECT_NEAR(TopOf(5000), 0, 0.1);
    _list->GoTo(9999, RecyclingList::Place::Middle);
    ExpectWhole("at the end");
    EXPECT_TRUE(_list->IsInView(9999));
    _list->GoTo(9000, RecyclingList::Place::End, 0.5f);
    for (int frame = 0; frame < 40; ++frame) {
        _app.Step();
        ExpectWhole("on its way");
    }
    EXPECT_NEAR(TopOf(9000), 600 - 52, 0.2);
    EXPECT_EQ(_list->RowOf(*_list->NodeOf(9000)->Children().front()), 9000);
    _list->GoTo(8000, RecyclingList::Place::Start, 1);
    _app.Run(0.5);
    _app.Tap(middle);
    const int caught = Rows().front().first;
    _app.Run(1);
    EXPECT_EQ(Rows().front().first, caught) << "a finger stops it";
}

TEST_F(RecyclingListTest, WhatIsSeenStaysWhereItIsWhenSomethingChangesAboveIt) {
    Make();
    _list->GoTo(100, RecyclingList::Place::Start);
    const engine::Vec2 middle = engine::MiddleOf(_list->GetNode());
    _app.Press(middle);
    _app.Move(middle + engine::Vec2{0, -15});
    _app.Move(middle + engine::Vec2{0, -40});
    const float held = TopOf(101);
    const auto change = [&](const char* what, auto edit) {
        edit();
        EXPECT_NEAR(TopOf(101), held, 0.1) << what;
        _app.Step();
        EXPECT_NEAR(TopOf(101), held, 0.1) << what << ", and under the finger";
        ExpectWhole(what);
    };
    change("one becomes higher", [&] {
        _numbers[50] = 7006;
        _list->Changed(50);
    });
    const auto move = [&](int from, int to) {
        const int moved = _numbers[from];
        _numbers.erase(_numbers.begin() + from);
        _numbers.insert(_numbers.begin() + to, moved);
        _list->Moved(from, to);
    };
    change("one goes to the other side", [&] { move(3, 6000); });
    change("one comes from there", [&] { move(5000, 7); });
    change("one changes its place", [&] { move(9, 2); });
    _app.Move(middle + engine::Vec2{0, -60});
    EXPECT_NEAR(TopOf(101), held + 20, 1) << "the finger still holds it";
    _app.Release(middle + engine::Vec2{0, -60});

    _list->GoTo(2000, RecyclingList::Place::Start, 1);
    _app.Run(0.5);
    const int wanted = _numbers[2000];
    move(2000, 2500);
    _app.Run(0.6);
    EXPECT_NEAR(TopOf(wanted), 0, 0.2) << "it arrives at the row that it was sent to, wherever that went";
    _numbers.resize(9'000);
    _list->Recounted();
    EXPECT_NEAR(TopOf(wanted), 0, 0.2) << "fewer rows below don't move it";
    _numbers.clear();
    _list->SetSource(this);
    _app.Step();
    EXPECT_TRUE(Rows().empty());
    _numbers = {5};
    _list->SetSource(this);
    EXPECT_EQ(TopOf(5), 0);
}

TEST_F(RecyclingListTest, RowsThatTurnOutOtherwiseThanGuessedMakeNoJump) {
    Make();
    _list->GoTo(5000, RecyclingList::Place::Start);
    const engine::Vec2 middle = engine::MiddleOf(_list->GetNode());
    _app.Drag(middle, middle - engine::Vec2{0, 200}, 0.1);  // back to rows that were never seen
    float last = 1e9f;
    for (int frame = 0; frame < 60; ++frame) {
        const int watched = Rows()[3].first;
        const float before = TopOf(watched);
        _app.Step();
        const float way = TopOf(watched) - before;
        EXPECT_GT(way, 0) << "frame " << frame;
        EXPECT_LE(way, last + 0.1f) << "frame " << frame << ": it only ever slows down";
        last = way;
    }
}

TEST_F(RecyclingListTest, ARowClimbsToItsNewPlaceInSight) {
    Make("beginsAtEnd='true'");
    EXPECT_NEAR(TopOf(0), 600 - 52, 0.1) << "row 0 at the lower end, the others above it";
    constexpr int climber = 48;  // higher than its neighbours
    _list->GoTo(climber, RecyclingList::Place::Middle);
    const float before = TopOf(climber), next = TopOf(climber - 1);
    _numbers.erase(_numbers.begin() + climber);
    _numbers.insert(_numbers.begin() + 20, climber);
    _list->Moved(climber, 20, 1);
    EXPECT_NEAR(TopOf(climber - 1), next, 0.1) << "the others make room little by little";
    _list->GoTo(20, RecyclingList::Place::Middle, 1);
    for (int frame = 0; frame < 65; ++frame) {
        _app.Step();
        EXPECT_NEAR(TopOf(climber), before, 30) << "frame " << frame;
    }
    EXPECT_EQ(_list->RowOf(*_list->NodeOf(20)), 20);
    EXPECT_NEAR(TopOf(19) - TopOf(climber), 56, 0.1);
}

class ColumnsTest : public KitTest, public IRowSource {
protected:
    int RowCount() const override { return 1000; }
    void FillRow(int, engine::Node&) override {}
};

TEST_F(ColumnsTest, AListThatScrollsToTheSideHasColumnsFromEitherEnd) {
    for (const bool beginsAtEnd : {false, true}) {
        const auto box = engine::ReadTemplate(
            "<Node name='box'><Rect size='300 44'/><Node name='list' from='kit/list'>"
            "<ScrollView horizontal='true' vertical='false'/><RecyclingList kinds='; kit/icon_button' "
            "spacing='8' padding='4 4' beginsAtEnd='" +
                std::string(beginsAtEnd ? "true" : "false") + "'/></Node></Node>",
            "test");
        auto& list = *engine::Instantiate(**box, &_screen).Below<RecyclingList>();
        _app.Step();
        list.SetSource(this);
        _app.Step();
        const engine::Vec2 middle = engine::MiddleOf(list.GetNode());
        const float away = beginsAtEnd ? -1 : 1;  // from the end at which it begins
        const auto placeOf = [&](int column) {
            return 150 + (engine::MiddleOf(*list.NodeOf(column)).X - middle.X) * away;
        };
        EXPECT_NEAR(placeOf(0), 4 + 22, 0.1);
        EXPECT_NEAR(placeOf(3), 4 + 3 * 52 + 22, 0.1);
        EXPECT_EQ(list.NodeOf(9), nullptr);
        _app.Drag(middle, middle - engine::Vec2{120 * away, 0}, 0.3);
        _app.Run(3);
        EXPECT_EQ(list.NodeOf(0), nullptr);
        list.GoTo(999, RecyclingList::Place::Nearest);
        EXPECT_NEAR(placeOf(999), 300 - 4 - 22, 0.2);
        list.SetSource(nullptr);
        engine::Destroy(*list.GetNode().Parent());
    }
}

}  // namespace
}  // namespace ui
