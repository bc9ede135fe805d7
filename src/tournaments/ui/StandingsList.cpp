#include "tournaments/ui/StandingsList.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "tournaments/ui/gifts/Gifts.h"

#include <algorithm>
#include <utility>

namespace tournaments {

namespace {

// Times of the movements in the standings, in seconds.
constexpr float SearchTime = 1, LookAtResult = 1;
constexpr float LookAtGifts = 1.2f;
constexpr float Pause = 0.3f, Grow = 0.4f, Shrink = 0.3f;
constexpr float OnePlace = 0.6f, ManyPlaces = 1;
constexpr float OwnRowFade = 0.2f;
constexpr float OnePoint = 0.25f, ManyPoints = 2;

constexpr float Grown = 1.02f;

using ListPlace = ui::RecyclingList::Place;

}  // namespace

void StandingsList::Fields(engine::Visitor& visit) {
    VISIT(_list, _paper, _upperFade, _podium, _ownRow, _ownPlate, _burst);
}

// ---- Places and rows

int StandingsList::RowOf(int place) const {
    if (_isPodiumBeside) return std::max(place - Podium::Places, -1);
    return std::max(place - Podium::Places + 1, 0);
}

int StandingsList::PlaceOf(int row) const {
    return row + Podium::Places - (_isPodiumBeside ? 0 : 1);
}

int StandingsList::OwnPlace() const {
    const auto own = std::ranges::find(_rows, true, &PlayerRowState::IsPlayer);
    return own == _rows.end() ? -1 : static_cast<int>(own - _rows.begin());
}

int StandingsList::RowCount() const {
    const int others = std::max(static_cast<int>(_rows.size()) - Podium::Places, 0);
    return others + (_isPodiumBeside ? 0 : 1);
}

/// Scrolls to a place, or to the first row if that place is on the podium. Beside the podium there may be no
/// rows at all.
void StandingsList::GoTo(int place, float seconds) {
    if (RowCount() > 0) _list->GoTo(std::max(RowOf(place), 0), ListPlace::NearMiddle, seconds);
}

int StandingsList::KindOf(int row) const {
    const int place = PlaceOf(row);
    if (place < Podium::Places) return core::ScreenUtils::IsNarrow() ? 3 : 0;
    return _rows[place].IsPlayer ? 2 : 1;
}

void StandingsList::FillRow(int row, engine::Node& node) {
    if (!_travel.Running()) node.Scale = {1, 1};
    const int place = PlaceOf(row);
    if (place < Podium::Places) return node.Get<Podium>()->Show(_rows, _own);
    node.Get<PlayerRow>()->Show(_rows[place], _own);
    // The player's own row has its own background, so the row above it needs no dividing line. The rows of a
    // tournament's package may have none at all.
    engine::Node* divider = node.Find("divider");
    if (divider && KindOf(row) == 1) divider->SetActive(place + 1 != OwnPlace());
}

/// Puts the player of this device on this place. The prizes belong to the place, so they stay.
void StandingsList::Arrange(int ownPlace) {
    _rows = _board.Rows;
    const int from = OwnPlace();
    if (from < 0 || from == ownPlace) return;
    const auto at = [this](int place) { return _rows.begin() + place; };
    if (from < ownPlace) {
        std::rotate(at(from), at(from + 1), at(ownPlace + 1));
    } else {
        std::rotate(at(ownPlace), at(from), at(from + 1));
    }
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        const PlayerRowState& place = _board.Rows[i];
        _rows[i].Place = place.Place;
        _rows[i].Medal = place.Medal;
        _rows[i].Award = place.Award;
        _rows[i].Gift = place.Gift;
    }
}

// ---- The players that the list shows

void StandingsList::Prepare(BoardState board, const OwnLook& own) {
    (void)Begin(std::move(board), own);
}

/// Returns the places between which the player's own row must move: where the player saw it last, and where
/// it is now.
std::optional<StandingsList::Travel> StandingsList::Begin(BoardState board, const OwnLook& own) {
    Stop();
    const bool isFirstVisit = board.SeenPlace == 0;
    const auto travel = Show(std::move(board), own);
    _list->SetSource(this);
    Refresh();
    if (auto* podium = ShownPodium()) podium->Stand();
    if (!isFirstVisit && OwnPlace() >= 0) GoTo(OwnPlace());
    return travel;
}

