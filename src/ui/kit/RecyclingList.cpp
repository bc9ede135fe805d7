#include "ui/kit/RecyclingList.h"

#include "engine/assets/Assets.h"
#include "engine/layout/LayoutPass.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace ui {

namespace {

// Rows are made when they are this many units away from the visible part of the list, because their shadows
// are larger than the rows.
constexpr float Margin = 20;
constexpr float FirstGuess = 64;  // the length of a row in units, used until a row of this kind was measured
// An update makes and measures rows in at most this many rounds. If rows are shorter than expected, the next
// round fills the free room with further ones.
constexpr int MostRounds = 8;

}  // namespace

void RecyclingList::Fields(engine::Visitor& visit) {
    visit("kinds", _templates);
    VISIT(_spacing, Padding, _beginsAtEnd);
}

void RecyclingList::OnCreate() {
    if (_scroll) return;
    _scroll = *Get<engine::ScrollView>();
    _scroll->Changed.Add(*this, &RecyclingList::Update);
    HangOn(*_scroll->Content);
    std::erase(_templates, nullptr);  // packages may bring a list with empty entries
    for (const auto& kind : _templates) {
        const float length = Along(kind->Peek<engine::Rect>()->SizeDelta);
        _kinds.push_back({length > 0 ? length : FirstGuess, length > 0, {}});
    }
}

// ---- Positions and lengths of the rows

float RecyclingList::LengthOf(int kind) {
    OnCreate();
    return KindAt(kind).Length;
}

void RecyclingList::HangOn(engine::Rect& rect) const {
    const float edge = IsHorizontal() == _beginsAtEnd ? 1.0f : 0.0f;
    rect.Anchors =
        IsHorizontal() ? engine::Anchors{{edge, 0}, {edge, 1}} : engine::Anchors{{0, edge}, {1, edge}};
    rect.Pivot = IsHorizontal() ? engine::Vec2{edge, 0.5f} : engine::Vec2{0.5f, edge};
}

void RecyclingList::ScrollBy(float way) {
    const float moved = -Direction() * way;
    _scroll->Content->Pos += IsHorizontal() ? engine::Vec2{moved, 0} : engine::Vec2{0, moved};
}

void RecyclingList::AddUp(int from) {
    _starts.resize(_rows.size() + 1);
    if (from == 0) _starts[0] = Padding.X;
    for (auto i = static_cast<std::size_t>(from); i < _rows.size(); ++i) {
        _starts[i + 1] = _starts[i] + static_cast<double>(_rows[i].Length + _spacing);
    }
    const double end = _rows.empty() ? _starts[0] : _starts.back() - static_cast<double>(_spacing);
    const auto length = static_cast<float>(end) + Padding.Y;
    _scroll->Content->SetLength(Axis(), length);
}

void RecyclingList::SetLength(int row, float length) {
    Row& known = RowAt(row);
    known.IsKnown = true;
    const float growth = length - known.Length;
    if (std::abs(growth) < 0.01f) return;
    const bool isBeforeView = StartOf(row) < static_cast<double>(Scrolled());
    known.Length = length;
    AddUp(row);
    if (isBeforeView) ScrollBy(growth);
}

void RecyclingList::GuessLike(int measured) {
    const Row& like = RowAt(measured);
    Kind& kind = KindAt(like.Kind);
    if (std::exchange(kind.IsKnown, true)) return;
    kind.Length = like.Length;
    const double start = StartOf(measured);
    for (Row& row : _rows) {
        if (row.Kind == like.Kind && !row.IsKnown) row.Length = like.Length;
    }
    AddUp(0);
    ScrollBy(static_cast<float>(StartOf(measured) - start));
}

float RecyclingList::ShownAt(int row) const {
    const auto start = static_cast<float>(StartOf(row));
    if (row == _journey.Row) return start - _journey.Way;
    return row >= _journey.First && row <= _journey.Last ? start - _journey.OthersWay : start;
}

// ---- Changes of the source, which has the content of the rows

void RecyclingList::SetSource(IRowSource* source) {
    OnCreate();
    _source = source;
    _scroll->StopMovement();
    ScrollBy(-Scrolled());
    Recounted();
}

void RecyclingList::Recounted() {
    engine::Kill(_travel);
    engine::Kill(_moving);
    _journey = {};
    for (Cell& cell : _cells) Release(cell);
    _cells.clear();
    _rows.clear();
    for (int row = 0; _source && row < _source->RowCount(); ++row) {
        const int kind = _source->KindOf(row);
        const float length = _source->LengthOf(row);
        _rows.push_back({kind, length > 0 ? length : KindAt(kind).Length, length > 0});
    }
    AddUp(0);
    Update();
}

