#include "events/postcard/PostcardScreen.h"

#include "core/runtime/Delays.h"
#include "engine/assets/Assets.h"
#include "ui/sound/PlaybackController.h"

#include <string>
#include <string_view>
#include <utility>

namespace events::postcard {

namespace {

constexpr float BeforeTutorial = 0.3f;
constexpr float AfterWin = 2;  // seconds to look at a full card, before the popup with awards opens
constexpr std::string_view WinSound = "event_postcard_win";  // of a full card, and of the popup with awards

/// Buttons without a background have the color of the screen's texts. Popups keep the game's color.
std::shared_ptr<const core::FeatureContent> OwnColors(const core::FeatureContent& content) {
    auto own = std::make_shared<core::FeatureContent>(content);
    own->ColorNames["button_icon"] = "um_ev_postcard_text";
    return own;
}

}  // namespace

void PostcardScreen::Fields(engine::Visitor& visit) {
    EventScreen::Fields(visit);
    VISIT(_pager, _area, _cards, _dots, _cover, _card);
}

void PostcardScreen::OnInit() {
    EventScreen::OnInit();
    _play->OnClick.Add(*this, &PostcardScreen::TapButton);
    _pager->Turned.Add(*this, [this](int page, int from) {
        if (page != from) Click();
        OnTurned();
    });
}

// ---- Opening the screen

void PostcardScreen::Open(PostcardScreenData data) {
    data.Event.Content = OwnColors(*data.Event.Content);
    Enter(data.Event);
    _data = std::move(data);
    _title->SetKey("um_postcard_title"_text);
    _hasBegun = false;
    _cover->SetActive(Event().IsFirstVisit || _data.News.IsCardFull || _data.News.HasRewards);
    _preview.Open(_data.Preview, GetNode());
    ShowCards();
}

void PostcardScreen::ShowCards() {
    const PostcardNews& news = _data.News;
    const PostcardState& state = _data.State;
    // The screen opens with the card that has become full, and turns to the next card later.
    const std::size_t last = state.Current > 0 && !state.IsComplete() ? state.Current - 1 : state.Current;
    const std::size_t first = news.IsCardFull ? (news.Won ? news.Won->Card : last) : state.Current;
    _made.assign(state.Cards.size(), {});
    _pager->SetPages(
        static_cast<int>(state.Cards.size()),
        [this](int index, engine::Node& parent) {
            const auto number = static_cast<std::size_t>(index);
            const PostcardLook& look = *_data.Look;
            static const CardLook plain;
            CardState card = _data.State.Cards[number];
            // The card is drawn as before the win. The animation follows when the screen is open.
            if (_data.News.Won && _data.News.Won->Card == number) {
                CellState& cell = card.Cells[_data.News.Won->Cell];
                cell.State = PostcardLevelState::Unlocked;
                cell.Progress = 0;
                card.State = StageState::Playing;
            }
            auto& made = *engine::Instantiate(*_card, &parent).Get<Postcard>();
            made.Show(card, number < look.Cards.size() ? look.Cards[number] : plain, look);
            made.CellTapped.Add(*this, [this, number](std::size_t cell) { TapCell({number, cell}); });
            made.Missed.Add(*this, [this] { _preview.Hide(); });
            _made[number] = made;
            PlaceParts();
            made.SetIsInSight(number == Shown(), false);
            if (!_data.News.Won) MarkChosen();
        },
        static_cast<int>(first));
    PlaceParts();
    Choose([&]() -> std::optional<CellPlace> {
        for (std::size_t card = 0; card < state.Cards.size(); ++card) {
            if (state.Cards[card].State == StageState::Playing)
                return CellPlace{card, *state.Cards[card].FirstOpen()};
        }
        return std::nullopt;
    }());
    ShowButton();
}

void PostcardScreen::PlaceParts() {
    if (!_data.Look) return;
    const bool isTablet = Manager().IsTablet();
    const engine::Rect& area = engine::RectOf(_area->GetNode());
    const auto place = PostcardLayout::Of(_data.Look->Layout, {area.Width(), area.Height()}, isTablet);
    const float gap = isTablet ? _data.Look->CardSpaceTablet : _data.Look->CardSpacePhone;
    _cards->SizeDelta = {place.Card + gap, place.Card};
    _cards->Pos.Y = -place.CardTop;
    _dots->Pos.Y = place.PaginatorBottom;
    engine::RectOf(_play->GetNode()).Pos.Y = place.ButtonBottom;
    if (isTablet) _time->Pos.Y = -place.TimerTop;
    for (const auto& card : _made) {
        if (card) card->Resize(place.Card, gap);
    }
}

Postcard* PostcardScreen::Card(std::size_t card) const {
    return card < _made.size() ? _made[card].Get() : nullptr;
}

// ---- Turning cards

void PostcardScreen::TurnTo(std::size_t card) {
    if (_pager->TurnTo(static_cast<int>(card))) OnTurned();
}

void PostcardScreen::OnTurned() {
    for (std::size_t i = 0; i < _made.size(); ++i) {
        if (_made[i]) _made[i]->SetIsInSight(i == Shown(), true);
    }
    ShowButton();
    _preview.TurnTo(Shown());
}

// ---- Levels

void PostcardScreen::Choose(std::optional<CellPlace> level) {
    if (_chosen == level) return;
    if (_chosen) {
        if (Postcard* card = Card(_chosen->Card)) card->Choose(std::nullopt);
    }
    _chosen = level;
    if (!_data.News.Won) MarkChosen();
}

void PostcardScreen::MarkChosen() {
    Postcard* card = _chosen ? Card(_chosen->Card) : nullptr;
    if (!card) return;
    card->Choose(_chosen->Cell);
    _preview.Choose(*_chosen, _data.State.Cards[_chosen->Card].Cells[_chosen->Cell], *card);
}

void PostcardScreen::TapCell(const CellPlace& level) {
    Click();
    const bool isOther = _chosen != level;
    Choose(level);
    ShowButton();
    _preview.TapCell(isOther);
}

void PostcardScreen::Play() {
    if (_chosen) _data.Play(*_chosen, engine::RectOf(_play->GetNode()));
}

/// Plays the chosen level if its card is in view. Otherwise the button turns to that card: one by one from
/// earlier cards, at once from later ones. When all is won, it turns all cards in a circle.
void PostcardScreen::TapButton() {
    Click();
    if (_chosen && Shown() == _chosen->Card) return Play();
    const bool isLater = _chosen && Shown() > _chosen->Card;
    TurnTo(isLater ? _chosen->Card : (Shown() + 1) % _made.size());
}

void PostcardScreen::ShowButton() {
    const bool isCurrent = _chosen && Shown() == _chosen->Card;
    _play->Note().GetNode().SetActive(isCurrent);
    if (!isCurrent) {
        const bool isLater = _chosen && Shown() > _chosen->Card;
        return _play->Text().SetKey(isLater ? _data.Look->KeyGoBack : _data.Look->KeyGoNext);
    }
    _play->Text().SetKey(_data.Look->KeyCurrent);
    _play->Note().SetKey("game_screen_level_nr"_text, {std::to_string(_data.State.NumberOf(*_chosen))});
}

// ---- The latest win

/// Shows the latest win when the screen has become visible, and opens the tutorial at the first visit.
void PostcardScreen::Begin() {
    if (std::exchange(_hasBegun, true)) return;
    TellNews();
    if (!Event().IsFirstVisit) return;
    core::InvokeAction(
        *this,
        [this] {
            _waitsForTutorial = ShowTutorial();
            _cover->SetActive(false);
            if (!_waitsForTutorial) _preview.ShowChosen();
        },
        BeforeTutorial);
}

void PostcardScreen::TellNews() {
    const PostcardNews news = std::exchange(_data.News, {});
    Postcard* card = news.Won ? Card(news.Won->Card) : nullptr;
    const auto next = [this, news] {
        MarkChosen();
        if (news.IsCardFull) return TellFullCard();
        if (news.HasRewards) return ShowRewards();
        if (!Event().IsFirstVisit) _preview.ShowChosen();
    };
    if (card) {
        card->TakeOff(news.Won->Cell, engine::Guard(*this, next));
    } else {
        next();
    }
}

void PostcardScreen::TellFullCard() {
    ui::Playback().PlaySound(GetNode(), WinSound);
    Card(Shown())->Celebrate(_data.WinDelay, engine::Guard(*this, [this] {
        core::InvokeAction(
            *this, [this] { ShowRewards(); }, AfterWin, core::Time::Real);
    }));
}

void PostcardScreen::ShowRewards() {
    const ui::Callback goOn = engine::Guard(*this, [this] {
        if (_data.State.IsComplete()) return ShowButton();
        TurnTo(_data.State.Current);
        core::InvokeAction(
            *this, [this] { _preview.ShowChosen(); }, _pager->TurnSeconds());
    });
    const bool isShown = _data.ShowRewards && _data.ShowRewards(goOn);
    _cover->SetActive(false);
    if (isShown) {
        ui::Playback().PlaySound(GetNode(), WinSound);
    } else {
        goOn();
    }
}

// ---- The open screen takes input

void PostcardScreen::OnSubscribe() {
    _preview.Subscribe(engine::Guard(*this, [this] {
        Click();
        Play();
    }));
    Begin();
    if (std::exchange(_waitsForTutorial, false)) _preview.ShowChosen();
}

void PostcardScreen::OnUnload() {
    _preview.Close();
    EventScreen::OnUnload();
}

void PostcardScreen::OnEscape() {
    if (!_cover->Active()) GoBack();
}

}  // namespace events::postcard