void StandingsList::Open(BoardState board, const OwnLook& own) {
    const bool isFirstVisit = board.SeenPlace == 0;
    const auto travel = Begin(std::move(board), own);
    if (travel) return SetOut(*travel);
    if (!isFirstVisit || OwnPlace() < 0) return;
    _search = engine::Run(*this, [this]() -> engine::Routine {
        if (AwaitsGifts()) {
            co_await engine::Until([this] { return !AwaitsGifts(); });
            // The player sees all places that win the gift.
            const int last = std::min(RowOf(_board.GiftPlaces - 1), RowCount() - 1);
            if (last >= 0) _list->GoTo(last, ListPlace::End, LookAtGifts);
            co_await engine::Seconds(LookAtGifts);
        }
        GoTo(OwnPlace(), SearchTime);
        co_await engine::Seconds(SearchTime);
    });
}

void StandingsList::Stop() {
    _travel.Stop();
    _search.Stop();
    engine::Kill(_change);
}

void StandingsList::FindPlayer() {
    const int row = OwnPlace() < 0 ? -1 : RowOf(OwnPlace());
    if (row < 0 || _list->IsAt(row, ListPlace::NearMiddle)) return;
    _search = engine::Run(*this, [this, row]() -> engine::Routine {
        _list->GoTo(row, ListPlace::NearMiddle, SearchTime);
        co_await engine::Seconds(SearchTime + LookAtResult);
    });
}

void StandingsList::Update(BoardState board, const OwnLook& own) {
    const int count = RowCount();
    if (const int place = OwnPlace(); place >= 0) board.SeenPlace = place + 1;
    const auto travel = Show(std::move(board), own);
    if (RowCount() != count) _list->Recounted();
    Refresh();
    if (!travel) return;
    GoTo(travel->From);
    SetOut(*travel);
}

void StandingsList::SetIsPodiumBeside(bool isBeside) {
    _podium->GetNode().SetActive(isBeside);
    _list->Padding.X = isBeside ? 12.0f : 0.0f;  // keeps the first row clear of the paper's round corners
    // The list stays where the player reads it.
    const bool isRead = !IsMoving();
    int row = 0;
    while (isRead && row + 1 < RowCount() && !_list->IsInView(row)) ++row;
    const int first = row > 0 ? PlaceOf(row) : 0;  // from the top of the list, the podium is seen again
    if (std::exchange(_isPodiumBeside, isBeside) == isBeside || _rows.empty()) return;
    BoardState board = _board;
    board.SeenPlace = board.PlayerRow + 1;  // turning the device doesn't repeat the climb
    Open(std::move(board), OwnLook(_own));
    if (isRead && RowCount() > 0) _list->GoTo(std::max(RowOf(first), 0), ListPlace::Start);
}

/// Puts the rows back to where the player saw them last. Returns the places between which the player's own
/// row must then move.
std::optional<StandingsList::Travel> StandingsList::Show(BoardState board, const OwnLook& own) {
    _board = std::move(board);
    _own = own;
    const int now = _board.PlayerRow;
    const int last = static_cast<int>(_board.Rows.size()) - 1;
    const int seen = _board.SeenPlace == 0 ? now : std::min(_board.SeenPlace - 1, last);
    Arrange(seen);
    if (now < 0 || now == seen) return std::nullopt;
    if (own.CountsTo > 0) _rows[seen].Points = _board.SeenPoints;
    return Travel{seen, now};
}

void StandingsList::Refresh() {
    if (RowCount() > 0) _list->Changed(0, RowCount());
    if (_isPodiumBeside) _podium->Show(_rows, _own);
    if (const int place = OwnPlace(); place >= 0) _ownRow->Show(_rows[place], _own);
}

/// Whether the gifts are hidden until the popup about them closes. The rows must not move before that.
bool StandingsList::AwaitsGifts() const {
    return Get<Gifts>()->AreHidden();
}

// ---- The player's own row moves to its new place

void StandingsList::SetOut(Travel travel) {
    _travel = engine::Run(*this, [this, travel]() -> engine::Routine {
        co_await engine::Until([this] { return !AwaitsGifts(); });
        if (_own.CountsTo > 0) co_await engine::Seconds(CountPoints());
        co_await engine::Seconds(Pause);
        int at = travel.From;
        if (at < Podium::Places) {
            const int to = std::min(travel.To, Podium::Places);
            co_await engine::Seconds(ChangePodium(at, to));
            at = to;
        }
        // Only rows below the podium move aside.
        if (const int to = std::max(travel.To, Podium::Places); at != to && at >= Podium::Places) {
            Arrange(at);
            Refresh();
            engine::Node* row = _list->NodeOf(RowOf(at));
            if (row) _change = engine::Scale(*row, Grown, Grow);
            co_await engine::Seconds(Grow);

            const float time = std::abs(at - to) == 1 ? OnePlace : ManyPlaces;
            Arrange(to);
            _list->Moved(RowOf(at), RowOf(to), time);
            GoTo(to, time);
            Refresh();
            co_await engine::Seconds(time);

            row = _list->NodeOf(RowOf(to));
            if (row) engine::Scale(*row, 1, Shrink);
            co_await engine::Seconds(Shrink);
            at = to;
        }
        if (at != travel.To) co_await engine::Seconds(ChangePodium(at, travel.To));
        _travel = {};
        Arrive(travel);
    });
}