void RecyclingList::Changed(int row, int count) {
    for (int i = row; i < row + count; ++i) {
        Row& known = RowAt(i);
        const int kind = _source->KindOf(i);
        if (kind == known.Kind) continue;
        known.Kind = kind;
        SetLength(i, KindAt(kind).Length);
    }
    for (Cell& cell : _cells) {
        if (cell.Row < row || cell.Row >= row + count) continue;
        if (cell.Kind != RowAt(cell.Row).Kind) {
            Release(cell);
            cell = MakeCell(cell.Row);
        }
        Fill(cell);
    }
    Update();
}

void RecyclingList::Moved(int from, int to, float seconds) {
    if (from == to) return;
    engine::Kill(_moving);
    const auto newPlaceOf = [from, to](int row) {
        if (row == from) return to;
        if (row > from && row <= to) return row - 1;
        return row >= to && row < from ? row + 1 : row;
    };
    for (Cell& cell : _cells) cell.Row = newPlaceOf(cell.Row);
    _goal = newPlaceOf(_goal);
    const double start = StartOf(from);
    const Row moved = RowAt(from);
    const double view = static_cast<double>(Scrolled());
    // The length of the part of the row that is hidden before the visible part of the list.
    const double gone = std::max(0.0, std::min(view, StartOf(from + 1)) - start);
    _rows.erase(_rows.begin() + from);
    _rows.insert(_rows.begin() + to, moved);
    AddUp(std::min(from, to));
    if (seconds > 0) {
        const bool isBack = to < from;
        const auto way = static_cast<float>(StartOf(to) - start);
        const float othersWay = (moved.Length + _spacing) * (isBack ? 1.0f : -1.0f);
        _moving = engine::Value(*this,
            1.0f,
            0.0f,
            seconds,
            [=, this](float left) {
                _journey = {to, isBack ? to + 1 : from, isBack ? from : to - 1, way * left, othersWay * left};
                Update();
            })
                      .Ease(DefaultCurve)
                      .Unscaled()
                      .OnKill([this] { _journey = {}; });
        _journey = {to, isBack ? to + 1 : from, isBack ? from : to - 1, way, othersWay};
    } else {
        const bool comesBefore = StartOf(to) < view - gone;
        ScrollBy((comesBefore ? moved.Length + _spacing : 0) - static_cast<float>(gone));
    }
    Update();
}

// ---- Making and placing the visible rows

void RecyclingList::Update() {
    for (int round = 0; round < MostRounds && !_rows.empty(); ++round) {
        // A row that moves aside for another row can be away from its own place by the length of that other
        // row.
        const float more = Margin + std::abs(_journey.OthersWay);
        const double begin = static_cast<double>(Scrolled() - more);
        const double end = begin + static_cast<double>(ViewLength() + 2 * more);
        const auto rowAt = [this](double at) {
            return static_cast<int>(std::ranges::upper_bound(_starts, at) - _starts.begin()) - 1;
        };
        const int last = std::min(rowAt(end), static_cast<int>(_rows.size()) - 1);
        if (!MakeRows(std::max(rowAt(begin), 0), last)) break;
    }
    PlaceCells();
}

bool RecyclingList::MakeRows(int first, int last) {
    const auto isSeen = [&](int row) { return (row >= first && row <= last) || row == _journey.Row; };
    for (Cell& cell : _cells) {
        if (!isSeen(cell.Row)) Release(cell);
    }
    std::erase_if(_cells, [](const Cell& cell) { return !cell.Node; });
    bool isMeasured = false;
    const auto make = [&](int row) {
        if (row < 0 || NodeOf(row)) return;
        const float length = RowAt(row).Length;
        _cells.push_back(MakeCell(row));
        Fill(_cells.back());
        isMeasured = isMeasured || RowAt(row).Length != length;
    };
    for (int row = first; row <= last; ++row) make(row);
    make(_journey.Row);
    return isMeasured;
}

RecyclingList::Cell RecyclingList::MakeCell(int row) {
    const int kind = RowAt(row).Kind;
    auto& idle = KindAt(kind).Idle;
    if (!idle.empty()) {
        const auto node = idle.back();
        idle.pop_back();
        return {row, kind, node};
    }
    engine::Node& node = engine::Instantiate(*_templates[kind], &_scroll->Content->GetNode());
    HangOn(engine::RectOf(node));
    engine::RectOf(node).SizeDelta = {};
    return {row, kind, node};
}

void RecyclingList::Release(Cell& cell) {
    if (cell.Node) KindAt(cell.Kind).Idle.push_back(cell.Node);
    cell.Node = {};
}

