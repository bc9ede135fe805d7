#include "tournaments/ui/StandingsList.h"

#include "engine/input/Input.h"
#include "engine/tween/Targets.h"
#include "tournaments/ui/gifts/Gifts.h"

#include <algorithm>
#include <utility>

namespace tournaments {

namespace {

// Seconds
constexpr float FirstLook = 0.5f, FirstSearch = 1;
constexpr float LookAtGifts = 1.2f;
constexpr float Pause = 0.3f, Grow = 0.4f, Shrink = 0.3f;
constexpr float OnePlace = 0.6f, ManyPlaces = 1;
constexpr float OwnRowFade = 0.2f;

constexpr float Grown = 1.02f;

using ListPlace = ui::RecyclingList::Place;

}  // namespace

void StandingsList::Fields(StandingsList& self, engine::Visitor& visit) {
    visit("list", self._list);
    visit("paper", self._paper);
    visit("podium", self._podium);
    visit("ownRow", self._ownRow);
    visit("ownPlate", self._ownPlate);
    visit("burst", self._burst);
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

int StandingsList::KindOf(int row) const {
    const int place = PlaceOf(row);
    if (place < Podium::Places) return 0;
    return _rows[static_cast<std::size_t>(place)].IsPlayer ? 2 : 1;
}

void StandingsList::FillRow(int row, engine::Node& node) {
    if (!_travel.Running()) node.Scale = {1, 1, 1};
    const int place = PlaceOf(row);
    if (place < Podium::Places) return node.Get<Podium>()->Show(_rows, _own);
    node.Get<PlayerRow>()->Show(_rows[static_cast<std::size_t>(place)], _own);
}

/// Puts the player there. What a place wins stays with the place.
void StandingsList::Arrange(int ownPlace) {
    _rows = _board.Rows;
    const int from = OwnPlace();
    if (from < 0 || from == ownPlace) return;
    const auto at = [this](int place) { return _rows.begin() + place; };
    from < ownPlace ? std::rotate(at(from), at(from + 1), at(ownPlace + 1))
                    : std::rotate(at(ownPlace), at(from), at(from + 1));
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        const PlayerRowState& place = _board.Rows[i];
        _rows[i].Place = place.Place;
        _rows[i].Medal = place.Medal;
        _rows[i].Award = place.Award;
        _rows[i].Gift = place.Gift;
    }
}

// ---- What is shown

void StandingsList::Open(BoardState board, const OwnLook& own) {
    _travel.Stop();
    _search.Stop();
    _next.reset();
    const bool isFirstVisit = board.SeenPlace == 0;
    const auto travel = Show(std::move(board), own);
    _list->SetSource(this);
    Refresh();
    if (OwnPlace() < 0) return;
    const int row = std::max(RowOf(OwnPlace()), 0);
    if (!isFirstVisit) {
        _list->GoTo(row, ListPlace::Middle);
        if (travel) Begin(*travel);
        return;
    }
    _search = engine::Run(*this, [this, row]() -> engine::Routine {
        co_await engine::Seconds(FirstLook);
        if (AwaitsGifts()) {
            co_await engine::Until([this] { return !AwaitsGifts(); });
            co_await engine::Seconds(LookAtGifts);
        }
        _list->GoTo(row, ListPlace::Middle, FirstSearch);
    });
}

void StandingsList::Update(BoardState board, const OwnLook& own) {
    if (_travel.Running()) {
        _next.emplace(std::move(board), own);
        return;
    }
    const int count = RowCount();
    if (const int place = OwnPlace(); place >= 0) board.SeenPlace = place + 1;
    const auto travel = Show(std::move(board), own);
    if (RowCount() != count) _list->SetSource(this);
    Refresh();
    if (!travel) return;
    _list->GoTo(std::max(RowOf(travel->From), 0), ListPlace::Middle);
    Begin(*travel);
}

void StandingsList::SetIsPodiumBeside(bool isBeside) {
    _podium->GetNode().SetActive(isBeside);
    if (std::exchange(_isPodiumBeside, isBeside) == isBeside || _rows.empty()) return;
    BoardState board = _board;
    board.SeenPlace = board.PlayerRow + 1;  // a turned screen doesn't repeat the climb
    Open(std::move(board), _own);
}

/// The rows as the player left them. Returns the way from there to where they belong.
std::optional<StandingsList::Travel> StandingsList::Show(BoardState board, const OwnLook& own) {
    _board = std::move(board);
    _own = own;
    const int now = _board.PlayerRow;
    const int last = static_cast<int>(_board.Rows.size()) - 1;
    const int seen = _board.SeenPlace == 0 ? now : std::min(_board.SeenPlace - 1, last);
    Arrange(seen);
    return now < 0 || now == seen ? std::nullopt : std::optional<Travel>({seen, now});
}

void StandingsList::Refresh() {
    if (RowCount() > 0) _list->Changed(0, RowCount());
    if (_isPodiumBeside) _podium->Show(_rows, _own);
    if (const int place = OwnPlace(); place >= 0) _ownRow->Show(_rows[static_cast<std::size_t>(place)], _own);
}

/// They fly to rows that stand still.
bool StandingsList::AwaitsGifts() const {
    const auto* gifts = GetNode().InParents<Gifts>();
    return gifts && gifts->AreHidden();
}

// ---- The own row travels

void StandingsList::Begin(Travel travel) {
    _travel = engine::Run(*this, [this, travel]() -> engine::Routine {
        co_await engine::Seconds(Pause);
        co_await engine::Until([this] { return !AwaitsGifts(); });
        // Only the rows below the podium make way for one another.
        const int from = std::max(travel.From, Podium::Places), to = std::max(travel.To, Podium::Places);
        if (from != to) {
            Arrange(from);
            Refresh();
            engine::Node* row = _list->NodeOf(RowOf(from));
            if (row) engine::Scale(*row, Grown, Grow);
            co_await engine::Seconds(Grow);

            const float time = std::abs(from - to) == 1 ? OnePlace : ManyPlaces;
            Arrange(to);
            _list->Moved(RowOf(from), RowOf(to), time);
            _list->GoTo(RowOf(to), ListPlace::Middle, time);
            Refresh();
            co_await engine::Seconds(time);

            row = _list->NodeOf(RowOf(to));
            if (row) engine::Scale(*row, 1, Shrink);
            co_await engine::Seconds(Shrink);
        }
        _travel = {};
        Arrive(travel);
    });
}

void StandingsList::Arrive(Travel travel) {
    Arrange(travel.To);
    Refresh();
    if (travel.To < Podium::Places && !_isPodiumBeside) _list->GoTo(0, ListPlace::Start, Shrink);
    if (travel.To < travel.From) _burst->Play();
    if (auto next = std::exchange(_next, {})) Update(std::move(next->first), next->second);
}

// ---- What follows the list

void StandingsList::OnLate(float) {
    // Who touches the list looks around by themselves.
    if (engine::Input().AnyPressed() && !AwaitsGifts()) _search.Stop();
    PlacePaper();
    ShowOwnRow();
}

void StandingsList::PlacePaper() {
    constexpr float podiumHeight = 192;  // what the paper leaves free of it
    const float scrolled = _list->Get<engine::ScrollView>()->Content->Pos.Y;
    _paper->Pos.Y = std::min(scrolled - (_isPodiumBeside ? 0 : podiumHeight), 0.0f);
}

void StandingsList::ShowOwnRow() {
    const int place = OwnPlace();
    const int row = place < 0 ? -1 : RowOf(place);
    const bool isApart = row >= 0 && !_travel.Running() && !_list->IsInView(row);
    if (std::exchange(_isOwnRowApart, isApart) == isApart) return;
    // Where the row itself crosses the lower edge, both lie on each other, and nobody sees them change
    // places.
    const bool isAtLowerEdge = !_list->NodeOf(row + 1);
    engine::Kill(_fade);
    _ownPlate->BlocksTouches = isApart;
    _fade = engine::Fade(*_ownPlate, isApart ? 1 : 0, isAtLowerEdge ? 0 : OwnRowFade);
}

}  // namespace tournaments