/// The own row counts from the points that the player saw last to the present ones. Returns how many seconds
/// that takes.
float StandingsList::CountPoints() {
    const int seen = _board.SeenPoints, now = _board.Player()->Points;
    const float seconds = std::min(static_cast<float>(std::abs(now - seen)) * OnePoint, ManyPoints);
    _change = engine::Count(*this, seen, now, seconds, [this](int points) {
        _rows[OwnPlace()].Points = points;
        Refresh();
    }).Ease(engine::Ease::OutSine);
    return seconds;
}

/// Changes the players on the podium between two places: their columns sink, and rise with other players.
/// Returns how many seconds that takes.
float StandingsList::ChangePodium(int from, int to) {
    const int first = std::min(from, to), last = std::min(std::max(from, to), Podium::Places - 1);
    const float look = _isPodiumBeside ? 0 : Shrink;
    if (!_isPodiumBeside) _list->GoTo(0, ListPlace::Start, look);
    _change = engine::Sequence(*this)
                  .Wait(look)
                  .Call([this, first, last] {
                      if (auto* podium = ShownPodium()) podium->Sink(first, last);
                  })
                  .Wait(Podium::SinkTime)
                  .Call([this, first, last, to] {
                      Arrange(to);
                      Refresh();
                      if (auto* podium = ShownPodium()) podium->Rise(first, last);
                  });
    return look + Podium::SinkTime + Podium::RiseTime;
}

void StandingsList::Arrive(Travel travel) {
    Arrange(travel.To);
    Refresh();
    if (travel.To < travel.From) BurstAt(travel.To);
}

Podium* StandingsList::ShownPodium() const {
    if (_isPodiumBeside) return _podium.Get();
    const engine::Node* row = _list->NodeOf(0);
    return row ? row->Get<Podium>() : nullptr;
}

void StandingsList::BurstAt(int place) {
    const Podium* podium = place < Podium::Places ? ShownPodium() : nullptr;
    const engine::Node* seen = podium ? &podium->At(place) : _list->NodeOf(RowOf(place));
    if (!seen) return;
    const engine::Rect& rect = engine::RectOf(*seen);
    const auto corners = rect.WorldCorners();
    const engine::Vec2 middle = (corners[0] + corners[2]) * 0.5f;
    engine::Node& burst = _burst->GetNode();
    burst.SetWorldPosition(middle);
    _burst->ShapeScale = rect.Size();  // the confetti starts around the player, not in other players' rows
    for (auto* below : burst.AllBelow<engine::Particles>()) below->ShapeScale = rect.Size();
    _burst->Play();
}

// ---- Parts that move with the list

void StandingsList::OnLate(float) {
    // While the list moves by itself, the player can't scroll it.
    _list->Get<engine::ScrollView>()->Vertical = !IsMoving();
    PlacePaper();
    ShowOwnRow();
}

void StandingsList::PlacePaper() {
    const float podiumHeight = core::ScreenUtils::IsNarrow() ? 152 : 192;  // the part above the paper
    const float scrolled = _list->Get<engine::ScrollView>()->Content->Pos.Y;
    // How far the rows have scrolled behind the paper's edge, in units.
    const float behind = scrolled - (_isPodiumBeside ? 0 : podiumHeight);
    _paper->Pos.Y = std::min(behind, 0.0f);
    _upperFade->Alpha = engine::Clamp01(behind / engine::RectOf(_upperFade->GetNode()).Height());
    // The picture behind the podium has vanished before the paper's edge reaches it.
    constexpr float fadeFrom = -100, fadeTo = -30;
    SkyAlpha = _isPodiumBeside ? 1 : engine::Clamp01((behind - fadeTo) / (fadeFrom - fadeTo));
}

void StandingsList::ShowOwnRow() {
    const int place = OwnPlace();
    const int row = place < 0 ? -1 : RowOf(place);
    const bool isApart = row >= 0 && !_travel.Running() && !_list->IsInView(row);
    if (std::exchange(_isOwnRowApart, isApart) == isApart) return;
    // At the lower edge the row in the list is where its copy is, so the change isn't visible. Below a row
    // that is whole in view it is there, too, however fast the list scrolls.
    const bool isAtLowerEdge = !_list->NodeOf(row + 1) || (row > 0 && _list->IsInView(row - 1));
    engine::Kill(_fade);
    _ownPlate->BlocksTouches = isApart;
    _fade = engine::Fade(*_ownPlate, isApart ? 1 : 0, isAtLowerEdge ? 0 : OwnRowFade);
}

}  // namespace tournaments