void RecyclingList::Fill(const Cell& cell) {
    cell.Node->SetActive(true);
    _source->FillRow(cell.Row, *cell.Node);
    Kind& kind = KindAt(cell.Kind);
    if (kind.IsFixed || _source->LengthOf(cell.Row) > 0) return;
    engine::Rect& rect = engine::RectOf(*cell.Node);
    engine::LayOutNow(rect);
    const float wish = engine::WishesOf(rect, Axis()).Preferred;
    if (wish <= 0) return;  // the row's content has no length of its own, so the guess stays
    SetLength(cell.Row, wish);
    GuessLike(cell.Row);
}

void RecyclingList::PlaceCells() {
    std::ranges::sort(_cells, [](const Cell& a, const Cell& b) { return a.Row < b.Row; });
    int place = 0;
    for (const Cell& cell : _cells) {
        if (cell.Node->Index() != place) cell.Node->SetIndex(place);
        ++place;
        engine::Rect& rect = engine::RectOf(*cell.Node);
        const float at = Direction() * ShownAt(cell.Row);
        const float length = RowAt(cell.Row).Length;
        rect.Pos = IsHorizontal() ? engine::Vec2{at, 0} : engine::Vec2{0, at};
        rect.SetLength(Axis(), length);
    }
    // The moving row is drawn above the rows that move aside.
    if (engine::Node* traveller = NodeOf(_journey.Row)) traveller->SetLast();
    // Nodes without a row are hidden at the end of the update, because most of them were used for other rows
    // until now.
    for (const Kind& kind : _kinds) {
        for (const auto& node : kind.Idle) {
            if (node) node->SetActive(false);
        }
    }
}

void RecyclingList::OnResized() {
    if (!_source) return;
    for (const Cell& cell : _cells) Fill(cell);  // the new width may change the texts' number of lines
    Update();
}

engine::Node* RecyclingList::NodeOf(int row) const {
    const auto cell = std::ranges::find_if(_cells, [row](const Cell& c) { return c.Row == row; });
    return cell == _cells.end() ? nullptr : cell->Node.Get();
}

int RecyclingList::RowOf(const engine::Node& node) const {
    for (const engine::Node* above = &node; above; above = above->Parent()) {
        for (const Cell& cell : _cells) {
            if (cell.Node == above) return cell.Row;
        }
    }
    return -1;
}

bool RecyclingList::IsInView(int row) const {
    const float start = ShownAt(row) - Scrolled();
    return start >= -0.5f && start + RowAt(row).Length <= ViewLength() + 0.5f;
}

// ---- Scrolling to a row

float RecyclingList::TargetOf(int row, Place place) const {
    const auto start = static_cast<float>(StartOf(row));
    const float length = RowAt(row).Length, view = ViewLength();
    const float atStart = start - Padding.X, atEnd = start + length + Padding.Y - view;
    float target = place == Place::Start ? atStart
                   : place == Place::End ? atEnd
                                         : start + (length - view) / 2;
    if (place == Place::NearMiddle) {
        const auto next = std::ranges::upper_bound(_starts, static_cast<double>(target));
        const auto begin = next == _starts.begin() ? next : next - 1;
        const bool isNextNearer = next != _starts.end() && *next - target < target - *begin;
        target = static_cast<float>(isNextNearer ? *next : *begin) - Padding.X;
    }
    if (place == Place::Nearest)
        target = std::clamp(Scrolled(), std::min(atEnd, atStart), std::max(atEnd, atStart));
    const float longest = Along(_scroll->Content->Size()) - view;
    return std::clamp(target, 0.0f, std::max(longest, 0.0f));
}

void RecyclingList::GoTo(int row, Place place, float seconds) {
    engine::Kill(_travel);
    _scroll->StopMovement();
    if (seconds <= 0) {
        // Rows are measured when they become visible. That can change the place to which the list must
        // scroll.
        for (int round = 0; round < MostRounds && std::abs(TargetOf(row, place) - Scrolled()) > 0.01f;
             ++round) {
            ScrollBy(TargetOf(row, place) - Scrolled());
            Update();
        }
        return;
    }
    _goal = row;
    // Each step of the scrolling covers a share of the way that is left, so the list may change meanwhile.
    _travel = engine::Value(*this,
        0.0f,
        1.0f,
        seconds,
        [this, place, done = 0.0f](float share) mutable {
            const float left = 1 - done;
            if (left > 0) ScrollBy((TargetOf(_goal, place) - Scrolled()) * (share - done) / left);
            done = share;
        })
                  .Ease(DefaultCurve)
                  .Unscaled();
}

}  // namespace ui
